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

    engine::Ref<CameraAnimationBase> BossPreviewAnimation; ///< may be missing

private:
    void OnObjectCreated() override;

    engine::List<engine::Ref<engine::Particles>> particleSystems;
};

/// Starts one boss fight, once in a scene, and pays for winning it. It does nothing while any boss is present.
class SpawnBossTriggerZone final : public ActionInteractiveZoneBase {
    ENGINE_TYPE(SpawnBossTriggerZone)
public:
    std::string BossID = "karcinomorph";
    int MoneyReward = 3000;
    int ExperienceReward = 10000;

private:
    void OnInitialized() override;
    void OnExecuteAction() override;
    void OnBossSpawned(const engine::Payload& sender, const engine::Payload& boss);
    void OnBossDied(const engine::Payload& sender, const engine::Payload& boss);

    engine::Ref<BossManager> m_Manager;
    bool m_IsAwaitingBoss = false;
    engine::Ref<engine::Object> m_Boss; ///< of the fight that this zone started
};

}
