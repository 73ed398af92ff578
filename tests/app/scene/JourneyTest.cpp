/*
 * Walks the running game through scene changes, languages, quality levels and loads that fail. The
 * Journey fixture brings up the menu, Loader asks for another scene, and Arrives steps frames
 * until that scene is there, so what is checked after it belongs to the new scene. Some tests
 * spoil shared settings on purpose, such as the address of the city or the list of layers, and put
 * them back themselves. The DamageGuard tests ask once and again, up to a limit, whether a start
 * is stuck.
 */
#include "support/Journey.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/loop/Time.h"
#include "engine/platform/Platform.h"
#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "engine/scene/Layers.h"
#include "engine/storage/PreferenceFile.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/startup/DamageGuard.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/controls/InitialGameControl.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/GameConfigProvider.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/SceneSettings.h"
#include "world/gameplay/CityGameplayDirector.h"
#include "world/gameplay/QualitySchemeManager.h"

using namespace App;

TEST_F(Journey, LeavesTheStartScreenBehind) { EXPECT_FALSE(engine::Scenes::Find<App::InitialGameControl>(true)); }

TEST_F(Journey, WarnsAboutDamagedProgressInThePlayersLanguage) {
    constexpr int RecoveredTextID = 4203;
    engine::Preferences::Shared().SetInt(engine::PreferenceFile::RecoveredKey, 1);
    for (const char* language : {"en", "de"}) {
        LocalizationManager::Instance().Load(language); // the warning may stand there before the game knows it
        support::StepFrames(2);
        const auto banner = engine::Scenes::FindByName("savingFails");
        ASSERT_TRUE(banner);
        // The expected text is looked up anew in each round, so a banner that kept its English
        // text would fail in the German one.
        EXPECT_EQ(banner->FindInChildren<engine::Text>()->GetText(),
                  LocalizationManager::GetLocalizedText(RecoveredTextID));
    }
}

TEST_F(Journey, GoesToTheCityAndBackAgainAndAgain) {
    // Taken before the trips, so that only failures during them count.
    const int failures = engine::Log::Failures();
    const auto data = engine::Scenes::Find<SceneBase>()->GameData();
    const auto countObjects = [] {
        engine::List<engine::Ref<engine::Component>> all;
        engine::Scenes::FindAll(all, true);
        return all.Count();
    };
    int objects = 0;
    for (int i = 0; i < 5; ++i) {
        const auto loader = Loader();
        loader->LoadGame();
        loader->LoadMainMenu(); // a second request changes nothing
        ASSERT_TRUE(Arrives("SmallCity (Simple)"));
        EXPECT_TRUE(engine::Scenes::Find<CityGameplayDirector>()->IsGameRunning());
        EXPECT_EQ(engine::Time::Scale(), 1);
        // Asked for again, because the loader above came from the menu scene, which has been left
        // by now.
        Loader()->LoadMainMenu();
        ASSERT_TRUE(Arrives("Menu_Universal"));
        // Later trips are measured against the state after the first one, so what stays loaded for
        // good is not taken for a leak.
        if (i == 0) objects = countObjects();
        EXPECT_EQ(countObjects(), objects);
    }
    // The menu at the start, then city and menu five times: 1 + 10. The second request in each
    // round must leave no entry.
    EXPECT_EQ(data->ScenesHistory().Count(), 11);
    EXPECT_EQ(data->CurrentScene(), "SceneSettings.Menu");
    EXPECT_EQ(engine::Log::Failures(), failures);
}

TEST_F(Journey, FindsItsScreensAlsoWhenSomebodyAsksForThemTooEarly) {
    // Asks as soon as a scene is loaded, perhaps before its views can be found. The locator
    // remembers misses until it is cleared, so an early miss that stayed would make the lookup
    // after arrival fail too.
    engine::Scenes::Loaded().Add([](const engine::Ref<engine::Scene>&) { ServiceLocator::Get<ViewsManager>(); });
    for (const char* scene : {"SceneSettings.City", "SceneSettings.Minigame_Casino", "SceneSettings.Menu"}) {
        Loader()->LoadScene(scene);
        ASSERT_TRUE(Arrives(SettingsManager::SceneSettings()->Find(scene)->SceneName())) << scene;
        EXPECT_TRUE(ServiceLocator::Get<ViewsManager>()) << scene;
    }
}

TEST_F(Journey, GoesOnAfterASceneThatDoesNotExistAndLoadsTheCurrentOneAgain) {
    Loader()->LoadScene("SceneSettings.Nowhere");
    EXPECT_TRUE(StandaloneSceneLoader::Instance()->IsIdle());
    Loader()->LoadMainMenu(); // the scene it is in already
    EXPECT_TRUE(Arrives("Menu_Universal"));
    Loader()->ReloadCurrentScene("SceneSettings.Menu");
    EXPECT_TRUE(Arrives("Menu_Universal"));
    const auto& history = engine::Scenes::Find<SceneBase>()->GameData()->ScenesHistory();
    // A reload passes through a scene in between, which therefore stands last but one in the
    // history.
    EXPECT_EQ(history[history.Count() - 2], "SceneSettings.ReloadingScene");
}

TEST_F(Journey, TheMenuGoesOnWhenTheCityCannotBeRead) {
    // A reference into the shared settings: changing it changes where the loader looks for the
    // city, and the true address must be kept to be put back.
    auto& address = SettingsManager::SceneSettings()->Find("SceneSettings.City")->sceneReference.address;
    const auto right = std::exchange(address, "Assets/scenes/Lost.scene.json");
    support::OpenWindow(64, 64); // without a real one, messages go to the log
    std::string told;
    engine::Log::SetSink([&](engine::LogLevel level, const std::string& text) {
        if (level == engine::LogLevel::Warning) told += text;
    });
    Loader()->LoadGame();
    ASSERT_TRUE(Arrives("Menu_Universal"));
    // The sink writes into a local string, so it has to go before that string does.
    engine::Log::SetSink(nullptr);
    // Warnings are strung together, so equality also means that there was just this one.
    EXPECT_EQ(told, LocalizationManager::GetLocalizedText(4250));
    EXPECT_TRUE(engine::Scenes::Find<MenuGameplayDirector>()->IsGameRunning());
    EXPECT_NE(engine::Camera::Main()->CullingMask(), 0u); // it sees again
    EXPECT_TRUE(ServiceLocator::Get<ViewsManager>()->GetActiveView()->IsListening());
    address = right;
    // The same request works once the address is right again, so the failed load left nothing
    // behind that blocks the next.
    Loader()->LoadGame();
    EXPECT_TRUE(Arrives("SmallCity (Simple)"));
}

TEST_F(Journey, AHallCanStillBeLeftWhenTheCityCannotBeRead) {
    Loader()->LoadScene("SceneSettings.Minigame_Casino");
    ASSERT_TRUE(Arrives("Casino"));
    auto& address = SettingsManager::SceneSettings()->Find("SceneSettings.City")->sceneReference.address;
    const auto right = std::exchange(address, "Assets/scenes/Lost.scene.json");
    Loader()->LoadGame();
    // A failed load ends in the scene it was asked from, here the hall and not the menu.
    ASSERT_TRUE(Arrives("Casino"));
    address = right;
    support::Press(engine::KeyCode::Escape);
    // Escape opening the pause panel shows that input and views work again after the failure.
    EXPECT_TRUE(ServiceLocator::Get<ViewsManager>()->CompareActiveViewType(PanelType::Pause));
}

TEST(DamageGuard, EndsOnlyStartsThatLeadNowhere) {
    struct Case {
        const char* scene;
        bool hasError, isStuck;
    };
    // An error alone is no reason to stop while a scene comes up, nor is a missing scene without
    // an error. Only both together, as in the third case, count as stuck.
    for (const Case& each : {Case{"First", true, false}, {nullptr, false, false}, {nullptr, true, true}}) {
        // Each case ends with the loop shut down, so each needs a fresh start.
        support::PrepareTest();
        DamageGuard guard;
        if (each.scene) engine::Scenes::Load(each.scene);
        if (each.hasError) engine::Log::Error("the player's progress is damaged");
        bool isStuck = false;
        for (int frame = 0; frame < 300 && !isStuck; ++frame) {
            engine::Loop::Step(1.0 / 60);
            isStuck = guard.IsStuck(5); // a slow phone
        }
        EXPECT_EQ(isStuck, each.isStuck);
        engine::Log::SetSink(nullptr);
        engine::Loop::ShutDown();
    }
}

TEST_F(Journey, AMenuWithoutCollisionLayersIsNoStart) {
    const auto isStuck = [] {
        DamageGuard guard;
        engine::Log::Error("a file cannot be read");
        bool isStuck = false;
        // No frame is stepped in between: the guard judges the same standing menu each time, up to
        // 300 times or until it says yes.
        for (int frame = 0; frame < 300 && !isStuck; ++frame) isStuck = guard.IsStuck(1);
        engine::Log::SetSink(nullptr);
        return isStuck;
    };
    EXPECT_FALSE(isStuck());
    const std::string few = (engine::Platform::DataFolder() / "layers.json").string();
    // The stream is a temporary that closes at the end of this statement, so the file is complete
    // before it is loaded below.
    std::ofstream(few) << R"({"layers": {"Default": 0, "IgnoreRaycast": 2, "UI": 5}})";
    engine::Layers::Load(few);
    EXPECT_TRUE(isStuck());
    // The layers are shared state, so the full list has to be back for whatever runs next.
    engine::Layers::Load(engine::Assets::PathOf("Assets/layers.json").string());
}

TEST_F(Journey, ScenesAreBuiltForTheQualityTheyAreSeenIn) {
    // Static, because the handler stays added when the test body ends and must not refer to a
    // local that is gone.
    static engine::Quality built;
    engine::Scenes::Loaded().Add([](const engine::Ref<engine::Scene>&) { built = engine::Quality::Current(); });
    for (const auto& [level, resolution] : {std::pair(1, 512), {3, 2048}}) {
        auto& settings = engine::Scenes::Find<SceneBase>()->GameData()->Saves()->settingsSave;
        settings.graphicQuality = level;
        settings.memoryRam = 16000;
        settings.enableShadows = true;
        // The menu is already the current scene, and loading it again builds it under the new
        // level.
        Loader()->LoadMainMenu();
        ASSERT_TRUE(Arrives("Menu_Universal"));
        // The copy dates from the moment the scene was loaded. Where it equals the present
        // quality, nothing was changed after the scene had been built.
        EXPECT_EQ(built.shadowResolution, resolution);
        EXPECT_EQ(built.shadows, engine::Quality::Current().shadows);
        EXPECT_EQ(built.resolutionScale, engine::Quality::Current().resolutionScale);
    }
}

TEST_F(Journey, TheCityHoldsWhatTheGraphicsAllow) {
    const auto data = engine::Scenes::Find<SceneBase>()->GameData();
    EXPECT_EQ(GameConfigProvider::Instance().GameConfig()->CitySceneID(), "SceneSettings.City");
    // The levels lie below and above the 1 and 3 used in the test before, and still have to give a
    // scheme: 24 people at the low end, 56 at the high one.
    for (const auto& [quality, people] : {std::pair(-2, 24), {7, 56}}) {
        data->Saves()->settingsSave.graphicQuality = quality;
        Loader()->LoadGame();
        ASSERT_TRUE(Arrives("SmallCity (Simple)"));
        const auto manager = engine::Scenes::Find<CityGameplayDirector>()->QualityScheme();
        EXPECT_EQ(manager->GetScheme().humanSpawn.MaxSpawned, people);
        // The same in both rounds, so the distance for vehicles does not follow the level.
        EXPECT_EQ(manager->DynamicScheme().VehicleMaxDistance(), 95);
        // Back to the menu, so that the next round builds the city anew with its own level.
        Loader()->LoadMainMenu();
        ASSERT_TRUE(Arrives("Menu_Universal"));
    }
}
