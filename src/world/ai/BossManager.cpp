#include "world/ai/BossManager.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/navigation/NavAgent.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/ai/machines/bosses/BossSpawning.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/interaction/CollectableItemsManager.h"
#include "world/player/progression/ExperienceManager.h"
#include "world/weapons/WeaponBase.h"
#include "world/weapons/WeaponsComponent.h"

ENGINE_DESCRIBE(App::BossManager) { ENGINE_FIELD(m_VictorySound); }

namespace App {

using engine::Payload, engine::Ref, engine::Vector3;

constexpr float FirstAidEach = 0.25f; ///< of the boss's health

constexpr float TimeToReturn = 10; ///< seconds in which the fight waits for a hero who was thrown out

/// After a defeat or a flight it heals half of its wounds: who comes back has done a part of the work.
static float Rested(float health) { return (1 + health) / 2; }

/// The moment in which it falls. A screen that opens meanwhile sets its own pace, and keeps it.
static engine::Runlet SlowDown() {
    constexpr float Seconds = 1.4f, Slowest = 0.25f; // in real time
    float scale = engine::Time::Scale();
    if (scale != 1) co_return;
    for (float age = 0; age < Seconds && engine::Time::Scale() == scale; age += engine::Time::UnscaledDelta()) {
        scale = engine::Lerp(Slowest, 1, std::pow(age / Seconds, 4.0f));
        engine::Time::SetScale(scale);
        co_await engine::NextFrame();
    }
    if (engine::Time::Scale() == scale) engine::Time::SetScale(1);
}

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
    m_IsCreating = true;
    m_Creation = StartRunlet(CreateBoss(settings));
    return true;
}

void BossManager::CancelSpawn() {
    if (std::exchange(m_IsCreating, false)) m_Creation.Stop();
}

engine::Runlet BossManager::CreateBoss(Ref<BossSettingsItem> settings) {
    const auto load = settings->BlueprintReference().LoadAsync();
    do co_await engine::NextFrame();
    while (!load.IsDone());
    m_IsCreating = false;
    const auto blueprint = settings->BlueprintReference().Load();
    if (!blueprint || !m_GameplayDirector) co_return;

    DespawnBosss();
    const auto object = blueprint->Instantiate(SpawnPoint->Position(), SpawnPoint->Sceneling()->Rotation());
    object->SetActive(true);
    boss = object->FindComponent<App::Boss>();
    boss->Initialize(m_GameplayDirector, settings, {});
    // Despawn listeners run latest first, so this one, which releases the boss, runs last.
    boss->Despawned().Add(this, &BossManager::ReleaseBoss);
    boss->Spawn(SpawnPoint);
    expFromBoss = boss->ExpPerKill;
    const auto wounded = m_Wounded.find(settings->ID());
    m_HealthInside = wounded == m_Wounded.end() ? 1 : wounded->second;
    m_TimeOutside = 0;
    boss->Health()->ResetHealth(m_HealthInside);
    m_NextFirstAid = m_HealthInside - FirstAidEach;
    SpawnPoint->SpawnBossNow();
    ServiceLocator::SendMessage(MessageID::Boss::Spawned, this, boss);
}

void BossManager::DoSpawn() {
    if (boss && !boss->IsSpawned() && boss->IsAlive()) boss->Spawn(SpawnPoint);
}

void BossManager::DespawnBosss() {
    m_DelayedDespawn.Cancel();
    if (boss) m_Wounded[boss->Settings()->ID()] = boss->IsAlive() ? m_HealthInside : 1;
    if (boss) boss->Despawn();
    boss = {};
}

void BossManager::DespawnBossAfter(float seconds) {
    if (seconds <= 0) return DespawnBosss();
    m_DelayedDespawn = CallLater(seconds, [this] { DespawnBosss(); });
}

void BossManager::SetReserved(bool isReserved) {
    if (std::exchange(m_IsReserved, isReserved) == isReserved || !isReserved) return;
    CancelSpawn();
    FightAbandoned.Raise();
    DespawnBosss();
}

void BossManager::ReleaseBoss(const Ref<Agent>& agent) {
    agent->Deinitialize();
    agent->Sceneling()->Destroy();
}

bool BossManager::IsFightOn() const {
    const auto player = m_GameplayDirector->Player();
    return boss && player && SpawnPoint->IsInArena(player->Position());
}

void BossManager::Update(float deltaTime) {
    constexpr float FarAway = 150; // metres
    if (!boss->IsAlive()) return;
    if (IsFightOn()) {
        m_TimeOutside = 0;
        m_HealthInside = boss->Health()->GetCurrentHealth();
        DropSupplies();
        return;
    }
    // Its blows can throw the hero out: whoever comes back soon finds it as he left it.
    const bool wasExpected = m_TimeOutside < TimeToReturn;
    m_TimeOutside += deltaTime;
    if (wasExpected && m_TimeOutside >= TimeToReturn) m_HealthInside = Rested(m_HealthInside);
    boss->Health()->ResetHealth(m_HealthInside);
    const auto player = m_GameplayDirector->Player();
    if (player && Distance(player->Position(), SpawnPoint->Position()) > FarAway) FightAbandoned.Raise();
}

/// First aid as the boss weakens. And no gun that uses rounds runs dry: its hide stops most of them, and none is sold
/// with enough.
void BossManager::DropSupplies() {
    constexpr float Ahead = 7, Aside = -30; // metres, degrees
    const auto player = m_GameplayDirector->Player();
    if (m_HealthInside < m_NextFirstAid) {
        m_NextFirstAid -= FirstAidEach;
        const Vector3 way = (boss->Position() - player->Position()).Flat();
        const Vector3 place = player->Position() + engine::Quaternion::Euler(0, Aside, 0) *
                                                       (way.Length() > 1 ? way.Unit() : Vector3::Forward) * Ahead;
        if (const auto items = m_GameplayDirector->GetManager<CollectableItemsManager>()) // where he sees it
            items->GetHealBox({place.x, boss->Position().y, place.z});
    }
    const auto weapons = player->FindComponent<WeaponsComponent>();
    const auto gun = weapons ? weapons->CurrentWeapon().As<IWeapon>() : Ref<IWeapon>();
    const auto settings = gun ? weapons->CurrentWeapon()->Settings() : Ref<WeaponSettingsItem>();
    if (settings && !settings->m_AmmoSettings.IsInfinite() && settings->m_AmmoSettings.m_ShopAmmo != 0 &&
        gun->GetAmmoReserve() < gun->GetClipSize())
        gun->SetAmmoReserve(gun->GetClipSize());
}

void BossManager::OnBossDied(const Payload&, const Payload&) {
    const auto player = m_GameplayDirector->Player();
    if (!player) return;
    player->ExperienceManager()->AddCustomExperience(expFromBoss);
    PlayOneShotSafe(player->Audio(), m_VictorySound);
    if (player->IsAlive()) StartRunlet(SlowDown());
}

void BossManager::OnPlayerRespawned(const Payload&, const Payload&) {
    constexpr int Text = 73026; // "{0} waits in its arena."
    if (!boss || !boss->IsAlive()) return;
    boss->NavMeshAgent()->Warp(SpawnPoint->Position());
    if (m_TimeOutside < TimeToReturn) m_HealthInside = Rested(m_HealthInside);
    m_TimeOutside = TimeToReturn;
    boss->Health()->ResetHealth(m_HealthInside);
    ServiceLocator::SendMessage(MessageID::GUI::ShowText, this,
                                engine::Format(LocalizationManager::GetLocalizedText(Text), boss->Name));
}

}
