/*
 * Stores the player's boosters as a list of records and merges it with the cloud's list by the
 * count per booster id, since several records may share an id. A record is stamped with the time
 * it is made and later changed through SetProperties, which raises the change notice. Its
 * catalogue entry is looked up on demand and not stored.
 */
#include "foundation/save/player/BoostersSaveEntity.h"
#include "engine/core/Log.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/BoosterSettings.h"
#include "foundation/util/time/DateTimeService.h"

ENGINE_DESCRIBE(App::BoosterSaveData) {
    ENGINE_FIELD(m_BoosterID);
    ENGINE_FIELD(m_BuyedTimeStamp);
    ENGINE_FIELD(m_IsActivated);
    ENGINE_FIELD(m_ReuseActionSaveData);
}
ENGINE_DESCRIBE(App::BoostersSaveData) { type.Field("boosters", &BoostersSaveData::m_Items); }

namespace App {

BoosterSaveData::BoosterSaveData(std::string boosterID, Timer reuseActionSaveData, bool isActivated)
    : m_BoosterID(std::move(boosterID)),
      m_BuyedTimeStamp(DateTimeService::UtcNow().ticks),
      m_IsActivated(isActivated),
      m_ReuseActionSaveData(std::move(reuseActionSaveData)) {}

engine::Ref<BoosterSettingItem> BoosterSaveData::BoosterSettingItem() const {
    const auto settings = SettingsManager::BoosterSettings();
    // Null also comes back when the catalogue itself is not there, so callers must check the
    // result.
    return settings ? settings->Find(m_BoosterID) : nullptr;
}

void BoosterSaveData::SetProperties(Timer reuseActionSaveData, bool isActivated) {
    m_ReuseActionSaveData = std::move(reuseActionSaveData);
    m_IsActivated = isActivated;
    OnNotifyPropertyChanged();
}

void BoosterSaveData::DiscardNotifyChanged_Internal() {
    // IsChanged reports this flag or the timer's, so both are cleared; clearing one alone could
    // leave the record changed.
    SetIsChanged(false);
    if (m_ReuseActionSaveData) m_ReuseActionSaveData->DiscardNotifyChanged();
}

int BoostersSaveEntity::GetCount(const App::BoostersSaveData::List& items, std::string_view boosterID) {
    return int(std::ranges::count_if(items, [&](const auto& item) { return item->BoosterID() == boosterID; }));
}

void BoostersSaveEntity::Dump() { engine::Log::Info("Entity Key: {0}", EntityKey); }

void BoostersSaveEntity::OnCreateMockData() {
    const auto timer = std::make_shared<ReuseActionSaveData>();
    timer->Initialize(1, 1000);
    // Both records hold the same timer object, so a change to it shows in both.
    m_Data.Replace({std::make_shared<BoosterSaveData>("booster_1", timer, true),
                    std::make_shared<BoosterSaveData>("booster_2", timer, true)});
}

/// As many of each kind as the cloud has, at least.
void BoostersSaveEntity::OnCloudResolveType_Merge(BoostersSaveEntity& cloudData) {
    engine::Map<std::string, int> missing;
    for (const auto& cloud : cloudData.m_Data.Items()) {
        const std::string& id = cloud->BoosterID();
        // The shortfall is worked out once per id, before a record of that id is added, because
        // adding changes the local count. With three of a kind in the cloud and one here it is 2:
        // the first two cloud records are added and the third is skipped.
        if (!missing.Contains(id))
            missing.Add(id, GetCount(cloudData.m_Data.Items(), id) - GetCount(m_Data.Items(), id));
        // A zero or negative shortfall just counts further down, so surplus local boosters stay.
        if (missing.Get(id)-- > 0) m_Data.Add(cloud);
    }
}

}
