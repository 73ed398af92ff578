/*
 * Starts the aerial scene on a new profile for each test and plays its two games, the wingsuit and
 * the car tracks, until they pay, fail or are given up. The base fixture brings the game to the
 * selection, and OpenGame leads on into either one. Longer flights and drives are steered from
 * inside StepUntil: on each step its predicate looks for the next ring or checkpoint, holds or
 * releases keys, and ends when the screen changes. Held keys outlast that loop and have to be
 * released afterwards.
 */
#include "activities/aerial/AerialMinigamesGameplayDirector.h"
#include "activities/aerial/tracks/AirTracksGameManager.h"
#include "activities/aerial/tracks/TrackManager.h"
#include "activities/aerial/wingsuit/WingsuitGameManager.h"
#include "activities/aerial/wingsuit/WingsuitTrack.h"
#include "engine/core/Log.h"
#include "engine/physics/Body.h"
#include "engine/render/Camera.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/gui/PanelType.h"
#include "loot/Screens.h"
#include "support/Devices.h"
#include "support/NewProfile.h"
#include "support/Templates.h"
#include "support/Tutorial.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/population/teleports/Teleports.h"
#include "world/vehicles/VehicleComponents.h"

namespace {

using namespace App;
using namespace support;
using engine::KeyCode, engine::Ref, engine::Vector3;

class AerialGames : public testing::Test {
protected:
    // The new profile comes first: several tests expect money to start from 0, and the scene would
    // otherwise load what is already saved.
    AerialGames() { PrepareNewProfile(), Enter(); }
    ~AerialGames() override {
        engine::Input::ReleaseAll();
        engine::Loop::ShutDown();
        EXPECT_EQ(engine::Log::Failures(), failuresBefore);
    }

    static void Enter() {
        EXPECT_TRUE(StartScene("SceneSettings.Aerial"));
        EXPECT_TRUE(Reaches(PanelType::AerialMinigamesSelection));
    }
    static Ref<AerialMinigamesGameplayDirector> Director() {
        return engine::Scenes::Find<AerialMinigamesGameplayDirector>();
    }
    static int Money() { return Director()->Saves()->playerSave.Score.Value(); }
    static bool IsShown(PanelType screen) { return ServiceLocator::Get<ViewsManager>()->CompareActiveViewType(screen); }
    static bool Reaches(PanelType screen, float seconds = 10) {
        return StepUntil([&] { return IsShown(screen); }, seconds);
    }
    static void Answer(std::initializer_list<KeyCode> keys) {
        for (const KeyCode key : keys) StepSeconds(0.8f), Press(key);
    }
    // A failed ASSERT ends only this function, so the caller would go on in the wrong menu. With
    // isSecond the selection moves on by one game, whichever was selected before.
    static void OpenGame(bool isSecond, PanelType menu) {
        StepSeconds(0.8f);
        if (isSecond) Act(KeyCode::E, Pad::RB, "nextMinigameButton");
        Confirm("selectMinigameButton");
        ASSERT_TRUE(Reaches(menu));
        StepSeconds(1);
    }
    /// Holds left or right while the target is off to that side.
    static void SteerTo(const Ref<engine::Sceneling>& body, Vector3 target) {
        // Mixes where the body points with where it moves. At rest the pointing alone decides; at
        // a speed of 20 the motion weighs twice as much, so a slide is steered against in time.
        const Vector3 heading = body->Forward() * 10 + body->FindComponent<engine::Body>()->Velocity();
        const float angle = SignedAngle(heading.Flat(), (target - body->Position()).Flat(), Vector3::Up);
        // Both keys are set on each call, so a key is released when the other is needed or the
        // angle is within 3 either way: at 10 only D is down, at 1 neither.
        Hold(KeyCode::D, angle > 3);
        Hold(KeyCode::A, angle < -3);
    }
    /// The first of the numbered pieces that lies ahead.
    static Vector3 NextPiece(const engine::Component& track, const std::string& name, float z) {
        Vector3 place;
        // Counts up until a number is missing, so the pieces must be numbered without a gap and in
        // the order of the course. A piece not more than 4 ahead is taken as passed: from z 47,
        // one at 50 is skipped and one at 100 taken. If none is ahead, the last piece is returned.
        for (int i = 0; const auto piece = track.Sceneling()->FindChild(name + std::to_string(i)); ++i)
            if ((place = piece->Position()).z > z + 4) break;
        return place;
    }

    const int failuresBefore = engine::Log::Failures();
};

TEST_F(AerialGames, EachDoorInTheCityLeadsInAndTheExitBackToIt) {
    PassTutorialQuests();
    const auto leave = [] {
        GoBack({});
        EXPECT_TRUE(StepUntil(
            [] { return engine::Scenes::Find<CityGameplayDirector>() && engine::Scenes::Find<PlayerAgent>(); }, 30));
        StepSeconds(1.5f);
    };
    leave();
    engine::List<Ref<TeleportToMinigameInteractiveObject>> doors;
    engine::Scenes::FindAll(doors);
    doors.RemoveAll([](const auto& door) { return !door->Sceneling()->Name().starts_with("aerialGames"); });
    engine::List<Vector3> places;
    // Kept as plain positions: the doors go with the city as soon as one is entered, while the
    // places serve for all three rounds.
    for (const auto& door : doors) places.Add(door->Position());
    ASSERT_EQ(places.Count(), 3);
    for (int i = 0; i < places.Count(); ++i) {
        engine::Scenes::Find<PlayerAgent>()->SetPositionAndRotation(places[i] + Vector3{0, 0.3f, -0.8f}, {}, false);
        StepSeconds(1.5f);
        Screenshot("door" + std::to_string(i));
        Interact();
        // Director is tested first, as it is empty until the aerial scene has loaded.
        ASSERT_TRUE(StepUntil([] { return Director() && Director()->IsGameRunning(); }, 30)) << i;
        ASSERT_TRUE(Reaches(PanelType::AerialMinigamesSelection));
        leave();
        EXPECT_LT(Distance(engine::Scenes::Find<PlayerAgent>()->Position(), places[i]), 3) << i;
    }
}

TEST_F(AerialGames, TheHeroStaysInTheMenusWhateverIsPressed) {
    StepSeconds(1);
    for (const PanelType menu : {PanelType::AerialMinigamesSelection, PanelType::WingsuitSelection}) {
        // The first menu is already open from the fixture; only the second has to be reached.
        if (!IsShown(menu)) OpenGame(false, menu);
        for (const KeyCode key : {
                 KeyCode::X
                 , KeyCode::C, KeyCode::Space, KeyCode::M, KeyCode::K, KeyCode::Tab
             })
            Press(key), StepSeconds(0.5f);
        EXPECT_TRUE(IsShown(menu));
    }
}

class WingsuitGame : public AerialGames {
protected:
    WingsuitGame() { OpenGame(false, PanelType::WingsuitSelection); }
    static auto Track() {
        return engine::Scenes::Find<AerialMinigames::Wingsuit::WingsuitGameManager>()->CurrentTrack();
    }
    static void NextCourse() { ServiceLocator::SendMessage(MessageID::Wingsuit::NextTrackClicked, Director()); }
    /// From the choice of the suit.
    static void FlyThroughTheRings() {
        Answer({KeyCode::Enter});
        const auto hero = Director()->Player()->Sceneling();
        int frame = 0;
        ASSERT_TRUE(StepUntil(
            [&] {
                const Vector3 ring = NextPiece(*Track(), "ring", hero->Position().z), way = ring - hero->Position();
                const Vector3 velocity = hero->FindComponent<engine::Body>()->Velocity();
                // How far above him the ring will be when he gets there. With the ring 80 ahead
                // and 10 below, a speed of 40 and a sink of 8, he arrives in 2 seconds and 16
                // lower, so miss is -10 + 16 = 6 and S is held to come up. The speed is at least 1
                // to avoid dividing by zero, and the time at most 4 seconds, so a far ring does
                // not exaggerate a brief dive.
                const float miss = way.y - velocity.y * std::min(way.z / std::max(velocity.z, 1.f), 4.f);
                SteerTo(hero, ring);
                Hold(KeyCode::W, miss < -4 && velocity.z > 20);
                Hold(KeyCode::S, miss > 4 && velocity.z > 20);
                if (++frame == 600) Screenshot("wingsuit.flight");
                return !IsShown(PanelType::WingsuitMinigame);
            },
            60));
        // The keys stay down after the last step, and would act on the results screen.
        engine::Input::ReleaseAll();
        ASSERT_TRUE(IsShown(PanelType::WingsuitResults));
        Screenshot("wingsuit.result");
    }
};

TEST_F(WingsuitGame, AFlightThroughTheRingsPaysAndIsRemembered) {
    Screenshot("wingsuit.courses");
    Answer({KeyCode::Enter});
    StepSeconds(2);
    Screenshot("wingsuit.suits");
    EXPECT_LT(Distance(engine::Camera::Main()->Sceneling()->Position(), Director()->Player()->Position()), 5);
    FlyThroughTheRings();
    EXPECT_GE(Track()->takenCheckpointsCount, 6);
    Answer({KeyCode::Escape});
    const int won = Money();
    EXPECT_GT(won, 130);
    // Shuts down and starts again on the same profile, so BestScore can only come from the store.
    engine::Loop::ShutDown();
    Enter();
    OpenGame(false, PanelType::WingsuitSelection);
    EXPECT_EQ(Track()->BestScore, won);

    NextCourse();
    Answer({KeyCode::Enter});
    FlyThroughTheRings();
    EXPECT_GE(Track()->takenCheckpointsCount, 7);
    const int paid = Money();
    EXPECT_GT(paid, won + 260);
    // Keeps the advert short; it must be set before the button for it is pressed.
    engine::Services::Local().advertSeconds = 0.5f;
    EXPECT_TRUE(StepUntil([] { return AdvertisimentManager::Instance()->IsAdReady(); }));
    Answer({KeyCode::Right, KeyCode::Enter});
    EXPECT_TRUE(StepUntil([&] { return Money() > paid; }));
    Answer({KeyCode::Enter}); // the other button is selected again
    EXPECT_TRUE(IsShown(PanelType::WingsuitSelection));
}

TEST_F(WingsuitGame, ACrashAndAStrayFlightEndUnpaidAndTheOtherGameStillLoads) {
    // He is put off the course and held in a dive; both flights must lead back to the menu without
    // pay.
    for (const Vector3 stray : {Vector3{0, 330, 0}, {0, 700, 300}}) {
        Answer({KeyCode::Enter, KeyCode::Enter});
        StepSeconds(1);
        Director()->Player()->Sceneling()->SetPosition(stray);
        Hold(KeyCode::W);
        ASSERT_TRUE(Reaches(PanelType::WingsuitSelection));
        Hold(KeyCode::W, false);
        EXPECT_EQ(engine::Time::Scale(), 1);
        StepSeconds(1);
        EXPECT_TRUE(Director()->Player()->PlayerAnimatorHandler()->GlideState().Running()) << "he shows the suit";
        EXPECT_GT(Director()->Player()->Animator()->Float("GlideY"), 0.9f) << "spread";
    }
    EXPECT_EQ(Money(), 0);
    Answer({KeyCode::Escape});
    StepSeconds(1);
    Screenshot("games");
    OpenGame(true, PanelType::AirTracksSelection);
}

TEST_F(AerialGames, BothGamesCanBePlayedTwiceInOneVisit) {
    OpenGame(false, PanelType::WingsuitSelection);
    for (int visit = 0; visit < 3; ++visit) {
        Answer({KeyCode::Escape});
        ASSERT_TRUE(Reaches(PanelType::AerialMinigamesSelection));
        StepSeconds(1);
        const bool isWingsuit = visit == 1;
        // Moves on by one each time, because the menu keeps the game played last and the choice
        // goes round: to the tracks, to the wingsuit, to the tracks. With the wingsuit menu opened
        // at the start, each game is entered twice.
        OpenGame(true, isWingsuit ? PanelType::WingsuitSelection : PanelType::AirTracksSelection);
        Answer({KeyCode::Enter, isWingsuit ? KeyCode::Enter : KeyCode::F});
        ASSERT_TRUE(Reaches(isWingsuit ? PanelType::WingsuitMinigame : PanelType::AirTracksMinigame));
        Answer({KeyCode::Escape, KeyCode::Enter});
        ASSERT_TRUE(Reaches(isWingsuit ? PanelType::WingsuitSelection : PanelType::AirTracksSelection));
    }
}

TEST_F(WingsuitGame, TheTuningPanelShowsTheFlightAndHoldsTheHero) {
    // Both controllers sit on the root and name their parts by path: #suit/Text is the Text on the
    // child called suit. A child renamed below has to be renamed above too.
    const auto panel = InstantiateJson(R"({
        "components": {
            "TempStatController": {"StatType": "Altitude", "TitleText": "#title/Text", "StatText": "#value/Text"},
            "TempWingsuitSelector": {"nameText": "#suit/Text", "nextButton": "#next/Button", "prevButton": "#prev/Button",
                "freezeButton": "#freeze/Button", "unfreezeButton": "#free/Button", "relocateButton": "#back/Button"}},
        "children": {
            "title": {"components": {"RectTransform": {}, "Text": {}}},
            "value": {"components": {"RectTransform": {}, "Text": {}}},
            "suit": {"components": {"RectTransform": {}, "Text": {}}},
            "next": {"components": {"Button": {}}}, "prev": {"components": {"Button": {}}},
            "freeze": {"components": {"Button": {}}}, "free": {"components": {"Button": {}}},
            "back": {"components": {"Button": {}}}}})");
    panel->FindComponent<GameplayManager>()->Initialize(Director());
    const auto click = [&](const char* name) { panel->FindChild(name)->FindComponent<engine::Button>()->Click(); };
    const auto text = [&](const char* name) {
        return panel->FindChild(name)->FindComponent<engine::Text>()->GetText();
    };
    Answer({KeyCode::Enter});
    click("next");
    const std::string secondSuit = text("suit");
    click("prev");
    EXPECT_NE(text("suit"), secondSuit);
    Answer({KeyCode::Enter});
    StepSeconds(2);

    const auto hero = Director()->Player();
    click("freeze");
    const Vector3 held = hero->Position();
    StepSeconds(1);
    EXPECT_LT(Distance(hero->Position(), held), 1);
    // The height is rounded to whole metres: at 412.6 the two texts together read Altitude : 413
    // m.
    EXPECT_EQ(text("title") + text("value"), "Altitude : " + std::to_string(std::lrint(hero->Position().y)) + " m");
    click("free");
    StepSeconds(1);
    EXPECT_GT(Distance(hero->Position(), held), 2);
    click("back");
    // Checked without a step in between, so the way back has to be a jump.
    EXPECT_LT(Distance(hero->Position(), held), 1);
}

TEST_F(WingsuitGame, NobodyWinsByGlidingStraightAhead) {
    for (int flight = 0; flight < 2; ++flight) {
        if (flight == 1) NextCourse();
        Answer({KeyCode::Enter, KeyCode::Enter});
        // No ring lies beyond 100,000, so the search runs to its end and gives the last ring.
        const Vector3 finish = NextPiece(*Track(), "ring", 1e5f);
        ASSERT_TRUE(StepUntil([&] { return Director()->Player()->Position().z > finish.z; }, 90)) << flight;
        EXPECT_EQ(Track()->takenCheckpointsCount, 0);
        ASSERT_TRUE(Reaches(PanelType::WingsuitSelection, 10)) << "nothing is left to fly to";
        EXPECT_EQ(Money(), 0);
    }
}

TEST_F(WingsuitGame, WhoTurnsBackAtTheWarningFliesOn) {
    bool isWarned = false;
    ServiceLocator::SubscribeMessage(MessageID::GUI::ShowText, Director().Get(),
                                     [&](const engine::Payload&, const engine::Payload&) { isWarned = true; });
    Answer({KeyCode::Enter, KeyCode::Enter});
    StepSeconds(3);
    const auto hero = Director()->Player()->Sceneling();
    Hold(KeyCode::D, true);
    StepSeconds(0.8f);
    Hold(KeyCode::D, false);
    ASSERT_TRUE(StepUntil([&] { return isWarned; }, 20));
    StepSeconds(0.7f); // he reads it
    // Here running out of time is success: for 8 seconds the flight's screen must stay while he
    // steers back to the rings.
    EXPECT_FALSE(StepUntil(
        [&] {
            SteerTo(hero, NextPiece(*Track(), "ring", hero->Position().z));
            return !IsShown(PanelType::WingsuitMinigame);
        },
        8));
    engine::Input::ReleaseAll();
}

TEST_F(AerialGames, OnFootTheGridHasAWayBackAndNoWayDown) {
    OpenGame(true, PanelType::AirTracksSelection);
    Answer({KeyCode::Enter});
    ASSERT_TRUE(Reaches(PanelType::Game));
    const auto hero = Director()->Player();
    const Vector3 grid = hero->Position();
    // Forty to the side is off the grid; the game must bring him back within 3 of where he stood.
    hero->Sceneling()->SetPosition(grid + Vector3{40, 0, 0});
    ASSERT_TRUE(StepUntil([&] { return Distance(hero->Position(), grid) < 3; }, 8));
    Answer({KeyCode::M});
    ASSERT_TRUE(IsShown(PanelType::Game)) << "there is no map";
    // Back to the exact start, since the return only promises to be within 3 of it and the next
    // keys need him in reach of the car.
    hero->Sceneling()->SetPosition(grid);
    StepSeconds(0.5f);
    Answer({KeyCode::E, KeyCode::Escape}); // within reach from the start
    ASSERT_TRUE(IsShown(PanelType::Game)) << "he thinks better of it";
    Answer({KeyCode::E, KeyCode::Enter});
    EXPECT_TRUE(Reaches(PanelType::AirTracksSelection));
}

TEST_F(AerialGames, TheCarCannotBeEnteredAgainDuringTheFinishShot) {
    OpenGame(true, PanelType::AirTracksSelection);
    Answer({KeyCode::Enter, KeyCode::F});
    ASSERT_TRUE(Reaches(PanelType::AirTracksMinigame));
    StepSeconds(2);
    const auto track = engine::Scenes::Find<AirTracks::AirTracksGameManager>()->CurrentTrack();
    do track->TakeCheckpoint();
    while (track->CanSkipCheckpoint());
    // Sent without a pause, so that the finish has only just begun; the Enter after it would
    // confirm giving up if the question still came.
    Press(KeyCode::Escape);
    Answer({KeyCode::Enter}); // too late to give up
    ASSERT_TRUE(StepUntil([] { return !Director()->Player()->GetVehicle(); }, 5));
    const Vector3 eye = engine::Camera::Main()->Sceneling()->Position();
    EXPECT_LT(Distance(eye, Director()->Player()->Position()), 10)
        << "the shot is of him, wherever the car has stopped";
    // Eight presses over 1.6 seconds, spread out to catch a moment at which the car might let him
    // in again.
    for (int press = 0; press < 8; ++press) StepSeconds(0.2f), Press(KeyCode::F);
    EXPECT_FALSE(Director()->Player()->GetVehicle());
    ASSERT_TRUE(Reaches(PanelType::ResultWithRewardAds));
    Answer({KeyCode::Escape});
    ASSERT_TRUE(Reaches(PanelType::AirTracksSelection));
    EXPECT_EQ(Money(), track->MoneyReward);
    Answer({KeyCode::Enter, KeyCode::F});
    EXPECT_TRUE(Reaches(PanelType::AirTracksMinigame)) << "the next run";
}

class AirTracksGame : public AerialGames, public testing::WithParamInterface<int> {
protected:
    static auto Track() { return engine::Scenes::Find<AirTracks::AirTracksGameManager>()->CurrentTrack(); }
};

TEST_P(AirTracksGame, ACourseIsDrivenToItsFinishAfterAFall) {
    const std::string name = "track" + std::to_string(GetParam());
    OpenGame(true, PanelType::AirTracksSelection);
    // Each E moves on by one course, so the parameter is both the number of the course and the
    // number of presses.
    for (int step = 0; step < GetParam(); ++step) Answer({KeyCode::E});
    Screenshot(name + ".menu");
    Answer({KeyCode::Enter, KeyCode::F});
    Screenshot(name + ".grid");
    ASSERT_TRUE(Reaches(PanelType::AirTracksMinigame));
    const auto car = Track()->PlayersCar;
    car->DropOffAll(); // what is repaired must pass the fence again
    // Thirty to the right is off the road. After four seconds the car has to be back on the middle
    // line, with x near 0.
    car->Sceneling()->SetPosition(car->Position() + Vector3::Right * 30);
    StepSeconds(4);
    EXPECT_NEAR(car->Position().x, 0, 1);

    // Empty on a course without a ferry, which then skips the parts made for it.
    const auto ferry = Track()->Sceneling()->FindChild("ferry");
    if (ferry) {
        const Vector3 dock = Track()->Sceneling()->FindChild("farDock")->Position();
        car->Sceneling()->SetPose(dock + Vector3{0, -0.2f, 0}, {});
        // The speed is given again on each step before the place is looked at, so friction cannot
        // stop the car before it has covered the 5.
        ASSERT_TRUE(
            StepUntil([&] { return car->Rigidbody()->SetVelocity({0, 0, 12}), car->Position().z > dock.z + 5; }, 1));
        EXPECT_TRUE(StepUntil([&] { return car->Position().z < dock.z - 50; }, 5)) << "caught in the road's open end";
        StepSeconds(2);
    }
    if (ferry) { // the sweeper has been turning through its cones
        const Vector3 sweeper = Track()->Sceneling()->FindChild("sweeper4")->Position();
        // A cone still 3 from the sweeper's middle and upright has not been knocked away by its
        // turning.
        EXPECT_NEAR(Distance(Track()->Sceneling()->FindChild("cone")->Position(), sweeper), 3, 0.1f);
        EXPECT_GT(Track()->Sceneling()->FindChild("cone")->Up().y, 0.99f);
    }
    int frame = 0, stuckFrames = 0;
    float farthestCamera = 0;
    ASSERT_TRUE(StepUntil(
        [&] {
            if (!IsShown(PanelType::AirTracksMinigame)) return true;
            const float z = car->Position().z, speed = car->Rigidbody()->Velocity().z;
            const bool waitsForFerry = ferry && z < 130 && ferry->Position().z < 120.5f;
            // The nearer the ferry, the slower: 50 away gives 18, the most allowed while waiting,
            // 20 away gives 12, and 1 away gives 0.6, which counts as standing and holds Space.
            const float wanted = waitsForFerry ? std::min(18.f, 0.6f * (ferry->Position().z - z)) : 20;
            // On this stretch he aims 5 to the left of the middle, to get past the sweeper, rather
            // than at the next checkpoint.
            const bool passesSweeper = ferry && z > 345 && z < 380;
            SteerTo(car->Sceneling(), passesSweeper ? Vector3{-5, 0, 380} : NextPiece(*Track(), "checkpoint", z));
            // Between wanted and wanted + 2 neither pedal is down, so the two do not alternate on
            // each step. With 20 wanted, W is held below 20 and S above 22.
            Hold(KeyCode::W, speed < wanted && wanted > 1);
            Hold(KeyCode::S, speed > wanted + 2);
            Hold(KeyCode::Space, wanted <= 1);
            // Counts steps in a row; a single one at speed 1 or more sets it back to 0. Waiting
            // for the ferry is not being stuck, so only a wanted speed above 10 counts. After 200
            // steps, R puts the car back.
            stuckFrames = wanted > 10 && speed < 1 ? stuckFrames + 1 : 0; // after a hammer's blow
            if (stuckFrames == 200) stuckFrames = 0, Press(KeyCode::R);
            if (++frame % 60 == 0) Screenshot(name + ".run" + std::to_string(frame / 60));
            // Measured only in motion, so that a car set back and standing is not taken for a
            // camera that lags behind.
            if (speed > 10)
                farthestCamera = std::max(farthestCamera,
                                          Distance(engine::Camera::Main()->Sceneling()->Position(), car->Position()));
            return false;
        },
        70));
    Hold(KeyCode::W, true);
    StepSeconds(0.5f);
    EXPECT_LT(car->Rigidbody()->Velocity().Length(), 3) << "drives on while he gets out";
    engine::Input::ReleaseAll();
    EXPECT_LT(farthestCamera, 25);
    StepSeconds(0.8f);
    Screenshot(name + ".finish");
    ASSERT_TRUE(Reaches(PanelType::ResultWithRewardAds));
    StepSeconds(0.8f);
    Screenshot(name + ".result");
    // The same screen also offers to skip a checkpoint, so its showing alone does not prove the
    // finish.
    ASSERT_TRUE(Track()->IsFinished);
    EXPECT_GT(Track()->BestTime, 10);
    Answer({KeyCode::Escape});
    ASSERT_TRUE(Reaches(PanelType::AirTracksSelection));
    EXPECT_EQ(Money(), Track()->MoneyReward);
}

TEST_P(AirTracksGame, NobodyFinishesWithoutSteering) {
    OpenGame(true, PanelType::AirTracksSelection);
    for (int step = 0; step < GetParam(); ++step) Answer({KeyCode::E});
    Answer({KeyCode::Enter, KeyCode::F});
    ASSERT_TRUE(Reaches(PanelType::AirTracksMinigame));
    // Full throttle and no steering for a minute: each course needs something in the way that such
    // a run cannot pass.
    Hold(KeyCode::W, true);
    StepSeconds(60);
    EXPECT_FALSE(Track()->IsFinished);
    EXPECT_EQ(Money(), 0);
    engine::Input::ReleaseAll();
}
// Range leaves its end out: the courses are 0, 1 and 2.
INSTANTIATE_TEST_SUITE_P(Courses, AirTracksGame, testing::Range(0, 3));

// Bases are constructed in the order given, so WithEachDevice is in place before AerialGames
// starts the scene.
class AerialGamesWith : public WithEachDevice, public AerialGames {
protected:
    /// Holds a finger there, or the stick that way, for a second.
    static void Steer(engine::Vector2 way) {
        const engine::Vector2 stick{120, 112};
        if (GetParam() == PlayerDevice::Gamepad) return PushLeftStick(way), StepSeconds(1), PushLeftStick({});
        // The finger goes down, moves by 60 and comes up: for {1, 0} from x 120 to 180. The two
        // frames after the touch let the stick take hold of it before it moves.
        engine::Input::SimulateTouch(1, engine::TouchPhase::Began, stick), StepFrames(2);
        engine::Input::SimulateTouch(1, engine::TouchPhase::Moved, stick + way * 60), StepSeconds(1);
        engine::Input::SimulateTouch(1, engine::TouchPhase::Ended, stick + way * 60), StepFrames(2);
    }
    static void GiveUp(PanelType menu) {
        Act(KeyCode::Escape, Pad::Start, "exitButton");
        Confirm("yes");
        EXPECT_TRUE(Reaches(menu));
    }
};
PLAY_WITH(AerialGamesWith, Touch, Gamepad);

TEST_P(AerialGamesWith, AWingsuitIsSteeredAndGivenUp) {
    OpenGame(false, PanelType::WingsuitSelection);
    for (const char* button : {"selectCourseButton", "startButton"}) Confirm(button);
    StepSeconds(3);
    Steer({1, 0});
    Screenshot("flight" + DeviceSuffix());
    EXPECT_GT(Director()->Player()->FindComponent<engine::Body>()->Velocity().x, 2);
    // Only a pad has these buttons. Neither may press something on the screen or end the flight.
    if (GetParam() == PlayerDevice::Gamepad)
        for (const KeyCode button : {Pad::A, KeyCode::JoystickButton8}) Press(button);
    ASSERT_TRUE(IsShown(PanelType::WingsuitMinigame)) << "steering selects no button, and he flies only by the suit";
    GiveUp(PanelType::WingsuitSelection);
}

TEST_P(AerialGamesWith, FiveRestartsAtACheckpointOfferToSkipIt) {
    OpenGame(true, PanelType::AirTracksSelection);
    Confirm("startButton");
    StepSeconds(1);
    Screenshot("grid" + DeviceSuffix());
    Act(KeyCode::F, Pad::Y, "vehicleButton");
    ASSERT_TRUE(Reaches(PanelType::AirTracksMinigame));
    const auto track = engine::Scenes::Find<AirTracks::AirTracksGameManager>()->CurrentTrack();
    StepSeconds(1);
    const auto pedal = [](bool isDown) {
        // The trigger takes the bool as 1 or 0, fully down or released; a touch has to begin and
        // end as the same finger.
        if (GetParam() == PlayerDevice::Gamepad)
            return engine::Input::SimulateStick(engine::AxisSource::RightTrigger, isDown);
        engine::Input::SimulateTouch(1, isDown ? engine::TouchPhase::Began : engine::TouchPhase::Ended,
                                     ScreenPointOf(engine::Scenes::FindByName("throttle")));
    };
    pedal(true);
    ASSERT_TRUE(StepUntil([&] { return track->TakenCheckpointsCount == 1; }, 15));
    Screenshot("run" + DeviceSuffix());
    pedal(false);
    for (int restart = 0; restart < 5; ++restart) StepSeconds(1), Act(KeyCode::R, Pad::Down, "respawnButton");
    // Five restarts must be enough, and the offer has to come within a second of the last.
    ASSERT_TRUE(Reaches(PanelType::ResultWithRewardAds, 1));
    StepSeconds(0.6f);
    Screenshot("skip" + DeviceSuffix());
    Act(KeyCode::Enter, Pad::A, "watch");
    // The skipped checkpoint counts as taken, and the car must have been moved on as well, past z
    // 170.
    EXPECT_TRUE(StepUntil([&] { return track->TakenCheckpointsCount == 2; }));
    StepSeconds(1);
    EXPECT_GT(track->PlayersCar->Position().z, 170);
    ASSERT_TRUE(IsShown(PanelType::AirTracksMinigame));
    GiveUp(PanelType::AirTracksSelection);
}

}
