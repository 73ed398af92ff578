/*
 * Describes the saved ad entries field by field, fills single entries and merges a cloud save into
 * the local one.
 */
#include "save/AdsInGameSaveEntity.h"

ENGINE_DESCRIBE(App::AdsInGameSaveDataItem) {
    type.Field("m_ID", &AdsInGameSaveDataItem::m_ID);
    type.Field("m_Request", &AdsInGameSaveDataItem::m_Request);
    type.Field("m_DailyRequest", &AdsInGameSaveDataItem::m_DailyRequest);
    type.Field("m_DailyCount", &AdsInGameSaveDataItem::m_DailyCount);
    type.Field("m_FreeRequest", &AdsInGameSaveDataItem::m_FreeRequest);
}
ENGINE_DESCRIBE(App::AdsInGameSaveDataItems) { type.Field("m_Items", &AdsInGameSaveDataItems::m_Items); }

namespace App {

void AdsInGameSaveDataItem::Initialize(std::string id, int64_t request, int64_t dailyRequest, int dailyCount, int64_t freeRequest) {
    m_ID = std::move(id);
    m_Request = request;
    m_DailyRequest = dailyRequest;
    m_DailyCount = dailyCount;
    m_FreeRequest = freeRequest;
    // Comes last, so that listeners see the complete entry.
    NotifyChanged();
}

// Local entries win: an id that exists here stays untouched, even if the cloud has other values.
// Local a and b with cloud b and c end as local a and b plus cloud c.
void AdsInGameSaveEntity::OnCloudResolveType_Merge(AdsInGameSaveEntity& cloudData) {
    for (const auto& cloud : cloudData.m_Data.Items())
        if (!m_Data.FindSaveData(cloud->ID())) {
            m_Data.Add(cloud);
            // Sent after adding, when the entry is already in the list.
            cloud->NotifyChanged();
        }
}

}
