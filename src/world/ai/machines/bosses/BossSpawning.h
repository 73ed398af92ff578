#pragma once
#include "world/interaction/ActivityContexts.h"
#include "world/population/SpawnPoint.h"

namespace engine {
class Particles;
class Payload;
}

namespace App {

class BossManager;
class CameraAnimationBase;

/// Where the scene's bosses appear, with particles and a camera animation.
class BossSpawnPoint final : public AgentSpawnPoint {
    ENGINE_TYPE(BossSpawnPoint)
public:
    void SpawnBossNow();
    void EndSpawning();
    void internalSpawn();
    /// Whoever is farther away has left the fight.
    bool IsInArena(engine::Vector3 position) const;

    engine::Ref<CameraAnimationBase> BossPreviewAnimation; ///< may be missing

private:
    void OnObjectCreated() override;
    void OnFrame(float) override;
    void FaceBoss() const;

    engine::List<engine::Ref<engine::Particles>> particleSystems;
    bool m_IsExplained = false; ///< since he came
};

/// Starts a boss fight and pays for winning it, once in a scene. It cannot be used while any boss is present.
class SpawnBossTriggerZone final : public ActionInteractiveZoneBase {
    ENGINE_TYPE(SpawnBossTriggerZone)
public:
    std::string BossID = "karcinomorph";
    int MoneyReward = 3000;
    int ExperienceReward = 10000;

    void Update(float deltaTime) override;

private:
    void OnInitialized() override;
    void OnExecuteAction() override;
    void OnBossSpawned(const engine::Payload& sender, const engine::Payload& boss);
    void OnBossDied(const engine::Payload& sender, const engine::Payload& boss);
    void OnFightAbandoned();

    float m_DespawnDelay = 0; ///< seconds that the boss's corpse stays
    engine::Ref<BossManager> m_Manager;
    bool m_IsAwaitingBoss = false, m_IsOffered = true;
    engine::Ref<engine::Object> m_Boss; ///< of the fight that this zone started
};

}
