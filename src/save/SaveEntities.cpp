/*
 * Defines members of the saved options, the save root, the monitoring data and the loot system in
 * one place. Their declarations are spread over three headers, of which SaveEntities.h includes
 * the other two, so a changed signature there has to be matched here.
 */
#include "save/SaveEntities.h"
#include "engine/core/NotBuiltYet.h"

namespace App {

SettingsSaveEntity::SettingsSaveEntity(std::string_view, std::string_view, SaveEntityBase*) {}
void SettingsSaveEntity::Load() { engine::NotBuiltYet(); }
SaveEntities::SaveEntities(const engine::Ref<IGameConfig>&) {}
void SaveEntities::RegisterMessages() { engine::NotBuiltYet(); }
bool SaveEntities::CanTrySynchronizeCloudService() const { return engine::NotBuiltYet(); }
void SaveEntities::CancelWaitingForConfirmResolver() { engine::NotBuiltYet(); }
void MonitoringDataSaveEntity::Save() { engine::NotBuiltYet(); }
void LootSystemSaveEntity::Save() { engine::NotBuiltYet(); }
void LootSystemManager::ReceiveReward(const std::shared_ptr<LootBoxSaveData>&, const engine::Ref<RarityTextColors>&, PlayerSaveEntity&, bool) { engine::NotBuiltYet(); }

}
