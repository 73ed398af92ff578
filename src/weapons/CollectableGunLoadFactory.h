#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class WeaponBase;

class CollectableGunLoadFactory final : public GameplayManager {
    ENGINE_TYPE(CollectableGunLoadFactory)
public:
    /// A pickup of ammunition for that weapon, which removes itself after a while.
    void CreateAsync(const engine::Ref<WeaponBase>& weapon, engine::Vector3 position, float autoDestroyTime);
};

}
