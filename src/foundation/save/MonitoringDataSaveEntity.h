/*
 * Keeps the last start of each start-up checker, by id, and whether the first rain is over. The
 * entity counts as changed when it, the list or the rain flag has changed, and that answer decides
 * whether it may be saved.
 */
#pragma once
#include "foundation/save/SaveProperties.h"
#include "foundation/save/SaveRecords.h"

namespace App {

/// When a start-up checker ran last.
class StartUpCheckerSaveDataItem final : public NotifyPropertyChangedBase {
    ENGINE_TYPE(StartUpCheckerSaveDataItem)
public:
    const std::string& ID() const { return m_ID; }
    int64_t Start() const { return m_Start; }
    void Initialize(std::string id, int64_t start) {
        // Both values are set before the single event, so a listener never sees a new id with the
        // old time.
        m_ID = std::move(id), m_Start = start;
        OnNotifyPropertyChanged();
    }

private:
    std::string m_ID;
    int64_t m_Start = 0; ///< ticks of the local clock
};

class StartUpCheckerSaveData final : public SaveDataItemsBase<StartUpCheckerSaveDataItem> {
    ENGINE_TYPE(StartUpCheckerSaveData)
public:
    Item Find(std::string_view id) const {
        return FindItem([&](const StartUpCheckerSaveDataItem& item) { return item.ID() == id; });
    }
    bool CanAdd(std::string_view id) const { return !Find(id); }
    /// Not twice for one id.
    void Add(const Item& item) {
        // A second item with a known id is dropped silently and the first keeps its start time. To
        // record a new start, initialize the item that Find returns.
        if (CanAdd(item->ID())) SaveDataItemsBase::Add(item);
    }
    void Remove(const Item& item) {
        m_Items.Remove(item);
        // The removed item can no longer report a change, so the list marks itself.
        OnNotifyPropertyChanged();
    }
};

class MonitoringDataSaveEntity final : public AbstractSaveEntity {
public:
    static constexpr const char* Key = "MonitoringData";
    MonitoringDataSaveEntity(std::string_view parentKey, std::function<void()> savedAction)
        : AbstractSaveEntity(parentKey, Key, std::move(savedAction)) {}

    // The member has the name of its type, so the type needs App:: in front.
    App::StartUpCheckerSaveData StartUpCheckerSaveData;
    BoolSaveProperty IsFirstRainCompleted{*this, EntityKey}; ///< stored progress has it under the entity's whole key

    bool IsChanged() const override {
        return m_IsChanged || StartUpCheckerSaveData.IsChanged() || IsFirstRainCompleted.IsChanged();
    }
    // Before loading, the fields hold defaults, which must not replace what is stored.
    bool CanSave() const override { return IsLoaded() && IsChanged(); }
    void Dump() override;

private:
    void LoadData() override;
    void SaveData() override;
    void DeleteData() override { DeleteParam(Key); } // checkers and rain go on as they were
    void DiscardNotifyChanged_Internal() override;
};

}
