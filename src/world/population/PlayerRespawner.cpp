#include "world/population/PlayerRespawner.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/IRunningQuest.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/startup/TutorialChecks.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "world/ai/BossManager.h"
#include "world/ai/machines/bosses/Boss.h"
#include "world/ai/machines/bosses/BossSpawning.h"
#include "world/crime/CrimeManager.h"
#include "world/population/PlayerSpawnerBase.h"

ENGINE_DESCRIBE(App::PlayerRespawner) { ENGINE_FIELD(MoneyDeadPenalty); }

namespace App {

using engine::Vector3;

void PlayerRespawner::OnInitialize() {
    saveEntities = m_GameplayDirector->Saves();
    crimeManager = m_GameplayDirector->GetManager<CrimeManager>();
    playerSpawner = m_GameplayDirector->GetManager<CityPlayerSpawner>();
    ServiceLocator::SubscribeMessage(MessageID::Player::Died, this, &PlayerRespawner::OnPlayerDied);
}

void PlayerRespawner::OnDeinitialize() {
    ServiceLocator::UnsubscribeMessage(MessageID::Player::Died, this, &PlayerRespawner::OnPlayerDied);
}

void PlayerRespawner::Update(float) {
    if (!m_GameplayDirector->Player()) return;
    if (crimeManager && crimeManager->Busted() && !respawnTimer.Running()) {
        if (playerSpawner) TakePenalty(true);
        respawnTimer.Run(Pause);
    }
    if (showDeathScreenTimer.Done()) {
        showDeathScreenTimer.Stop();
        respawnTimer.Run(Pause);
        ServiceLocator::SendMessage(MessageID::Player::DiedLate, this);
    }
    if (!respawnTimer.Done()) return;
    respawnTimer.Stop();
    if (playerSpawner) Respawn(); // only the city brings him back
}

void PlayerRespawner::OnPlayerDied(const engine::Payload&, const engine::Payload&) {
    if (playerSpawner) TakePenalty(false);
    showDeathScreenTimer.Run(Pause);
}

void PlayerRespawner::TakePenalty(bool isArrested) {
    if (std::exchange(m_IsPenaltyTaken, true)) return;
    m_LostMoney = 0;
    m_LostArmor = 0;
    if (!CanRemovePlayerItems()) return;
    if (isArrested) DropArmor();
    const auto quest = m_GameplayDirector->GetManager<IRunningQuest>();
    if (!isArrested || !quest || !quest->CallsPolice()) DropMoney();
}

bool PlayerRespawner::RespawnNearFight() const {
    constexpr float Near = 100, Distance = 28, ArenaDistance = 88; // metres
    const Vector3 body = m_GameplayDirector->Player()->Position();
    const auto bosses = m_GameplayDirector->GetManager<BossManager>();
    if (bosses && bosses->Boss() && bosses->Boss()->IsAlive()) {
        const Vector3 arena = bosses->SpawnPoint->Position();
        if (engine::Distance(body, arena) < ArenaDistance + Near)
            return playerSpawner->RespawnNear(arena, ArenaDistance);
    }
    const auto quest = m_GameplayDirector->GetManager<IRunningQuest>();
    const auto place = quest ? quest->PlaceOfFight() : std::nullopt;
    return place && engine::Distance(body, *place) < Near && playerSpawner->RespawnNear(*place, Distance);
}

void PlayerRespawner::Respawn() {
    showDeathScreenTimer.Stop(); // he died while he was arrested: once is enough
    const bool isArrested = crimeManager && crimeManager->Busted();
    TakePenalty(isArrested);
    m_IsPenaltyTaken = false;
    if (isArrested) {
        crimeManager->SetBusted(false);
        if (!RespawnNearFight()) playerSpawner->RespawnAtPoliceStation();
        m_RespawnReason = RespawnType::Busted;
    } else {
        if (!RespawnNearFight()) playerSpawner->RespawnAtHospital();
        m_RespawnReason = RespawnType::Dead;
    }
    const auto player = m_GameplayDirector->Player();
    player->ResetComponents();
    if (crimeManager) crimeManager->ResetStates();
    AfterRespawn.Raise();
    ServiceLocator::SendMessage(MessageID::Player::Respawned, this, player);
}

bool PlayerRespawner::CanRemovePlayerItems() const { return !TutorialChecks::IsTutorial(m_GameplayDirector); }

void PlayerRespawner::DropArmor() {
    FloatSaveProperty& armor = saveEntities->playerSave.Armor;
    if (armor.Value() > 0) {
        m_LostArmor = armor.Value();
        armor.SetValue(0);
        armor.Save();
    }
}

void PlayerRespawner::DropMoney() {
    IntSaveProperty& money = saveEntities->playerSave.Score;
    if (money.Value() <= 0) return;
    m_LostMoney = std::min(money.Value(), MoneyDeadPenalty);
    money.SetValue(money.Value() - m_LostMoney);
    money.Save();
}

void PlayerRespawner::ReturnLostItems(bool isReturnLostArmor, bool isReturnLostMoney) {
    if (isReturnLostArmor) ReturnLostArmor();
    if (isReturnLostMoney) ReturnLostMoney();
}

void PlayerRespawner::ReturnLostArmor() {
    if (m_LostArmor <= 0) return;
    FloatSaveProperty& armor = saveEntities->playerSave.Armor;
    armor.SetValue(std::exchange(m_LostArmor, 0.0f));
    armor.Save();
}

void PlayerRespawner::ReturnLostMoney() {
    if (m_LostMoney > 0)
        CurrencyManager::Add(saveEntities->playerSave, std::exchange(m_LostMoney, 0), CurrencyType::GameMoney);
}

}
