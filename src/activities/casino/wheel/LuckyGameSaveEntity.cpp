/*
 * Keeps the saved state of the prize wheels in one list, with one record per wheel id. Callers
 * look a record up, change a copy and hand it to Add, which swaps it in and announces the change.
 */
#include "activities/casino/wheel/LuckyGameSaveEntity.h"

#include "engine/core/Describe.h"
#include "foundation/save/JoinedSave.h"

ENGINE_DESCRIBE(App::LuckyWheelItemDTO) {
    ENGINE_FIELD(m_ID);
    ENGINE_FIELD(m_Chance);
}
ENGINE_DESCRIBE(App::LuckyWheelSaveData) {
    ENGINE_FIELD(m_ID);
    ENGINE_FIELD(m_SpawnTime);
    ENGINE_FIELD(m_Items);
    ENGINE_FIELD(m_SpinBoughtCount);
}
ENGINE_DESCRIBE(App::LuckyGameSaveData) { ENGINE_FIELD(m_LuckyWheelGameData); }

namespace App {

static const JoinedSave<LuckyGameSaveEntity>::Maker s_LuckyGame([](const SavePlace& place) {
    return std::make_unique<LuckyGameSaveEntity>(place.parentKey);
});

// Gives a pointer into the list, or null when the wheel has no record yet.
LuckyWheelSaveData* LuckyGameSaveEntity::FindLuckyWheelData(std::string_view id) {
    return m_Data.m_LuckyWheelGameData.Find([&](const LuckyWheelSaveData& wheel) { return wheel.m_ID == id; });
}

void LuckyGameSaveEntity::Add(LuckyWheelSaveData wheel) {
    // The record came by value, so removing the old one cannot harm it even if it was copied from
    // this list.
    m_Data.m_LuckyWheelGameData.RemoveAll([&](const LuckyWheelSaveData& old) { return old.m_ID == wheel.m_ID; });
    m_Data.m_LuckyWheelGameData.Add(std::move(wheel));
    NotifyChanged();
}

void LuckyGameSaveEntity::OnCloudResolveType_PreferCloud(LuckyGameSaveEntity& cloudData) {
    // A cloud save that was never stored leaves the local wheels alone. Otherwise its list
    // replaces the local one as a whole.
    if (!cloudData.IsStored()) return;
    m_Data.m_LuckyWheelGameData = cloudData.m_Data.m_LuckyWheelGameData;
    NotifyChanged();
}

}
