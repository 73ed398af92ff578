/*
 * Connects the loot box records of a player to the save system and gives the game static calls to
 * find, count, add and remove boxes. Each of those calls goes through Owned to the same list
 * inside the player's save entity, so they share one state. A reward is announced first and added
 * second, and whether it is written at once is the caller's choice.
 */
#include "foundation/save/player/LootSystemSaveEntity.h"
#include "engine/core/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/RarityTextColors.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/LootSettings.h"

ENGINE_DESCRIBE(App::LootBoxSaveData) {
    ENGINE_FIELD(lootBoxID);
    ENGINE_FIELD(rarityType);
}
// Describes the list as "boxes" rather than by its member name, so the field is given by hand
// instead of through ENGINE_FIELD.
ENGINE_DESCRIBE(App::OwnedLootBoxesSaveData) { type.Field("boxes", &OwnedLootBoxesSaveData::m_Items); }
ENGINE_DESCRIBE(App::LootRewardSystemSaveData) { ENGINE_FIELD(hasReceivedStartLootRewards); }
ENGINE_DESCRIBE(App::LootSystemSaveData) {
    ENGINE_FIELD(ownedLootBoxesSaveData);
    ENGINE_FIELD(lootRewardSystemSaveData);
}

namespace App {

// Rarities are compared by the number under the enum, so the order of its values decides. The
// strict comparison keeps the earlier box on a tie: with rarities 1, 3, 3 the second box is
// returned. An empty list gives a null item.
OwnedLootBoxesSaveData::Item OwnedLootBoxesSaveData::GetTopBox() const {
    Item top;
    for (const Item& box : m_Items)
        if (!top || box->Rarity() > top->Rarity()) top = box;
    return top;
}

int OwnedLootBoxesSaveData::GetCount(RarityType rarityType) const {
    return int(std::ranges::count_if(m_Items, [&](const Item& box) { return box->Rarity() == rarityType; }));
}

void LootSystemSaveEntity::OnCreateMockData() {
    m_Data.LootRewardSystemSaveData().SetHasReceivedStartLootRewards(true);
    m_Data.OwnedLootBoxesSaveData().Replace({std::make_shared<LootBoxSaveData>("test", RarityType::Rare)});
}

/// The same whatever the player has chosen.
void LootSystemSaveEntity::OnCloudDataMerge(LootSystemSaveEntity& cloudData) {
    // Two lists of boxes are not joined one by one, as that could count the same box twice.
    m_Data.OwnedLootBoxesSaveData().ReplaceByLonger(cloudData.m_Data.OwnedLootBoxesSaveData().Items());
    LootRewardSystemSaveData& own = m_Data.LootRewardSystemSaveData();
    own.SetHasReceivedStartLootRewards(
        own.HasReceivedStartLootRewards() ||
        cloudData.m_Data.LootRewardSystemSaveData().HasReceivedStartLootRewards()); // they come once
}

// The player is const here, yet the list returned can be changed. Both the reading and the writing
// calls below rely on this.
static OwnedLootBoxesSaveData& Owned(const PlayerSaveEntity& player) {
    return player.LootSystemSaveEntityManager.Entity().LootSystemSaveData().OwnedLootBoxesSaveData();
}

LootSystemManager::Box LootSystemManager::FindOwnedBox(RarityType rarity, const PlayerSaveEntity& playerSave) {
    return Owned(playerSave).FindLootBox(rarity);
}
int LootSystemManager::GetCountByRarity(RarityType rarity, const PlayerSaveEntity& playerSave) {
    return Owned(playerSave).GetCount(rarity);
}
int LootSystemManager::GetTotalCount(const PlayerSaveEntity& playerSave) { return Owned(playerSave).GetCount(); }

// The removal is saved at once, with no flag to put it off as in Add.
void LootSystemManager::RemoveOwnedBox(const Box& lootBoxSaveData, PlayerSaveEntity& playerSave) {
    Owned(playerSave).Remove(lootBoxSaveData);
    playerSave.LootSystemSaveEntityManager.Save();
}

void LootSystemManager::Add(const Box& lootBoxSaveData, PlayerSaveEntity& playerSave, bool isSaveRequired) {
    Owned(playerSave).Add(lootBoxSaveData);
    // Without the flag the box is only in memory, and the caller must save later, for instance
    // after adding several boxes.
    if (isSaveRequired) playerSave.LootSystemSaveEntityManager.Save();
}

void LootSystemManager::ReceiveReward(const Box& lootBox, const engine::Ref<RarityTextColors>& textColors,
                                      PlayerSaveEntity& playerSave, bool isSaveRequired) {
    // A listener that runs during this call finds the box not yet among the owned ones. The box
    // must not be null, as its rarity is read for the text.
    ServiceLocator::SendMessage(MessageID::GUI::ShowText, lootBox, GetRewardedMessage(lootBox, textColors));
    Add(lootBox, playerSave, isSaveRequired);
}

std::string LootSystemManager::GetRewardedMessage(const Box& lootBox, const engine::Ref<RarityTextColors>& textColors) {
    LocalizationManager& texts = LocalizationManager::Instance();
    const std::string message =
        engine::Format("{0}: {1}", texts.GetText(12913), LocalizationManager::GetEnumText(lootBox->Rarity()));
    // Colours are optional: a null reference gives the same text without colour.
    return textColors ? texts.GetColoredText(message, textColors->GetRarityColor(lootBox->Rarity())) : message;
}

}
