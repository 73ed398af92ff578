#pragma once
#include "engine/core/Map.h"
#include "engine/scene/Component.h"

namespace App {

enum class GunType : int32_t;

/// A first-person model, shown while the player looks through that gun's scope.
class FpsWeapon final : public engine::Component {
    ENGINE_TYPE(FpsWeapon)
public:
    GunType type{};
    float fieldOfView = 30; ///< degrees
};

/// Finds the first-person models among its children by gun type.
class FpsWeaponManager final : public engine::Component {
    ENGINE_TYPE(FpsWeaponManager)
public:
    /// Empty for a gun without a scope.
    engine::Ref<FpsWeapon> FindWeapon(GunType type) const { return weaponsByType.GetOr(type, {}); }
    void HideWeapons();

private:
    void OnObjectCreated() override;

    engine::Map<GunType, engine::Ref<FpsWeapon>> weaponsByType;
    engine::List<engine::Ref<FpsWeapon>> weapons;
};

}
