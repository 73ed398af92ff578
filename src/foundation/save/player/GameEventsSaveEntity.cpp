/*
 * Records how the player stands with calendar events and prunes those that the settings catalogue
 * no longer lists. Pruning follows directly after loading and leaves copies alone. The setters
 * store their value and raise the change notice; discarding that notice also clears the one of the
 * nested timer.
 */
#include "foundation/save/player/GameEventsSaveEntity.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameEventSettings.h"
#include "foundation/util/time/DateTimeService.h"

ENGINE_DESCRIBE(App::GameEventSettingsDataBase) {
    ENGINE_FIELD(m_GameEventID);
    ENGINE_FIELD(m_ReuseActionSaveData);
    ENGINE_FIELD(m_IsTerminated);
    ENGINE_FIELD(m_RepeatedCount);
    ENGINE_FIELD(m_ActivatedTimeStampTick);
}
ENGINE_DESCRIBE(App::GameEventsSaveData) { type.Field("m_GameEventsSettingsItems", &GameEventsSaveData::m_Items); }

namespace App {

void GameEventSettingsDataBase::Initialize_Internal(const std::string& gameEventID,
                                                    engine::DateTime activatedTimeStamp) {
    // A new timer object replaces the old one, so whoever still holds the earlier pointer no
    // longer follows this record.
    m_ReuseActionSaveData = std::make_shared<App::ReuseActionSaveData>();
    m_GameEventID = gameEventID;
    m_ActivatedTimeStampTick = activatedTimeStamp.ticks;
    OnNotifyPropertyChanged();
}

void GameEventSettingsDataBase::SetIsTerminated(bool isTerminated) {
    m_IsTerminated = isTerminated;
    OnNotifyPropertyChanged();
}

void GameEventSettingsDataBase::SetRepeated(int repeatedCount) {
    m_RepeatedCount = repeatedCount;
    OnNotifyPropertyChanged();
}

void GameEventSettingsDataBase::MergeCloudData(const GameEventSettingsDataBase& cloudData) {
    // Only the pointer is taken over: afterwards both records share the cloud record's timer, and
    // a change made through one shows in the other.
    m_ReuseActionSaveData = cloudData.m_ReuseActionSaveData;
    m_IsTerminated = cloudData.m_IsTerminated;
    m_RepeatedCount = cloudData.m_RepeatedCount;
    m_ActivatedTimeStampTick = cloudData.m_ActivatedTimeStampTick;
    OnNotifyPropertyChanged();
}

void GameEventSettingsDataBase::DiscardNotifyChanged_Internal() {
    // The timer keeps a change flag of its own that IsChanged also reads, so the two are cleared
    // together.
    SetIsChanged(false);
    if (m_ReuseActionSaveData) m_ReuseActionSaveData->DiscardNotifyChanged();
}

void GameEventsSaveData::RemoveUnknown() {
    const auto known = SettingsManager::GameEventItemsSetting();
    if (known)
        m_Items.RemoveAll(
            [&](const Item& item) { return !known->Find(item->GameEventID()); }); // without the catalogue nobody knows
}

void GameEventsSaveEntity::LoadData() {
    RecordSaveEntity::LoadData();
    // The base load must come first, since it fills the list that is pruned here. A copy keeps its
    // unknown events, and an empty list spares the catalogue lookup.
    if (!IsCopy() && !m_Data.Items().IsEmpty()) m_Data.RemoveUnknown();
}

void GameEventsSaveEntity::OnCreateMockData() {
    for (int i = 0; i < 2; ++i) {
        const auto item = std::make_shared<GameEventSettingsDataBase>();
        // Makes testGameEvent_1, activated now, and testGameEvent_2, activated one hour later.
        item->Initialize("testGameEvent_" + std::to_string(i + 1), DateTimeService::Now().AddHours(i));
        m_Data.Add(item);
    }
}

}
