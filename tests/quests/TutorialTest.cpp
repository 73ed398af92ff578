#include "QuestPlayer.h"
#include "engine/core/Log.h"
#include "engine/loop/Time.h"
#include "engine/render/Camera.h"
#include "engine/ui/Selectable.h"
#include "input/InputModeProvider.h"
#include "player/progression/ExperienceManager.h"
#include "population/HumanSpawner.h"
#include "quests/TutorialManager.h"
#include "quests/TutorialServiceManager.h"
#include "settings/catalogues/TutorialViewSettings.h"
#include "support/Journey.h"

using namespace App;
using namespace support;

class FirstRun : public Journey, protected QuestPlayer {
protected:
    FirstRun() : Journey(false, true) {
        if (!engine::Window::IsOpen()) engine::Window::Open({.width = 640, .height = 360, .isHeadless = true});
    }
    ~FirstRun() override {
        engine::Input::ReleaseAll();
        InputModeProvider::DeviceMode = InputModeProvider::PC;
        EXPECT_EQ(engine::Log::Failures(), m_Failures);
    }
    static void Play() {
        engine::Scenes::FindByName("PlayGameButton")->FindComponent<engine::Button>()->Click();
        ASSERT_TRUE(Arrives("SmallCity (Simple)"));
    }
    static std::string Tip() {
        const auto& view = TutorialManager::Instance()->tutorialView;
        return view && view->currentSettings ? view->currentSettings->ID() : "";
    }
    static TutorialStateType State() { return Director()->Saves()->tutorialSaveEntity.Data().State(); }
    /// Holds the keys that lead towards a point, whichever way the camera looks.
    static void SteerTo(Vector3 target) {
        const auto camera = Director()->Camera()->Sceneling();
        const Vector3 way = (target - Hero()->Position()).Flat().Unit();
        const float ahead = Dot(way, camera->Forward().Flat().Unit()), right = Dot(way, camera->Right());
        Hold(KeyCode::W, ahead > 0.38f);
        Hold(KeyCode::S, ahead < -0.38f);
        Hold(KeyCode::D, right > 0.38f);
        Hold(KeyCode::A, right < -0.38f);
    }
    [[nodiscard]] static bool WalkUntil(Vector3 target, const std::function<bool()>& isDone, float seconds) {
        const bool result = StepUntil([&] { return SteerTo(target), isDone(); }, seconds);
        engine::Input::ReleaseAll();
        return result;
    }

    int m_Failures = engine::Log::Failures();
};

TEST_F(FirstRun, TeachesMovingClimbingGlidingFightingAndDriving) {
    Play();
    ASSERT_TRUE(Reaches("IntroCamera"));
    StepSeconds(1);
    Screenshot("t_intro");
    EXPECT_FALSE(Director()->GetManager<HumanSpawner>()->CanSpawn());
    ASSERT_TRUE(Reaches("GoTo", 8));
    StepSeconds(1);
    EXPECT_EQ(Tip(), "tutorial.move");
    Screenshot("t_move");
    ASSERT_TRUE(WalkUntil(Objective()->Position(), [] { return Tip() == "tutorial.climb"; }, 15));

    const Vector3 roof = Objective()->Position();
    Hold(KeyCode::W);
    StepSeconds(1);
    Press(KeyCode::Space);
    StepSeconds(2);
    Screenshot("t_climb");
    ASSERT_TRUE(StepUntil([&] { return Hero()->Position().y > roof.y - 0.5f || Tip() != "tutorial.climb"; }, 25))
        << Hero()->Position().y;
    ASSERT_TRUE(WalkUntil(roof, [] { return Tip() == "tutorial.glide"; }, 5));
    const Vector3 beach = Objective()->Position();
    ASSERT_TRUE(WalkUntil(beach, [&] { return Hero()->Position().y < roof.y - 7; }, 10));
    Screenshot("t_glide");
    ASSERT_TRUE(WalkUntil(beach, [] { return Running() != "GoTo"; }, 20));
    Collect(50);
    EXPECT_TRUE(Director()->GetManager<HumanSpawner>()->CanSpawn());

    ASSERT_TRUE(Reaches("KillTarget", 4));
    Save().FinishedQuests.Add(TutorialServiceManager::QUEST_USE_ABILITY());
    for (int blow = 0; blow < 150 && Running() == "KillTarget"; ++blow) {
        const Vector3 thug = Objective()->GetNavigationPosition();
        (void)WalkUntil(thug, [&] { return Distance(Hero()->Position(), thug) < 1.4f; }, 1);
        Press(KeyCode::MouseLeft);
        StepSeconds(0.25f);
    }
    Collect(50);

    ASSERT_TRUE(Reaches("UseVehicle", 4));
    StepSeconds(1);
    for (int attempt = 0; attempt < 3 && !Hero()->GetVehicle(); ++attempt) { // the traffic may knock him over
        StandAt(Data().UsedVehicle().VehicleComponents()->handleTrigger->Position());
        Tap(KeyCode::F);
        (void)Reaches("DriveTo", 6);
    }
    ASSERT_EQ(Running(), "DriveTo");
    StepSeconds(2);
    Screenshot("t_drive");
    DriveThroughWaypoints();
    ASSERT_TRUE(Reaches("VehicleLeave"));
    Tap(KeyCode::F);
    ASSERT_TRUE(Reaches("MessageIDCheck", 5));
    StepSeconds(0.5f);
    Screenshot("t_minimap");
    EXPECT_LT(engine::Time::Scale(), 0.01f);
    Tap(KeyCode::Enter);
    StepSeconds(0.3f);
    EXPECT_EQ(Tip(), "tutorial.map");
    EXPECT_EQ(engine::Time::Scale(), 1);
    for (int i = 0; i < 2; ++i) Tap(KeyCode::M);
    Collect(100);
    EXPECT_EQ(State(), TutorialStateType::Done);

    StepSeconds(0.3f);
    EXPECT_EQ(Tip(), "tutorial.givers");
    Screenshot("t_givers");
    Tap(KeyCode::Escape);
    StepSeconds(0.3f);
    EXPECT_EQ(Shown(), PanelType::Game);
    EXPECT_EQ(engine::Time::Scale(), 1);
    ServiceLocator::SendMessage(MessageID::Tutorials::ShowTutorialView, nullptr, "tutorial.givers");
    EXPECT_EQ(Tip(), "") << "it shows once";
    EXPECT_EQ(engine::Preferences::Shared().GetText("tutorialUsedIDs"), "tutorial.givers;");
}

TEST_F(FirstRun, RestartsAFailedQuestAndCanBeSkipped) {
    InputModeProvider::DeviceMode = InputModeProvider::MOBILE;
    Play();
    ASSERT_TRUE(Reaches("GoTo", 10));
    StepSeconds(1);
    Screenshot("t_touch");
    Objective()->Fail();
    ASSERT_TRUE(Shows(PanelType::QuestFailed));
    Tap(KeyCode::Escape);
    ASSERT_TRUE(Reaches("GoTo", 2)) << "without the intro";

    Tap(KeyCode::P);
    ASSERT_EQ(Shown(), PanelType::Pause);
    StepFrames(2);
    Screenshot("t_pause");
    engine::Scenes::FindByName("buttonSkipTutorial")->FindComponent<engine::Button>()->Click();
    Tap(KeyCode::Enter);
    StepSeconds(1);
    ASSERT_TRUE(Arrives("SmallCity (Simple)"));
    StepSeconds(3);
    EXPECT_EQ(State(), TutorialStateType::Skip);
    EXPECT_FALSE(Quests()->CurrentQuest());
    EXPECT_TRUE(Director()->GetManager<HumanSpawner>()->CanSpawn());
}

TEST_F(FirstRun, FirstLevelUpTeachesSkillsAndPowers) {
    PassTutorialQuests();
    Play();
    Hero()->ExperienceManager()->AddExperienceToReachLevel(2);
    ASSERT_TRUE(Reaches("MessageIDCheck"));
    Tap(KeyCode::K);
    ASSERT_TRUE(Reaches("UpgradeSkill"));
    StepSeconds(0.5f);
    EXPECT_EQ(Tip(), "tutorial.upgrade");
    Screenshot("t_skills");
    TutorialManager::Instance()->tutorialView->CustomTransformToSnap->FindComponent<engine::Button>()->Click();
    Tap(KeyCode::Escape);
    ASSERT_TRUE(Reaches("UseAbility"));
    StepSeconds(0.6f);
    Press(KeyCode::Digit1, 0.5f);
    Collect(100);
}
