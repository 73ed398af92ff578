/*
 * Loads and saves the monitoring entity and gives the stored names of the start-up checkers'
 * records and the tutorial's states.
 */
#include "foundation/save/MonitoringDataSaveEntity.h"
#include "engine/core/Log.h"
#include "foundation/save/TutorialSaveEntity.h"

ENGINE_DESCRIBE_ENUM(App::TutorialStateType) { type.values = {{"None", 1}, {"Done", 2}, {"Skip", 3}, {"Ready", 4}}; }
ENGINE_DESCRIBE(App::TutorialSaveData) { ENGINE_FIELD(m_State); }
ENGINE_DESCRIBE(App::StartUpCheckerSaveDataItem) {
    ENGINE_FIELD(m_ID);
    ENGINE_FIELD(m_Start);
}
ENGINE_DESCRIBE(App::StartUpCheckerSaveData) { ENGINE_FIELD(m_Items); }

namespace App {

void MonitoringDataSaveEntity::LoadData() {
    IsFirstRainCompleted.Load();
    GetRecord("StartUpCheckerSaveData", StartUpCheckerSaveData);
    // Follows GetRecord so that it works on the loaded items.
    StartUpCheckerSaveData.Initialize();
}

void MonitoringDataSaveEntity::SaveData() {
    IsFirstRainCompleted.Save();
    SaveRecord("StartUpCheckerSaveData", StartUpCheckerSaveData);
}

void MonitoringDataSaveEntity::DiscardNotifyChanged_Internal() {
    // IsChanged also asks this list, so clearing the entity's own mark alone would leave it
    // reporting a change.
    StartUpCheckerSaveData.DiscardNotifyChanged();
    AbstractSaveEntity::DiscardNotifyChanged_Internal();
}

void MonitoringDataSaveEntity::Dump() { engine::Log::Info("Entity Key: {0}", EntityKey); }

}
