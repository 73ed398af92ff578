/*
 * Holds the loot part of a player's save: the unopened boxes and the flag for the start rewards.
 * LootSystemSaveData joins the two and answers for their changes, LootSystemSaveEntity stores it
 * as one record, and LootSystemManager is the stateless way in for the rest of the game. Edits
 * notify from the data classes, but writing them out is a separate step taken through the entity's
 * manager.
 */
#pragma once
#include "foundation/save/SaveRecords.h"

namespace App {

class PlayerSaveEntity;
class RarityTextColors;
// The fixed underlying type lets the enum be stored and passed by value here without the header
// that lists its values.
enum class RarityType : uint8_t;

/// A loot box that is not opened yet.
class LootBoxSaveData final : public engine::Object {
    ENGINE_TYPE(LootBoxSaveData)
public:
    LootBoxSaveData() = default;
    LootBoxSaveData(std::string lootBoxID, RarityType rarity) : lootBoxID(std::move(lootBoxID)), rarityType(rarity) {}
    const std::string& LootBoxID() const { return lootBoxID; }
    RarityType Rarity() const { return rarityType; }

private:
    std::string lootBoxID;
    // Starts as the value with number 0 until the data is loaded or the other constructor is used.
    RarityType rarityType{};
};

/// In the order they came.
class OwnedLootBoxesSaveData final : public SaveDataItemsBase<LootBoxSaveData> {
    ENGINE_TYPE(OwnedLootBoxesSaveData)
public:
    const List& Boxes() const { return m_Items; }
    const List& GetBoxes() const { return m_Items; }
    // Matches by rarity alone and ignores the box id, so boxes of one rarity are interchangeable
    // to the caller.
    Item FindLootBox(RarityType rarityType) const {
        return FindItem([&](const LootBoxSaveData& box) { return box.Rarity() == rarityType; });
    }
    /// The first of the highest rarity.
    Item GetTopBox() const;
    int GetCount(RarityType rarityType) const;
    int GetCount() const { return m_Items.Count(); }
    // The list is edited directly, so the change has to be announced by hand.
    void Remove(const Item& box) {
        m_Items.Remove(box);
        OnNotifyPropertyChanged();
    }

private:
    void OnResetData() override { Clear(); }
};

class LootRewardSystemSaveData final : public NotifyPropertyChangedBase {
    ENGINE_TYPE(LootRewardSystemSaveData)
public:
    bool HasReceivedStartLootRewards() const { return hasReceivedStartLootRewards; }
    void SetHasReceivedStartLootRewards(bool value) {
        // std::exchange stores the new value and hands back the old one. Going from false to true
        // notifies, while setting true a second time does not.
        if (std::exchange(hasReceivedStartLootRewards, value) != value) OnNotifyPropertyChanged();
    }
    void Initialize() {}

private:
    bool hasReceivedStartLootRewards = false;
};

class LootSystemSaveData final : public NotifyPropertyChangedBase {
    ENGINE_TYPE(LootSystemSaveData)
public:
    // The accessor has the same name as its class and hides it in this scope, hence the App::
    // before the type.
    App::OwnedLootBoxesSaveData& OwnedLootBoxesSaveData() { return ownedLootBoxesSaveData; }
    App::LootRewardSystemSaveData& LootRewardSystemSaveData() { return lootRewardSystemSaveData; }
    void Initialize() {
        ownedLootBoxesSaveData.Initialize();
        lootRewardSystemSaveData.Initialize();
    }
    // Asks the two parts and keeps no flag of its own, so a part added later must be included here
    // and in DiscardNotifyChanged_Internal.
    bool IsChanged() const override {
        return ownedLootBoxesSaveData.IsChanged() || lootRewardSystemSaveData.IsChanged();
    }

private:
    // Both parts must be cleared, otherwise IsChanged would go on answering true.
    void DiscardNotifyChanged_Internal() override {
        ownedLootBoxesSaveData.DiscardNotifyChanged();
        lootRewardSystemSaveData.DiscardNotifyChanged();
    }
    void OnResetData() override { ownedLootBoxesSaveData.ResetData(); }

    App::OwnedLootBoxesSaveData ownedLootBoxesSaveData;
    App::LootRewardSystemSaveData lootRewardSystemSaveData;
};

// Passes itself to the base as a template argument, so the merge hook receives the cloud copy with
// its own type and can read its m_Data directly.
class LootSystemSaveEntity final : public RecordSaveEntity<LootSystemSaveEntity, LootSystemSaveData> {
public:
    static constexpr const char* Key = "lootSystemSaveEntity";
    // The false stands where OwnedItemsSaveEntity passes isLoadOnRequest, so this record is not
    // loaded on request.
    LootSystemSaveEntity(std::string_view parentKey, std::function<void()> onSavedAction)
        : RecordSaveEntity(parentKey, false, std::move(onSavedAction)) {}
    App::LootSystemSaveData& LootSystemSaveData() { return m_Data; }

private:
    void OnCreateMockData() override;
    void OnCloudDataMerge(LootSystemSaveEntity& cloudData) override;
};

/// The boxes of a player.
struct LootSystemManager {
    using Box = std::shared_ptr<LootBoxSaveData>;
    static Box FindOwnedBox(RarityType rarity, const PlayerSaveEntity& playerSave);
    static void RemoveOwnedBox(const Box& lootBoxSaveData, PlayerSaveEntity& playerSave);
    static void Add(const Box& lootBoxSaveData, PlayerSaveEntity& playerSave, bool isSaveRequired);
    static int GetCountByRarity(RarityType rarity, const PlayerSaveEntity& playerSave);
    static int GetTotalCount(const PlayerSaveEntity& playerSave);
    /// Tells the player and adds the box to his own.
    static void ReceiveReward(const Box& lootBox, const engine::Ref<RarityTextColors>& textColors,
                              PlayerSaveEntity& playerSave, bool isSaveRequired);
    static std::string GetRewardedMessage(const Box& lootBox, const engine::Ref<RarityTextColors>& textColors);
};

}
