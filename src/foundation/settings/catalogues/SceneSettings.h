#pragma once
#include "engine/assets/Assets.h"
#include "foundation/gui/SceneType.h"
#include "foundation/settings/SettingsAsset.h"
#include "foundation/settings/catalogues/SceneAdSettings.h"

namespace engine {

class Scene;
class Sprite;

}

namespace App {

class SceneSettingItem final : public SettingsItem {
    ENGINE_TYPE(SceneSettingItem)
public:
    APP_SETTING(engine::AssetLink<engine::Scene>, sceneReference, SceneReference)
    APP_SETTING(std::string, sceneName, SceneName)
    APP_SETTING(App::SceneType, sceneType, SceneType)
    APP_SETTING(int, nameID, NameID)                                               ///< text of its name
    APP_SETTING(engine::AssetLink<engine::Sprite>, imageReference, ImageReference) ///< for loading screens and lists
    APP_SETTING(App::SceneAdSettings, sceneAdSettings, SceneAdSettings)
    APP_SETTING(float, hideLoadingScreenDelay,
                HideLoadingScreenDelay) ///< seconds that the loading screen stays once the scene is ready
};

/// Every scene that can be loaded, by the ID used throughout the game.
class SceneSettings final : public SettingsAsset<SceneSettingItem> {
    ENGINE_TYPE(SceneSettings)
public:
    /// The first scene of that kind.
    engine::Ref<SceneSettingItem> Get(SceneType sceneType) {
        return items.Find([&](const SceneSettingItem& item) { return item.sceneType == sceneType; });
    }
};

}
