/*
 * Plays the slot scene from the lobby outward: how Escape and the gamepad move between layers,
 * when the exchange opens by itself, how a phone's touches count, and how sounds, timers and the
 * bonus wheel behave. The scene tests send keys, touches or taps on named elements, step the
 * game's time by hand and then check its state. Enter() gives them 1000 chips; those that need
 * another beginning call Start() or load a scene themselves. The SlotRules tests need no scene.
 */
#include "activities/slots/SoundMaster.h"
#include "activities/slots/bonus/DailyGifts.h"
#include "activities/slots/bonus/WheelController.h"
#include "activities/slots/lobby/Menus.h"
#include "activities/slots/machine/SlotRandom.h"
#include "engine/audio/AudioSource.h"
#include "engine/ui/EventSystem.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/sound/MusicPlayer.h"
#include "slots/SlotScene.h"

namespace slots_test {

TEST_F(SlotScene, EscapeClosesOneLayerAtATimeAndThenPauses) {
    Enter();
    Tap("game0");
    Tap("chips");
    Look("exchange");
    Answer(KeyCode::Escape);
    ASSERT_EQ(Shown(), App::PanelType::SuitsSlotGame);
    EXPECT_TRUE(QvSuitsSlotController::Instance->Controls());

    // The pause key stops a spin where it is, and the Escape that resumes leaves the game open
    Rig(Blank);
    Tap("ButtonSpin");
    Answer(KeyCode::P);
    ASSERT_EQ(Shown(), App::PanelType::Pause);
    // The blank spin would have these four seconds to run on. That IsSpinning() still holds
    // afterwards shows that the pause stops the reels too.
    StepSeconds(4);
    Look("pause");
    EXPECT_TRUE(Slot().IsSpinning());
    Answer(KeyCode::Escape);
    ASSERT_TRUE(Stops());

    Answer(KeyCode::Escape);
    EXPECT_FALSE(QvSuitsSlotController::Instance->Controls());
    EXPECT_EQ(Shown(), App::PanelType::SuitsSlotGame);
    Answer(KeyCode::Escape);
    ASSERT_EQ(Shown(), App::PanelType::Pause);
    Tap("buttonMusicSettings");
    EXPECT_EQ(Shown(), App::PanelType::MusicSelection);
    // One Escape for each panel: the first leads from the music selection to the pause, the second
    // from there to the lobby.
    for (const App::PanelType back : {App::PanelType::Pause, App::PanelType::SuitsSlotGame}) {
        Answer(KeyCode::Escape);
        ASSERT_EQ(Shown(), back);
    }
    StepFrames(2);
    const auto cityMusic = Scenes::Find<App::MusicPlayer>();
    EXPECT_FALSE(cityMusic->FindComponent<engine::AudioSource>()->IsPlaying()) << "beside the music of the machines";
}

TEST_F(SlotScene, StartingOverKeepsTheChips) {
    Enter();
    SlotPlayer::Instance->SetLevel(2, false);
    SlotPlayer::Instance->SetLevelProgress(60);
    EXPECT_FALSE(Scenes::FindByName("reset")) << "a second press on the key to the lobby would hit it";
    Scenes::Find<LobbyMenuController>()->ResetPlayer();
    StepFrames(2);
    EXPECT_EQ(SlotPlayer::Instance->Level(), 0);
    EXPECT_EQ(SlotPlayer::Instance->Coins(), 1000);
    EXPECT_EQ(Chips(), 1000);
}

TEST_F(SlotScene, WithoutChipsOrGiftTheExchangeOpens) {
    // Running before the scene starts, the timer keeps the gift from falling due. Enter() would
    // not do here, because Arrive() waits for that gift.
    GlobalTimer::Start("dailyrewardmodern", engine::TimeSpan::FromHours(24));
    Start();
    ASSERT_TRUE(StepUntil([] { return IsIn(App::PanelType::CurrencyExchange); }));
    StepSeconds(0.5f);
    Look("no-money");
}

TEST_F(SlotScene, PlaysByGamepadAlone) {
    constexpr KeyCode A = KeyCode::JoystickButton0, B = KeyCode::JoystickButton1, Up = KeyCode::JoystickButton11,
                      Left = KeyCode::JoystickButton13;
    const auto move = [](KeyCode direction) {
        Answer(direction);
        return engine::EventSystem::Selected()->Name();
    };
    Start();
    ASSERT_TRUE(AwaitGift());
    for (int press = 0; press < 2 && PopUp(); ++press) {
        Answer(A); // the first may only wake the gamepad
        StepSeconds(0.4f);
    }
    // Only the first day's gift: Start() took the place of Enter(), so no 850 were added. The
    // blank spin then costs 5 and leaves 145.
    ASSERT_EQ(Chips(), 150);
    Answer(A);
    ASSERT_TRUE(QvSuitsSlotController::Instance->Controls());
    Rig(Blank);
    Answer(A);
    ASSERT_TRUE(Stops());
    EXPECT_EQ(Chips(), 145);

    StepSeconds(0.3f);
    EXPECT_EQ(move(Left), "maxBet");
    EXPECT_TRUE(move(Up).starts_with("hold"));
    Answer(A);
    Look("gamepad");
    EXPECT_GT(Slot().controls->HoldMultipler(), 1);
    Answer(B);
    EXPECT_FALSE(QvSuitsSlotController::Instance->Controls());
}

struct OnAPhone {
    OnAPhone() { App::InputModeProvider::DeviceMode = App::InputModeProvider::MOBILE; }
    ~OnAPhone() { App::InputModeProvider::DeviceMode = App::InputModeProvider::PC; }
};
// OnAPhone stands first among the bases, so the device mode is set before SlotScene is built and
// goes back to PC after SlotScene has shut the game down. The mode is static and would otherwise
// carry over into the next test.
class SlotSceneOnAPhone : OnAPhone, public SlotScene {};

TEST_F(SlotSceneOnAPhone, AKeyClicksOnlyForATouchThatBeginsAndEndsOnIt) {
    Enter();
    Tap("game0");
    Look("phone");
    // Plays one finger from contact to release, with two frames for each phase, and returns which
    // reels are held afterwards.
    const auto swipe = [](std::string_view from, std::string_view to) {
        using engine::TouchPhase;
        for (const auto& [phase, at] :
             {std::pair{TouchPhase::Began, from}, {TouchPhase::Moved, to}, {TouchPhase::Ended, to}}) {
            engine::Input::SimulateTouch(1, phase, PlaceOf(at));
            StepFrames(2);
        }
        return Slot().controls->Hold()->GetHoldReels();
    };
    EXPECT_EQ(swipe("hold0", "hold1"), (List<bool>{false, false, false}));
    // The key toggles: the first touch holds the third reel and the second releases it.
    EXPECT_EQ(swipe("hold2", "hold2"), (List<bool>{false, false, true}));
    EXPECT_EQ(swipe("hold2", "hold2"), (List<bool>{false, false, false}));
    swipe("pauseButton", "pauseButton");
    EXPECT_EQ(Shown(), App::PanelType::Pause);
}

TEST_F(SlotScene, TheEleventhClipIsDroppedAndStoppingAllFreesTheSources) {
    Enter();
    const auto sound = SlotSoundController::Instance;
    sound->StopPlayAll();
    int completed = 0;
    for (int i = 0; i < 11; ++i) sound->SoundPlayWinCoins(0.5f, [&] { ++completed; });
    sound->StopPlayAll();
    sound->SoundPlayClick(0, [&] { completed += 100; });
    sound->PlayCurrentMusic();
    StepSeconds(2);
    // Ten of the eleven callbacks add 1 each and the click adds 100. A sum of 111 would mean that
    // the eleventh clip was played too, and 10 that the click found no free source.
    EXPECT_EQ(completed, 110);
    EXPECT_TRUE(sound->Sceneling()->FindChild("music")->FindComponent<engine::AudioSource>()->IsPlaying());
}

TEST(SlotRules, TimersAreClampedStoredAndPassOnce) {
    const FixedDate date;
    GlobalTimer cut("cut", 0, 30, 0, 0);
    const auto whole = GlobalTimer::Start("whole", engine::TimeSpan::FromHours(30));
    int passed = 0;
    for (GlobalTimer* timer : {&cut, whole.get()}) timer->TimePassedEvent.Add([&](double, double) { ++passed; });
    date.PassHours(25.5);
    // After 25.5 hours cut has passed although 30 were asked for, since it is clamped, while whole
    // has 4.5 left. Updating cut twice shows that its event is raised once.
    for (GlobalTimer* timer : {&cut, &cut, whole.get()}) timer->Update();
    EXPECT_EQ(passed, 1);
    EXPECT_FALSE(GlobalTimer::Exist("cut"));
    EXPECT_EQ(GlobalTimer("whole").RestTime().ToText(), "04:30:00");
    GlobalTimer::RemoveTimerPrefs("whole");
}

TEST_F(SlotScene, TheTuningWheelSpinsAgainAfterEveryResultAndLeadsToTheGame) {
    Scenes::Load("Assets/scenes/SlotWheelTuning.scene.json");
    ASSERT_TRUE(StepUntil([] { return bool(Scenes::Find<WheelController>()); }));
    int results = 0;
    StepSeconds(0.2f);
    Scenes::Find<WheelController>()->SpinResultEvent.Add([&](int, bool) { ++results; });
    for (int spin = 1; spin <= 2; ++spin) {
        engine::EventSystem::Press(PlaceOf("spin"));
        StepSeconds(5);
    }
    EXPECT_EQ(results, 2);

    engine::EventSystem::Press(PlaceOf("toGame"));
    StepSeconds(0.6f);
    Look("loading");
    EXPECT_TRUE(StepUntil([] { return Scenes::Active()->Name() == "First"; }));
}

TEST(SlotRules, TheTwisterCoversItsRangeEvenly) {
    RandomMT random;
    std::array<int, 6> counts{};
    // at() throws on a roll outside 1 to 6; a 0 would become the largest size_t. Each face should
    // come about 1000 times, and 120 is some four standard deviations.
    for (int roll = 0; roll < 6000; ++roll) ++counts.at(size_t(random.D6(1) - 1));
    for (const int count : counts) EXPECT_NEAR(count, 1000, 120);
}

}
