/*
 * Keeps one start time for each checker id, so that a checker can look up its last run. The items
 * are shared pointers, so changing one that Find returned also changes the stored entry.
 */
#pragma once
#include "engine/core/List.h"

namespace App {

/// When a start-up checker ran last.
struct StartUpCheckerSaveDataItem {
    std::string m_ID;
    int64_t m_Start = 0;    ///< ticks of the local clock
    void Initialize(std::string id, int64_t start) { m_ID = std::move(id), m_Start = start; }
};

class StartUpCheckerSaveData {
public:
    // Null when the id is unknown.
    std::shared_ptr<StartUpCheckerSaveDataItem> Find(std::string_view id) const {
        const auto* found = m_Items.Find([&](const auto& item) { return item->m_ID == id; });
        return found ? *found : nullptr;
    }
    /// Not twice for one id.
    void Add(const std::shared_ptr<StartUpCheckerSaveDataItem>& item) { if (!Find(item->m_ID)) m_Items.Add(item); }

private:
    engine::List<std::shared_ptr<StartUpCheckerSaveDataItem>> m_Items;
};

struct MonitoringDataSaveEntity {
    // The type needs its App:: prefix because the member has the same name.
    App::StartUpCheckerSaveData StartUpCheckerSaveData;
    void Save();
};

}
