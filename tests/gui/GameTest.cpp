/*
 * Drives the running game through its screens and checks which view is active, what time, sound,
 * money and settings do meanwhile, and where each way back leads. Input goes in as simulated keys,
 * as submits on named objects or as messages, and the loop is then stepped until the effect can be
 * seen. The fixtures build on each other: one begins in the menu, one in the city with the
 * tutorial done, and one runs in a child process with preferences of its own. Waiting is part of
 * many tests, since screens ignore input that comes too soon after they open.
 */
#include "activities/loot/events/ChristmasTreeTriggerZone.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/platform/Adverts.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Window.h"
#include "engine/render/Quality.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/gui/GlobalVars.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/DialogContextBase.h"
#include "foundation/gui/controls/HUDTexts.h"
#include "foundation/input/InputActions.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/services/achievements/AchievementSettings.h"
#include "foundation/settings/OptionsPresets.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/sound/MusicPlayer.h"
#include "support/Journey.h"
#include "support/Steps.h"
#include "support/StreetLife.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/crime/CrimeManager.h"
#include "world/interaction/WorldInteractions.h"
#include "world/player/FlyController.h"
#include "world/player/PlayerController.h"
#include "world/player/SwimController.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/sound/RadioPlayer.h"
#include <SDL.h>
#include <unistd.h>

using namespace App;
using engine::KeyCode;
using engine::Ref;

/// The game's own screens, from the main menu on. SCREENSHOTS=folder keeps what they look like.
class GameScreens : public Journey {
protected:
    using Journey::Journey;
    /// In a city without people and traffic.
    static bool Arrives(std::string_view scene) {
        // Street life is switched off after the scene has arrived, and the menu scene passes
        // unchanged. This function hides the one in Journey, so tests of this fixture and of those
        // derived from it get the quiet city by the plain name.
        if (!Journey::Arrives(scene)) return false;
        if (scene == "SmallCity (Simple)") support::SetStreetLife(false);
        return true;
    }
    static Ref<ViewsManager> Views() { return ServiceLocator::Get<ViewsManager>(); }
    // Without an active view the answer is Unknown, which keeps the polling conditions below from
    // following a null view while screens change.
    static PanelType Shown() {
        return Views()->GetActiveView() ? Views()->GetActiveView()->GetViewType() : PanelType::Unknown;
    }
    // Tests that want to hit the quiet moment, or to act without delay, call support::Press
    // directly instead. The wait is counted in frames, so its length in seconds depends on the
    // frame rate in force.
    static void Press(KeyCode key) {
        support::StepFrames(40); // a screen that closes keeps the buttons quiet for a moment
        support::Press(key);
    }
    static void Click(std::string_view name) {
        // Submits through the event system rather than calling the button, so a click takes the
        // way of a confirmed selection and leaves that object selected. Unlike Press it does not
        // wait first, which some tests use for a tap that comes too early.
        engine::EventSystem::Select(engine::Scenes::FindByName(name));
        engine::EventSystem::Submit();
    }
};

TEST_F(GameScreens, PauseTheCityAndGoOn) {
    EXPECT_EQ(Shown(), PanelType::MainMenu);
    EXPECT_EQ(engine::Time::Scale(), 1); // the city lives behind it
    support::Screenshot("menu");
    Click("optionsButton");
    EXPECT_EQ(Shown(), PanelType::Options);
    support::Screenshot("options");
    Press(KeyCode::Escape);
    EXPECT_EQ(Shown(), PanelType::MainMenu);

    Click("PlayGameButton");
    ASSERT_TRUE(Arrives("SmallCity (Simple)"));
    EXPECT_EQ(Shown(), PanelType::Game);
    EXPECT_EQ(engine::Time::Scale(), 1);
    support::Screenshot("game");
    // Both keys that open the pause go through the same round: pause, music, back to the pause
    // with the pad, back to the game with Escape. The time scale is checked at both ends, because
    // a missed reset would leave the city standing still.
    for (KeyCode pause : {KeyCode::Escape, KeyCode::JoystickButton6}) {
        Press(pause);
        EXPECT_EQ(Shown(), PanelType::Pause);
        EXPECT_EQ(engine::Time::Scale(), ViewsManager::PausedTimeScale);
        support::Screenshot("pause");
        Click("buttonMusicSettings");
        EXPECT_EQ(Shown(), PanelType::MusicSelection);
        support::Screenshot("music");
        Press(KeyCode::JoystickButton1);
        EXPECT_EQ(Shown(), PanelType::Pause);
        Press(KeyCode::Escape);
        EXPECT_EQ(Shown(), PanelType::Game);
        EXPECT_EQ(engine::Time::Scale(), 1);
    }
    const auto radio = ServiceLocator::Get<RadioPlayer>();
    // The type of player is deduced, so the word template is needed for FindComponent to be read
    // as a template.
    const auto plays = [](const auto& player) {
        return player->template FindComponent<engine::AudioSource>()->IsPlaying();
    };
    // With the radio on, the music player must be silent, and with the radio stopped it must play.
    // The music screen is visited in between, so that opening and leaving it cannot start the
    // wrong one.
    for (const bool isOn : {true, false}) {
        isOn ? radio->StarRadio(0, true) : radio->Stop();
        support::StepFrames(2);
        Press(KeyCode::Escape);
        Click("buttonMusicSettings");
        for (const PanelType back : {PanelType::Pause, PanelType::Game}) {
            Press(KeyCode::Escape);
            EXPECT_EQ(Shown(), back);
        }
        support::StepFrames(2);
        EXPECT_EQ(plays(radio), isOn);
        EXPECT_EQ(plays(ServiceLocator::Get<MusicPlayer>()), !isOn) << "one of them at a time";
    }
    // The radio was stopped by the last round above, so silence after the first visit comes from
    // the switch alone. The second visit turns the same switch back.
    for (const bool isOn : {false, true}) { // switched off, and on again at the next visit
        Press(KeyCode::Escape);
        Click("buttonMusicSettings");
        Click("switch");
        // Two presses are needed: the first leads from the music to the pause, the second from
        // there to the game.
        for (int screen = 0; screen < 2; ++screen) Press(KeyCode::Escape);
        support::StepFrames(2);
        EXPECT_EQ(plays(ServiceLocator::Get<MusicPlayer>()), isOn);
    }
    ServiceLocator::SendMessage(MessageID::Vehicle::Enter, nullptr);
    EXPECT_EQ(Shown(), PanelType::Vehicle);
    // From the options Escape leads straight to the screen of play and not to the pause between
    // them. Here that must be the vehicle's screen, since the message above put the player into
    // one.
    Press(KeyCode::Escape);
    Click("options");
    ASSERT_EQ(Shown(), PanelType::Options);
    Press(KeyCode::Escape);
    EXPECT_EQ(Shown(), PanelType::Vehicle) << "a driver needs his controls back";
    ServiceLocator::SendMessage(MessageID::Player::FlyingStopped, nullptr); // nobody flew
    EXPECT_EQ(Shown(), PanelType::Vehicle);
    // After the first message, the late news of a death must leave the vehicle's screen where it
    // is.
    ServiceLocator::SendMessage(MessageID::PrisonFightClub::UnsubscribeRespawn, nullptr);
    ServiceLocator::SendMessage(MessageID::Player::DiedLate, nullptr);
    EXPECT_EQ(Shown(), PanelType::Vehicle);
}

TEST_F(GameScreens, TheMenuListsAchievementsUntilAllAreReached) {
    const auto box = engine::Scenes::FindByName("goalsBox");
    support::StepFrames(2);
    EXPECT_TRUE(box->IsActive());
    // The largest int reaches every goal that an int can hold, so the test need not know the
    // goals. The change is made in the settings themselves, after the box was seen with its usual
    // content.
    for (Achievement& achievement : SettingsManager::AchievementSettings()->Achievements)
        achievement.Progress = std::numeric_limits<int>::max();
    // A visit to the options makes the menu open anew, and the box must be gone after that.
    Click("optionsButton");
    Press(KeyCode::Escape);
    support::StepFrames(20);
    ASSERT_EQ(Shown(), PanelType::MainMenu);
    support::Screenshot("menu_all_reached");
    EXPECT_FALSE(box->IsActive());
}

// Starts in the city with the tutorial marked as done before the game loads, so that it does not
// get between a test and its screens. The arrival is checked with EXPECT because a constructor
// cannot return as ASSERT does. A failed arrival is therefore reported, but the test body still
// runs.
class FirstHour : public GameScreens {
protected:
    FirstHour() {
        auto& tutorial = engine::Scenes::Find<SceneBase>()->Saves()->tutorialSaveEntity;
        tutorial.Data().SetState(TutorialStateType::Done);
        Click("PlayGameButton");
        EXPECT_TRUE(Arrives("SmallCity (Simple)"));
    }
    static Ref<GameplayDirector> Director() { return ServiceLocator::Get<GameplayDirector>(); }
};

TEST_F(FirstHour, PauseLeadsToTheOptionsAndTheFirstJumpAfterwardsCounts) {
    Press(KeyCode::Escape);
    ASSERT_EQ(Shown(), PanelType::Pause);
    support::StepFrames(2);
    support::Screenshot("pause");
    Click("options");
    ASSERT_EQ(Shown(), PanelType::Options);
    EXPECT_LT(engine::Time::Scale(), 0.01f) << "the city waits";
    support::StepFrames(2);
    support::Screenshot("city_options");
    Press(KeyCode::Escape);
    ASSERT_EQ(Shown(), PanelType::Game);

    // Gives the game a moment after the menu before the height of the ground is taken. The key
    // then goes in without the long wait of Press, and the hero has to rise by more than 0.5
    // within a second.
    support::StepSeconds(0.6f);
    const float ground = Director()->Player()->Position().y;
    support::Press(KeyCode::Space);
    EXPECT_TRUE(support::StepUntil([&] { return Director()->Player()->Position().y > ground + 0.5f; }, 1));
}

// Runs at 10 and at 144 frames per second, because a key that closes the pause may still be down
// when the city goes on. At these rates 40 frames last 4 seconds or 0.28 seconds, so the waits
// here are given in seconds.
TEST_F(FirstHour, TheButtonThatEndsThePauseJumpsOnlyWhenItIsPressedAgain) {
    const auto hero = Director()->Player();
    // Holds the key until the hero is 0.5 above where he stood, or for 1.5 seconds at most. After
    // a jump it waits 3 seconds so that he is down again before the next call reads the ground.
    // Without one a short pause is enough.
    const auto jumps = [&](KeyCode key) {
        const float ground = hero->Position().y;
        support::Hold(key);
        const bool hasJumped = support::StepUntil([&] { return hero->Position().y > ground + 0.5f; }, 1.5f);
        support::Hold(key, false);
        support::StepSeconds(hasJumped ? 3 : 0.1f);
        return hasJumped;
    };
    const auto pause = [] {
        support::Press(KeyCode::JoystickButton6);
        EXPECT_EQ(Shown(), PanelType::Pause);
        support::StepSeconds(1);
    };
    for (const int framesPerSecond : {10, 144}) {
        SCOPED_TRACE(framesPerSecond);
        const support::FrameRate rate(framesPerSecond);
        pause();
        // The first press is held all through the wait and closes the pause without a jump. The
        // same button must work again once it was released and pressed anew.
        EXPECT_FALSE(jumps(KeyCode::JoystickButton0));
        EXPECT_EQ(Shown(), PanelType::Game);
        EXPECT_TRUE(jumps(KeyCode::JoystickButton0));
        pause();
        // The pause is closed with a key that does not jump, so the jump key that follows at once
        // is a fresh press and must count.
        support::Press(KeyCode::Escape);
        EXPECT_EQ(Shown(), PanelType::Game);
        EXPECT_TRUE(jumps(KeyCode::Space)) << "who presses it at once";
    }
    // X and then Space bring the hero into the air. The height is taken a second later, when he no
    // longer holds a key, and serves as the mark for both buttons below.
    support::Press(KeyCode::X);
    support::Press(KeyCode::Space, 2);
    support::StepSeconds(1);
    const float height = hero->Position().y;
    // Either button closes the pause and would also move a flying hero. He may drift by less than
    // 1 from the height, so the press that ended the pause must not have steered him.
    for (const KeyCode button : {KeyCode::JoystickButton0, KeyCode::JoystickButton1}) { // up and down
        pause();
        support::Press(button, 2);
        EXPECT_EQ(Shown(), PanelType::Flying);
        EXPECT_NEAR(hero->Position().y, height, 1);
    }
    // Space stays down while the weapon wheel is opened and closed again. A hold that was
    // forgotten on the way would stop the climb, so he must still gain more than 5 in the next
    // second.
    support::Hold(KeyCode::Space);
    support::StepSeconds(0.5f);
    for (int press = 0; press < 2; ++press) support::Press(KeyCode::Tab), support::StepSeconds(1); // the weapon wheel
    EXPECT_EQ(Shown(), PanelType::Flying);
    const float before = hero->Position().y;
    support::StepSeconds(1);
    EXPECT_GT(hero->Position().y, before + 5) << "he still holds the key";
    support::Hold(KeyCode::Space, false);
}

TEST_F(FirstHour, AChosenQualityTurnsShadowsOnAndOffAtOnce) {
    using engine::Quality;
    // The level with shadows comes first, so that the second round has something to switch off.
    // Both are chosen from the pause and checked in the same city, without loading a scene in
    // between.
    for (const auto& [button, shadows] :
         {std::pair("quality3", Quality::Shadows::All), {"quality0", Quality::Shadows::Off}}) {
        Press(KeyCode::Escape);
        Click("options");
        Click(button);
        Press(KeyCode::Escape);
        support::StepSeconds(6);
        EXPECT_EQ(Quality::Current().shadows, shadows) << button;
    }
}

// A question with a tutorial on top stays the active view all the time, so Shown alone cannot tell
// who gets the keys. The test finds out by counting presses: one Enter is used up by the tutorial,
// and the next one answers.
TEST_F(FirstHour, AQuestionStillListensAfterATutorialLayOverIt) {
    const auto question = std::make_shared<YesNoViewContext>();
    question->SetMessage(1046);
    question->SendMessageID = "game.show.players.guide";
    ServiceLocator::SendMessage(MessageID::DialogView::ShowDialogView, nullptr, question);
    ASSERT_EQ(Shown(), PanelType::YesNoView);
    // Goes in without the wait of Press, so it falls into the moment in which a fresh question
    // does not listen yet.
    support::Press(KeyCode::Enter); // as the second of two quick presses
    ASSERT_EQ(Shown(), PanelType::YesNoView);
    ServiceLocator::SendMessage(MessageID::Tutorials::ShowTutorialView, nullptr, "tutorial.givers");
    Press(KeyCode::M); // what lies below rests
    ASSERT_EQ(Shown(), PanelType::YesNoView);
    // This one closes the tutorial. The question must still be open and unanswered afterwards.
    Press(KeyCode::Enter);
    ASSERT_EQ(Shown(), PanelType::YesNoView);
    Press(KeyCode::Enter);
    // The guide opens through the message named in SendMessageID, which shows that the answer was
    // sent on and not just stored.
    EXPECT_EQ(Shown(), PanelType::PlayersGuide) << "the message of a yes";
    EXPECT_EQ(question->Result, DialogResult::Yes);
}

// It left the keys to the screen, which closed below it or bought something.
TEST_F(FirstHour, ATipThatOpensWithItsScreenHasTheKeys) {
    Views()->ShowView(PanelType::FastFoodDeliveryUpgrades, {});
    // The first Escape closes the tip and leaves the screen open, the second closes the screen. If
    // the screen took the first one, the game would already be showing here.
    Press(KeyCode::Escape);
    EXPECT_EQ(Shown(), PanelType::FastFoodDeliveryUpgrades);
    Press(KeyCode::Escape);
    EXPECT_EQ(Shown(), PanelType::Game);
}

TEST_F(FirstHour, TheLastStarBlinksWhileLittleOfItIsLeft) {
    const auto crime = Director()->GetManager<CrimeManager>();
    // One and a half times the first threshold puts the crime above it, so the star exists and can
    // be found before the measuring starts.
    crime->SetCrime(crime->Threshold(0) * 1.5f);
    support::StepFrames(3);
    const auto star = engine::Scenes::FindByName("star1")->FindComponent<engine::Image>();
    // Sets the crime again in each frame, because it could change by itself while the frames are
    // counted. A progress of 0.2 lies a fifth of the way from the first threshold to the second.
    // The result is the share of 120 frames in which the star's image was enabled.
    const auto litShare = [&](float progress) { // from the first star to the second
        int lit = 0;
        for (int frame = 0; frame < 120; ++frame) {
            crime->SetCrime(std::lerp(crime->Threshold(0), crime->Threshold(1), progress));
            support::StepFrames();
            lit += star->IsEnabled();
        }
        return float(lit) / 120;
    };
    // Shortly above the threshold the star has to be off in more than 12 of the 120 frames. At 0.8
    // it may miss fewer than 6.
    EXPECT_LT(litShare(0.2f), 0.9f);
    EXPECT_GT(litShare(0.8f), 0.95f);
}

TEST_F(FirstHour, ScreensGiveBackTheViewButTheShopTurnsItBehindTheHero) {
    const auto rig = ServiceLocator::Get<ThirdPersonCamera>();
    const auto eye = ServiceLocator::GetCamera()->Sceneling();
    // Turns the view 100 degrees away from the hero's heading. Without that, a view given back and
    // a view turned behind him would look the same.
    rig->SetRotation(engine::Quaternion::Euler(12, Director()->Player()->Sceneling()->EulerAngles().y + 100, 0));
    support::StepSeconds(0.5f);
    const engine::Quaternion view = eye->Rotation();
    // The shop comes last because it is the one that changes the view. The other two are compared
    // with the view measured before the loop.
    for (const auto& [key, screen] : {std::pair{KeyCode::J, PanelType::VehicleShopView},
                                      {KeyCode::M, PanelType::Map},
                                      {KeyCode::B, PanelType::ShopView}}) {
        SCOPED_TRACE(int(screen));
        Press(key);
        ASSERT_TRUE(support::StepUntil([&] { return Shown() == screen; }, 10));
        support::StepSeconds(1);
        Press(KeyCode::Escape);
        ASSERT_TRUE(support::StepUntil([&] { return Shown() == PanelType::Game; }, 5));
        support::StepSeconds(0.3f);
        // Screens other than the shop must return the eye to within 1 degree. After the shop just
        // the horizontal directions of eye and hero are compared, within 5 degrees, since the
        // camera may look down on him.
        if (screen != PanelType::ShopView)
            EXPECT_LT(engine::Angle(eye->Rotation(), view), 1);
        else
            EXPECT_LT(engine::Angle(eye->Forward().Flat(), Director()->Player()->Sceneling()->Forward().Flat()), 5);
    }
}

// A screen that was remembered when another one covered it can be out of date by the time the
// player returns. The test changes the hero's state underneath and expects the way back to follow
// the state and not the memory.
TEST_F(FirstHour, WhateverCoversAScreenOfPlayLeadsBackToWhatHoldsNow) {
    const auto hero = Director()->Player();
    const engine::Vector3 street = hero->Position(), sea{330, 17, 150};
    const auto goBack = [] {
        Press(KeyCode::Escape);
        EXPECT_EQ(Shown(), PanelType::Game);
    };
    // Both ways of covering are tried for both kinds of movement, because a nested view lies over
    // the old screen while a plain one replaces it.
    for (const auto& [moving, isNested] : {std::pair(PanelType::Flying, false),
                                           {PanelType::Flying, true},
                                           {PanelType::Swiming, false},
                                           {PanelType::Swiming, true}}) {
        SCOPED_TRACE(testing::Message() << engine::EnumText(moving) << (isNested ? " below the shop" : " and the map"));
        const bool isSwimming = moving == PanelType::Swiming;
        // Water starts the swimming by itself once he is placed in it, whereas flying needs its
        // key.
        isSwimming ? hero->Sceneling()->SetPosition(sea) : Press(KeyCode::X);
        ASSERT_TRUE(support::StepUntil([&] { return Shown() == moving; }));
        isNested ? Views()->ShowNestedView(PanelType::ShopView) : Views()->ShowView(PanelType::Map);
        // With him back on the street and the movement stopped, the covered screen no longer fits.
        // Escape must now lead to the game's screen.
        hero->Sceneling()->SetPosition(street); // he lands in the same moment
        isSwimming ? hero->SwimController()->Stop() : hero->FlyController()->Stop();
        goBack();
        support::StepSeconds(1);
    }
    for (const bool isArrest : {false, true}) {
        SCOPED_TRACE(isArrest ? "arrest" : "death");
        if (isArrest)
            Director()->GetManager<CrimeManager>()->SetBusted(true);
        else
            hero->Health()->Kill({}, DamageTypes::Ability, 0);
        // Death and arrest both end at the respawn screen. Once the map has taken its place, going
        // back must not bring it up again.
        ASSERT_TRUE(support::StepUntil([] { return Shown() == PanelType::Respawn; }));
        Views()->ShowView(PanelType::Map); // as a quest that fails now
        goBack();
    }
}

// The first press buys and the second follows without a wait. The price is not fixed here: the
// money must fall below 5000 and then stay at what the first press left.
TEST_F(FirstHour, AnImpatientSecondPressPaysNothing) {
    auto& money = Director()->Saves()->playerSave.Score;
    money.SetValue(5000);
    Press(KeyCode::J);
    ASSERT_TRUE(support::StepUntil([] { return Shown() == PanelType::VehicleShopView; }, 10));
    // The shop needs this second before it takes a press. Without it the first one could be
    // ignored too, and nothing would be bought.
    support::StepSeconds(1);
    support::Press(KeyCode::Enter);
    const int afterwards = money.Value();
    EXPECT_LT(afterwards, 5000);
    support::Press(KeyCode::Enter);
    EXPECT_EQ(money.Value(), afterwards);
    support::Screenshot("bought");
    EXPECT_EQ(Shown(), PanelType::VehicleShopView);
}

TEST_F(GameScreens, OptionsAreSavedAndTheirScreensLeadBack) {
    // Reads the options into a new entity from the preferences, so the checks see what was stored
    // and not what the running game holds in memory.
    const auto saved = [] {
        auto options = std::make_unique<SettingsSaveEntity>(SaveEntities::RootKeyPrefix, "settingsSave");
        options->Load();
        return options;
    };
    Click("optionsButton");
    support::StepSeconds(0.6f);
    Click("quality0");
    EXPECT_EQ(saved()->graphicQuality, 0);
    // The lowest quality also stores the shadows as switched off, and the highest one below stores
    // them as switched on, without a click on a shadow option.
    EXPECT_FALSE(saved()->enableShadows);
    Click("quality3");
    Click("aim2");
    engine::Scenes::FindByName("toggleInvertYAxis")->FindComponent<engine::Toggle>()->SetOn(true);
    EXPECT_TRUE(saved()->enableShadows && saved()->invertYAxis);
    EXPECT_EQ(saved()->aimAssistLevel, 2);

    // Either screen must lead back to the options and not to the menu, since the next round clicks
    // a button that belongs to the options.
    for (const auto& [button, screen] : {std::pair("controlsButton", PanelType::OptionsControls),
                                         {"switch_chooseLanguageButton", PanelType::LanguageSelection}}) {
        Click(button);
        EXPECT_EQ(Shown(), screen);
        support::StepFrames(3);
        support::Screenshot(button);
        Press(KeyCode::Escape);
        ASSERT_EQ(Shown(), PanelType::Options);
    }
    // The first Escape leaves the options, the second asks the question in the menu, and the third
    // declines it and stays there.
    Press(KeyCode::Escape);
    Press(KeyCode::Escape);
    EXPECT_EQ(Shown(), PanelType::YesNoView); // quit?
    Press(KeyCode::Escape);
    EXPECT_EQ(Shown(), PanelType::MainMenu);
}

TEST_F(GameScreens, MainMenuErasesProgressAndChangesTheLanguage) {
    Click("promoButton");
    EXPECT_EQ(Shown(), PanelType::PromoCode);
    Click("send");
    support::Screenshot("promo");
    Click("back");
    Click("optionsButton");
    Click("resetButton");
    EXPECT_EQ(Shown(), PanelType::SaveResetMenu);
    support::Screenshot("reset");
    // The first Enter asks for confirmation, the second gives it. The reset menu returns after
    // that, so leaving it takes one more press.
    Press(KeyCode::Enter);
    EXPECT_EQ(Shown(), PanelType::YesNoView);
    Press(KeyCode::Enter);
    EXPECT_EQ(Shown(), PanelType::SaveResetMenu);
    support::StepSeconds(0.5f);
    support::Screenshot("erased");
    Press(KeyCode::JoystickButton1);
    ASSERT_EQ(Shown(), PanelType::MainMenu);

    Click("optionsButton");
    // Two steps down choose the language whose title is Sprache. On the second visit no step at
    // all chooses the one titled Language, so the list has to begin at its first entry and not at
    // the language in use.
    for (const auto& [steps, title] : {std::pair(2, "Sprache"), {0, "Language"}}) {
        Click("switch_chooseLanguageButton");
        for (int i = 0; i < steps; ++i) Press(KeyCode::S);
        Press(KeyCode::Enter);
        support::Screenshot(std::string("language_") + title);
        Press(KeyCode::Escape);
        ASSERT_EQ(Shown(), PanelType::Options);
        // The title is read from the button in the options that were already open below, so texts
        // on an existing screen must change as well.
        EXPECT_EQ(engine::Scenes::FindByName("switch_chooseLanguageButton")->FindInChildren<engine::Text>()->GetText(),
                  title);
        support::Screenshot(std::string("options_") + title);
    }
}

TEST_F(GameScreens, MusicScreenSwitchesSongsAndAllMusic) {
    Click("PlayGameButton");
    ASSERT_TRUE(Arrives("SmallCity (Simple)"));
    const auto music = ServiceLocator::Get<MusicPlayer>();
    // Asks for each song of the player in turn, so it does not matter which one was chosen.
    const auto isAnyPlaying = [&] {
        return std::ranges::any_of(music->Clips, [&](const auto& song) { return music->IsPlaying(song); });
    };
    Press(KeyCode::Escape);
    Click("buttonMusicSettings");
    // Moving down to the second song already plays it, before anything is confirmed. Enter then
    // puts it on the list of ignored songs.
    Press(KeyCode::S);
    EXPECT_TRUE(music->IsPlaying(music->Clips[1]));
    Press(KeyCode::Enter);
    EXPECT_TRUE(music->IsIgnoredClip(music->Clips[1]));
    support::Screenshot("songs");
    for (int i = 0; i < 2; ++i) Press(KeyCode::Escape);
    ASSERT_EQ(Shown(), PanelType::Game);
    // Back in the game some other song must have taken over, because the ignored one may not go
    // on.
    EXPECT_TRUE(isAnyPlaying() && !music->IsPlaying(music->Clips[1]));

    Press(KeyCode::Escape);
    Click("buttonMusicSettings");
    // R switches all music off, and the two Escapes lead back through the pause into the game,
    // where it must stay silent.
    for (const KeyCode key : {KeyCode::R, KeyCode::Escape, KeyCode::Escape}) Press(key);
    support::StepSeconds(0.5f);
    EXPECT_FALSE(isAnyPlaying());
}

// Each case sets money and armour, lets the hero die or be arrested, and follows the screens from
// the first news to the respawn and back into play. It checks that hasty input is ignored, that
// the loss is told correctly and that one press in time is enough to go on.
TEST_F(GameScreens, DeathAndArrestContinueAfterOnePress) {
    Click("PlayGameButton");
    ASSERT_TRUE(Arrives("SmallCity (Simple)"));
    const auto director = ServiceLocator::Get<GameplayDirector>();
    const auto hero = director->Player();
    PlayerSaveEntity& save = director->Saves()->playerSave;
    director->Saves()->tutorialSaveEntity.Data().SetState(TutorialStateType::Done); // beginners pay nothing
    // Counts the closed dialogs over all cases. Hasty presses and the platform's pause must not
    // add to it, so four cases have to end with exactly four.
    int closed = 0;
    ServiceLocator::SubscribeMessage(MessageID::GUI::RespawnDialogClosed, Views().Get(),
                                     [&](const engine::Payload&, const engine::Payload&) { ++closed; });
    struct Case {
        const char* name;
        bool isArrest;
        int money;
        float armor;
        KeyCode key;
        std::string lost;
    };
    // With 1000 in hand the text names a loss of 200, and with nothing in hand it says that it
    // cost nothing. Armour is mentioned just where there was some. KeyCode::None stands for a tap
    // on the button instead of a key.
    for (const Case& each :
         {Case{"dead", false, 1000, 0, KeyCode::Enter, "₡200 for the doctor.\n"},
          {"dead again", false, 0, 0, KeyCode::JoystickButton1, "It cost you nothing."},
          {"busted", true, 1000, 50, KeyCode::JoystickButton0, "₡200 for your release.\nYour armour is gone\n"},
          {"touched", false, 0, 0, KeyCode::None, "It cost you nothing."}}) {
        SCOPED_TRACE(each.name);
        save.Score.SetValue(each.money);
        save.Armor.SetValue(each.armor);
        if (each.isArrest)
            director->GetManager<CrimeManager>()->SetBusted(true);
        else
            hero->Health()->Kill({}, DamageTypes::Ability, 0);
        // An arrest shows its screen within a second, while a death is looked at after four. The
        // city runs on at full speed during both, and the respawn screen has to follow within
        // three more seconds.
        support::StepSeconds(each.isArrest ? 1 : 4);
        EXPECT_EQ(Shown(), each.isArrest ? PanelType::Busted : PanelType::Dead);
        EXPECT_EQ(engine::Time::Scale(), 1);
        support::Screenshot(each.name);
        ASSERT_TRUE(support::StepUntil([] { return Shown() == PanelType::Respawn; }, 3));
        // Key and tap both come right after the screen opened and must be ignored. Half a second
        // later it still has to be there, now with the time scale of a pause.
        support::Press(KeyCode::Enter);
        Click("continue"); // a finger's tap
        support::StepSeconds(0.5f);
        EXPECT_EQ(Shown(), PanelType::Respawn) << "he has not read it yet";
        EXPECT_EQ(engine::Time::Scale(), ViewsManager::PausedTimeScale);
        EXPECT_EQ(engine::Scenes::FindByName("lost")->FindComponent<engine::Text>()->GetText(), each.lost);
        support::Screenshot(each.name + std::string(" and back"));
        engine::Platform::Paused().Raise(); // the phone was in a pocket
        engine::Loop::Step(1);
        // The platform's pause opens the pause screen in normal play, but here it must not replace
        // what the player has still to read.
        EXPECT_EQ(Shown(), PanelType::Respawn);
        if (each.key == KeyCode::None)
            Click("continue");
        else
            Press(each.key);
        EXPECT_EQ(Shown(), PanelType::Game);
        EXPECT_EQ(engine::Time::Scale(), 1);
        // Being alive is not enough: the controls must have been handed back as well, or the next
        // case would begin with a hero who cannot be steered.
        EXPECT_TRUE(hero->IsAlive() && hero->PlayerController()->controlled);
    }
    EXPECT_EQ(closed, 4);
}

TEST_F(GameScreens, OpenOnGameMessages) {
    // The focus events below are window events of SDL, so this test opens a window of its own size
    // first.
    support::OpenWindow(640, 360);
    // Puts the event into SDL's queue and steps one frame, in which the loop can fetch it. The
    // field holds a single byte, hence the cast.
    const auto focus = [](SDL_WindowEventID what) {
        SDL_Event event{.type = SDL_WINDOWEVENT};
        event.window.event = uint8_t(what);
        SDL_PushEvent(&event);
        support::StepFrames();
    };
    Click("PlayGameButton");
    // The focus goes while the city is still loading, when there is no game to pause yet. The loss
    // must be remembered, so that the pause is open once the city is there.
    focus(SDL_WINDOWEVENT_FOCUS_LOST); // he reads his mail while it loads
    ASSERT_TRUE(Arrives("SmallCity (Simple)"));
    support::StepFrames(3);
    EXPECT_EQ(Shown(), PanelType::Pause);
    focus(SDL_WINDOWEVENT_FOCUS_GAINED);
    // Getting the focus back does not end the pause by itself, the player has to resume.
    ServiceLocator::SendMessage(MessageID::InputSignal::ResumeClicked, nullptr);
    support::StepFrames(40);
    EXPECT_EQ(Shown(), PanelType::Game);
    const auto advert = [](engine::AdvertNews news) {
        engine::Adverts::Told().Raise(engine::AdvertKind::Interstitial, news, "");
    };
    advert(engine::AdvertNews::Opened);
    // Under an open advert the pause key must do nothing, otherwise the pause would be waiting
    // behind it when it closes.
    Press(KeyCode::Escape);
    EXPECT_EQ(Shown(), PanelType::Game);
    advert(engine::AdvertNews::Closed);
    engine::Platform::Paused().Raise();
    engine::Loop::Step(1); // the phone was in a pocket
    EXPECT_EQ(Shown(), PanelType::Pause);
    ServiceLocator::SendMessage(MessageID::InputSignal::ResumeClicked, nullptr);
    EXPECT_EQ(Shown(), PanelType::Game);

    // A Christmas tree that is also a business does both.
    class Tree final : public ChristmasTreeTriggerZone, public IInvestmentContext {
    } tree;
    bool isAsked = false;
    ServiceLocator::SubscribeMessage(MessageID::Gifts::CheckGifts, Views().Get(),
                                     [&](const engine::Payload&, const engine::Payload&) { isAsked = true; });
    // The object itself is handed over with the message, and both of its base classes have to be
    // recognised: one asks for the gifts, the other opens the investments.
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
    Views()->ShowView(PanelType::ShopView);
    // In the shop the same message must not open the advert's view, although it did so over the
    // investments just before.
    ServiceLocator::SendMessage(MessageID::Reward::ShowAdsInfoView, nullptr, "Half price");
    EXPECT_EQ(Shown(), PanelType::ShopView);
}

TEST_F(GameScreens, ShowNotifications) {
    Click("PlayGameButton");
    ASSERT_TRUE(Arrives("SmallCity (Simple)"));
    // Fixes the step to a thirtieth of a second while this object lives, so the fading times below
    // do not depend on another rate.
    const support::FrameRate frames(30);
    // From the newest up; what is seen of a text that has faded away does not count.
    const auto shown = [](auto behaviour) {
        engine::List<Ref<engine::Text>> texts;
        behaviour->Sceneling()->FindAllInChildren(texts);
        std::vector<std::pair<float, std::string>> rows;
        for (const auto& text : texts)
            if (text->GetColor().a > 0) rows.emplace_back(text->Sceneling()->Position().y, text->GetText());
        // Sorting the pairs puts the lowest row first, and the newest text stands lowest. Each
        // text is closed with a bar, so an empty result means that nothing can be seen.
        std::ranges::sort(rows);
        std::string all;
        for (const auto& row : rows) all += row.second + "|";
        return all;
    };
    const auto rows = engine::Scenes::Find<HUDText>();
    const auto tell = [](const MessageText& id, const engine::Payload& data) {
        ServiceLocator::SendMessage(id, nullptr, data);
    };
    support::StepSeconds(6); // what the city says to a newcomer

    tell(MessageID::GUI::ShowText, "You take a rest");
    support::StepSeconds(0.3f);
    tell(MessageID::Player::ExperienceGained, 1200);
    PlayerSaveEntity& player = engine::Scenes::Find<SceneBase>()->Saves()->playerSave;
    const int money = player.Score.Value();
    // Each value is set relative to the money at the start. The first gives +250, the second sets
    // the same sum again and must show no row, and the third goes from +250 to -1250, which is a
    // loss of 1500.
    for (int change : {250, 250, -1250}) { // the second changes nothing
        player.Score.SetValue(money + change);
        player.Score.Save();
    }
    // This text has a display of its own and must not turn up among the rows compared below.
    tell(MessageID::GUI::ShowStaticText, "The bridge to the old harbour is closed until the storm is over");
    support::StepSeconds(0.8f);
    EXPECT_EQ(shown(rows), "<color=#FFFFFF>-₡1,500</color>|<color=#00FF00>+₡250</color>|+1,200 XP|You take a rest|");
    support::Screenshot("news");
    const auto message = engine::Scenes::Find<HUDStaticText>();
    EXPECT_GT(message->FindInChildren<engine::Text>()->GetColor().a, 0.7f);
    // The rows have gone after these 2 seconds. The static message may stay longer and has to be
    // inactive after 3 more.
    support::StepSeconds(2);
    EXPECT_EQ(shown(rows), "");
    support::StepSeconds(3);
    EXPECT_FALSE(message->Sceneling()->IsActive());

    // Equal texts are not merged: both ammo rows must be seen, with the refusal between them.
    for (const char* text : {"+60 Ammo", "Refused", "+60 Ammo"}) tell(MessageID::GUI::ShowText, text);
    support::StepSeconds(0.5f);
    EXPECT_EQ(shown(rows), "+60 Ammo|Refused|+60 Ammo|");
    support::StepSeconds(3);
    EXPECT_EQ(shown(rows), "");

    // Eleven texts come at once, numbered 0 to 10. The five newest must all be readable from the
    // bottom up, and whether older ones are still fading above them is left open.
    for (int i = 0; i < 11; ++i) tell(MessageID::GUI::ShowText, std::to_string(i));
    support::StepSeconds(0.5f);
    EXPECT_TRUE(shown(rows).starts_with("10|9|8|7|6|")) << "the oldest give way";

    // Two level-ups are sent together but must be shown one after the other. Each round takes 0.5
    // + 2.6 = 3.1 seconds, so the looks fall at 0.5, 3.6 and 6.7 seconds, and by the third the
    // banner must be empty.
    const auto banner = engine::Scenes::Find<MvcApp>()->GetGUIBehaviour<HUDLevelUp>();
    for (const char* name : {"Scissors", "Comb"})
        tell(MessageID::PlayerSkillLevelUp::HairDresser, std::make_shared<HUDLevelUpDataContext>(name));
    for (const char* name : {"Level up!|Scissors|", "Level up!|Comb|", ""}) {
        support::StepSeconds(0.5f);
        EXPECT_EQ(shown(banner), name);
        if (*name) support::Screenshot("level");
        support::StepSeconds(2.6f);
    }

    Press(KeyCode::Escape);
    ASSERT_EQ(Shown(), PanelType::Pause);
    tell(MessageID::GUI::ShowText, "Saved");
    support::StepSeconds(0.5f);
    // The title's height is taken from the open pause screen, so the test follows the layout and
    // needs no fixed position.
    const float menu = Views()->GetActiveView()->GetTransform()->FindDeep("title")->Position().y;
    EXPECT_GT(rows->Sceneling()->Position().y, menu) << "a note does not lie on what a menu says";
}

TEST_F(GameScreens, OfferToOpenTheBoxesOfANewProfileOnce) {
    auto& loot = engine::Scenes::Find<SceneBase>()->Saves()->playerSave.LootSystemSaveEntityManager.Entity();
    loot.LootSystemSaveData().LootRewardSystemSaveData().SetHasReceivedStartLootRewards(false);
    // Both changes are saved before the game loads, so that the city finds a profile whose start
    // boxes are still waiting and whose tutorial is over.
    loot.Save();
    auto& tutorial = engine::Scenes::Find<SceneBase>()->Saves()->tutorialSaveEntity;
    tutorial.Data().SetState(TutorialStateType::Done);
    tutorial.Save();
    Click("PlayGameButton");
    ASSERT_TRUE(Arrives("SmallCity (Simple)"));
    ASSERT_TRUE(support::StepUntil([] { return Shown() == PanelType::YesNoView; }, 12));
    support::Screenshot("start_boxes");
    Press(KeyCode::Escape);
    // The question was declined, so for 3 seconds no other screen may come up. StepUntil gives
    // false here when its condition was not met in time, which is the good outcome.
    EXPECT_FALSE(support::StepUntil([] { return Shown() != PanelType::Game; }, 3));
}

TEST_F(GameScreens, FitTheirCanvas) {
    const auto match = [] { return engine::Scenes::Find<engine::CanvasScaler>()->Match(); };
    Click("PlayGameButton");
    ASSERT_TRUE(Arrives("SmallCity (Simple)"));
    const struct {
        float wish, match;
    } cases[] = {{0, 0.2f}, {0.5f, 0.6f}, {3, 1}, {-1, 0.2f}};
    // The wish is held between 0 and 1 and then spread over 0.2 to 1: 0.5 becomes 0.2 + 0.8 * 0.5
    // = 0.6, 3 ends at 1 and -1 at 0.2. The pause in between resets the match to 1 and lets the
    // new wish take effect when the game's view is shown again.
    for (const auto& [wish, expected] : cases) {
        Views()->ShowView(PanelType::Pause);
        EXPECT_EQ(match(), 1);
        engine::Scenes::Find<SceneBase>()->Saves()->settingsSave.canvasScalerGameViewMatch = wish;
        Views()->ShowView(PanelType::Game);
        EXPECT_FLOAT_EQ(match(), expected);
    }
    Views()->ShowView(PanelType::Pause);
    // At a height of 720 the widths 960 and 1036 are ratios of about 1.33 and 1.44 and give 0,
    // while 1080 and 1280 are 1.5 and 1.78 and give 1. The change therefore lies between 1.44 and
    // 1.5. The screen stays open throughout, so it has to follow without being shown again.
    for (const auto& [width, expected] : {std::pair{960, 0.f}, {1036, 0.f}, {1080, 1.f}, {1280, 1.f}}) {
        engine::Window::SetSize(width, 720);
        support::StepFrames(2);
        EXPECT_EQ(match(), expected) << "an open screen follows the window";
    }
}

TEST_F(GameScreens, ApplyGraphicsOptions) {
    // Looks the settings up at each call, because the test loads scenes and must not keep a
    // reference from the one before.
    const auto options = []() -> SettingsSaveEntity& {
        return engine::Scenes::Find<SceneBase>()->Saves()->settingsSave;
    };
    using engine::Quality;
    EXPECT_EQ(Quality::Current().shadows,
              options().enableShadows && options().graphicQuality == 3 ? Quality::Shadows::All : Quality::Shadows::Off);
    for (const auto& [level, shadows] : {std::pair(0, Quality::Shadows::Off), {3, Quality::Shadows::All}}) {
        // Shadows are wanted at both levels, so at level 0 it is the quality that keeps them off.
        // The options are saved before loading, and the new scene must apply them as it starts.
        options().graphicQuality = level;
        options().enableShadows = true;
        options().Save();
        // Level 0 is checked in the city and level 3 in the menu, so both kinds of scene have to
        // apply the options.
        level ? Loader()->LoadMainMenu() : Loader()->LoadGame();
        ASSERT_TRUE(Arrives(level ? "Menu_Universal" : "SmallCity (Simple)"));
        EXPECT_EQ(options().graphicQuality, level);
        EXPECT_EQ(Quality::Current().shadows, shadows);
    }
}

TEST(OptionsPresets, SuitTheDeviceUntilThePlayerChooses) {
    // More memory does not simply mean more quality: 8000 gets level 1 while 6000 gets level 2.
    // Each row is therefore a case of its own, and shadows begin at level 2.
    const struct {
        int memory, level;
        float sight;
        bool hasShadows;
    } cases[] = {{3000, 0, 0.3f, false},
                 {4500, 1, 0.5f, false},
                 {8000, 1, 0.3f, false},
                 {6000, 2, 0.7f, true},
                 {16000, 3, 1, true}};
    for (const auto& c : cases) {
        engine::Preferences::Shared().DeletePrefix("");
        SaveEntities saves(nullptr);
        SettingsSaveEntity& options = saves.settingsSave;
        options.memoryRam = c.memory;
        OptionsPresets::CheckOptionsValues(saves);
        EXPECT_EQ(options.graphicQuality, c.level);
        EXPECT_EQ(options.sightSetting, c.sight);
        EXPECT_EQ(options.enableShadows, c.hasShadows);
        // The player's choice is made after the first check. The second check on the same saves
        // must leave it alone, even where the memory would suggest another level.
        options.graphicQuality = 1;
        OptionsPresets::CheckOptionsValues(saves);
        EXPECT_EQ(options.graphicQuality, 1) << "the next scene of the same run";
    }
}

TEST_F(GameScreens, OfferPlayingAtEveryStart) {
    for (int start = 0; start < 5; ++start) {
        Click("PlayGameButton");
        ASSERT_TRUE(Arrives("SmallCity (Simple)"));
        Views()->ShowView(PanelType::Map); // its progress is on the way to the cloud
        // Shutting the loop down with the map open leaves the progress on its way, and loading the
        // first scene stands for the next start. Five rounds show that nothing left over from one
        // start spoils the next.
        engine::Loop::ShutDown();
        engine::Scenes::Load("First");
        ASSERT_TRUE(Arrives("Menu_Universal"));
        // Allows 400 frames, about 6.7 seconds, but stops as soon as the menu is there.
        for (int i = 0; i < 400 && Shown() != PanelType::MainMenu; ++i)
            engine::Loop::Step(1.0 / 60); // the cloud and the achievements answer first
        ASSERT_EQ(Shown(), PanelType::MainMenu) << "at start " << start;
    }
}

TEST_F(GameScreens, HaveOneForEveryType) {
    Click("PlayGameButton");
    ASSERT_TRUE(Arrives("SmallCity (Simple)"));
    const int failures = engine::Log::Failures();
    // These screens show what a caller hands them, so the round without a context leaves them out.
    const std::set<PanelType> needContext{PanelType::DogEquip,           PanelType::DogRename,
                                          PanelType::AdsInfoView,        PanelType::ConfirmDialog,
                                          PanelType::QuestOffer,         PanelType::QuestNotification,
                                          PanelType::QuestCompleted,     PanelType::QuestFailed,
                                          PanelType::DroneStation,       PanelType::ResultWithRewardAds,
                                          PanelType::RateAppPrompt,      PanelType::CurrencyExchange,
                                          PanelType::ATMHackingTypeOffer};
    for (const auto& value : engine::EnumTypeOf<PanelType>().values) {
        // The value numbered 0 is left out as well. Any other type must be the active view one
        // frame after it was asked for, and the log may not have gained a failure by the end.
        if (value.number == 0 || needContext.contains(PanelType(value.number))) continue;
        Views()->ShowView(PanelType(value.number));
        engine::Loop::Step(1.0 / 60);
        EXPECT_EQ(Shown(), PanelType(value.number)) << value.name;
    }
    EXPECT_EQ(engine::Log::Failures(), failures);
}

/// One of the player's devices, in a process of its own: $DEVICE with what it keeps beside the others' in the data
/// folder.
class CloudDevice : public GameScreens {
protected:
    // The argument is worked out before the base class is constructed, so the device's preferences
    // are open and the cloud is enabled before the journey begins. That is why HasStarted is
    // static and returns a value.
    CloudDevice() : GameScreens(HasStarted()) {}
    static bool HasStarted() {
        engine::Platform::OpenDataFolder();
        // Both variables must be set, which the parent test does in the command it runs. The
        // device's name keeps its preferences apart from those of the other device under the same
        // data folder.
        engine::Preferences::Shared().Open(std::filesystem::path(std::getenv("XDG_DATA_HOME")) / std::getenv("DEVICE"));
        SettingsSaveEntity options(SaveEntities::RootKeyPrefix, "settingsSave");
        options.Load();
        options.CloudSaveEnabled.SetValue(true);
        options.Save();
        return true;
    }
    static PlayerSaveEntity& Player() { return engine::Scenes::Find<SceneBase>()->Saves()->playerSave; }
    static std::string Read(std::string_view name) {
        return engine::Scenes::FindByName(name)->FindComponent<engine::Text>()->GetText();
    }
};

// The prefix keeps this out of a normal run, where no device is named. The parent test below
// starts it with disabled tests allowed, first as the phone and then as the tablet.
TEST_F(CloudDevice, DISABLED_Plays) {
    if (std::getenv("DEVICE") == std::string("phone")) {
        ASSERT_EQ(Shown(), PanelType::MainMenu); // nobody has been in the cloud yet
        Player().Score.SetValue(1234);
        Player().Score.Save();
        // The phone ends here. Its score of 1234 is the mark by which the tablet recognises the
        // other device's progress.
        Views()->ShowView(PanelType::Options); // goes up with the next screen
        return;
    }
    ASSERT_EQ(Shown(), PanelType::CloudSaveResolver);
    EXPECT_EQ(Read("local_text").find("1234"), std::string::npos);
    EXPECT_NE(Read("cloud_text").find("1234"), std::string::npos);
    support::Screenshot("cloud");
    // Confirming without having selected anything must not choose a side, as that would drop one
    // of the two. Each button is pressed twice, in case the first press merely selects something.
    for (const KeyCode hasty : {KeyCode::Enter, KeyCode::Enter, KeyCode::JoystickButton0, KeyCode::JoystickButton0}) {
        Press(hasty);
        ASSERT_EQ(Shown(), PanelType::CloudSaveResolver) << "nobody chose anything";
    }
    // The first round declines and must return to the choice with the score untouched, and the
    // second accepts. Both try a tap on yes at once, which is ignored, and answer again after 0.6
    // seconds.
    for (const char* answer : {"no", "yes"}) {
        Click("cloud_take");
        ASSERT_EQ(Shown(), PanelType::YesNoView);
        support::Screenshot("question");
        EXPECT_NE(Player().Score.Value(), 1234);
        Click("yes"); // as the second of two quick taps
        ASSERT_EQ(Shown(), PanelType::YesNoView);
        support::StepSeconds(0.6f);
        Click(answer);
        // Taking the cloud's progress leads over a loading screen, so this waits up to 400 frames
        // for it to go. After a no the loop ends at once.
        for (int i = 0; i < 400 && Shown() == PanelType::AchievementsLoading; ++i) engine::Loop::Step(1.0 / 60);
        EXPECT_EQ(Shown(), answer == std::string("no") ? PanelType::CloudSaveResolver : PanelType::MainMenu);
    }
    EXPECT_EQ(Player().Score.Value(), 1234);
}

TEST(CloudScreens, LetThePlayerTakeTheOtherDevicesProgress) {
    // The process number keeps test runs at the same time out of each other's folder.
    const auto folder = std::filesystem::temp_directory_path() / ("devices-" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    const std::string program = std::filesystem::read_symlink("/proc/self/exe");
    // The order matters: the phone has to store its progress before the tablet can find it. Both
    // get the same data folder and differ in DEVICE.
    for (const std::string device : {"phone", "tablet"}) {
        const std::string command = "XDG_DATA_HOME='" + folder.string() + "' DEVICE=" + device + " '" + program +
                                    "' --gtest_also_run_disabled_tests --gtest_filter=CloudDevice.*";
        // The child is this same program, and it ends with 0 when its tests passed, so a failure
        // on either device fails here under the device's name.
        EXPECT_EQ(std::system(command.c_str()), 0) << device;
    }
    std::filesystem::remove_all(folder);
}

TEST_F(GameScreens, SayThatProgressCannotBeSaved) {
    // Searched anew at each call, because the banner comes and goes while the test runs.
    const auto banner = [] { return engine::Scenes::FindByName("savingFails"); };
    support::StepFrames();
    EXPECT_FALSE(banner());
    // No folder can be made below /proc, so opening the preferences there is bound to fail. The
    // banner must appear in the next frame and go once a folder that can be written is opened.
    engine::Preferences::Shared().Open("/proc/nowhere/preferences");
    support::StepFrames();
    ASSERT_TRUE(banner());
    support::Screenshot("saving_fails");
    const auto folder = std::filesystem::temp_directory_path() / ("room-" + std::to_string(getpid()));
    engine::Preferences::Shared().Open(folder / "preferences");
    support::StepFrames();
    EXPECT_FALSE(banner());
    std::filesystem::remove_all(folder);
}

TEST_F(GameScreens, ReportACloudTimeout) {
    // The services are shared by the whole program. They are set online again before the checks at
    // the end, so a failed check cannot leave later tests without a connection.
    engine::Services::Local().isOnline = false;
    ServiceLocator::SendMessage(MessageID::Cloud::TrySynchronize, nullptr, true);
    EXPECT_EQ(Shown(), PanelType::CloudSaveLoading);
    std::string texts;
    const auto button = [] { return engine::Scenes::FindByName("close")->FindInChildren<engine::Text>()->GetText(); };
    for (int i = 0; i < 60 * 5 && Shown() == PanelType::CloudSaveLoading; ++i) {
        engine::Loop::Step(1.0 / 60);
        // Adds the button's caption just when it differs from the last one collected. A countdown
        // that shows 2, 1 and 0 for many frames each ends up as 2 1 0. The screen is asked again
        // because the step may have closed it, and the button with it.
        if (Shown() == PanelType::CloudSaveLoading && !texts.ends_with(button())) texts += ' ' + button();
        if (i == 60) support::Screenshot("cloud_failed");
    }
    engine::Services::Local().isOnline = true;
    EXPECT_TRUE(texts.ends_with(" 2 1 0")) << texts;
    EXPECT_EQ(Shown(), PanelType::MainMenu);
}
