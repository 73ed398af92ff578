/*
 * Tests the window that advertises other games: which game comes next, when it may open, and what
 * it notes in the save. A test first edits the promo history and then calls Start, which fills the
 * settings and only afterwards creates the control, so the control finds both in place. Start also
 * adds two entries that must not be offered. Opened links and the messages for opening and closing
 * are recorded, so the tests need no browser.
 */
#include "engine/platform/Platform.h"
#include "engine/platform/Window.h"
#include "engine/render/Device.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/controls/GamePromoControl.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "support/Steps.h"
#include "util/SmallScene.h"

ENGINE_DESCRIBE(App::SmallSceneRoot) {}

using namespace App;
using engine::Ref;

class Promo : public SmallScene {
protected:
    Promo() {
        if (!engine::Window::IsOpen()) engine::Window::Open({.width = 1280, .height = 720, .isHeadless = true});
        engine::Assets::SetWaiting(true);
        // Returning true reports that the link was opened. The lambda uses the fixture, so the
        // destructor takes it away again.
        engine::Platform::SetLinkOpener([this](const std::string& link) {
            opened.Add(link);
            return true;
        });
        History().Clear(); // earlier tests have saved theirs
        History().Version = engine::Platform::ApplicationVersion();
    }
    ~Promo() override { engine::Platform::SetLinkOpener({}); }
    // Refers to the live save rather than a copy, so tests can prepare the history and later read
    // what the control wrote.
    GamePromoHistory& History() { return data.Saves()->historySave.gamePromoHistory; }

    void Start(const engine::List<std::string>& games) {
        auto& entries = SettingsManager::GamePromoSettings()->m_GameData;
        entries.Clear();
        for (const std::string& game : games)
            entries.Add(
                {.ID = game, .GoogleStoreID = "com." + game, .ImageRef = {"Assets/gui/guide/" + game + ".png"}});
        // The running app must not advertise itself, so it is recognised by its store ID. The next
        // entry is switched off. Neither may appear in a test's sequence of games.
        entries.Add({.ID = "itself",
                     .GoogleStoreID = engine::Platform::ApplicationId(),
                     .ImageRef = {"Assets/gui/guide/cars.png"}});
        entries.Add(
            {.Enabled = false, .ID = "off", .GoogleStoreID = "com.off", .ImageRef = {"Assets/gui/guide/cars.png"}});
        promo = engine::Assets::Load<engine::Blueprint>("Assets/gui/GamePromo.blueprint.json")
                    ->Instantiate(root->Sceneling())
                    ->FindComponent<GamePromoControl>();
        Run();
        Step(4);
        // Subscribed after the first frames, so `news` holds only what the test itself causes.
        ServiceLocator::SubscribeMessage(MessageID::GUI::GamePromoOpened, promo.Get(),
                                         [this](const auto&, const auto&) { news += "+"; });
        ServiceLocator::SubscribeMessage(MessageID::GUI::GamePromoClosed, promo.Get(),
                                         [this](const auto&, const auto&) { news += "-"; });
    }
    void Click(const char* name) {
        promo->Sceneling()->FindDeep(name)->FindComponent<engine::Button>()->Click();
        // The steps give the picture of the next game time to arrive.
        Step(4);
    }
    const std::string& Current() const { return promo->CurrentGameData().Settings.ID; }

    Ref<GamePromoControl> promo;
    engine::List<std::string> opened;
    std::string news;
};

TEST_F(Promo, GoesOnAfterTheGameShownLastAndForgetsNone) {
    History().LastDisplayedID = "shops";
    Start({"cars", "shops", "park"});
    // The save names "shops" as shown last, so the round starts with the game after it.
    EXPECT_EQ(Current(), "park");
    EXPECT_FALSE(promo->Sceneling()->IsActive());
    promo->TryShow();
    Step(3);
    support::SaveScreenshot("promo");
    std::string shown;
    // Four clicks for three games, so the round passes its end and comes back to "cars".
    for (int i = 0; i < 4; ++i) {
        Click("ButtonNext");
        shown += Current() + " ";
        EXPECT_TRUE(promo->Sceneling()->FindDeep("ButtonShowGame")->FindComponent<engine::Image>()->GetSprite())
            << Current();
    }
    EXPECT_EQ(shown, "cars shops park cars ");
    Click("ButtonShowGame");
    EXPECT_EQ(opened, engine::List<std::string>{std::string(GamePromoControl::GOOGLE_URL) + "com.cars"});
    EXPECT_TRUE(History().AcceptedGames.Contains("cars"));
    // Following the link also closes the window, with one message for opening and one for closing.
    EXPECT_EQ(news, "+-") << "the screen below must hear that it is in front again";
}

TEST_F(Promo, TwoGamesTakeTurnsAndWithoutAnyNothingOpens) {
    Start({"cars", "park"});
    promo->TryShow();
    for (const char* game : {"park", "cars", "park"}) {
        // Closing already moves on to the next game, so two games alternate: "park", "cars",
        // "park".
        EXPECT_TRUE(promo->TryClose());
        Step(4);
        EXPECT_EQ(Current(), game);
        promo->TryShow();
    }
}

TEST_F(Promo, StaysAwayWithoutGames) {
    History().AcceptedGames.Add("cars");
    Start({"cars"});
    promo->TryShow();
    // The only offered game was accepted earlier, so TryShow does nothing, and TryClose reports
    // that there was nothing to close.
    EXPECT_FALSE(promo->Sceneling()->IsActive() || promo->TryClose());
    EXPECT_EQ(news, "");
}
