#pragma once
#include "save/MonitoringDataSaveEntity.h"
#include "save/PlayerSaveEntity.h"
#include "save/TutorialSaveEntity.h"

namespace App {

class IGameConfig;
class SaveEntityBase;

/// The saved options.
struct SettingsSaveEntity {
    SettingsSaveEntity() = default;
    /// On its own, without the game's other saves.
    SettingsSaveEntity(std::string_view rootKey, std::string_view key, SaveEntityBase* parent);
    void Load();

    int graphicQuality = 2;        ///< 0 low, 1 medium, 2 high, 3 very high
    bool enableShadows = true;
    bool enableDepthBuffer = true;
    bool enableImageEffecs = true;
    float sightSetting = 1;        ///< part of the farthest view
    float exposureMultiplier = 0.5f;
};

/// The root of everything the player keeps.
class SaveEntities final : public engine::Object {
public:
    explicit SaveEntities(const engine::Ref<IGameConfig>& gameConfig);

    /// After each scene load, which drops all subscriptions.
    void RegisterMessages();
    bool CanTrySynchronizeCloudService() const;
    void CancelWaitingForConfirmResolver();

    PlayerSaveEntity playerSave;
    SettingsSaveEntity settingsSave;
    TutorialSaveEntity tutorialSave;
    MonitoringDataSaveEntity monitoringDataSave;
};

}
