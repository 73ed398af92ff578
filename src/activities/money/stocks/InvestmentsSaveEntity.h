/*
 * Holds what is saved about the player's businesses: a record per business with its level, payment
 * timer and campaigns, in a list that is searched by ID and wrapped in a save entity. The record's
 * methods announce the changes they make. Its fields are public too, so code that edits them
 * directly has to announce the change itself.
 */
#pragma once
#include "foundation/save/activities/PlayerRecordEntity.h"
#include "foundation/settings/ReuseActionController.h"

namespace App {

// Declared with its underlying type, so that it can be passed by value here without the full
// definition, which must name the same type.
enum class MarketingType : int32_t;

/// A campaign, from its purchase until the first claim after its end.
class MarketingSaveDataItem final : public engine::Object {
    ENGINE_TYPE(MarketingSaveDataItem)
public:
    /// It runs, or has not begun yet.
    bool IsValidReuseData(int64_t tickNow) const { return tickNow <= m_ReuseData.TargetTimeStamp(); }

    // Links to the settings; duration and value are not saved with the campaign but read from
    // there when needed.
    std::string m_MarketingSettingsID;
    ReuseActionSaveData m_ReuseData;
};

/// One of the player's businesses.
class InvestmentSaveDataItem final : public NotifyPropertyChangedBase {
    ENGINE_TYPE(InvestmentSaveDataItem)
public:
    using Campaign = std::shared_ptr<MarketingSaveDataItem>;

    void Initialize(std::string investmentID, int level);
    bool IsBuyed() const { return m_Level != 0; }
    // Raised before the notification, so listeners already see the new level.
    void UpgradeLevel() { ++m_Level, OnNotifyPropertyChanged(); }
    void AddMarketingItem(const Campaign& campaign) { m_MarketingItems.Add(campaign), OnNotifyPropertyChanged(); }
    Campaign FindMarketingSaveDataItemByID(std::string_view marketingSettingsID) const;
    bool HasMarketingItems() const { return !m_MarketingItems.IsEmpty(); }
    /// Running or ended.
    bool HasAnyMarketingItemByMarketingTypes(MarketingType type) const;
    void MergeCloudData(const InvestmentSaveDataItem& cloud);
    // The payment timer keeps a change flag of its own, so both flags are asked.
    bool IsChanged() const override { return m_IsChanged || m_ReuseActionSaveData.IsChanged(); }

    std::string m_InvestmentID;
    int m_Level = 0;                           ///< 0 until it is bought
    ReuseActionSaveData m_ReuseActionSaveData; ///< the next payment; all zero until it is bought
    // Holds no empty entries once Initialize_Internal has run; the searches rely on that.
    engine::List<Campaign> m_MarketingItems;

private:
    // Clears both flags that IsChanged reads; with one left set, the record would go on reporting
    // a change.
    void DiscardNotifyChanged_Internal() override { m_ReuseActionSaveData.DiscardNotifyChanged(), SetIsChanged(false); }
};

class InvestmentSaveDataItems final : public SaveDataItemsBase<InvestmentSaveDataItem> {
    ENGINE_TYPE(InvestmentSaveDataItems)
public:
    Item Find(std::string_view id) const {
        return FindItem([&](const InvestmentSaveDataItem& item) { return item.m_InvestmentID == id; });
    }

private:
    void Initialize_Internal() override;
};

class InvestmentsSaveEntity final : public PlayerRecordEntity<InvestmentsSaveEntity, InvestmentSaveDataItems> {
public:
    static constexpr const char* Key = "Investments";
    using PlayerRecordEntity::PlayerRecordEntity;

private:
    void OnCreateMockData() override;
    void OnCloudResolveType_Merge(InvestmentsSaveEntity& cloudData) override;
    // Unlike the merge, this drops businesses that exist on this device alone.
    void OnCloudResolveType_PreferCloud(InvestmentsSaveEntity& cloudData) override {
        m_Data.Replace(cloudData.m_Data.Items());
    }
};

/// The base of saved levels.
struct LevelDataBase {
    ENGINE_RECORD(LevelDataBase)
    int LevelID() const { return levelID; }
    void SetLevelID(int value) { levelID = value; }
    int levelID = 0;
};

}
