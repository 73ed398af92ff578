#pragma once
#include "engine/core/Event.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "world/ai/machines/bosses/Boss.h"

namespace engine {
class Payload;
}

namespace App {

class BossSpawnPoint;

/// Creates the one boss of a fight at the scene's `BossSpawnPoint`, pays its experience and releases it again.
class BossManager final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(BossManager)
public:
    /// The boss arrives some frames later, with `MessageID::Boss::Spawned`, and replaces one that is present. False for
    /// an unknown id, in a scene without a spawn point, and while another is being created.
    bool SpawnBoss(const std::string& bossID);
    /// Cancels a boss that is still being created.
    void CancelSpawn();
    void DespawnBosss();
    /// At once for 0 seconds.
    void DespawnBossAfter(float seconds);
    /// For a quest that brings a boss of its own: whoever is in the arena goes, and no altar calls another.
    void SetReserved(bool isReserved);
    /// By a boss, or for one.
    bool IsArenaTaken() const { return boss || m_IsReserved; }
    /// Spawns a living boss that is not spawned yet.
    void DoSpawn();
    const engine::Ref<App::Boss>& Boss() const { return boss; }
    /// The hero is in the arena. Otherwise the boss waits for him, and soon recovers.
    bool IsFightOn() const;

    bool CanUpdate() const override { return bool(boss); }
    void Update(float deltaTime) override;

    engine::Event<>
        FightAbandoned; ///< for the hero is far away, or the arena is needed; raised until the boss has gone

    engine::Ref<App::Boss> boss; ///< of the fight that runs; the HUD shows its health bar
    engine::Ref<BossSpawnPoint> SpawnPoint;

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    engine::Runlet CreateBoss(engine::Ref<BossSettingsItem> settings);
    void ReleaseBoss(const engine::Ref<Agent>& agent);
    void OnBossDied(const engine::Payload& sender, const engine::Payload& data);
    void DropSupplies();
    void OnPlayerRespawned(const engine::Payload& sender, const engine::Payload& data);

    engine::Held<engine::AudioClip> m_VictorySound;
    int expFromBoss = 0;
    float m_TimeOutside = 0, m_HealthInside = 1; ///< seconds since the hero left the arena, the boss's health then
    std::map<std::string, float> m_Wounded;      ///< the health of bosses that the hero left alive, by id
    float m_NextFirstAid = 1;                    ///< 0..1: it comes when the boss's health falls below
    bool m_IsCreating = false, m_IsReserved = false;
    engine::RunletHandle m_Creation;
    engine::CallHandle m_DelayedDespawn;
};

}
