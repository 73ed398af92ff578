/*
 * Describes the pickup factory without fields; CreateAsync leaves its arguments unnamed and goes
 * straight to engine::NotBuiltYet, so this body does not call the callback itself.
 */
#include "weapons/CollectableGunLoadFactory.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "settings/catalogues/WeaponSettings.h"
#include "weapons/CollectableGunLoad.h"

ENGINE_DESCRIBE(App::CollectableGunLoadFactory) {}

namespace App {

void CollectableGunLoadFactory::CreateAsync(const engine::Ref<WeaponSettingsItem>&, engine::Vector3, float,
                                            std::function<void(const engine::Ref<CollectableGunLoad>&)>) {
    engine::NotBuiltYet();
}

}
