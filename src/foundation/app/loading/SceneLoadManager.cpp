/*
 * Turns requests for a scene into calls on the one StandaloneSceneLoader, which is created from a
 * template when first needed. Changes of scene pass through LoaderForChange, which also destroys
 * the objects listed for removal; additive scenes use IdleLoader and leave those objects alone. A
 * request made while the loader is busy is dropped, not queued. The game data from dataProvider
 * goes along with each call to the loader.
 */
#include "foundation/app/loading/SceneLoadManager.h"
#include "engine/core/Log.h"
#include "foundation/app/loading/StandaloneSceneLoader.h"
#include "foundation/app/scene/GameData.h"
#include "foundation/gui/SceneHelper.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/SceneSettings.h"

ENGINE_DESCRIBE(App::SceneLoadManager) {
    ENGINE_FIELD(sceneLoaderBlueprint);
    ENGINE_FIELD(objectsToDestroy);
    type.Operation("LoadMainMenu", &SceneLoadManager::LoadMainMenu);
    type.Operation("LoadGame", &SceneLoadManager::LoadGame);
    type.Operation("LoadTutorialGame", &SceneLoadManager::LoadTutorialGame);
}

namespace App {

StandaloneSceneLoader* SceneLoadManager::IdleLoader() {
    if (!StandaloneSceneLoader::Instance()) {
        if (!sceneLoaderBlueprint) engine::Raise("No template of the scene loader is set");
        sceneLoaderBlueprint->Instantiate();
    }
    const auto loader = StandaloneSceneLoader::Instance();
    // Nothing means busy, or that the template brought no loader; callers then do nothing.
    return loader && loader->IsIdle() ? loader.Get() : nullptr;
}

// Destroys the listed objects only once an idle loader is certain, so a refused request leaves the
// current scene as it was. Entries that are empty are skipped.
StandaloneSceneLoader* SceneLoadManager::LoaderForChange() {
    StandaloneSceneLoader* loader = IdleLoader();
    if (loader)
        for (const auto& object : objectsToDestroy)
            if (object) object->Destroy();
    return loader;
}

StandaloneSceneLoader* SceneLoadManager::LoaderForChange(const std::string& sceneID) {
    const StandaloneSceneLoader* loader = IdleLoader();
    // The settings are looked up before anything is destroyed: an unknown sceneID must not cost
    // the current scene its objects when no load would follow.
    return loader && loader->FindSettings(sceneID) ? LoaderForChange() : nullptr;
}

void SceneLoadManager::LoadMainMenu() { LoadScene(dataProvider->Data()->GameConfig()->MenuSceneID()); }
void SceneLoadManager::LoadGame() { LoadScene(dataProvider->Data()->GameConfig()->CitySceneID()); }
void SceneLoadManager::LoadAssetsDownloaderScene() {
    LoadSceneWithoutSettings("AssetsDownloaderScene", "SceneSettings.AssetsDownloaderScene");
}

void SceneLoadManager::LoadScene(SceneType sceneType) {
    switch (sceneType) {
    case SceneType::Game: return LoadGame();
    // All three menu kinds lead to the one menu scene named by the configuration, not to a
    // settings record of their own kind.
    case SceneType::Menu:
    case SceneType::MenuAndroid:
    case SceneType::MenuHuawei: return LoadMainMenu();
    default:
        if (const auto settings = SettingsManager::SceneSettings()->Get(sceneType))
            LoadScene(settings->ID());
        else
            engine::Log::Error("There is no scene of the kind {0}", engine::EnumText(sceneType));
    }
}

void SceneLoadManager::LoadScene(const std::string& sceneID) {
    if (auto* loader = LoaderForChange(sceneID)) loader->LoadScene(sceneID, dataProvider->Data());
}

bool SceneLoadManager::LoadScene(const PortalData& portalData, bool isSaveHistory) {
    auto* loader = LoaderForChange(portalData.To->SceneID());
    if (!loader) return false;
    // Written only after a loader has accepted the change, so a refused portal, which returns
    // false, leaves no entry in the history.
    if (isSaveHistory) dataProvider->Data()->PlaceDataHistory().Add(portalData.From);
    loader->LoadScene(portalData.To->SceneID(), dataProvider->Data());
    return true;
}

void SceneLoadManager::ReloadCurrentScene(const std::string& sceneID) {
    if (auto* loader = LoaderForChange(sceneID)) loader->ReloadCurrentScene(sceneID, dataProvider->Data());
}

void SceneLoadManager::LoadSceneWithoutSettings(const std::string& sceneName, const std::string& sceneID) {
    // No settings are looked up, so an unknown sceneID does not stop this change; the loader goes
    // by sceneName.
    if (auto* loader = LoaderForChange()) loader->LoadSceneWithoutSettings(sceneName, dataProvider->Data(), sceneID);
}

void SceneLoadManager::LoadAdditiveScene(const std::string& sceneID) {
    // The current scene stays, so its objectsToDestroy must stay too.
    if (auto* loader = IdleLoader()) loader->LoadAdditiveScene(sceneID, dataProvider->Data());
}

void SceneLoadManager::UnloadAdditiveScene(const std::string& sceneID) {
    if (auto* loader = IdleLoader()) loader->UnloadAdditiveScene(sceneID, dataProvider->Data());
}

SceneType SceneLoadManager::GetSceneType() { return SceneHelper::GetActiveSceneType(); }

}
