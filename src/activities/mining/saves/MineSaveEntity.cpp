/*
 * Binds the values of one mine to their keys, each with the cloud rule for merges, and lets a
 * merge through only between records of the same mine.
 */
#include "activities/mining/saves/MineSaveEntity.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace App {

MineSaveEntity::MineSaveEntity(std::string_view parentKey, std::string_view key)
    : ActivitySaveEntity(parentKey, key), settingsId(key) {
    using enum MergeRule;
    Keep("mineId", &MineSaveEntity::mineId, 0, Cloud);
    Keep("isActive", &MineSaveEntity::isActive, false, Cloud);
    Keep("remainingOre", &MineSaveEntity::remainingOre, 0, Cloud);
    // The coordinates are members of a member, which a plain member pointer can't name.
    Keep("X", [](auto& mine) -> int& { return mine.coordinate.x; }, 0, Cloud);
    Keep("Y", [](auto& mine) -> int& { return mine.coordinate.y; }, 0, Cloud);
}

void MineSaveEntity::Dump() {
    engine::Log::Error("EntityKey: {0}  SettingsId: {1}  MineId: {2}  IsActive: {3}  RemainingOre: {4}  Coord: {5}",
                       EntityKey, settingsId, mineId, isActive, remainingOre,
                       engine::Format("({0},{1})", coordinate.x, coordinate.y));
}

void MineSaveEntity::OnCloudDataMerge(MineSaveEntity& cloud) {
    // A cloud record with another `settingsId` is ignored and leaves this one unchanged.
    if (cloud.settingsId == settingsId) MergeCloudData_Internal(cloud);
}

}
