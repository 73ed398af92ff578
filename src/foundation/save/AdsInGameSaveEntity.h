#pragma once
#include "foundation/save/SaveRecords.h"

namespace App {

/// When the player watched the adverts of one place; times are ticks of the game's clock.
class AdsInGameSaveDataItem final : public NotifyPropertyChangedBase {
    ENGINE_TYPE(AdsInGameSaveDataItem)
public:
    const std::string& ID() const { return m_ID; }
    int64_t Request() const { return m_Request; }
    int64_t DailyRequest() const { return m_DailyRequest; }
    int DailyCount() const { return m_DailyCount; }
    int64_t FreeRequest() const { return m_FreeRequest; }
    void Initialize(std::string id, int64_t request, int64_t dailyRequest, int dailyCount, int64_t freeRequest);

private:
    std::string m_ID;
    int64_t m_Request = 0;      ///< the last one
    int64_t m_DailyRequest = 0; ///< the last one that counts for the day
    int m_DailyCount = 0;
    int64_t m_FreeRequest = 0; ///< the last reward without an advert
};

class AdsInGameSaveDataItems final : public SaveDataItemsBase<AdsInGameSaveDataItem> {
    ENGINE_TYPE(AdsInGameSaveDataItems)
public:
    Item FindSaveData(std::string_view id) const {
        return FindItem([&](const AdsInGameSaveDataItem& item) { return item.ID() == id; });
    }
    /// An empty record is not worth writing.
    void Add(const Item& item) { m_Items.Add(item); }
};

class AdsInGameSaveEntity final : public RecordSaveEntity<AdsInGameSaveEntity, AdsInGameSaveDataItems> {
public:
    static constexpr const char* Key = "AdsInGame";
    AdsInGameSaveEntity(std::string_view parentKey, bool isLoadOnRequest)
        : RecordSaveEntity(parentKey, isLoadOnRequest, {}) {}
    AdsInGameSaveDataItems& Data() { return m_Data; }

private:
    void OnCloudResolveType_Merge(AdsInGameSaveEntity& cloudData) override;
    void OnCloudResolveType_PreferCloud(AdsInGameSaveEntity& cloudData) override {
        m_Data.Replace(cloudData.m_Data.Items());
    }
};

}
