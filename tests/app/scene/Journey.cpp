/*
 * Plays the game without drawing, from its first scene to the menu and on to the city. The fixture
 * loads First and steps frames until the menu has arrived; the tests then ask the load manager for
 * other scenes and wait with Arrives before they look at anything.
 */
#include "app/loading/SceneLoadManager.h"
#include "app/loading/StandaloneSceneLoader.h"
#include "app/gameplay/CityGameplayDirector.h"
#include "app/messaging/ServiceLocator.h"
#include "app/scene/GameScene.h"
#include "engine/core/Log.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "gui/LoadingScreen.h"

using namespace App;

namespace {

/// The game's own way from its first scene, without drawing.
class Journey : public testing::Test {
protected:
    Journey() {
        engine::Loop::SetDrawing(false);
        engine::Assets::SetWaiting(true);
        engine::Scenes::Load("First");
        EXPECT_TRUE(Arrives("Menu_Universal"));
    }
    ~Journey() override { engine::Loop::ShutDown(); }

    /// Until that scene runs and the loading screen is gone.
    static bool Arrives(std::string_view scene) {
        // At most 300 frames of 1/60 second, so 5 seconds of game time, before the wait counts as
        // failed.
        for (int frame = 0; frame < 300; ++frame) {
            engine::Loop::Step(1.0 / 60);
            const auto loader = StandaloneSceneLoader::Instance();
            // The name alone is too early a sign: the loader may still be busy and the loading
            // screen still up.
            if (engine::Scenes::Active()->Name() == scene && loader && loader->IsIdle() && !LoadingScreen::Instance()->Sceneling()->IsActive()) return true;
        }
        return false;
    }
    // Looked up on each call through the present SceneBase, so ask again after a change of scene.
    static engine::Ref<SceneLoadManager> Loader() { return engine::Scenes::Find<SceneBase>()->GetGameService<SceneLoadManager>(); }
};

}

TEST_F(Journey, GoesToTheCityAndBackAgainAndAgain) {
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
        loader->LoadMainMenu();      // a second request changes nothing
        ASSERT_TRUE(Arrives("SmallCity (Simple)"));
        EXPECT_TRUE(engine::Scenes::Find<CityGameplayDirector>()->IsGameRunning());
        EXPECT_EQ(engine::Time::Scale(), 1);
        Loader()->LoadMainMenu();
        ASSERT_TRUE(Arrives("Menu_Universal"));
        // The first round trip sets the measure; objects left behind by a later one would raise
        // the count.
        if (i == 0) objects = countObjects();
        EXPECT_EQ(countObjects(), objects);
    }
    // One entry from the start and two for each of five trips: 1 + 5 * 2.
    EXPECT_EQ(data->ScenesHistory().Count(), 11);
    EXPECT_EQ(data->CurrentScene(), "SceneSettings.Menu");
    EXPECT_EQ(engine::Log::Failures(), failures);
}

TEST_F(Journey, GoesOnAfterASceneThatDoesNotExistAndLoadsTheCurrentOneAgain) {
    Loader()->LoadScene("SceneSettings.Nowhere");
    // An unknown ID is turned down at once, without a load to wait for.
    EXPECT_TRUE(StandaloneSceneLoader::Instance()->IsIdle());
    Loader()->LoadMainMenu();          // the scene it is in already
    EXPECT_TRUE(Arrives("Menu_Universal"));
    Loader()->ReloadCurrentScene("SceneSettings.Menu");
    EXPECT_TRUE(Arrives("Menu_Universal"));
    const auto& history = engine::Scenes::Find<SceneBase>()->GameData()->ScenesHistory();
    EXPECT_EQ(history[history.Count() - 2], "SceneSettings.ReloadingScene");
}
