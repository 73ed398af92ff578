#pragma once
#include "engine/core/Map.h"
#include "engine/scene/Blueprint.h"

namespace App {

enum class GunType : int32_t;
class WeaponInfo;

/// Templates of weapons, each list sorted by gun type at its first use. Gun types are unique within a list.
class GunBlueprintsDataform final : public engine::Asset {
    ENGINE_TYPE(GunBlueprintsDataform)
public:
    using Blueprints = engine::Map<GunType, engine::Held<engine::Blueprint>>;

    const Blueprints& GetSortedWeaponLauncherBlueprints();
    const Blueprints& GetSortedCollectableGunLoadBlueprints();
    const engine::Map<GunType, engine::Ref<WeaponInfo>>& GetSortedGrenadeBlueprints();

private:
    engine::List<engine::Held<engine::Blueprint>> weaponLauncherBlueprints;     ///< each with a weapon
    engine::List<engine::Held<engine::Blueprint>> collectableGunLoadBlueprints; ///< each with a collectable gun load
    engine::List<engine::Held<engine::Blueprint>> grenadeBlueprints;            ///< each with a weapon info
    Blueprints sortedWeaponLauncherBlueprints, sortedCollectableGunLoadBlueprints;
    engine::Map<GunType, engine::Ref<WeaponInfo>> sortedGrenadeBlueprints;
};

}
