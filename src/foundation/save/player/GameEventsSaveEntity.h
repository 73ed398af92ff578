/*
 * Holds the player's event records in a list that a save entity stores under one key. A record is
 * made empty and then gets its id and activation time through Initialize. Against the cloud, a
 * merge only adds events whose id the device lacks, while preferring the cloud replaces the whole
 * list.
 */
#pragma once
#include "foundation/save/SaveRecords.h"
#include "foundation/settings/ReuseActionController.h"

namespace App {

/// One event of the calendar, as the player has met it.
class GameEventSettingsDataBase : public NotifyPropertyChangedBase {
    ENGINE_TYPE(GameEventSettingsDataBase)
public:
    const std::string& GameEventID() const { return m_GameEventID; }
    const std::shared_ptr<App::ReuseActionSaveData>& ReuseActionSaveData() const { return m_ReuseActionSaveData; }
    bool IsTerminated() const { return m_IsTerminated; }
    int RepeatedCount() const { return m_RepeatedCount; }
    int64_t ActivatedTimeStampTick() const { return m_ActivatedTimeStampTick; }

    // The public call is not virtual; derived records extend Initialize_Internal instead. An
    // override must call the base version or set up the rest otherwise, because the id, the timer
    // and the activation time are filled in there.
    void Initialize(const std::string& gameEventID, engine::DateTime activatedTimeStamp) {
        Initialize_Internal(gameEventID, activatedTimeStamp);
    }
    void SetIsTerminated(bool isTerminated);
    void SetRepeated(int repeatedCount);
    /// All but the id.
    void MergeCloudData(const GameEventSettingsDataBase& cloudData);
    bool IsChanged() const override {
        // The timer can change without this record's flag being set, so both are asked; a null
        // timer counts as unchanged.
        return m_IsChanged || (m_ReuseActionSaveData && m_ReuseActionSaveData->IsChanged());
    }

protected:
    virtual void Initialize_Internal(const std::string& gameEventID, engine::DateTime activatedTimeStamp);
    void DiscardNotifyChanged_Internal() override;

private:
    std::string m_GameEventID;
    // Made at once, so a record has a timer even before Initialize gives it a new one.
    std::shared_ptr<App::ReuseActionSaveData> m_ReuseActionSaveData = std::make_shared<App::ReuseActionSaveData>();
    bool m_IsTerminated = false; ///< over for this player
    int m_RepeatedCount = 0;
    // Not comparable with the universal ticks a booster keeps: the two differ by the time zone's
    // offset.
    int64_t m_ActivatedTimeStampTick = 0; ///< local ticks
};

class GameEventsSaveData final : public SaveDataItemsBase<GameEventSettingsDataBase> {
    ENGINE_TYPE(GameEventsSaveData)
public:
    const List& GameEventsSettingsItems() const { return m_Items; }
    void AddUnique(const Item& item) {
        if (!m_Items.Contains(item)) Add(item);
    }
    void RemoveUnknown();
};

class GameEventsSaveEntity final : public RecordSaveEntity<GameEventsSaveEntity, GameEventsSaveData> {
public:
    static constexpr const char* Key = "GameEvents";
    GameEventsSaveEntity(std::string_view parentKey, std::function<void()> onSavedAction)
        : RecordSaveEntity(parentKey, false, std::move(onSavedAction)) {}
    App::GameEventsSaveData& GameEventsSaveData() { return m_Data; }

private:
    void LoadData() override;
    void OnCreateMockData() override;
    void OnCloudResolveType_Merge(GameEventsSaveEntity& cloudData) override {
        // Events known to both sides keep the device's values. With A and B here and B and C in
        // the cloud, only C is added.
        m_Data.AddMissing(cloudData.m_Data.Items(), &GameEventSettingsDataBase::GameEventID);
    }
    // Events known only to the device go with the old list.
    void OnCloudResolveType_PreferCloud(GameEventsSaveEntity& cloudData) override {
        m_Data.Replace(cloudData.m_Data.Items());
    }
};

}
