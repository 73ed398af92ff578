/*
 * Lets a test act as the player in a running city. The struct holds no state: its helpers look up
 * the director, the quest and the objective anew at each call, so they stay usable after the quest
 * moves on or the scene is loaded again. A test starts a quest with Begin, waits for its steps
 * with Reaches, fulfils them by standing, driving, tapping or killing, and closes the result with
 * Collect. Waiting means stepping the game until a condition holds or the seconds run out.
 */
#pragma once
#include "activities/quests/QuestManager.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/gui/IView.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/records/DamageTypes.h"
#include "foundation/save/SaveEntities.h"
#include "support/Steps.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/gameplay/CityGameplayDirector.h"
#include "world/population/PlayerSpawnerBase.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/VehicleComponents.h"

/// Plays quests: keys for what the player presses, teleports for the ways between.
struct QuestPlayer {
    using Vector3 = engine::Vector3;
    using KeyCode = engine::KeyCode;

    static engine::Ref<App::CityGameplayDirector> Director() {
        return engine::Scenes::Find<App::CityGameplayDirector>();
    }
    static engine::Ref<App::PlayerAgent> Hero() { return Director()->Player(); }
    static engine::Ref<App::QuestManager> Quests() { return Director()->GetManager<App::QuestManager>(); }
    static App::PlayerSaveEntity& Save() { return Director()->Saves()->playerSave; }
    static App::PanelType Shown() {
        return App::ServiceLocator::Get<App::ViewsManager>()->GetActiveView()->GetViewType();
    }
    // Needs a running quest, as the current one is dereferenced at once; Objective() below answers
    // null instead.
    static App::ObjectiveData& Data() { return Quests()->CurrentQuest()->Data(); }
    static engine::Ref<App::GameplayObjective> Objective() {
        return Quests()->CurrentQuest() ? Quests()->CurrentQuest()->CurrentObjective() : nullptr;
    }
    /// Drops the pages that are left of a dialogue.
    static void SkipDialogue() {
        // On another screen this does nothing, so a wait may call it at each step.
        if (Shown() != App::PanelType::QuestNotification) return;
        // A click during the input delay would be ignored, so the delay has to run out first.
        EXPECT_TRUE(support::StepUntil([] { return !App::ServiceLocator::GetInput()->IsInputDelayed(); }));
        engine::Scenes::FindByName("questNotification")->FindDeep("exit")->FindComponent<engine::Button>()->Click();
    }
    /// The class of the running objective without its prefix; empty when none runs.
    static std::string Running() {
        if (!Objective() || !Objective()->IsActive()) return "";
        const std::string& name = Objective()->Sceneling()->Name();
        // Keeps what follows the first underscore, so "Step_GoTo" gives "GoTo". Without an
        // underscore npos + 1 wraps to 0 and the whole name remains.
        return name.substr(name.find('_') + 1);
    }
    /// Past the dialogues on the way.
    static testing::AssertionResult Reaches(std::string_view kind, float seconds = 3) {
        const auto isThere = [&] {
            // Skips only while another objective runs, so that waiting for "Text" itself leaves
            // its dialogue open.
            if (Running() != kind) SkipDialogue();
            return Running() == kind;
        };
        if (support::StepUntil(isThere, seconds)) return testing::AssertionSuccess();
        return testing::AssertionFailure()
               << "waited for " << kind << " at '" << Running() << "', screen " << int(Shown());
    }
    /// Accepts it and hears its opening.
    static void Begin(const std::string& quest) {
        Quests()->StartQuest(quest);
        // Closes up to three dialogues; a round that finds none on the screen changes nothing.
        for (int page = 0; page < 3; ++page) {
            support::StepFrames(3);
            SkipDialogue();
        }
        support::StepFrames(3);
    }
    static testing::AssertionResult Shows(App::PanelType screen, float seconds = 4) {
        if (support::StepUntil([&] { return Shown() == screen; }, seconds)) return testing::AssertionSuccess();
        return testing::AssertionFailure() << "screen " << int(Shown()) << " at '" << Running() << "'";
    }

    /// After the pause in which a closed screen keeps the buttons quiet.
    static void Tap(KeyCode key) {
        support::StepSeconds(0.6f);
        support::Press(key);
    }
    static void StandAt(Vector3 position, float yaw = 0) {
        Director()->GetManager<App::CityPlayerSpawner>()->RepositionPlayer(engine::Quaternion::Euler(0, yaw, 0),
                                                                           position);
        support::StepFrames(3);
    }
    static void UseTarget(Vector3 offset = {0, 0.1f, -1.2f}) {
        support::StepFrames(5);
        // With the default offset a target at {10, 20, 30} is used from {10, 20.1, 28.8}.
        StandAt(Objective()->GetNavigationPosition() + offset);
        Tap(KeyCode::E);
    }
    static void TakeWheel(const engine::Ref<App::VehicleComponents>& vehicle) {
        Hero()->CarDriver()->RunDirectlySitting(vehicle, false);
        support::StepFrames(3);
    }
    static void TakeQuestVehicle() {
        // A failed ASSERT returns from this helper only; the test that called it goes on.
        ASSERT_TRUE(support::StepUntil([] { return Data().UsedVehicle().IsValid(); }, 3));
        TakeWheel(Data().UsedVehicle().VehicleComponents());
    }
    static void DriveTo(Vector3 position) {
        const auto vehicle = Hero()->GetVehicle();
        vehicle->SetPosition(position + Vector3::Up * 0.2f);
        // Without this the vehicle would go on from its new place with the speed of the old one.
        vehicle->ResetVelocity();
        support::StepFrames(4);
    }
    static void DriveThroughWaypoints() {
        // Twenty rounds at most, so a waypoint that does not count ends the loop instead of
        // hanging it. Running() is asked again after the frames, because they may have ended the
        // objective and Objective() would then be another one or null.
        for (int i = 0; i < 20 && Running() == "DriveTo"; ++i) {
            support::StepFrames(2);
            if (Running() == "DriveTo") DriveTo(Objective()->GetNavigationPosition());
        }
    }
    static void Kill(const engine::Ref<App::Health>& health) {
        health->ApplyDamageFromPlayer(1e6f, App::DamageTypes::Shot);
    }

    /// Waits for the result's screen. The reward came before it, and closing it must not pay once more.
    static void Collect(int reward, const std::function<void()>& close = [] { Tap(KeyCode::Enter); }) {
        ASSERT_TRUE(Shows(App::PanelType::QuestCompleted));
        EXPECT_EQ(Quests()->GetCurrentQuestReward(), reward);
        const int before = Save().Score.Value();
        close();
        EXPECT_EQ(Save().Score.Value(), before);
        EXPECT_FALSE(Quests()->CurrentQuest());
    }
};
