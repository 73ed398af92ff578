#pragma once
#include "activities/quests/GameplayObjective.h"
#include "foundation/records/EnemyType.h"

namespace App {

class EnemyAgent;
class HumanSpawner;

/// Spawns one NPC at its place and finishes when he dies, or is taken out of the world before the hero's eyes.
class ObjectiveKillTarget final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveKillTarget)
public:
    static constexpr float InSight = 50; ///< metres

    engine::Vector3 GetNavigationPosition() const override;
    const engine::Ref<EnemyAgent>& Target() const { return target; }

private:
    void OnInitialized() override;
    void OnActivated() override { SpawnTarget(); }
    void OnDeactivated(ObjectiveDeactiveType) override { CleanTarget(); }
    void OnUpdate(float) override;
    void SpawnTarget();
    void OnEnemySpawned(const engine::Ref<EnemyAgent>& enemy);
    void OnTargetDie();
    void CleanTarget();

    bool useNpcFromData = false; ///< the quest's NPC becomes the target, when there is one
    EnemyType enemyType{};
    std::string enemyID; ///< in the enemy settings; empty takes anybody of the type
    bool isAgressive = false;
    float agressionRagne = 20; ///< metres
    bool isLaserImmune = false;
    bool isWalking = false; ///< wanders instead of guarding the place
    bool enableCrimeReporting = false;

    engine::Ref<EnemyAgent> target;
    engine::Ref<HumanSpawner> spawner;
};

}
