/*
 * Plays through the game's screens in tests, from the main menu into the city. A test clicks a
 * named button, simulates a key or sends a message, then compares the type of the active view with
 * the one it expects. Time moves in fixed steps of the loop, so whatever fades, closes or reacts
 * late has to be given frames before it is checked. Pictures are taken on the way if a folder is
 * set for them.
 */
#include "agents/world/WorldInteractions.h"
#include "app/scene/Journey.h"
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/platform/Adverts.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Window.h"
#include "engine/render/Device.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Selectable.h"
#include "gui/DialogContextBase.h"
#include "gui/GlobalVars.h"
#include "gui/MvcApp.h"
#include "gui/ViewsManager.h"
#include "input/InputActions.h"
#include "save/SaveEntities.h"

using namespace App;
using engine::KeyCode;
using engine::Ref;

/// The game's own screens, from the main menu on. GUI_PICTURES=folder keeps what they look like.
class GameScreens : public Journey {
protected:
    static Ref<ViewsManager> Views() { return ServiceLocator::Get<ViewsManager>(); }
    // Gives Unknown while no view is active, so a comparison fails with a readable value instead
    // of following a null view.
    static PanelType Shown() { return Views()->GetActiveView() ? Views()->GetActiveView()->GetViewType() : PanelType::Unknown; }
    // Waits 40 frames, about 0.67 seconds, then holds the key for one frame and releases it for
    // another, so that both edges are seen by a step of their own.
    static void Press(KeyCode key) {
        for (int i = 0; i < 40; ++i) engine::Loop::Step(1.0 / 60);      // a screen that closes keeps the buttons quiet for a moment
        for (bool isDown : {true, false}) {
            engine::Input::Simulate(key, isDown);
            engine::Loop::Step(1.0 / 60);
        }
    }
    static void Click(std::string_view name) { engine::Scenes::FindByName(name)->FindComponent<engine::Button>()->Click(); }
    // Does nothing without the folder. The window is opened at the first picture, and drawing is
    // on just for the three frames before the capture, so that the other steps need not draw.
    static void Keep(const std::string& name) {
        const char* folder = std::getenv("GUI_PICTURES");
        if (!folder) return;
        if (!engine::Window::IsOpen()) engine::Window::Open({.width = 1280, .height = 720, .isHeadless = true});
        engine::Loop::SetDrawing(true);
        for (int i = 0; i < 3; ++i) engine::Loop::Step(1.0 / 60);
        engine::Device::CaptureScreen()->SavePng(std::filesystem::path(folder) / (name + ".png"));
        engine::Loop::SetDrawing(false);
    }
};

TEST_F(GameScreens, PauseTheCityAndGoOn) {
    EXPECT_EQ(Shown(), PanelType::MainMenu);
    EXPECT_EQ(engine::Time::Scale(), 1);                         // the city lives behind it
    Keep("menu");
    Click("options");
    EXPECT_EQ(Shown(), PanelType::Options);
    Keep("options");
    Press(KeyCode::Escape);
    EXPECT_EQ(Shown(), PanelType::MainMenu);

    Click("play");
    ASSERT_TRUE(Arrives("SmallCity (Simple)"));
    EXPECT_EQ(Shown(), PanelType::Game);
    EXPECT_EQ(engine::Time::Scale(), 1);
    Keep("game");
    for (KeyCode pause : {KeyCode::Escape, KeyCode::JoystickButton6}) {
        Press(pause);
        EXPECT_EQ(Shown(), PanelType::Pause);
        EXPECT_EQ(engine::Time::Scale(), ViewsManager::PausedTimeScale);
        Keep("pause");
        Click("map");
        EXPECT_EQ(Shown(), PanelType::Map);
        Keep("map");
        // The pad's button 1 goes back one screen, from the map to the pause. Escape then leaves
        // the pause, and the time scale has to return to 1 with it.
        Press(KeyCode::JoystickButton1);
        EXPECT_EQ(Shown(), PanelType::Pause);
        Press(KeyCode::Escape);
        EXPECT_EQ(Shown(), PanelType::Game);
        EXPECT_EQ(engine::Time::Scale(), 1);
    }
    ServiceLocator::SendMessage(MessageID::Vehicle::Enter, nullptr);
    EXPECT_EQ(Shown(), PanelType::Vehicle);
    ServiceLocator::SendMessage(MessageID::Player::FlyingStopped, nullptr);          // nobody flew
    EXPECT_EQ(Shown(), PanelType::Vehicle);
    // After this message a death must not take the vehicle's screen away. The arrest that follows
    // still does.
    ServiceLocator::SendMessage(MessageID::PrisonFightClub::UnsubscribeRespawn, nullptr);
    ServiceLocator::SendMessage(MessageID::Player::DiedLate, nullptr);
    EXPECT_EQ(Shown(), PanelType::Vehicle);
    ServiceLocator::SendMessage(MessageID::Player::Busted, nullptr);
    EXPECT_EQ(Shown(), PanelType::Busted);
    Keep("busted");
    EXPECT_EQ(engine::Time::Scale(), 1);
    Press(KeyCode::Enter);                                       // the button that a key would reach first
    EXPECT_EQ(Shown(), PanelType::Game);
}

TEST_F(GameScreens, AnswerWhatHappensInTheGame) {
    Click("play");
    ASSERT_TRUE(Arrives("SmallCity (Simple)"));
    const auto advert = [](engine::AdvertNews news) { engine::Adverts::Told().Raise(engine::AdvertKind::Interstitial, news, ""); };
    advert(engine::AdvertNews::Opened);
    // While the advert is open, the key that pauses elsewhere must leave the game's screen alone.
    Press(KeyCode::Escape);
    EXPECT_EQ(Shown(), PanelType::Game);
    advert(engine::AdvertNews::Closed);
    engine::Platform::Paused().Raise();
    engine::Loop::Step(1);                                       // the phone was in a pocket
    EXPECT_EQ(Shown(), PanelType::Pause);
    ServiceLocator::SendMessage(MessageID::InputSignal::ResumeClicked, nullptr);
    EXPECT_EQ(Shown(), PanelType::Game);

    // A Christmas tree that is also a business does both.
    class Tree final : public ChristmasTreeTriggerZone, public IInvestmentContext {} tree;
    bool isAsked = false;
    ServiceLocator::SubscribeMessage(MessageID::Gifts::CheckGifts, Views().Get(), [&](const engine::Payload&, const engine::Payload&) { isAsked = true; });
    ServiceLocator::SendMessage(MessageID::InteractiveObject::Interaction, &tree);
    EXPECT_TRUE(isAsked);
    EXPECT_EQ(Shown(), PanelType::Investments);

    // A dialog goes back to the screen below it, whatever else it names.
    const auto question = std::make_shared<YesNoViewContext>();
    question->IsShowAsNestedView = true;
    ServiceLocator::SendMessage(MessageID::DialogView::ShowDialogView, nullptr, question);
    EXPECT_EQ(Shown(), PanelType::YesNoView);
    Press(KeyCode::Escape);
    EXPECT_EQ(Shown(), PanelType::Investments);
    ServiceLocator::SendMessage(MessageID::Reward::ShowAdsInfoView, nullptr, "Half price");
    EXPECT_EQ(Shown(), PanelType::AdsInfoView);
    // The same advert message that opened its view over the investments must not replace the shop.
    Views()->ShowView(PanelType::ShopView);
    ServiceLocator::SendMessage(MessageID::Reward::ShowAdsInfoView, nullptr, "Half price");
    EXPECT_EQ(Shown(), PanelType::ShopView);
}

TEST_F(GameScreens, FitTheirCanvas) {
    const auto match = [] { return engine::Scenes::Find<engine::CanvasScaler>()->Match(); };
    Click("play");
    ASSERT_TRUE(Arrives("SmallCity (Simple)"));
    // A wish is limited to 0 to 1 and then spread over 0.2 to 1. So 0.5 gives 0.2 + 0.8 * 0.5 =
    // 0.6, 3 counts as 1 and -1 as 0.
    for (const auto& [wish, expected] : {std::pair(0.0f, 0.2f), {0.5f, 0.6f}, {3.0f, 1.0f}, {-1.0f, 0.2f}}) {
        // The pause sets the match to 1 first. Each wish is changed while it is open, so the value
        // checked afterwards must come from showing the game's view again.
        Views()->ShowView(PanelType::Pause);
        EXPECT_EQ(match(), 1);
        engine::Scenes::Find<SceneBase>()->Saves()->settingsSave.canvasScalerGameViewMatch = wish;
        Views()->ShowView(PanelType::Game);
        EXPECT_FLOAT_EQ(match(), expected);
    }
}

TEST_F(GameScreens, OfferPlayingAtEveryStart) {
    for (int start = 0; start < 5; ++start) {
        Click("play");
        ASSERT_TRUE(Arrives("SmallCity (Simple)"));
        Views()->ShowView(PanelType::Map);                       // its progress is on the way to the cloud
        // Shuts the loop down and loads the first scene again, which stands for a new start within
        // one process. The 90 frames below give the menu 1.5 seconds to appear.
        engine::Loop::ShutDown();
        engine::Scenes::Load("First");
        ASSERT_TRUE(Arrives("Menu_Universal"));
        for (int i = 0; i < 90; ++i) engine::Loop::Step(1.0 / 60);
        ASSERT_EQ(Shown(), PanelType::MainMenu) << "at start " << start;
    }
}

TEST_F(GameScreens, HaveOneForEveryType) {
    Click("play");
    ASSERT_TRUE(Arrives("SmallCity (Simple)"));
    // Remembered before the round, because a screen may open and still log a failure. The count
    // must be the same at the end.
    const int failures = engine::Log::Failures();
    for (const auto& value : engine::EnumTypeOf<PanelType>().values) {
        if (value.number == 0) continue;
        Views()->ShowView(PanelType(value.number));
        engine::Loop::Step(1.0 / 60);
        EXPECT_EQ(Shown(), PanelType(value.number)) << value.name;
    }
    EXPECT_EQ(engine::Log::Failures(), failures);
}
