/*
 * Brings the player back after a death or an arrest and takes his money, and after an arrest his
 * armor too. A message or the busted flag starts a timer, `Update` watches the timers, and
 * `Respawn` does the work once the last one is done. What was taken is remembered until the next
 * respawn, so that `ReturnLostItems` can give it back.
 */
#include "world/population/PlayerRespawner.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/startup/TutorialChecks.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "world/crime/CrimeManager.h"
#include "world/population/PlayerSpawnerBase.h"

ENGINE_DESCRIBE(App::PlayerRespawner) { ENGINE_FIELD(MoneyDeadPenalty); }

namespace App {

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
    // The flag stays up during the pause, so a running timer is left alone; starting it again each
    // frame would put off the respawn.
    if (crimeManager && crimeManager->Busted() && !respawnTimer.Running()) respawnTimer.Run(Pause);
    if (showDeathScreenTimer.Done()) {
        showDeathScreenTimer.Stop();
        // A death thus waits two pauses, one before the late message and one after it, while an
        // arrest waits one.
        respawnTimer.Run(Pause);
        ServiceLocator::SendMessage(MessageID::Player::DiedLate, this);
    }
    if (!respawnTimer.Done()) return;
    respawnTimer.Stop();
    if (playerSpawner) Respawn(); // only the city brings him back
}

void PlayerRespawner::OnPlayerDied(const engine::Payload&, const engine::Payload&) { showDeathScreenTimer.Run(Pause); }

void PlayerRespawner::Respawn() {
    showDeathScreenTimer.Stop(); // he died while he was arrested: once is enough
    // Losses from an earlier respawn can't be claimed after this one, even when nothing is taken
    // now.
    m_LostMoney = 0;
    m_LostArmor = 0;
    if (crimeManager && crimeManager->Busted()) {
        crimeManager->SetBusted(false);
        if (CanRemovePlayerItems()) DropArmor();
        playerSpawner->RespawnAtPoliceStation();
        m_RespawnReason = RespawnType::Busted;
    } else {
        if (CanRemovePlayerItems()) DropMoney();
        playerSpawner->RespawnAtHospital();
        m_RespawnReason = RespawnType::Dead;
    }
    const auto player = m_GameplayDirector->Player();
    player->ResetComponents();
    if (crimeManager) crimeManager->ResetStates();
    // Raised once the reason and the losses are set, so listeners can read both.
    AfterRespawn.Raise();
    ServiceLocator::SendMessage(MessageID::Player::Respawned, this, player);
}

bool PlayerRespawner::CanRemovePlayerItems() const { return !TutorialChecks::IsTutorial(m_GameplayDirector); }

/// An arrest costs both.
void PlayerRespawner::DropArmor() {
    FloatSaveProperty& armor = saveEntities->playerSave.Armor;
    if (armor.Value() > 0) {
        m_LostArmor = armor.Value();
        armor.SetValue(0);
        armor.Save();
    }
    DropMoney();
}

void PlayerRespawner::DropMoney() {
    IntSaveProperty& money = saveEntities->playerSave.Score;
    // With nothing to take, the noted loss stays zero and there is nothing to return.
    if (money.Value() <= 0) return;
    m_LostMoney = MoneyDeadPenalty; // in full, even if he had less
    // With a penalty of 100, somebody who has 30 ends at 0, not at -70.
    money.SetValue(std::max(money.Value() - MoneyDeadPenalty, 0));
    money.Save();
}

void PlayerRespawner::ReturnLostItems(bool isReturnLostArmor, bool isReturnLostMoney) {
    if (isReturnLostArmor) ReturnLostArmor();
    if (isReturnLostMoney) ReturnLostMoney();
}

void PlayerRespawner::ReturnLostArmor() {
    if (m_LostArmor <= 0) return;
    FloatSaveProperty& armor = saveEntities->playerSave.Armor;
    // The exchange zeroes the noted loss, so a second call returns nothing.
    armor.SetValue(std::exchange(m_LostArmor, 0.0f));
    armor.Save();
}

void PlayerRespawner::ReturnLostMoney() {
    if (m_LostMoney > 0)
        CurrencyManager::Add(saveEntities->playerSave, std::exchange(m_LostMoney, 0), CurrencyType::GameMoney);
}

}
