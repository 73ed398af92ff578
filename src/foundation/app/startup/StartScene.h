#pragma once
#include "engine/scene/Scene.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/settings/GameConfigDataform.h"

namespace App {

class InitialGameControl;
class LocalNotificationScheduler;
class SceneLoadManager;

/// All that the first scene of the game does: it loads the start scene.
class InitialScene final : public engine::Component {
    ENGINE_TYPE(InitialScene)
private:
    void OnFirstFrame() override;
    engine::AssetLink<engine::Scene> loadingStartScene;
};

/// Makes the data that outlive every scene, shows the start screen and asks for the main menu.
class StartScene final : public SceneBase {
    ENGINE_TYPE(StartScene)
protected:
    bool CanInitializeSettings() const override { return false; }
    void OnInitialize() override;

private:
    void OnObjectCreated() override;
    void OnFrame(float) override;

    engine::Held<GameConfigDataform> m_GameConfig;
    engine::Ref<LocalNotificationScheduler> localNotificationsScheduler; ///< may be missing
    engine::Ref<InitialGameControl> gameControl;
    bool isInitialized = false;
    bool isLoading = false;
    engine::Ref<SceneLoadManager> sceneLoader;
};

}
