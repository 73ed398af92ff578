/*
 * Implements the saved records of businesses: the fields the engine is told about, the searches
 * among campaigns, and the settling of differences between device and cloud. A merge decides per
 * business and takes the cloud's level, timer and campaigns together, so that a timer is not
 * paired with another record's level.
 */
#include "activities/money/stocks/InvestmentsSaveEntity.h"

#include "engine/core/Describe.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/InvestmentSettings.h"

ENGINE_DESCRIBE(App::MarketingSaveDataItem) {
    ENGINE_FIELD(m_MarketingSettingsID);
    ENGINE_FIELD(m_ReuseData);
}
ENGINE_DESCRIBE(App::InvestmentSaveDataItem) {
    ENGINE_FIELD(m_InvestmentID);
    ENGINE_FIELD(m_Level);
    ENGINE_FIELD(m_ReuseActionSaveData);
    ENGINE_FIELD(m_MarketingItems);
}
ENGINE_DESCRIBE(App::InvestmentSaveDataItems) { ENGINE_FIELD(m_Items); }
ENGINE_DESCRIBE(App::LevelDataBase) { ENGINE_FIELD(levelID); }

namespace App {

static const InvestmentsSaveEntity::Maker s_Investments(InvestmentsSaveEntity::Make);

void InvestmentSaveDataItem::Initialize(std::string investmentID, int level) {
    m_InvestmentID = std::move(investmentID);
    m_Level = level;
    OnNotifyPropertyChanged();
}

InvestmentSaveDataItem::Campaign InvestmentSaveDataItem::FindMarketingSaveDataItemByID(std::string_view id) const {
    // Find gives a pointer to the list's element, or null; the caller gets a shared handle that
    // outlives changes to the list.
    const Campaign* found =
        m_MarketingItems.Find([&](const Campaign& each) { return each->m_MarketingSettingsID == id; });
    return found ? *found : nullptr;
}

bool InvestmentSaveDataItem::HasAnyMarketingItemByMarketingTypes(MarketingType type) const {
    return m_MarketingItems.Find([&](const Campaign& each) {
        // A campaign without settings has no known type and so blocks no purchase.
        const auto settings = SettingsManager::MarketingSettings()->Find(each->m_MarketingSettingsID);
        return settings && settings->MarketingType() == type;
    });
}

// The ID is not copied, as the caller has matched the two records by it.
void InvestmentSaveDataItem::MergeCloudData(const InvestmentSaveDataItem& cloud) {
    m_Level = cloud.m_Level;
    m_ReuseActionSaveData.Initialize(cloud.m_ReuseActionSaveData.StartTimeStamp(),
                                     cloud.m_ReuseActionSaveData.TargetTimeStamp());
    // Copies handles, not campaigns: both records share the same campaign objects from here on.
    m_MarketingItems = cloud.m_MarketingItems;
    OnNotifyPropertyChanged();
}

void InvestmentSaveDataItems::Initialize_Internal() {
    SaveDataItemsBase::Initialize_Internal();
    // The searches above dereference campaigns without a check, so empty entries must go before
    // the records are used.
    for (const Item& item : m_Items) item->m_MarketingItems.RemoveAll([](const auto& campaign) { return !campaign; });
}

void InvestmentsSaveEntity::OnCreateMockData() {
    const auto business = std::make_shared<InvestmentSaveDataItem>();
    business->Initialize("Test_Investment_ID", 2);
    business->m_ReuseActionSaveData.Initialize(1, 999);
    const auto campaign = std::make_shared<MarketingSaveDataItem>();
    campaign->m_MarketingSettingsID = "Test_Marketing_1";
    campaign->m_ReuseData.Initialize(1, 999);
    business->AddMarketingItem(campaign);
    m_Data.Replace({business});
}

// The cloud wins a tie. The device keeps its own record when its level is higher and it has at
// least as many campaigns: level 3 with one campaign stays against the cloud's level 2 with one.
// Businesses that the cloud does not list are left alone.
void InvestmentsSaveEntity::OnCloudResolveType_Merge(InvestmentsSaveEntity& cloudData) {
    for (const auto& cloud : cloudData.m_Data.Items()) {
        const auto own = m_Data.Find(cloud->m_InvestmentID);
        if (!own) // this device has never listed the businesses
            m_Data.Add(cloud);
        else if (cloud->m_Level >= own->m_Level || cloud->m_MarketingItems.Count() > own->m_MarketingItems.Count())
            own->MergeCloudData(*cloud);
    }
}

}
