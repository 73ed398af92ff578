/*
 * Rebuilds the hero's active boosters from the saved records and announces which kinds ended or
 * began. A reload notes what was active, sweeps out expired records, refills the attributes from
 * the configured presets and lets them equip a booster. Initialisation and the reload message do
 * this silently, while closing the shop also sends the messages.
 */
#include "world/player/progression/BoostersManager.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/SceneHelper.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/SoundSettings.h"
#include "foundation/sound/CameraSounds.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/player/progression/BoosterAttributesManager.h"

namespace App {

using engine::List;

void BoostersManager::OnInitialize() {
    m_CameraSounds = ServiceLocator::Get<App::CameraSounds>(false);
    // Silent, because SendNotification takes every active booster that is not in the earlier list
    // for a new one, and at the start of a scene that list may be empty.
    ReloadBoosters(false);
    // Each scene starts with full health, and a booster may raise what is full.
    if (const auto health = owner->Health()) health->HealToMaximum();
    ServiceLocator::SubscribeMessage(MessageID::BoosterSystem::ReloadBooster, this, &BoostersManager::OnReloadBooster);
    ServiceLocator::SubscribeMessage(MessageID::MobileShop::Closed, this, &BoostersManager::OnShopClosed);
}

void BoostersManager::OnDeinitialize() {
    ServiceLocator::UnsubscribeMessage(MessageID::BoosterSystem::ReloadBooster, this,
                                       &BoostersManager::OnReloadBooster);
    ServiceLocator::UnsubscribeMessage(MessageID::MobileShop::Closed, this, &BoostersManager::OnShopClosed);
    isInitialized = false;
}

void BoostersManager::ReloadBoosters(bool sendNotifyMessage) {
    const BoostersPreset& preset = owner->GameplayDirector()->GameConfig()->Boosters();
    // Leaves before the sweep, so outside a game scene expired records stay in the save until a
    // later reload.
    if (!preset.IsAvailable() || SceneHelper::GetActiveSceneType() != SceneType::Game) return;
    BoosterAttributesManager& attributes = *owner->BoosterAttributes();
    List<Record> activeBefore;
    // The records have to be noted before Clear below; afterwards nothing tells what was running.
    for (const auto& booster : attributes.ActiveBoosters) activeBefore.Add(booster->Data);
    // The sweep works on the save given to the constructor, while the owned list comes from
    // owner->Saves(). Both must be the same save, or an expired record would be turned into a
    // booster again.
    const List<Record> expired = m_BoosterSaveEntityManager.CheckExpiredBoosters();
    attributes.Clear();
    const List<Record>& owned = owner->Saves()->BoostersSaveEntityManager.Entity().BoostersSaveData().Boosters();
    // Boosters are added in the order of the presets, and owned records whose ID is in no preset
    // are passed over. Two records of one kind are both offered to Create.
    for (const BoostersPresetData& item : preset.boosters)
        for (const Record& record : owned)
            if (record->BoosterID() == item.boosterID)
                if (const auto booster = BoosterManagerHelper::Create(record, *owner->Saves()))
                    attributes.AddBooster(booster);
    attributes.TryAutoEquipActiveBooster();
    if (sendNotifyMessage) SendNotification(activeBefore, expired);
}

void BoostersManager::SendNotification(const List<Record>& activeBefore, const List<Record>& expired) {
    const auto has = [](const List<Record>& records, const Record& wanted) {
        // Compares IDs and not pointers, so two records of the same kind count as one.
        return bool(records.Find([&](const Record& record) { return record->BoosterID() == wanted->BoosterID(); }));
    };
    // One message per kind. If one expired and has a successor of its kind, both are sent.
    const BoosterAttributesManager& attributes = *owner->BoosterAttributes();
    List<Record> ended, begun;
    for (const Record& record : expired)
        if (!has(ended, record)) ended.Add(record);
    // If the player has two of a kind and the first runs out, the second may already be active
    // here. Its kind is also in activeBefore, so the loop below would skip it; this one puts it
    // into `begun`.
    for (const Record& record : ended)
        if (attributes.IsActiveBooster(record->BoosterID())) begun.Add(record);
    for (const auto& booster : attributes.ActiveBoosters)
        if (!has(activeBefore, booster->Data) && !has(begun, booster->Data)) begun.Add(booster->Data);

    const auto& sounds = SettingsManager::SoundSettings()->BoosterSettings;
    const auto tell = [&](const std::string& text, const engine::Held<engine::AudioClip>& sound) {
        ServiceLocator::SendMessage(MessageID::GUI::ShowText, this, text);
        if (m_CameraSounds) m_CameraSounds->PlayOneShot(sound, 1);
    };
    for (const Record& record : ended) tell(BoosterTextProvider::GetDeactivedText(record), sounds.Deactivate);
    for (const Record& record : begun) tell(BoosterTextProvider::GetActivatedText(record), sounds.Activate);
}

}
