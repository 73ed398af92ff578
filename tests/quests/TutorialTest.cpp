/*
 * Plays the opening quests as a player would, with simulated keys, sticks and touches, and checks
 * which quest step runs, which tip shows and what the save holds. The fixture supplies the helpers
 * that steer, press and take pictures, and the tests call them in the order in which the quests
 * advance, so each step relies on the one before it having been reached. Tests that begin at a
 * later lesson write finished quests into the save before Play enters the city. Much of the state
 * lies outside the fixture, in the save, the tutorial manager and the held input, and is looked up
 * when it is needed.
 */
#include "QuestPlayer.h"
#include "activities/money/lockpicking/LockpickingTrigger.h"
#include "activities/quests/QuestProvider.h"
#include "activities/quests/TutorialManager.h"
#include "activities/quests/TutorialServiceManager.h"
#include "activities/shop/ShoppingZone.h"
#include "activities/shop/screens/SkillControls.h"
#include "engine/core/Log.h"
#include "engine/loop/Time.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/settings/catalogues/TutorialViewSettings.h"
#include "support/Devices.h"
#include "support/Journey.h"
#include "support/StreetLife.h"
#include "world/map/MapIcon.h"
#include "world/player/progression/ExperienceManager.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/aircraft/drones/DroneParts.h"
#include "world/weather/WeatherManager.h"

using namespace App;
using namespace support;

class FirstRun : public WithEachDevice, public Journey, protected QuestPlayer {
protected:
    FirstRun() : Journey(false, true) {
        // A window that is already open is kept. The base classes are built before this line runs,
        // so nothing in their constructors can count on a window from here.
        if (!engine::Window::IsOpen()) engine::Window::Open({.width = 640, .height = 360, .isHeadless = true});
    }
    ~FirstRun() override {
        // A failed ASSERT leaves a test at once and may leave a key or stick held. Every ending
        // passes through here, so input is let go here.
        engine::Input::ReleaseAll();
        // Compares with the count taken when the fixture was built: with 2 failures logged before
        // and 3 now, the test fails even if its own checks held.
        EXPECT_EQ(engine::Log::Failures(), m_Failures);
    }
    // A failed ASSERT in a helper returns from the helper alone. A caller that has to stop as well
    // wraps the call in ASSERT_NO_FATAL_FAILURE, as the tests that begin with PlayDrivingLesson
    // do.
    static void Play() {
        Activate(engine::Scenes::FindByName("PlayGameButton"));
        ASSERT_TRUE(Arrives("SmallCity (Simple)"));
    }
    /// Up to where he gets into its car.
    static void PlayDrivingLesson() {
        // Both lessons must be in the save before Play, so that the drive is the next one to come
        // up in the city.
        auto& finished = engine::Scenes::Find<SceneBase>()->Saves()->playerSave.FinishedQuests;
        for (const char* lesson : {"Tutorial.FirstSteps", "Tutorial.FirstFight"}) finished.Add(lesson);
        Play();
        ASSERT_TRUE(Reaches("GoTo", 5));
        StandAt(Objective()->Position());
        ASSERT_TRUE(Reaches("UseVehicle", 5));
    }
    /// Without the ending that touch screens add.
    static std::string Tip() {
        const auto& view = TutorialManager::Instance()->tutorialView;
        // Empty while there is no view or it has no settings, so a test can ask for the tip at any
        // moment and compare it with "".
        const std::string id = view && view->currentSettings ? view->currentSettings->ID() : "";
        // "tutorial.moveTouch" is cut to "tutorial.move". Without "Touch" in the id, rfind gives
        // npos and substr keeps the whole of it, so "tutorial.climb" stays as it is.
        return id.substr(0, id.rfind("Touch"));
    }
    static TutorialStateType State() { return Director()->Saves()->tutorialSaveEntity.Data().State(); }
    /// Holds the keys that lead towards a point, whichever way the camera looks.
    static void SteerTo(Vector3 target) {
        const auto camera = Director()->Camera()->Sceneling();
        // Height is dropped, so a point on a roof steers him like the ground below it. The two dot
        // products then turn the way into the camera's own axes: a target exactly to the right of
        // the view gives right 1 and ahead 0.
        const Vector3 way = (target - Hero()->Position()).Flat().Unit();
        const float ahead = Dot(way, camera->Forward().Flat().Unit()), right = Dot(way, camera->Right());
        Walk({right, ahead});
    }
    // What is held stays held after the call, until another call changes it. Walk({}) lets go on
    // each device.
    static void Walk(engine::Vector2 way) {
        if (s_Device == PlayerDevice::Gamepad) return PushLeftStick(way);
        if (s_Device == PlayerDevice::Touch) return DragStick(way);
        const auto [right, ahead] = std::pair(way.x, way.y);
        // All four keys are set on every call, so one that is no longer wanted comes up. A way of
        // 0.17 right and 0.98 ahead holds W alone; 0.71 and 0.71 holds W and D for a diagonal.
        Hold(KeyCode::W, ahead > 0.38f);
        Hold(KeyCode::S, ahead < -0.38f);
        Hold(KeyCode::D, right > 0.38f);
        Hold(KeyCode::A, right < -0.38f);
    }
    static void DragStick(engine::Vector2 way) {
        using enum engine::TouchPhase;
        // Outlives the call, because one drag spans many of them: it keeps the point where the
        // finger went down, from which each move is measured.
        static std::optional<engine::Vector2> origin;
        if (way.Length() == 0) {
            // The exchange empties the origin while it hands over the point to lift from, so a
            // second call with no way does nothing and the next real one puts the finger down
            // anew.
            if (origin) engine::Input::SimulateTouch(2, Ended, *std::exchange(origin, {}));
            return;
        }
        if (!origin) {
            origin = ScreenPointOf(engine::Scenes::FindByName("shared_stick"));
            engine::Input::SimulateTouch(2, Began, *origin);
            // Gives the touch a frame of its own as begun before it is moved.
            StepFrames();
        }
        // Measured from the origin and not from the last move, so repeated calls do not add up:
        // {1, 0} always means 50 to the right of where the finger went down.
        engine::Input::SimulateTouch(2, Moved, *origin + way * 50);
    }
    static void Use(KeyCode key, KeyCode padButton, std::string_view touchElement) {
        StepSeconds(0.6f);
        Act(key, padButton, touchElement);
    }
    static void Attack() {
        if (s_Device == PlayerDevice::Touch && !engine::Scenes::FindByName("attack")) return; // he is knocked down
        // Mouse and touch share this call. Its pad button is left empty because a gamepad never
        // gets here; it strikes with the trigger below.
        if (s_Device != PlayerDevice::Gamepad) return Act(KeyCode::MouseLeft, {}, "attack");
        // The trigger is an axis, so a blow is a full pull and then a release. Without the 0 it
        // would still be pulled when the next blow begins.
        for (const float pull : {1.f, 0.f}) {
            engine::Input::SimulateStick(engine::AxisSource::RightTrigger, pull);
            StepFrames(2);
        }
    }
    static void CollectReward(int reward) {
        Collect(reward, [] { Confirm("close"); });
    }
    // The device is part of the name, so that the same step played with another device can have
    // its own picture.
    static void Shot(const std::string& name) {
        Screenshot(name + DeviceSuffix());
        StepFrames(); // lays the screen out again
    }
    [[nodiscard]] static bool WalkUntil(Vector3 target, const std::function<bool()>& isDone, float seconds) {
        // The comma steers first and asks second, so the direction is corrected at each check
        // while he or the camera turns. The result is false when the seconds run out first.
        const bool result = StepUntil([&] { return SteerTo(target), isDone(); }, seconds);
        // Lets go however the walk ended, and the frame after it lets the game see that before the
        // caller goes on. Whoever wants to keep moving has to call Walk again.
        Walk({});
        StepFrames();
        return result;
    }

    int m_Failures = engine::Log::Failures();
};

// Goes through three lessons in a row, which end with the rewards of 150, 200 and 600. Positions
// such as the roof and the beach are copied when they come up, because Objective() stands for
// another step later on.
TEST_P(FirstRun, TeachesMovingClimbingGlidingFightingAndDriving) {
    Play();
    ASSERT_TRUE(Reaches("IntroCamera"));
    StepSeconds(1);
    Shot("t_intro");
    EXPECT_GT(Director()->GetManager<HumanSpawner>()->GetHumanCount(), 2) << "his first sight is an empty town";
    ASSERT_TRUE(Reaches("Text", 8));
    ASSERT_TRUE(Shows(PanelType::QuestNotification));
    StepSeconds(1);
    Shot("t_dialogue");
    GoBack("exit");
    ASSERT_TRUE(Reaches("GoTo", 8));
    StepSeconds(1);
    EXPECT_TRUE(Director()->GetManager<HumanSpawner>()->CanSpawn()) << "who gives the lesson up finds dead streets";
    // Compares the full id, since Tip() would cut off the very ending that is checked here.
    EXPECT_EQ(TutorialManager::Instance()->tutorialView->currentSettings->ID(),
              s_Device == PlayerDevice::Touch ? "tutorial.moveTouch" : "tutorial.move");
    Shot("t_move");
    // The target is read once, before he sets off, and the change of tip ends the walk, not the
    // distance.
    ASSERT_TRUE(WalkUntil(Objective()->Position(), [] { return Tip() == "tutorial.climb"; }, 15));

    const Vector3 roof = Objective()->Position();
    // Stays held through the jump and the climb: nothing lets go of it until the WalkUntil towards
    // the roof ends.
    Walk({0, 1});
    StepSeconds(1);
    Act(KeyCode::Space, Pad::A, "jump");
    StepSeconds(2);
    Shot("t_climb");
    // Either sign will do, since the tip may change before he is fully up. With a roof at 20 he
    // counts as up above 19.5.
    ASSERT_TRUE(StepUntil([&] { return Hero()->Position().y > roof.y - 0.5f || Tip() != "tutorial.climb"; }, 25))
        << Hero()->Position().y;
    ASSERT_TRUE(WalkUntil(roof, [] { return Tip() == "tutorial.glide"; }, 5));
    EXPECT_GT(Hero()->Position().y, roof.y - 0.6f) << "he still hangs on the wall";
    const Vector3 beach = Objective()->Position();
    // Ends in mid-air, 7 below the roof, so that the picture shows him on his way down.
    ASSERT_TRUE(WalkUntil(beach, [&] { return Hero()->Position().y < roof.y - 7; }, 10));
    Shot("t_glide");
    // A stop on the way to the beach. Missing it is no failure, so the result is dropped: the walk
    // ends within 2 of the point, when GoTo is over or after 10 seconds.
    const Vector3 betweenCars{331, beach.y, 232};
    (void)WalkUntil(
        betweenCars, [&] { return Running() != "GoTo" || Distance(Hero()->Position(), betweenCars) < 2; }, 10);
    // The next step is a GoTo as well, so its name cannot tell that the beach was reached. The
    // objective's new position does.
    ASSERT_TRUE(WalkUntil(beach, [&] { return Objective()->Position() != beach; }, 20));
    ASSERT_TRUE(WalkUntil(Objective()->Position(), [] { return Running() != "GoTo"; }, 10));
    using Weathers::WeatherManager;
    EXPECT_NE(Director()->GetManager<WeatherManager>()->CurrentWeatherPhase(), WeatherManager::WeatherPhase::None)
        << "the first rain waits for the intro";
    CollectReward(150);

    {
        // Long waits run in coarse frames and without street life. The two waits together say that
        // the next lesson comes later than 50 seconds and no later than 65. The frame rate is
        // bound to this block, while street life has to be switched on again by hand.
        const FrameRate coarse(10);
        SetStreetLife(false);
        EXPECT_FALSE(Reaches("GoTo", 50)) << "he has time to look around";
        ASSERT_TRUE(Reaches("GoTo", 15));
        SetStreetLife(true);
    }
    StandAt(Objective()->Position()); // he decides when to listen
    ASSERT_TRUE(Reaches("KillTarget"));
    // Draws the line of his flight on beyond the beach and measures from 6 further on. If he flew
    // north, a target 10 north and 5 east of that point lies 27 degrees off and passes; 5 north
    // and 10 east is 63 degrees and fails.
    const Vector3 flight = (beach - roof).Flat().Unit(), touchdown = beach + flight * 6;
    EXPECT_LT(Angle(flight, (Objective()->Position() - touchdown).Flat()), 45) << "he has the giant behind him";
    Save().FinishedQuests.Add(TutorialServiceManager::QUEST_USE_ABILITY());
    // The limit of 150 keeps a fight that he cannot win from running forever. The target is read
    // anew for each blow because it moves, and each approach lasts at most a second.
    for (int blow = 0; blow < 150 && Running() == "KillTarget"; ++blow) {
        const Vector3 thug = Objective()->GetNavigationPosition();
        // Being near is not enough, he must face him too: at a distance of 1.2 but 60 degrees off
        // he keeps walking towards him before he strikes.
        const auto isInReachAhead = [&] {
            const Vector3 way = (thug - Hero()->Position()).Flat();
            return way.Length() < 1.4f && Angle(Hero()->Sceneling()->Forward(), way) < 40;
        };
        (void)WalkUntil(thug, isInReachAhead, 1);
        Attack();
        if (blow == 2) Shot("t_fight");
        StepSeconds(0.25f);
    }
    ASSERT_TRUE(Shows(PanelType::QuestNotification)) << "he has something to say";
    Act(KeyCode::Escape, Pad::B, "exit"); // by thumbs that still fight
    // Together with the press before, three hasty presses must leave the dialogue open.
    // SkipDialogue below is what ends it.
    for (int tap = 0; tap < 2; ++tap) Act(KeyCode::Enter, Pad::A, "continue");
    ASSERT_EQ(Shown(), PanelType::QuestNotification) << "he has not read it yet";
    Shot("t_confession");
    SkipDialogue();
    CollectReward(200);

    {
        const FrameRate coarse(10);
        SetStreetLife(false);
        ASSERT_TRUE(Reaches("GoTo", 65));
        SetStreetLife(true);
    }
    StandAt(Objective()->Position());
    ASSERT_TRUE(Reaches("UseVehicle"));
    StepSeconds(1);
    for (int attempt = 0; attempt < 3 && !Hero()->GetVehicle(); ++attempt) { // the traffic may knock him over
        // Looked up and approached anew on each attempt, since he or the car may have been moved
        // meanwhile. Whether one of them worked is judged after the loop.
        StandAt(Data().UsedVehicle().VehicleComponents()->handleTrigger->Position());
        Use(KeyCode::F, Pad::Y, "vehicleButton");
        (void)Reaches("DriveTo", 6);
    }
    ASSERT_EQ(Running(), "DriveTo");
    StepSeconds(2);
    Shot("t_drive");
    DriveThroughWaypoints();
    ASSERT_TRUE(Reaches("LeaveCurrentVehicle"));
    Use(KeyCode::F, Pad::Y, "vehicleButton");
    ASSERT_TRUE(Reaches("MessageIDCheck", 5));
    ASSERT_TRUE(StepUntil([] { return Tip() == "tutorial.map"; }, 3));
    EXPECT_FALSE(Hero()->GetVehicle()) << "it waits until he is out";
    StepSeconds(0.5f);
    // The tip on the map must not stop the game's time.
    EXPECT_EQ(engine::Time::Scale(), 1);
    Shot("t_map");
    if (s_Device == PlayerDevice::Touch)
        Activate(engine::Scenes::FindByName("miniMap")->FindDeep("frame"));
    else
        Use(KeyCode::M, KeyCode::JoystickButton4, "");
    ASSERT_EQ(Shown(), PanelType::Map);
    GoBack("back");
    ASSERT_TRUE(Reaches("GoTo"));
    StepSeconds(1);
    EXPECT_EQ(Tip(), "tutorial.fly");
    EXPECT_TRUE(TutorialManager::Instance()->tutorialView->BelongsToActiveView()) << "it stayed on the map";
    Shot("t_fly");
    const Vector3 star = Objective()->Position();
    EXPECT_GT(star.y, Hero()->Position().y + 8);
    StandAt(star);
    // Star and next goal are both a GoTo, so again the changed position shows that the star was
    // counted.
    ASSERT_TRUE(StepUntil([&] { return Objective()->Position() != star; }, 3));
    StepSeconds(0.6f);
    EXPECT_TRUE(engine::Scenes::FindByName("CoachFigure")) << "the text says that she is waiting";
    StandAt(Objective()->Position());
    CollectReward(600);
    EXPECT_EQ(State(), TutorialStateType::Done);
    const auto* teacher =
        Quests()->QuestProviders().Find([](const auto& giver) { return giver->ProviderID() == "Coach"; });
    EXPECT_FALSE((*teacher)->IsSpawned) << "she offers nothing more";

    StepSeconds(0.3f);
    EXPECT_EQ(Tip(), "tutorial.givers");
    Shot("t_givers");
    if (!InputModeProvider::IsMobilePlatform()) {
        // Holds the key of a power while the dialog is open and asks the input directly, so the
        // check does not depend on what a power would do. The key has to be released before the
        // dialog closes.
        Hold(KeyCode::Digit1);
        EXPECT_FALSE(ServiceLocator::GetInput()->PrimaryAbility.GetButton()) << "a power behind the dialog";
        Hold(KeyCode::Digit1, false);
    }
    GoBack("close");
    StepSeconds(0.3f);
    EXPECT_EQ(Shown(), PanelType::Game);
    EXPECT_EQ(engine::Time::Scale(), 1);
    EXPECT_EQ(Tip(), "tutorial.powers");
    Shot("t_powers");
    // Asks again for a tip that was already closed. It must be ignored, so the tip on powers
    // stays.
    ServiceLocator::SendMessage(MessageID::Tutorials::ShowTutorialView, nullptr, "tutorial.givers");
    EXPECT_EQ(Tip(), "tutorial.powers") << "the other shows once";
    // Each id is stored with a semicolon behind it. The tip on powers is on the screen by now but
    // has not been entered.
    EXPECT_EQ(engine::Preferences::Shared().GetText("tutorialUsedIDs"), "tutorial.givers;");
}

// Adds nothing to its base. It is a name of its own so that PLAY_WITH can run these tests with the
// mouse alone, which lets them press keyboard keys directly.
class FirstRunFlying : public FirstRun {};

// The same key is pressed twice: on the first walk it must change nothing, and once the tip on
// climbing is up it must take him into the air and clear that tip.
TEST_P(FirstRunFlying, TakingOffClosesTheTipOnClimbing) {
    Play();
    ASSERT_TRUE(Reaches("GoTo", 10));
    StepSeconds(1);
    Press(KeyCode::X); // still locked
    StepSeconds(1);
    ASSERT_EQ(Shown(), PanelType::Game);
    ASSERT_TRUE(WalkUntil(Objective()->Position(), [] { return Tip() == "tutorial.climb"; }, 15));
    StepSeconds(1);
    ASSERT_EQ(Tip(), "tutorial.climb");
    Press(KeyCode::X);
    EXPECT_TRUE(Shows(PanelType::Flying));
    StepSeconds(1);
    Shot("t_flight");
    EXPECT_EQ(Tip(), "");
}

TEST_P(FirstRunFlying, APauseOpenedWhileTheGameLoadsGivesWayToTheIntro) {
    Activate(engine::Scenes::FindByName("PlayGameButton"));
    bool isHeld = false;
    const auto pauses = [&] {
        // Flips the key at every check, down, up, down, so that a fresh press falls into the first
        // moment in which the game listens.
        Hold(KeyCode::Escape, isHeld = !isHeld);
        // Asked for with false and checked for null, because the views may not exist yet while the
        // game loads.
        const auto views = ServiceLocator::Get<ViewsManager>(false);
        return views && views->CompareActiveViewType(PanelType::Pause);
    };
    ASSERT_TRUE(StepUntil(pauses));
    // The wait may end on a press, so the key could still be down.
    Hold(KeyCode::Escape, false);
    ASSERT_TRUE(Reaches("GoTo", 15)) << "the black screen lies over the pause and hides how to end it";
}

// Empty like FirstRunFlying, for the tests that run with touch and gamepad.
class FirstRunAborted : public FirstRun {};

TEST_P(FirstRunAborted, RestartsAFailedQuestAndCanBeSkipped) {
    Play();
    ASSERT_TRUE(Reaches("GoTo", 10));
    StepSeconds(1);
    Objective()->Fail();
    ASSERT_TRUE(Shows(PanelType::QuestFailed));
    GoBack("close");
    ASSERT_TRUE(Reaches("GoTo", 2)) << "without the intro";

    std::string said;
    // The text arrives in the second payload; if that holds no string, an empty one is kept. The
    // handler writes into the local above, which the lambda below reads.
    ServiceLocator::SubscribeMessage(
        MessageID::GUI::ShowText, Director().Get(),
        [&](const engine::Payload&, const engine::Payload& text) { said = text.ValueOr<std::string>(""); });
    // Clears the last message first, so that a place which says nothing returns "" and not the
    // answer of the place before.
    const auto uses = [&](Vector3 place, std::string_view touchElement) {
        said.clear();
        StandAt(place + Vector3::Up * 0.1f);
        Use(KeyCode::E, Pad::X, touchElement);
        return said;
    };
    const auto strongbox = engine::Scenes::Find<LockpickingTrigger>();
    EXPECT_EQ(uses(strongbox->Position() - Vector3{0, 0, 1}, "first"), "Not available yet");
    EXPECT_EQ(uses(engine::Scenes::Find<ShoppingZone>()->Position(), "shopTouch"), "Not available yet");
    EXPECT_EQ(uses(engine::Scenes::Find<DroneStation>()->ExitPoint->Position(), "first"),
              "This cannot be used right now")
        << "he could not leave the drone";

    Use(KeyCode::P, Pad::Start, "pause");
    ASSERT_EQ(Shown(), PanelType::Pause);
    StepFrames(2);
    Shot("t_pause");
    // Skipping enters the city anew, so the checks below look everything up again after he has
    // arrived.
    Activate(engine::Scenes::FindByName("buttonSkipTutorial"));
    Confirm("yes");
    StepSeconds(1);
    ASSERT_TRUE(Arrives("SmallCity (Simple)"));
    StepSeconds(3);
    EXPECT_EQ(State(), TutorialStateType::Skip);
    EXPECT_FALSE(Quests()->CurrentQuest());
    EXPECT_TRUE(Director()->GetManager<HumanSpawner>()->CanSpawn());
}

// Interrupts the drive twice, first by killing him and then by moving the car far away. Both times
// he has to end up in the same car, with the DriveTo step running.
TEST_P(FirstRunAborted, ADeathOrTheSeaInTheDrivingLessonEndsBackInTheCar) {
    ASSERT_NO_FATAL_FAILURE(PlayDrivingLesson());
    StepSeconds(1);
    Shot("t_car");
    TakeQuestVehicle();
    ASSERT_TRUE(Reaches("DriveTo"));
    StepSeconds(1);
    Shot("t_waypoint");
    const auto car = Hero()->GetVehicle();
    Kill(Hero()->Health());
    // He must be seen out of the car first. Otherwise the wait for him to be back in it could
    // succeed at once.
    ASSERT_TRUE(StepUntil([] { return !Hero()->GetVehicle(); }, 3));
    // A view can be enabled and still be fully transparent, so both are asked.
    const auto isTipVisible = [] {
        const auto& view = TutorialManager::Instance()->tutorialView;
        return view->IsActiveAndEnabled() && view->FindComponent<engine::CanvasGroup>()->Alpha() > 0;
    };
    ASSERT_TRUE(StepUntil([&] { return Hero()->IsAlive() && Hero()->GetVehicle() == car; }, 12));
    ASSERT_TRUE(Reaches("DriveTo"));
    StepSeconds(0.5f);
    // Taken after the car has settled. It is the mark for the check that it stands still and for
    // its return later on.
    const Vector3 place = car->Position();
    StepSeconds(2);
    EXPECT_TRUE(isTipVisible());
    EXPECT_LT(Distance(car->Position(), place), 0.1f) << "he pushes it from inside";

    const FrameRate coarse(10);
    SetStreetLife(false);
    car->SetPosition({340, 15, 180});
    StepSeconds(5);
    // Proves that the car is really away, so that the wait for it to come within 1 of its place
    // cannot pass without a return.
    ASSERT_GT(Distance(car->Position(), place), 50);
    ASSERT_TRUE(StepUntil([&] { return Distance(car->Position(), place) < 1; }, 90));
    EXPECT_TRUE(Reaches("DriveTo"));
    EXPECT_EQ(Hero()->GetVehicle(), car);
    Hold(KeyCode::W);
    EXPECT_TRUE(StepUntil([&] { return Distance(car->Position(), place) > 3; }, 3)) << "its engine starts again";
    Hold(KeyCode::W, false);
}

// The drive is started here by StartQuest and not by the tutorial itself. It must then wait for
// him without a limit, and start over only after the screen on the failure has been closed.
TEST_P(FirstRunFlying, ALessonThatHeAskedForFailsLikeAnyOther) {
    auto& finished = engine::Scenes::Find<SceneBase>()->Saves()->playerSave.FinishedQuests;
    finished.Add("Tutorial.FirstSteps");
    Play();
    ASSERT_TRUE(Reaches("GoTo", 5));
    finished.Add(TutorialServiceManager::QUEST_USE_ABILITY());
    StandAt(Objective()->Position());
    // Ends one step per round until no step runs. Dialogues are closed first, and the 3 frames let
    // the next step begin before Running() is asked again.
    while (Running() != "") {
        SkipDialogue();
        Objective()->Finish();
        StepFrames(3);
    }
    CollectReward(200);
    Quests()->StartQuest("Tutorial.FirstDrive");
    const FrameRate coarse(10);
    SetStreetLife(false);
    StandAt(Objective()->Position());
    ASSERT_TRUE(Reaches("UseVehicle", 5));
    const auto marla = QuestProvider::Find("Coach")->Sceneling();
    StandAt(marla->Position() + marla->Forward() * 1.5f);
    StepSeconds(1);
    Tap(KeyCode::E);
    EXPECT_EQ(Shown(), PanelType::Game) << "she would only ask him to abandon it";
    EXPECT_FALSE(engine::Scenes::FindByName("CoachIcon")->FindComponent<Zt::Map::MapIcon>()->IsEnabled());
    StepSeconds(190); // by now it would have begun without him
    EXPECT_EQ(Tip(), "tutorial.enter") << "he no longer knows what to do";
    Objective()->Fail();
    ASSERT_TRUE(Shows(PanelType::QuestFailed));
    // Leaves time for a restart that would come too early, so that the check after it can notice
    // one.
    StepSeconds(1);
    EXPECT_EQ(Shown(), PanelType::QuestFailed) << "it has begun again behind the screen";
    GoBack("close");
    EXPECT_TRUE(Reaches("GoTo", 2));
}

// Each of these left him with a step that never ended, or without a car.
TEST_P(FirstRunFlying, TheEndOfTheDrivingLessonWaitsForNothingThatIsPast) {
    ASSERT_NO_FATAL_FAILURE(PlayDrivingLesson());
    ASSERT_TRUE(StepUntil([] { return Data().UsedVehicle().IsValid(); }));
    const auto car = Data().UsedVehicle().VehicleComponents();
    // Lays the car on its side and then on its roof. The height of its up vector is the cosine of
    // the roll: 1 upright, 0 at 90 degrees, -1 at 180. Below 0.1 after 2 seconds means that it
    // still lies there; the 4 seconds more are for it to be righted before it is used again.
    for (const auto& [roll, height] : {std::pair(90, 0.95f), {180, 1.6f}}) { // by a power
        car->Sceneling()->SetPose(car->Position() + Vector3::Up * height, engine::Quaternion::Euler(0, 60, roll));
        StepSeconds(2);
        EXPECT_LT(car->Sceneling()->Up().y, 0.1f);
        StepSeconds(4);
    }
    StandAt(car->handleTrigger->Position());
    Tap(KeyCode::F);
    ASSERT_TRUE(Reaches("DriveTo", 6)) << "nobody gets into a car on its roof";
    // The first two legs are finished by hand, because only the end of the last one matters here.
    for (int leg = 0; leg < 2; ++leg) {
        ASSERT_TRUE(Reaches("DriveTo"));
        Objective()->Finish();
        StepFrames(3);
    }
    ASSERT_TRUE(Reaches("DriveTo"));
    StepFrames(2);
    DriveTo(Objective()->GetNavigationPosition());
    // Read after the drive and kept, since he has to come back to this very point while he is
    // getting out.
    const Vector3 lastStar = Objective()->GetNavigationPosition();
    StepSeconds(1);
    Press(KeyCode::F);
    // The driver is gone before GetVehicle() is empty. The star has to be reached in this gap,
    // when he no longer drives but is not out yet.
    ASSERT_TRUE(StepUntil([] { return !Hero()->GetActiveVehicleDriver(); }, 3));
    ASSERT_EQ(Hero()->GetVehicle(), car) << "he is on his way out";
    DriveTo(lastStar);
    ASSERT_TRUE(Reaches("MessageIDCheck", 5)) << "it waits until he gets out, and he has";

    Press(KeyCode::Escape);
    Activate(engine::Scenes::FindByName("options"));
    ASSERT_TRUE(Shows(PanelType::Options));
    StepSeconds(2);
    EXPECT_NE(Tip(), "tutorial.map") << "it lies over the settings";
    Press(KeyCode::Escape);
    ASSERT_TRUE(Shows(PanelType::Game));
    EXPECT_EQ(Tip(), "tutorial.map");
    EXPECT_TRUE(TutorialManager::Instance()->tutorialView->BelongsToActiveView()) << "it stayed in the menus";
    // Dies while the tip on the map is still waiting. Neither the step nor the tip may be lost by
    // it.
    Kill(Hero()->Health());
    ASSERT_TRUE(StepUntil([] { return Shown() == PanelType::Respawn; }, 15));
    StepSeconds(2);
    GoBack("close");
    StepSeconds(1);
    EXPECT_EQ(Running(), "MessageIDCheck") << "he has to drive again";
    EXPECT_FALSE(Hero()->GetVehicle());
    EXPECT_EQ(Tip(), "tutorial.map") << "the screen after a death has ended it";

    // The map is now opened from the air, which must end the step just as opening it on foot does.
    Press(KeyCode::X);
    ASSERT_TRUE(Shows(PanelType::Flying));
    StepSeconds(1);
    Press(KeyCode::M);
    ASSERT_TRUE(Shows(PanelType::Map));
    GoBack("back");
    ASSERT_TRUE(Shows(PanelType::Flying));
    ASSERT_TRUE(Reaches("GoTo")) << "the star does not count for whoever flies";
}

TEST_P(FirstRunFlying, TheLessonOnPowersWaitsUntilHeHasReadWhereTheWorkIs) {
    ASSERT_NO_FATAL_FAILURE(PlayDrivingLesson());
    // Level 2 is reached while the drive still runs, so the lesson on powers is due before the
    // drive is over. It has to wait until the tip on givers has been closed.
    Hero()->ExperienceManager()->AddExperienceToReachLevel(2);
    while (Running() != "") {
        SkipDialogue();
        Objective()->Finish();
        StepFrames(3);
    }
    CollectReward(600);
    StepSeconds(1);
    EXPECT_EQ(Tip(), "tutorial.givers");
    GoBack("close");
    ASSERT_TRUE(Reaches("MessageIDCheck"));
    EXPECT_EQ(Tip(), "tutorial.skills");
}

TEST_P(FirstRunFlying, TheLessonOnPowersComesBackUntilItIsLearned) {
    PassTutorialQuests();
    const auto& saves = engine::Scenes::Find<SceneBase>()->Saves();
    ASSERT_EQ(saves->tutorialSaveEntity.Data().State(), TutorialStateType::Ready) << "he left right after the last one";
    auto& save = saves->playerSave;
    // Written into the save before Play, so he enters the city with the level already reached and
    // no level-up happens in play to set off the lesson.
    save.Experience.SetValue(ExperienceManager::GetMinExperienceForLevel(2)); // reached where no quest runs
    save.SkillPoints.SetValue(1);
    Play();
    EXPECT_EQ(State(), TutorialStateType::Done);
    ASSERT_TRUE(Reaches("MessageIDCheck"));
    EXPECT_EQ(Tip(), "tutorial.skills");

    // Other screens that he opens and closes before do not count.
    Use(KeyCode::P, Pad::Start, "pause");
    StepSeconds(0.8f);
    Activate(engine::Scenes::FindByName("buttonProgressTracker"));
    GoBack("back");
    GoBack("resume");
    StepSeconds(0.5f);
    EXPECT_EQ(Tip(), "tutorial.skills");

    Press(KeyCode::X);
    ASSERT_TRUE(Shows(PanelType::Flying));
    // Opens the skills from the air and spends the single point, which takes the saved value from
    // 1 to 0. Closing them must bring back the flight and still move the quest on.
    Tap(KeyCode::K);
    ASSERT_TRUE(Shows(PanelType::Skills));
    Tap(KeyCode::Enter);
    EXPECT_EQ(save.SkillPoints.Value(), 0);
    GoBack("close");
    ASSERT_TRUE(Shows(PanelType::Flying));
    EXPECT_TRUE(Reaches("GoTo")) << "nothing shows him where to use it";
}

TEST_P(FirstRun, FirstLevelUpTeachesSkillsAndPowers) {
    PassTutorialQuests();
    Play();
    Hero()->ExperienceManager()->AddExperienceToReachLevel(2);
    ASSERT_TRUE(Reaches("MessageIDCheck"));
    EXPECT_EQ(InputHelperManager::IsGamepad(), s_Device == PlayerDevice::Gamepad) << "since the menu";
    StepSeconds(1.5f);
    Shot("t_level");
    if (s_Device == PlayerDevice::Gamepad) {
        // The menu is open while B is held and takes the choice when it is released, so the stick
        // must still point at the icon at that moment and is let go afterwards.
        Hold(Pad::B);
        StepSeconds(0.8f);
        const auto menu = ServiceLocator::Get<ViewsManager>()->GetActiveView()->GetTransform();
        // The direction from the middle of the menu to the icon, brought to length 1 for the
        // stick: an icon 30 right and 40 up gives 0.6 and 0.8.
        const engine::Vector2 way = ScreenPointOf(menu->FindDeep("skillsIcon")) - ScreenPointOf(menu->FindDeep("info"));
        PushLeftStick(way / way.Length());
        StepSeconds(0.3f);
        Hold(Pad::B, false);
        StepFrames(2);
        PushLeftStick({});
    } else {
        Act(KeyCode::K, {}, "badge");
    }
    ASSERT_TRUE(StepUntil([] { return Tip() == "tutorial.upgrade"; }, 3));
    StepSeconds(0.5f);
    Shot("t_skills");
    const auto tip = TutorialManager::Instance()->tutorialView->FindInChildren<engine::Text>();
    // A copy, because the text of the tip changes with the language.
    const std::string english = tip->GetText();
    // German must differ and English must match again. English comes last, so the rest of the test
    // goes on in it.
    for (const char* language : {"de", "en"}) {
        LocalizationManager::Instance().Load(language);
        ServiceLocator::SendMessage(MessageID::GUI::LanguageChanged, {});
        EXPECT_EQ(tip->GetText() == english, language == std::string("en"));
    }
    engine::List<Ref<SkillItemControl>> skills;
    engine::Scenes::FindAll(skills);
    const auto canBeBought = [](const auto& skill) { return skill->UpgradeButton()->Sceneling()->IsActive(); };
    EXPECT_GT(std::ranges::count_if(skills, canBeBought), 10) << "he may choose";
    if (s_Device == PlayerDevice::Gamepad)
        Press(Pad::A); // the one on top
    else
        Activate((*skills.Find(canBeBought))->UpgradeButton()->Sceneling());
    GoBack("close");
    ASSERT_TRUE(Reaches("GoTo"));
    StandAt(Objective()->GetNavigationPosition());
    ASSERT_TRUE(StepUntil([] { return Tip() == "tutorial.power"; }, 3));
    StepSeconds(0.6f);
    Shot("t_power");
    engine::List<Ref<EnemyAgent>> people;
    engine::Scenes::FindAll(people);
    const auto isBeforeHim = [](const auto& one) {
        return one->IsAlive() && Distance(one->Position(), Hero()->Position()) < 8;
    };
    EXPECT_TRUE(people.Find(isBeforeHim)) << "some powers need a person";
    // Moving alone must not count as using a power. The distance check shows that he really moved,
    // so the unchanged tip means something.
    const Vector3 start = Hero()->Position();
    Walk({0, 1});
    StepSeconds(1.5f);
    Walk({});
    EXPECT_GT(Distance(Hero()->Position(), start), 3);
    EXPECT_EQ(Tip(), "tutorial.power") << "ice below his boots is no power that he has used";
    const auto* marla =
        Quests()->QuestProviders().Find([](const auto& giver) { return giver->ProviderID() == "Marla"; });
    // Stands right before her, where E would normally talk to her, to show that it does not while
    // the lesson still waits.
    StandAt((*marla)->Position() + (*marla)->Sceneling()->Forward() * 1.5f);
    StepSeconds(1);
    Act(KeyCode::Digit3, Pad::Down, "tertiary"); // the new one
    ASSERT_TRUE(Reaches("WaitForSeconds"));
    Tap(KeyCode::E);
    EXPECT_EQ(Shown(), PanelType::Game) << "she would ask him to abandon it";
    ASSERT_TRUE(Shows(PanelType::QuestCompleted, 13)) << "once he has had a look at it";
    CollectReward(100);
}

PLAY_WITH(FirstRun, Mouse, Touch, Gamepad);
// Add a device here only after replacing the direct Press, Tap and Hold calls of these tests with
// Act or Use, which take a control for each device.
PLAY_WITH(FirstRunFlying, Mouse);
PLAY_WITH(FirstRunAborted, Touch, Gamepad);
