#pragma once
#include "activities/quests/QuestManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/gui/IView.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/records/DamageTypes.h"
#include "foundation/save/SaveEntities.h"
#include "support/Steps.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/gameplay/CityGameplayDirector.h"
#include "world/player/PlayerController.h"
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
    static App::ObjectiveData& Data() { return Quests()->CurrentQuest()->Data(); }
    static engine::Ref<App::GameplayObjective> Objective() {
        return Quests()->CurrentQuest() ? Quests()->CurrentQuest()->CurrentObjective() : nullptr;
    }
    /// As somebody who has played all quests before, but for the fights that begin with a word.
    static void HearDialogues() {
        constexpr int First = 70300, RacketeersWords = 70301, End = 70330; // texts
        auto& heard = engine::Scenes::Find<App::SceneBase>()->Saves()->playerSave.HeardDialogues;
        for (int text = First; text < End; ++text)
            if (text != RacketeersWords) heard.Add(std::to_string(text));
    }
    /// The class of the running objective without its prefix; empty when none runs.
    static std::string Running() {
        if (!Objective() || !Objective()->IsActive()) return "";
        const std::string& name = Objective()->Sceneling()->Name();
        return name.substr(name.find('_') + 1);
    }
    static testing::AssertionResult Reaches(std::string_view kind, float seconds = 3) {
        if (support::StepUntil([&] { return Running() == kind; }, seconds)) return testing::AssertionSuccess();
        return testing::AssertionFailure()
               << "waited for " << kind << " at '" << Running() << "', screen " << int(Shown());
    }
    /// Seconds until the result of a lost quest lies before a hero who is hunted.
    static constexpr float LongestLoss = 9;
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
        EXPECT_TRUE(support::StepUntil([] { return Hero()->PlayerController()->controlled; }, 5)); // the place is shown
        StandAt(Objective()->GetNavigationPosition() + offset);
        Tap(KeyCode::E);
    }
    static void TakeWheel(const engine::Ref<App::VehicleComponents>& vehicle) {
        Hero()->CarDriver()->RunDirectlySitting(vehicle, false);
        support::StepFrames(3);
    }
    static void TakeQuestVehicle() {
        ASSERT_TRUE(support::StepUntil([] { return Data().UsedVehicle().IsValid(); }, 3));
        TakeWheel(Data().UsedVehicle().VehicleComponents());
    }
    static void DriveTo(Vector3 position) {
        const auto vehicle = Hero()->GetVehicle();
        vehicle->SetPosition(position + Vector3::Up * 0.2f);
        vehicle->ResetVelocity();
        support::StepFrames(4);
    }
    static void DriveThroughWaypoints() {
        for (int i = 0; i < 20 && Running() == "DriveTo"; ++i) {
            support::StepFrames(2);
            if (Running() == "DriveTo") DriveTo(Objective()->GetNavigationPosition());
        }
    }
    static void Kill(const engine::Ref<App::Health>& health) {
        health->ApplyDamageFromPlayer(1e6f, App::DamageTypes::Shot);
    }

    /// Whether the result is there: on its screen, or for whoever is far away from the giver, in a line on the HUD.
    static bool HasResult() { return Shown() == App::PanelType::QuestCompleted || Quests()->IsResultCalledIn(); }
    /// Waits for the result, which brings the reward; closing its screen must not pay once more.
    static void Collect(int reward, const std::function<void()>& close = [] { Tap(KeyCode::Enter); }) {
        constexpr float LongestFight = 10; // seconds; while one goes on beside him the result waits
        const bool wasThere = HasResult();
        int before = Save().Score.Value();
        const auto isThere = [&] {
            if (HasResult()) return true;
            before = Save().Score.Value();
            return false;
        };
        ASSERT_TRUE(support::StepUntil(isThere, LongestFight + 4)) << "at '" << Running() << "'";
        if (!wasThere) EXPECT_EQ(Save().Score.Value(), before + reward);
        if (Quests()->IsResultCalledIn()) {
            EXPECT_FALSE(Quests()->CurrentQuest());
            return;
        }
        EXPECT_EQ(Quests()->GetCurrentQuestReward(), reward);
        before = Save().Score.Value();
        close();
        EXPECT_EQ(Save().Score.Value(), before);
        EXPECT_FALSE(Quests()->CurrentQuest());
    }
};
