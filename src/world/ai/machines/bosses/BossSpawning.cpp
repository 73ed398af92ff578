/*
 * Carries a boss fight from the trigger zone to the reward. The zone asks `BossManager` for a
 * boss, recognises it in the `Spawned` message and pays when `Died` names the same one. The spawn
 * point plays the particles and camera animation and passes the actual spawn on to the manager.
 */
#include "world/ai/machines/bosses/BossSpawning.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "world/ai/BossManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/camera/CameraAnimations.h"
#include "world/player/progression/ExperienceManager.h"

ENGINE_DESCRIBE(App::BossSpawnPoint) {
    ENGINE_FIELD(BossPreviewAnimation);
    type.Operation("EndSpawning", &App::BossSpawnPoint::EndSpawning);
    type.Operation("internalSpawn", &App::BossSpawnPoint::internalSpawn);
}
ENGINE_DESCRIBE(App::SpawnBossTriggerZone) {
    ENGINE_FIELD(BossID);
    ENGINE_FIELD(MoneyReward);
    ENGINE_FIELD(ExperienceReward);
}

namespace App {

using engine::Payload;

void BossSpawnPoint::OnObjectCreated() { Sceneling()->FindAllInChildren(particleSystems); }

void BossSpawnPoint::SpawnBossNow() {
    for (const auto& particles : particleSystems) particles->Play(false);
    if (BossPreviewAnimation) BossPreviewAnimation->Play();
}

void BossSpawnPoint::EndSpawning() {
    for (const auto& particles : particleSystems) particles->Stop(false);
}

void BossSpawnPoint::internalSpawn() {
    if (const auto manager = ServiceLocator::Get<BossManager>()) manager->DoSpawn();
}

void SpawnBossTriggerZone::OnInitialized() {
    ActionInteractiveZoneBase::OnInitialized();
    m_Manager = GameplayDirector()->GetManager<BossManager>();
    ServiceLocator::SubscribeMessage(MessageID::Boss::Spawned, this, &SpawnBossTriggerZone::OnBossSpawned);
    ServiceLocator::SubscribeMessage(MessageID::Boss::Died, this, &SpawnBossTriggerZone::OnBossDied);
}

void SpawnBossTriggerZone::OnExecuteAction() {
    // A refused spawn leaves the zone in place, so the player can try again.
    if (!m_Manager || m_Manager->boss || !m_Manager->SpawnBoss(BossID)) return;
    // Set after `SpawnBoss` returns, so it catches a `Spawned` message that comes later, not one
    // sent during the call.
    m_IsAwaitingBoss = true;
    Unregister();
    SetActive(false);
}

void SpawnBossTriggerZone::OnBossSpawned(const Payload&, const Payload& boss) {
    // Lowering the flag at once ties the zone to the first boss after its own request.
    if (std::exchange(m_IsAwaitingBoss, false)) m_Boss = boss.As<Boss>();
}

void SpawnBossTriggerZone::OnBossDied(const Payload&, const Payload& boss) {
    if (!m_Boss || m_Boss.As<Boss>() != boss.As<Boss>()) return;
    // Forgotten before paying, so a repeated message cannot pay twice.
    m_Boss = {};
    if (const auto player = GameplayDirector()->Player()) {
        player->ExperienceManager()->AddCustomExperience(ExperienceReward);
        CurrencyManager::Add(*player->Saves(), MoneyReward, CurrencyType::GameMoney);
    }
    // Runs even when there is no player to reward.
    m_Manager->DespawnBosss();
}

}
