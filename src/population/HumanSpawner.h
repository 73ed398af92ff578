#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class EnemyAgent;

class HumanSpawner final : public GameplayManager {
    ENGINE_TYPE(HumanSpawner)
public:
    /// Citizens and police on foot.
    bool CanSpawn() const { return canSpawn; }
    void SetCanSpawn(bool value) { canSpawn = value; }
    /// All who are out, alive or dead.
    const engine::List<engine::Ref<EnemyAgent>>& SpawnedEnemies() const { return spawned; }

private:
    bool canSpawn = true;
    engine::List<engine::Ref<EnemyAgent>> spawned;
};

}
