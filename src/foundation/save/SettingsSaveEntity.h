#pragma once
#include "foundation/save/SaveProperties.h"
#include "foundation/save/cloud/CloudSaveEntity.h"

namespace App {

/// X(class, field, default). Each is stored under its own name, in this order.
#define APP_OPTIONS(X)                                                                                      \
    X(float, screenSensitivy, 0.38f) /* of the camera to touches */                                         \
    X(float, sightSetting, 0.3f)     /* of aiming; also the part of the farthest view */                    \
    X(float, soundVolume, 1.f)                                                                              \
    X(float, musicVolume, 0.35f)                                                                            \
    X(int, graphicQuality, 1)                           /* 0 low, 1 medium, 2 high, 3 very high */          \
    X(int, memoryRam, engine::Platform::SystemMemory()) /* MB, as the game first met the device */          \
    X(bool, isPlayersGuideRead, false)                                                                      \
    X(engine::List<int>, disabledSongIndexes, {}) /* songs the player does not want */                      \
    X(bool, musicEnabled, true)                                                                             \
    X(engine::List<int>, knownFurnitureTypes, {}) /* the player has seen them */                            \
    X(bool, enableShadows, false)                                                                           \
    X(bool, enableImageEffecs, false)                                                                       \
    X(bool, enableDepthBuffer, false)                                                                       \
    X(bool, enableDayNight, false)                                                                          \
    X(float, dayNightRotate, NoDayNightRotate)                                                              \
    X(bool, isCheckCloudDataEnableOnCloud, false) /* the cloud was asked whether this device saves there */ \
    X(bool, enableDestructionCars, false)                                                                   \
    X(bool, enableTalkingNpcs, true)                                                                        \
    X(bool, enableHints, true)                                                                              \
    X(int, aimAssistLevel, 0)                                                                               \
    X(float, exposureMultiplier, 0.5f)                                                                      \
    X(bool, invertYAxis, false)                                                                             \
    X(float, canvasScalerGameViewMatch, 0.375f) /* 0 by the width, 1 by the height */

/// The player's options, the same for all titles. Change the fields and call `Save`.
class SettingsSaveEntity final : public CloudSaveEntity<SettingsSaveEntity> {
public:
    static constexpr float NoDayNightRotate = std::numeric_limits<float>::lowest(); ///< no position is remembered
    SettingsSaveEntity(std::string_view parentKey, std::string_view key, std::function<void()> savedAction = {})
        : CloudSaveEntity(parentKey, key, std::move(savedAction)) {
        dayNightRotate = NoDayNightRotate;
        exposureMultiplier = 0.5f;
        canvasScalerGameViewMatch = 0.375f;
    }

    BoolSaveProperty CloudSaveEnabled{*this, "cloudSaveEnabled"};
#define APP_OPTION(Type, field, ...) Type field{};
    APP_OPTIONS(APP_OPTION)
#undef APP_OPTION

    void SaveDayNightRotate();
    void Dump() override;

private:
    void LoadData() override;
    void SaveData() override;
    void DeleteData() override;
    void OnCloudResolveType_Merge(SettingsSaveEntity& cloudData) override {
        if (!CloudSaveEnabled.Value()) CloudSaveEnabled.SetValue(cloudData.CloudSaveEnabled.Value());
    }
    void OnCloudResolveType_PreferCloud(SettingsSaveEntity& cloudData) override { OnCloudResolveType_Merge(cloudData); }
};

}
