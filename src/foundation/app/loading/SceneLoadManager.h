#pragma once
#include "engine/scene/Blueprint.h"
#include "engine/scene/Component.h"
#include "foundation/app/scene/IGameService.h"
#include "foundation/gui/SceneType.h"
#include "foundation/records/PortalData.h"

namespace App {

class StandaloneSceneLoader;

/// The service through which features ask for another scene. A request made while a scene loads changes nothing.
class SceneLoadManager final : public engine::Component, public IGameService {
    ENGINE_TYPE(SceneLoadManager)
public:
    void Initialize(const engine::Ref<IDataProvider>& provider) override { dataProvider = provider; }
    void Deinitialize() override {}

    void LoadMainMenu();
    void LoadGame();
    /// The same scene; the tutorial's own features decide that it is one.
    void LoadTutorialGame() { LoadGame(); }
    void LoadAssetsDownloaderScene();
    void LoadScene(SceneType sceneType);
    void LoadScene(const std::string& sceneID);
    /// Whether he now goes there.
    bool LoadScene(const PortalData& portalData, bool isSaveHistory);
    void ReloadCurrentScene(const std::string& sceneID);
    void LoadSceneWithoutSettings(const std::string& sceneName, const std::string& sceneID);
    void LoadAdditiveScene(const std::string& sceneID);
    void UnloadAdditiveScene(const std::string& sceneID);
    /// Of the active scene, by its name.
    static SceneType GetSceneType();

private:
    /// The loader, when it takes a request now.
    StandaloneSceneLoader* IdleLoader();
    /// For a change of the whole scene: also destroys what must not go along.
    StandaloneSceneLoader* LoaderForChange();
    /// Nothing either, and nothing is destroyed, when no scene has this id.
    StandaloneSceneLoader* LoaderForChange(const std::string& sceneID);

    engine::Held<engine::Blueprint> sceneLoaderBlueprint;
    engine::List<engine::Ref<engine::Sceneling>> objectsToDestroy; ///< before every change of the whole scene
    engine::Ref<IDataProvider> dataProvider;
};

}
