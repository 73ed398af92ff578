#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "world/ai/machines/bosses/Boss.h"

namespace engine {
class Payload;
}

namespace App {

class BossSpawnPoint;

/// Creates the one boss of a fight at the scene's `BossSpawnPoint`, pays its experience and releases it again.
class BossManager final : public GameplayManager {
    ENGINE_TYPE(BossManager)
public:
    /// The boss arrives some frames later, with `MessageID::Boss::Spawned`, and replaces one that is present. False for
    /// an unknown id, in a scene without a spawn point, and while another is being created.
    bool SpawnBoss(const std::string& bossID);
    /// Cancels a boss that is still being created.
    void CancelSpawn();
    /// At once. A beaten one goes with a bang.
    void DespawnBosss();
    /// Spawns a living boss that is not spawned yet.
    void DoSpawn();
    const engine::Ref<App::Boss>& Boss() const { return boss; }

    engine::Ref<App::Boss> boss; ///< of the fight that runs; the HUD shows its health bar
    engine::Ref<BossSpawnPoint> SpawnPoint;

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    engine::Runlet CreateBoss(engine::Ref<BossSettingsItem> settings);
    void ReleaseBoss(const engine::Ref<Agent>& agent);
    void OnBossDied(const engine::Payload& sender, const engine::Payload& data);
    void OnPlayerRespawned(const engine::Payload& sender, const engine::Payload& data);

    void ShowVictory() const;

    engine::Held<engine::AudioClip> m_VictorySound;
    int expFromBoss = 0;
    bool m_IsCreating = false;
    engine::RunletHandle m_Creation;
};

}
