/*
 * Carries the game from its first scene to the main menu. InitialScene loads the start scene on
 * its first frame. StartScene creates the game data as soon as its object exists, starts the
 * initialisation with them and shows the start control; the first frame after that asks for the
 * main menu, once.
 */
#include "foundation/app/startup/StartScene.h"
#include "engine/core/Describe.h"
#include "engine/loop/Loop.h"
#include "engine/platform/Platform.h"
#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/gui/controls/InitialGameControl.h"
#include "foundation/services/LocalNotificationScheduler.h"

ENGINE_DESCRIBE(App::InitialScene) { ENGINE_FIELD(loadingStartScene); }
ENGINE_DESCRIBE(App::StartScene) {
    ENGINE_FIELD(m_GameConfig);
    ENGINE_FIELD(localNotificationsScheduler);
}

namespace App {

void InitialScene::OnFirstFrame() { engine::Scenes::Load(loadingStartScene.address); }

void StartScene::OnObjectCreated() {
    static std::unique_ptr<App::GameData> s_GameData; // lives as long as the game
    // A start scene created again destroys the former data here, so no pointer to them may be in
    // use by then.
    s_GameData = std::make_unique<App::GameData>();
    s_GameData->m_GameConfig = engine::Ref<GameConfigDataform>(m_GameConfig);
    s_GameData->m_GameConfigAsset = m_GameConfig;
    // Comes last, since the runlet gets a bare pointer to data that have to be filled by then.
    StartRunlet(InitializeAndRun(s_GameData.get()));
}

void StartScene::OnInitialize() {
    // True only if OnFrame has already asked for the menu, so this is a second initialisation of
    // the same object.
    if (isLoading) return engine::Loop::Quit(); // the menu could not be loaded, and nothing lies behind it
    engine::Platform::KeepAwake(false);
    sceneLoader = GetGameService<SceneLoadManager>();
    LocalizationManager::Instance().LoadPreferredLanguage();
    gameControl = FindInChildren<InitialGameControl>(true);
    if (gameControl) {
        gameControl->Initialize(GameData()->GameConfig());
        gameControl->Activate();
    }
    // Set at the end because it opens the way for OnFrame, which uses sceneLoader without a check.
    isInitialized = true;
}

void StartScene::OnFrame(float) {
    // Frames may pass before the initialisation has got as far as OnInitialize.
    if (!isInitialized || isLoading || !gameControl) return;
    if (localNotificationsScheduler) localNotificationsScheduler->Initialize(GameData());
    sceneLoader->LoadMainMenu();
    isLoading = true;
}

}
