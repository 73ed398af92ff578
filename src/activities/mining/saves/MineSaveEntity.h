#pragma once
#include "activities/mining/CellData.h"
#include "foundation/save/cloud/CloudSaveEntity.h"

namespace App {

/// A record of one mine. No feature creates it.
class MineSaveEntity final : public CloudSaveEntity<MineSaveEntity> {
public:
    MineSaveEntity(std::string_view parentKey, std::string_view key)
        : CloudSaveEntity(parentKey, key), settingsId(key) {}
    void Dump() override;

    const std::string settingsId;
    int mineId = 0;
    bool isActive = false;
    int remainingOre = 0;
    BoringCoordinate coordinate;

private:
    void LoadData() override;
    void SaveData() override;
    void DeleteData() override;
    void OnCloudDataMerge(MineSaveEntity& cloud) override;
};

}
