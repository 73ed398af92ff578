#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class CollectableGunLoad;
class WeaponSettingsItem;

class CollectableGunLoadFactory final : public GameplayManager {
    ENGINE_TYPE(CollectableGunLoadFactory)
public:
    /// A pickup of that weapon, which removes itself after so many seconds; `done` may be empty.
    void CreateAsync(const engine::Ref<WeaponSettingsItem>& settings, engine::Vector3 position, float autoDestroyTime,
                     std::function<void(const engine::Ref<CollectableGunLoad>&)> done = {});
};

}
