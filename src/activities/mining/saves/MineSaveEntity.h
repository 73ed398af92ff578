/*
 * Describes the stored state of a mine, identified by the key it was constructed with.
 */
#pragma once
#include "activities/mining/CellData.h"
#include "foundation/save/activities/ActivitySaveEntity.h"

namespace App {

/// A record of one mine. No feature creates it.
class MineSaveEntity final : public ActivitySaveEntity<MineSaveEntity> {
public:
    MineSaveEntity(std::string_view parentKey, std::string_view key);
    void Dump() override;

    // A copy of the constructor's key; being constant, it can serve to match records in a merge.
    const std::string settingsId;
    int mineId = 0;
    bool isActive = false;
    int remainingOre = 0;
    BoringCoordinate coordinate;

private:
    void OnCloudDataMerge(MineSaveEntity& cloud) override;
};

}
