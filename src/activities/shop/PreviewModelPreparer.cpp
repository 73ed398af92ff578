/*
 * Readies a model for show in the interface, according to the type of its settings item.
 * Exoskeletons are posed, vehicles lose their behaviour and physics, weapons switch to their
 * preview, and clothes, plants and animals are activated. The kinds it knows end up on the UI
 * layer, and a model of another kind is left untouched. UnprepareItem takes back the weapon's
 * preview and nothing else, so a prepared vehicle or exoskeleton is not fit for play again.
 */
#include "activities/shop/PreviewModelPreparer.h"

#include "activities/loot/progress/ProgressTrackerSettings.h"
#include "engine/animation/Animator.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"
#include "engine/effects/Line.h"
#include "engine/physics/Body.h"
#include "foundation/app/Layers.h"
#include "foundation/records/IShopItemPreview.h"
#include "foundation/settings/catalogues/ClothingSettings.h"
#include "foundation/settings/catalogues/ConsumableSettings.h"
#include "foundation/settings/catalogues/ExoskeletonSettings.h"
#include "foundation/settings/catalogues/FarmingSettings.h"
#include "foundation/settings/catalogues/LootSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/abilities/exoskeletons/ExoskeletonBase.h"
#include "world/ai/AIScanner.h"
#include "world/population/DestroySceneling.h"
#include "world/population/vehicles/RandomVehicleSpawner.h"

namespace App {

using engine::Ref;

namespace {

// The fold over the comma runs the lambda once per type, from left to right. A type with no parts
// in the model is simply passed over.
template <class... T>
void DisableParts(const Ref<engine::Sceneling>& model) {
    const auto disable = [](const auto& parts) {
        for (const auto& part : parts) part->SetEnabled(false);
    };
    (disable(GetComponentsInChildrenSafe<T>(model, true)), ...);
}

// Does nothing if the model lacks the exoskeleton or its animator; PrepareItem still sets the
// layer then.
void PoseExoskeleton(const Ref<engine::Sceneling>& model) {
    const auto exoskeleton = model->FindComponent<ExoskeletonBase>();
    if (!exoskeleton) return;
    const auto animator = exoskeleton->FindInChildren<engine::Animator>(true);
    if (!animator) return;
    animator->SetSpeed(1'000'000);
    animator->Play("ShopingAnimation", 0, 1);
    // Comes after Play, so that the clip is requested while the animator is enabled, and the
    // animator drives nothing from then on.
    animator->SetEnabled(false);
}

void StripShip(const Ref<engine::Sceneling>& model) {
    // The first test takes every part that is not an engine builtin, which includes all the game's
    // own components. The other tests pick out builtins that must go as well: sound, clips, trails
    // and bodies. Remaining builtins stay.
    for (const auto& part : GetComponentsInChildrenSafe<engine::Component>(model, true))
        if (!part.Is<engine::Builtin>() || part.Is<engine::AudioLowPass>() || part.Is<engine::ClipPlayer>() ||
            part.Is<engine::AudioSource>() || part.Is<engine::Trail>() || part.Is<engine::Body>())
            part->Destroy();
}

void PrepareVehicle(const Ref<SettingsItem>& item, const Ref<engine::Sceneling>& model) {
    DisableParts<DestroySceneling, DistantTankDestroyer, AIScanner>(model);
    // Made kinematic and free of gravity, the body no longer falls or yields to forces. A ship
    // loses this body altogether in StripShip below.
    if (const auto body = model->FindComponent<engine::Body>()) {
        body->SetKinematic(true);
        body->SetUsesGravity(false);
    }
    if (item.Is<ShipSettingsItem>()) StripShip(model);
    // Switches off the whole sceneling that holds the trail, so anything else attached there
    // disappears too.
    if (item.Is<AirplaneSettingsItem>())
        for (const auto& trail : GetComponentsInChildrenSafe<engine::Trail>(model, true))
            trail->Sceneling()->SetActive(false);
}

}

void PreviewModelPreparer::PrepareItem(const Ref<SettingsItem>& item, const Ref<engine::Sceneling>& model) {
    // The first match wins, so an item that fits two branches gets the treatment of the earlier
    // one alone.
    if (item.Is<ExoskeletonSettingsItem>()) {
        PoseExoskeleton(model);
    } else if (item.Is<VehicleSettingsItem>()) {
        PrepareVehicle(item, model);
    } else if (item.Is<WeaponSettingsItem>()) {
        // A weapon without a preview component skips this step but still reaches the UI layer.
        if (const auto preview = model->FindComponent<IShopItemPreview>()) preview->ActivatePreview();
    } else if (item.Is<ClothingsSettingItemBase>() || item.Is<GrownPlantSettingsItem>() ||
               item.Is<BreedAnimalSettingsItem>()) {
        model->SetActive(true);
    } else if (!item.Is<LootBoxSettingsItem>() && !item.Is<ConsumableSettingsItem>() &&
               !item.Is<ProgressTracker::CurrencySettingsItem>()) {
        // Reached by unknown kinds only. A loot box makes the first negated test false, skips this
        // return and goes on to the layer, as do consumables and currencies.
        return;
    }
    model->SetLayer(Layers::UI, true);
}

void PreviewModelPreparer::UnprepareItem(const Ref<SettingsItem>& item, const Ref<engine::Sceneling>& model) {
    // The other kinds have nothing to switch back here. The layer is not restored, not even for
    // weapons.
    if (!item.Is<WeaponSettingsItem>()) return;
    if (const auto preview = model->FindComponent<IShopItemPreview>()) preview->DeactivatePreview();
}

}
