#pragma once
#include "engine/audio/AudioSource.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/loading/ISceneLoaderListener.h"

namespace engine {
class Camera;
}

namespace App {

class LoadingScreen;

/// Carries out every change of scene, one at a time, behind the loading screen. It survives them all.
class StandaloneSceneLoader final : public engine::Component {
    ENGINE_TYPE(StandaloneSceneLoader)
public:
    static engine::Ref<StandaloneSceneLoader> Instance() { return s_Instance; }
    bool IsIdle() const { return !m_IsLoading; }

    void LoadScene(const std::string& sceneID, const engine::Ref<GameData>& gameData);
    void LoadSceneWithoutSettings(const std::string& sceneName, const engine::Ref<GameData>& gameData,
                                  const std::string& sceneID);
    void LoadAdditiveScene(const std::string& sceneID, const engine::Ref<GameData>& gameData);
    void UnloadAdditiveScene(const std::string& sceneID, const engine::Ref<GameData>& gameData);
    /// Through an empty scene in between, so that everything of the old one is gone first.
    void ReloadCurrentScene(const std::string& sceneID, const engine::Ref<GameData>& gameData);
    void ClearSceneHandles() { m_SceneHandles.Clear(); }
    /// Nothing, with an error in the log, for an unknown id.
    engine::Ref<SceneSettingItem> FindSettings(const std::string& sceneID) const;

private:
    void OnObjectCreated() override;

    /// Runs the coroutine unless one is running; any end allows the next one.
    void Start(engine::Runlet routine);
    engine::Runlet Guarded_Runlet(engine::Runlet routine);
    engine::Runlet LoadScene_Runlet(engine::Ref<SceneSettingItem> settings, engine::Ref<GameData> gameData);
    engine::Runlet LoadSceneWithoutSettings_Runlet(std::string sceneName, engine::Ref<GameData> gameData,
                                                   std::string sceneID);
    engine::Runlet LoadAdditiveScene_Runlet(engine::Ref<SceneSettingItem> settings, engine::Ref<GameData> gameData);
    engine::Runlet UnloadAdditiveScene_Runlet(engine::Ref<SceneSettingItem> settings, engine::Ref<GameData> gameData);
    engine::Runlet ReloadScene_Runlet(engine::Ref<SceneSettingItem> settings, engine::Ref<GameData> gameData);
    /// With the progress on the loading screen; raises an error when the scene does not come.
    engine::Runlet Await_Runlet(engine::SceneLoad load);
    /// Waits for a scene that replaces the old one. When it fails to load, the old one runs again.
    engine::Runlet AwaitOrRestore_Runlet(engine::SceneLoad load, engine::Ref<SceneBase> oldRoot,
                                         engine::Ref<GameData> gameData);

    engine::Ref<App::LoadingScreen> GetOrCreateLoadingScreen(const engine::Ref<GameData>& gameData);
    engine::List<engine::Ref<ISceneLoaderListener>> GetSceneListeners() const;
    void SetCamerasActive(bool isActive, bool isAdditiveScene);
    template <class Data>
    void Report(void (ISceneLoaderListener::*tell)(const Data&), const Data& data);
    /// Only a root object itself carries a scene root.
    static engine::Ref<SceneBase> FindSceneComponent(const engine::Ref<engine::Scene>& scene);

    engine::Held<engine::Blueprint> loadingScreenBlueprint;
    engine::Held<engine::AudioClip> soundCompleted; ///< may be empty
    engine::Ref<engine::AudioSource> audioSource;
    engine::Ref<engine::Camera> camera;                                  ///< its own child; on while a scene loads
    engine::Map<std::string, engine::Ref<engine::Scene>> m_SceneHandles; ///< what it loaded by address, by scene id
    bool m_IsLoading = false;

    static engine::Ref<StandaloneSceneLoader> s_Instance;
};

}
