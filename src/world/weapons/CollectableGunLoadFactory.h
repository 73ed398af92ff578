#pragma once
#include "foundation/app/gameplay/GameplayManager.h"

namespace App {

class CollectableGunLoad;
class WeaponSettingsItem;

/// Makes pickups out of weapons' own templates: what armed enemies and quests drop.
class CollectableGunLoadFactory final : public GameplayManager {
    ENGINE_TYPE(CollectableGunLoadFactory)
public:
    using Callback = std::function<void(const engine::Ref<CollectableGunLoad>&)>;

    /// The pickup removes itself after `autoDestroyTime` seconds; with 0 it stays. `done` may be empty.
    void CreateAsync(const engine::Ref<WeaponSettingsItem>& settings, engine::Vector3 position, float autoDestroyTime,
                     Callback done = {});

private:
    engine::Runlet Create_Runlet(engine::Ref<WeaponSettingsItem> settings, engine::Vector3 position,
                                 float autoDestroyTime, Callback done);
};

}
