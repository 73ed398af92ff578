/*
 * Changes scenes in coroutines, of which one runs at a time. A request reaches Start, which
 * launches its coroutine or drops it while m_IsLoading is set; Guarded_Runlet awaits the work,
 * cleans up after an error and clears the flag. A change of the whole scene deinitializes the old
 * scene root before the load and runs the new one after it, or the old one again if the load
 * fails. m_SceneHandles carries scenes from the load that entered them to the later change that
 * takes them away.
 */
#include "foundation/app/loading/StandaloneSceneLoader.h"
#include "engine/core/Log.h"
#include "engine/core/SparseBlocks.h"
#include "engine/render/Camera.h"
#include "foundation/app/Guard.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/CameraSceneListener.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/app/startup/DamageGuard.h"
#include "foundation/gui/controls/LoadingScreen.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/OptionsPresets.h"
#include "foundation/settings/QualityManager.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/SceneSettings.h"

ENGINE_DESCRIBE(App::StandaloneSceneLoader) {
    ENGINE_FIELD(loadingScreenBlueprint);
    ENGINE_FIELD(soundCompleted);
}

namespace App {

using engine::Ref;

Ref<StandaloneSceneLoader> StandaloneSceneLoader::s_Instance;

namespace {

constexpr const char* ReloadingSceneID = "SceneSettings.ReloadingScene";

SceneData DataOf(const Ref<SceneSettingItem>& settings, bool isAdditive) {
    SceneData data;
    data.Settings = settings;
    data.IsAdditive = isAdditive;
    return data;
}

}

// The first object takes s_Instance; one that comes while it is set destroys itself and sets up
// nothing.
void StandaloneSceneLoader::OnObjectCreated() {
    if (s_Instance) return Sceneling()->Destroy();
    DontDestroyOnLoadManager::DontDestroyOnLoad(this);
    s_Instance = this;
    audioSource = FindComponent<engine::AudioSource>();
    camera = FindInChildren<engine::Camera>(true);
    if (camera) camera->SetEnabled(false);
}

void StandaloneSceneLoader::Start(engine::Runlet routine) {
    if (m_IsLoading) return;
    // Set before StartRunlet: a coroutine that ended at once would clear the flag, and setting it
    // afterwards would block every later request.
    m_IsLoading = true;
    StartRunlet(Guarded_Runlet(std::move(routine)));
}

engine::Runlet StandaloneSceneLoader::Guarded_Runlet(engine::Runlet routine) {
    bool hasFailed = false;
    try {
        co_await std::move(routine);
    } catch (const std::exception& error) {
        engine::ReportFailure(this, "scene change", &error);
        hasFailed = true;
    }
    // The error may have come before there was a loading screen, for one when its template is
    // missing, so Instance is tested.
    if (hasFailed) {
        if (LoadingScreen::Instance()) LoadingScreen::Instance()->Hide();
        SetCamerasActive(true, true);
    }
    // LoadSceneWithoutSettings_Runlet, and LoadScene_Runlet after a failed load, leave this camera
    // on and count on this line to turn it off.
    if (camera) camera->SetEnabled(false);
    m_IsLoading = false;
}

Ref<SceneSettingItem> StandaloneSceneLoader::FindSettings(const std::string& sceneID) const {
    const auto scenes = SettingsManager::SceneSettings();
    const Ref<SceneSettingItem> settings = scenes ? scenes->Find(sceneID) : Ref<SceneSettingItem>();
    if (!settings) engine::Log::Error("There is no scene with the id '{0}'", sceneID);
    return settings;
}

// The id is checked before Start, so an unknown one starts nothing and brings up no loading
// screen.
void StandaloneSceneLoader::LoadScene(const std::string& sceneID, const Ref<GameData>& gameData) {
    if (const auto settings = FindSettings(sceneID)) Start(LoadScene_Runlet(settings, gameData));
}

void StandaloneSceneLoader::LoadSceneWithoutSettings(const std::string& sceneName, const Ref<GameData>& gameData,
                                                     const std::string& sceneID) {
    Start(LoadSceneWithoutSettings_Runlet(sceneName, gameData, sceneID));
}

void StandaloneSceneLoader::LoadAdditiveScene(const std::string& sceneID, const Ref<GameData>& gameData) {
    if (const auto settings = FindSettings(sceneID)) Start(LoadAdditiveScene_Runlet(settings, gameData));
}

void StandaloneSceneLoader::UnloadAdditiveScene(const std::string& sceneID, const Ref<GameData>& gameData) {
    if (const auto settings = FindSettings(sceneID)) Start(UnloadAdditiveScene_Runlet(settings, gameData));
}

void StandaloneSceneLoader::ReloadCurrentScene(const std::string& sceneID, const Ref<GameData>& gameData) {
    if (const auto settings = FindSettings(sceneID)) Start(ReloadScene_Runlet(settings, gameData));
}

// Collected anew at each call, by walking through all scenes, because a change of scene brings and
// removes listeners.
engine::List<Ref<ISceneLoaderListener>> StandaloneSceneLoader::GetSceneListeners() const {
    engine::List<Ref<ISceneLoaderListener>> listeners;
    for (const Ref<engine::Scene>& scene : engine::Scenes::All()) // kept objects stand first
        for (const Ref<engine::Sceneling>& root : scene->Roots()) root->FindAllInChildren(listeners);
    return listeners;
}

// Calls the given member function on each listener. One can go away while an earlier one is being
// told, so each reference is tested just before its turn.
template <class Data>
void StandaloneSceneLoader::Report(void (ISceneLoaderListener::*tell)(const Data&), const Data& data) {
    for (const Ref<ISceneLoaderListener>& listener : GetSceneListeners())
        if (listener) Guard(listener, "scene change", [&] { ((*listener).*tell)(data); });
}

void StandaloneSceneLoader::SetCamerasActive(bool isActive, bool isAdditiveScene) {
    for (const Ref<ISceneLoaderListener>& listener : GetSceneListeners())
        if (const auto found = listener.As<CameraSceneListener>())
            isActive ? found->Active(isAdditiveScene) : found->Deactive(isAdditiveScene);
}

Ref<SceneBase> StandaloneSceneLoader::FindSceneComponent(const Ref<engine::Scene>& scene) {
    for (const Ref<engine::Sceneling>& root : scene->Roots())
        if (const auto found = root->FindComponent<SceneBase>()) return found;
    return {};
}

// Creates the screen at first need and sets the title only then. Instantiating must make
// LoadingScreen::Instance() valid, which the second test checks; the error raised otherwise ends
// the change in Guarded_Runlet.
Ref<LoadingScreen> StandaloneSceneLoader::GetOrCreateLoadingScreen(const Ref<GameData>& gameData) {
    if (!LoadingScreen::Instance() && loadingScreenBlueprint)
        if (const auto screen = loadingScreenBlueprint->Instantiate()->FindComponent<LoadingScreen>())
            screen->Initialize(gameData->GameConfig()->GameTitle());
    if (!LoadingScreen::Instance()) engine::Raise("No template of the loading screen is set");
    return LoadingScreen::Instance();
}

// Looks once per frame; a load that is already done costs no frame. It needs an existing
// LoadingScreen, so callers use GetOrCreateLoadingScreen first.
engine::Runlet StandaloneSceneLoader::Await_Runlet(engine::SceneLoad load) {
    while (!load.IsDone()) {
        LoadingScreen::Instance()->SetProgress(load.Progress());
        co_await engine::NextFrame();
    }
    if (load.HasFailed()) engine::Raise("The scene cannot be loaded");
}

// Returns normally in both cases, as a failed load is reported here and goes no further. The
// caller must therefore ask load.HasFailed() itself and stop.
engine::Runlet StandaloneSceneLoader::AwaitOrRestore_Runlet(engine::SceneLoad load, Ref<SceneBase> oldRoot,
                                                            Ref<GameData> gameData) {
    try {
        co_await Await_Runlet(load);
        co_return;
    } catch (const std::exception& error) {
        engine::ReportFailure(this, "scene change", &error);
        DamageGuard::Tell();
    }
    // Reached only after a failure, since success has returned above. It stands outside the catch
    // block because C++ allows no co_await in a handler. The old root was deinitialized before the
    // load, so it has to be initialized again.
    SetCamerasActive(true, true);
    if (oldRoot) co_await oldRoot->InitializeAndRun(gameData);
    if (gameData->Saves()) gameData->Saves()->RegisterMessages();
    LoadingScreen::Instance()->Hide();
}

// Works in two halves around the wait. Before it, listeners hear of the unloading and the old root
// is deinitialized while its scene is still there. After it, the new scene is entered in the game
// data, run, and announced last, so that SceneLoaded finds its root already run. Parameters are
// values because the coroutine outlives the call that made it.
engine::Runlet StandaloneSceneLoader::LoadScene_Runlet(Ref<SceneSettingItem> settings, Ref<GameData> gameData) {
    const engine::SparseBlocks sparse;
    // The loader's camera goes on before the scene cameras go off, so that there is no moment
    // without one.
    if (camera) camera->SetEnabled(true);
    SetCamerasActive(false, false);
    const Ref<App::LoadingScreen> screen = GetOrCreateLoadingScreen(gameData);
    screen->Show(true);
    // Must precede InitializeAndRun and RegisterMessages below, or whatever they register would be
    // cleared again.
    ServiceLocator::Clear();
    gameData->CreateSaveEntities();
    if (const auto saves =
            gameData->Saves()) { // shadow maps and programs are made once, for the quality that will be seen
        // Runs before the two values are read for Prepare, which thus gets checked ones.
        OptionsPresets::CheckOptionsValues(*saves);
        QualityManager::Prepare(float(saves->settingsSave.graphicQuality), saves->settingsSave.enableShadows);
    }

    const Ref<engine::Scene> oldScene = engine::Scenes::Active();
    const Ref<SceneBase> oldRoot = FindSceneComponent(oldScene);
    // Built now, because the root that gives the settings may be gone when SceneUnloaded is told
    // after the load.
    const SceneData oldData = DataOf(oldRoot ? const_cast<SceneSettingItem*>(oldRoot->Settings()) : nullptr, false);
    Report(&ISceneLoaderListener::SceneUnloading, oldData);
    // A scene that came by address is reported gone before the next one comes, others after.
    const bool isReported = m_SceneHandles.Remove(oldData.SceneID());
    if (isReported) Report(&ISceneLoaderListener::SceneUnloaded, oldData);
    if (oldRoot) oldRoot->Deinitialize();

    const SceneData newData = DataOf(settings, false);
    Report(&ISceneLoaderListener::SceneLoading, newData);
    const bool isByAddress = settings->SceneReference().IsSet();
    const engine::SceneLoad load =
        engine::Scenes::Load(isByAddress ? settings->SceneReference().address : settings->SceneName());
    co_await AwaitOrRestore_Runlet(load, oldRoot, gameData);
    // The old scene runs again by now, so nothing below may happen: Enter would name a scene that
    // is not there.
    if (load.HasFailed()) co_return;
    const Ref<engine::Scene> newScene = load.Scene();
    if (isByAddress) m_SceneHandles.Set(settings->ID(), newScene);
    if (camera) camera->SetEnabled(false);
    // Left out for an old scene that was in m_SceneHandles, because it was reported gone before
    // the load.
    if (!isReported) Report(&ISceneLoaderListener::SceneUnloaded, oldData);
    gameData->Enter(settings->ID());

    LoadedSceneData loaded;
    loaded.Settings = settings;
    loaded.Scene = FindSceneComponent(newScene);
    loaded.RootObjects = newScene->Roots();
    // A missing root is only logged; the change still goes on to its end, and listeners get an
    // empty Scene.
    if (loaded.Scene)
        co_await loaded.Scene->InitializeAndRun(gameData);
    else
        engine::Log::Error("The scene '{0}' has no scene root: it only opens on top of another one", newScene->Name());
    if (gameData->Saves()) gameData->Saves()->RegisterMessages();
    co_await engine::Assets::FreeUnused();
    screen->HideWhenUnloaded(oldScene ? oldScene->Name() : "");
    if (soundCompleted && audioSource) audioSource->PlayOneShot(soundCompleted);
    Report(&ISceneLoaderListener::SceneLoaded, loaded);
}

// Both loads run within one Start, so IsIdle() stays false between them and no other request slips
// in. Without settings for the scene in between, that step is logged and left out.
engine::Runlet StandaloneSceneLoader::ReloadScene_Runlet(Ref<SceneSettingItem> settings, Ref<GameData> gameData) {
    if (const auto between = FindSettings(ReloadingSceneID)) co_await LoadScene_Runlet(between, gameData);
    co_await LoadScene_Runlet(settings, gameData);
}

// The shorter way, for a scene given by name: services and save entities stay, no unloading is
// reported, and SceneLoading comes with empty settings. sceneID is not looked up; it only goes to
// Enter.
engine::Runlet StandaloneSceneLoader::LoadSceneWithoutSettings_Runlet(std::string sceneName, Ref<GameData> gameData,
                                                                      std::string sceneID) {
    const Ref<App::LoadingScreen> screen = GetOrCreateLoadingScreen(gameData);
    screen->Show(false);
    const Ref<engine::Scene> oldScene = engine::Scenes::Active();
    const Ref<SceneBase> oldRoot = FindSceneComponent(oldScene);
    Report(&ISceneLoaderListener::SceneLoading, DataOf({}, false));
    if (oldRoot) oldRoot->Deinitialize();
    if (camera) camera->SetEnabled(true);
    const engine::SceneLoad load = engine::Scenes::Load(sceneName);
    co_await AwaitOrRestore_Runlet(load, oldRoot, gameData);
    if (load.HasFailed()) co_return;
    co_await engine::Assets::FreeUnused();
    gameData->Enter(sceneID);

    LoadedSceneData loaded;
    loaded.Scene = FindSceneComponent(load.Scene());
    loaded.RootObjects = load.Scene()->Roots();
    if (loaded.Scene) co_await loaded.Scene->InitializeAndRun(gameData);
    screen->HideWhenUnloaded(oldScene ? oldScene->Name() : "");
    if (soundCompleted && audioSource) audioSource->PlayOneShot(soundCompleted);
    Report(&ISceneLoaderListener::SceneLoaded, loaded);
}

// The open scene stays and its root is not touched, so nothing needs restoring: an error from
// Await_Runlet goes on to Guarded_Runlet, which hides the screen and turns the cameras on. The new
// scene's root is not run, and loaded.Scene stays empty.
engine::Runlet StandaloneSceneLoader::LoadAdditiveScene_Runlet(Ref<SceneSettingItem> settings, Ref<GameData> gameData) {
    if (camera) camera->SetEnabled(true);
    SetCamerasActive(false, true);
    const Ref<App::LoadingScreen> screen = GetOrCreateLoadingScreen(gameData);
    screen->Show(true);
    Report(&ISceneLoaderListener::SceneLoading, DataOf(settings, true));
    const engine::SceneLoad load = engine::Scenes::Load(settings->SceneReference().address, true);
    co_await Await_Runlet(load);
    m_SceneHandles.Set(settings->ID(), load.Scene());
    SetCamerasActive(true, true);
    if (camera) camera->SetEnabled(false);

    LoadedSceneData loaded;
    loaded.IsAdditive = true;
    loaded.Settings = settings;
    loaded.RootObjects = load.Scene()->Roots();
    Report(&ISceneLoaderListener::SceneLoaded, loaded);
    screen->Hide();
}

engine::Runlet StandaloneSceneLoader::UnloadAdditiveScene_Runlet(Ref<SceneSettingItem> settings,
                                                                 Ref<GameData> gameData) {
    const Ref<App::LoadingScreen> screen = GetOrCreateLoadingScreen(gameData);
    screen->Show(true);
    const SceneData data = DataOf(settings, true);
    Report(&ISceneLoaderListener::SceneUnloading, data);
    if (const auto* handle = m_SceneHandles.Find(settings->ID())) {
        // A copy, because Remove takes away the entry that handle points to while the unload still
        // needs the scene.
        const Ref<engine::Scene> scene = *handle;
        m_SceneHandles.Remove(settings->ID());
        co_await engine::Scenes::Unload(scene);
        Report(&ISceneLoaderListener::SceneUnloaded, data);
    }
    screen->Hide();
}

}
