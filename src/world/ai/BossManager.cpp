/*
 * Takes a boss from its settings through loading, creation, spawning and death to release.
 * `SpawnBoss` starts a runlet that waits for the blueprint and then replaces the present boss.
 * Death only pays the reward; the boss stays until `DespawnBosss`, which shows the victory effects
 * and clears the reference. Without a spawn point in the scene the manager does nothing.
 */
#include "world/ai/BossManager.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/ai/machines/bosses/BossSpawning.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/progression/ExperienceManager.h"
#include "world/population/SmartPooler.h"
#include "world/sound/AudioManager.h"

ENGINE_DESCRIBE(App::BossManager) { ENGINE_FIELD(m_VictorySound); }

namespace App {

using engine::Payload, engine::Ref;

void BossManager::OnInitialize() {
    SpawnPoint = ServiceLocator::Get<BossSpawnPoint>(false);
    if (!SpawnPoint) return;
    ServiceLocator::SubscribeMessage(MessageID::Boss::Died, this, &BossManager::OnBossDied);
    ServiceLocator::SubscribeMessage(MessageID::Player::Respawned, this, &BossManager::OnPlayerRespawned);
}

void BossManager::OnDeinitialize() {
    DespawnBosss();
    ServiceLocator::UnsubscribeMessage(MessageID::Boss::Died, this, &BossManager::OnBossDied);
    ServiceLocator::UnsubscribeMessage(MessageID::Player::Respawned, this, &BossManager::OnPlayerRespawned);
}

bool BossManager::SpawnBoss(const std::string& bossID) {
    const auto settings = SettingsManager::BossSettings()->Find(bossID);
    if (!settings || !SpawnPoint || m_IsCreating) return false;
    // Set before the runlet starts, so a second request is refused until the loading is over or
    // cancelled.
    m_IsCreating = true;
    m_Creation = StartRunlet(CreateBoss(settings));
    return true;
}

void BossManager::CancelSpawn() {
    if (std::exchange(m_IsCreating, false)) m_Creation.Stop();
}

engine::Runlet BossManager::CreateBoss(Ref<BossSettingsItem> settings) {
    const auto load = settings->BlueprintReference().LoadAsync();
    // Waits at least one frame even for a loaded blueprint, so `SpawnBoss` has stored the handle
    // and returned before the boss appears.
    do co_await engine::NextFrame();
    while (!load.IsDone());
    // Cleared before the early exit below, so a failed load doesn't block later requests.
    m_IsCreating = false;
    const auto blueprint = settings->BlueprintReference().Load();
    if (!blueprint || !m_GameplayDirector) co_return;

    // The old boss goes only now, so he stays if the new blueprint can't be loaded.
    DespawnBosss();
    const auto object = blueprint->Instantiate(SpawnPoint->Position(), SpawnPoint->Sceneling()->Rotation());
    object->SetActive(true);
    boss = object->FindComponent<App::Boss>();
    boss->Initialize(m_GameplayDirector, settings, {});
    // Despawn listeners run latest first, so this one, which releases the boss, runs last.
    boss->Despawned().Add(this, &BossManager::ReleaseBoss);
    boss->Spawn(SpawnPoint);
    // Kept apart from the boss, for the moment when his death is reported.
    expFromBoss = boss->ExpPerKill;
    SpawnPoint->SpawnBossNow();
    // Sent last, so listeners find `boss` set, initialised and spawned.
    ServiceLocator::SendMessage(MessageID::Boss::Spawned, this, boss);
}

void BossManager::DoSpawn() {
    if (boss && !boss->IsSpawned() && boss->IsAlive()) boss->Spawn(SpawnPoint);
}

void BossManager::DespawnBosss() {
    // Has to come before `Despawn`, whose listener destroys the object that the sound, position
    // and remains are read from.
    if (boss && !boss->IsAlive()) ShowVictory();
    if (boss) boss->Despawn();
    boss = {};
}

// Needs a boss. The sound is skipped without an audio manager, the remains without a pooler or
// when he has none.
void BossManager::ShowVictory() const {
    constexpr float Near = 12, Far = 140; // metres
    if (const auto audio = ServiceLocator::Get<AudioManager>(false))
        audio->Play(CollectionExtensions::GetRandomElement(boss->BossSounds().Deaths), boss->Position(), Near, Far);
    const auto pooler = m_GameplayDirector->GetManager<SmartPooler>();
    if (pooler && boss->Remains()) pooler->Pop(boss->Remains(), boss->Position());
}

void BossManager::ReleaseBoss(const Ref<Agent>& agent) {
    agent->Deinitialize();
    agent->Sceneling()->Destroy();
}

void BossManager::OnBossDied(const Payload&, const Payload&) {
    const auto player = m_GameplayDirector->Player();
    if (!player) return;
    player->ExperienceManager()->AddCustomExperience(expFromBoss);
    PlayOneShotSafe(player->Audio(), m_VictorySound);
}

void BossManager::OnPlayerRespawned(const Payload&, const Payload&) {
    // The spawn point needs no check, since this is subscribed only when there is one.
    if (boss) boss->NavMeshAgent()->Warp(SpawnPoint->Position());
}

}
