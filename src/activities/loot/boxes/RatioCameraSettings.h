#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Component.h"
#include "foundation/app/Ratio.h"

namespace App {

struct CameraPositionByItemsCount {
    ENGINE_RECORD(CameraPositionByItemsCount)
    uint8_t lootCount = 0;
    engine::Vector3 cameraPosition; ///< local
};

/// Where the loot camera stands on screens of one shape.
struct RatioSpawningCameraSettings {
    ENGINE_RECORD(RatioSpawningCameraSettings)
    Ratio ratio{};
    engine::List<CameraPositionByItemsCount> cameraPositionByLootCount, cameraPositionByLootBoxCount;

    /// That of the largest count when none has this one.
    const CameraPositionByItemsCount* FindCameraPositionByLootCount(int count) const;
    const CameraPositionByItemsCount* GetCameraPositionByLootBoxCount(int count) const;
};

class RatioCameraSettingsProviderSettings final : public engine::Asset {
    ENGINE_TYPE(RatioCameraSettingsProviderSettings)
public:
    engine::List<RatioSpawningCameraSettings> spawningCameraPositionSettings;
};

class RatioCameraSettingsProvider final : public engine::Component {
    ENGINE_TYPE(RatioCameraSettingsProvider)
public:
    /// For the main camera's present shape; nothing when none is authored.
    const RatioSpawningCameraSettings* RatioCameraSettings() const;

private:
    engine::Held<RatioCameraSettingsProviderSettings> settings;
};

}
