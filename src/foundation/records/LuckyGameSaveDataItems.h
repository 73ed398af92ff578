/*
 * Keeps the ticket count of each lucky wheel in the save data, looks it up by id and notifies when
 * it is set.
 */
#pragma once
#include "foundation/save/SaveRecords.h"

namespace App {

/// The player's tickets for one lucky wheel.
class LuckyGameSaveDataItem final : public NotifyPropertyChangedBase {
    ENGINE_TYPE(LuckyGameSaveDataItem)
public:
    const std::string& ID() const { return m_ID; }
    int Count() const { return m_Count; }
    void Initialize(std::string id, int count) {
        m_ID = std::move(id), m_Count = count;
        // Comes after both assignments, so that listeners read the new values.
        OnNotifyPropertyChanged();
    }
    // Hands over a copy of the id, so the move inside Initialize does not empty the member it came
    // from.
    void SetCount(int count) { Initialize(m_ID, count); }

private:
    std::string m_ID;
    int m_Count = 0;
};

class LuckyGameSaveDataItems final : public SaveDataItemsBase<LuckyGameSaveDataItem> {
    ENGINE_TYPE(LuckyGameSaveDataItems)
public:
    Item Find(std::string_view id) const {
        return FindItem([&](const LuckyGameSaveDataItem& item) { return item.ID() == id; });
    }
};

}
