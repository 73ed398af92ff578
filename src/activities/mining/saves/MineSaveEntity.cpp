#include "activities/mining/saves/MineSaveEntity.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace App {

void MineSaveEntity::LoadData() {
    mineId = GetInt("mineId");
    isActive = GetBool("isActive");
    remainingOre = GetInt("remainingOre");
    coordinate = {GetInt("X"), GetInt("Y")};
}

void MineSaveEntity::SaveData() {
    SaveParam("mineId", mineId);
    SaveParam("isActive", isActive);
    SaveParam("remainingOre", remainingOre);
    SaveParam("X", coordinate.x);
    SaveParam("Y", coordinate.y);
}

void MineSaveEntity::DeleteData() {
    for (const char* key : {"mineId", "isActive", "remainingOre", "X", "Y"}) DeleteParam(key);
}

void MineSaveEntity::Dump() {
    engine::Log::Error("EntityKey: {0}  SettingsId: {1}  MineId: {2}  IsActive: {3}  RemainingOre: {4}  Coord: {5}",
                       EntityKey, settingsId, mineId, isActive, remainingOre,
                       engine::Format("({0},{1})", coordinate.x, coordinate.y));
}

void MineSaveEntity::OnCloudDataMerge(MineSaveEntity& cloud) {
    if (cloud.settingsId != settingsId) return;
    mineId = cloud.mineId;
    isActive = cloud.isActive;
    remainingOre = cloud.remainingOre;
    coordinate = cloud.coordinate;
}

}
