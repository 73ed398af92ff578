/*
 * Turns a weapon's own template into a pickup in the world. `CreateAsync` starts a runlet that
 * waits for the template to be instantiated, then fits the object with the pickup component, a
 * trigger sphere and a rotation before it hands the pickup to the callback.
 */
#include "world/weapons/CollectableGunLoadFactory.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/Tags.h"
#include "foundation/records/IShopItemPreview.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/scene/RotateObject.h"
#include "world/weapons/CollectableGunLoad.h"

ENGINE_DESCRIBE(App::CollectableGunLoadFactory) {}

namespace App {

using engine::Ref;

void CollectableGunLoadFactory::CreateAsync(const Ref<WeaponSettingsItem>& settings, engine::Vector3 position,
                                            float autoDestroyTime, Callback done) {
    // Without settings or a template nothing starts, and `done` is not called.
    if (settings && settings->m_BlueprintRef.IsSet())
        StartRunlet(Create_Runlet(settings, position, autoDestroyTime, std::move(done)));
}

// Takes its arguments by value because the coroutine outlives the call: references could dangle
// after `co_await`.
engine::Runlet CollectableGunLoadFactory::Create_Runlet(Ref<WeaponSettingsItem> settings, engine::Vector3 position,
                                                        float autoDestroyTime, Callback done) {
    const auto load = engine::Blueprint::InstantiateAsync(settings->m_BlueprintRef.address, this, position, {});
    co_await load;
    const auto object = load.Result();
    if (!object || !m_GameplayDirector) co_return;

    object->SetActive(false); // the pickup starts its timer when it is enabled
    object->SetTag(Tags::GunLoad);
    const auto pickup = object->FindOrAdd<CollectableGunLoad>();
    // Settings and lifetime must both be in place before the object is switched on again below.
    pickup->SetSettings(settings);
    pickup->SetAutoDestroyTime(autoDestroyTime);
    const auto trigger = object->AddComponent<engine::SphereCollider>();
    trigger->SetTrigger(true);
    trigger->SetRadius(0.5f);
    const auto rotator = object->AddComponent<RotateObject>();
    rotator->axis = engine::Vector3::Up;
    rotator->rate = 100;
    object->SetActive(true);

    if (const auto preview = object->FindComponent<IShopItemPreview>()) preview->ActivatePreview();
    if (done) done(pickup);
}

}
