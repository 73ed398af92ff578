/*
 * Describes the stored fields of the advert records and merges the cloud's list into the local
 * one. A record that exists here wins over the cloud's record with the same id, whatever the times
 * in the two.
 */
#include "foundation/save/AdsInGameSaveEntity.h"

ENGINE_DESCRIBE(App::AdsInGameSaveDataItem) {
    ENGINE_FIELD(m_ID);
    ENGINE_FIELD(m_Request);
    ENGINE_FIELD(m_DailyRequest);
    ENGINE_FIELD(m_DailyCount);
    ENGINE_FIELD(m_FreeRequest);
}
ENGINE_DESCRIBE(App::AdsInGameSaveDataItems) { ENGINE_FIELD(m_Items); }

namespace App {

void AdsInGameSaveDataItem::Initialize(std::string id, int64_t request, int64_t dailyRequest, int dailyCount,
                                       int64_t freeRequest) {
    m_ID = std::move(id);
    m_Request = request;
    m_DailyRequest = dailyRequest;
    m_DailyCount = dailyCount;
    m_FreeRequest = freeRequest;
    // Marks the record silently, so no PropertyChanged event is raised.
    NotifyChanged();
}

void AdsInGameSaveEntity::OnCloudResolveType_Merge(AdsInGameSaveEntity& cloudData) {
    for (const auto& cloud : cloudData.m_Data.Items())
        if (!m_Data.FindSaveData(cloud->ID())) {
            m_Data.Add(cloud);
            // Add raises no change itself, so the record carries the mark.
            cloud->NotifyChanged();
        }
}

}
