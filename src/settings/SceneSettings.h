#pragma once
#include "engine/assets/Assets.h"
#include "gui/SceneType.h"
#include "settings/SettingsAsset.h"

namespace App {

class SceneSettingItem final : public SettingsItem {
    ENGINE_TYPE(SceneSettingItem)
public:
    const engine::AssetLink<engine::Scene>& SceneReference() const { return sceneReference; }
    const std::string& SceneName() const { return sceneName; }
    App::SceneType SceneType() const { return sceneType; }

private:
    engine::AssetLink<engine::Scene> sceneReference;
    std::string sceneName;
    App::SceneType sceneType = App::SceneType::Game;
};

/// Every scene that can be loaded, by the ID used throughout the game.
class SceneSettings final : public SettingsAsset<SceneSettingItem> {
    ENGINE_TYPE(SceneSettings)
public:
    /// The first scene of that kind.
    engine::Ref<SceneSettingItem> Get(SceneType sceneType);
};

}
