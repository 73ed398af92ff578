/*
 * Supplies the solvers that decide whether an input condition holds at the moment. AddSolvers is
 * registered during static initialization; when called, it looks up the managers and hands them to
 * solvers, each added for a condition and its opposite. A solver answers from the live state of
 * its manager, view or player, and returns an empty answer where the question has no meaning. Most
 * conditions come in pairs that one solver serves, told apart by the inverted flag, and a few
 * solvers use that flag to make the two sides something other than plain opposites.
 */
#include "activities/farming/FieldsManager.h"
#include "activities/money/lockpicking/LockpickingSceneManager.h"
#include "activities/quests/TutorialManager.h"
#include "engine/input/Input.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/SharedGui.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputConditionsSolver.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/settings/catalogues/SceneSettings.h"
#include "frontend/hud/GameView.h"
#include "world/abilities/AbilityCatchBase.h"
#include "world/abilities/AbilityManager.h"
#include "world/combat/catching/ThrowFightController.h"
#include "world/combat/guns/AimingController.h"
#include "world/dogs/Dog.h"
#include "world/dogs/DogManager.h"
#include "world/gui/InteractiveMenuControl.h"
#include "world/player/CharacterModesHandler.h"
#include "world/player/ClimbController.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/PlayerController.h"
#include "world/player/SwimController.h"
#include "world/weapons/StickyRocketSolvers.h"

namespace App {

using engine::Payload;
using engine::Ref;
using Answer = std::optional<bool>;

namespace {

struct CursorLockedSolver final : QuestionSolver {
    using QuestionSolver::QuestionSolver;
    Answer Ask(const InputConditionData&) const override { return engine::Input::IsCursorLocked(); }
};

struct AxisValueCompareSolver final : QuestionSolver {
    using QuestionSolver::QuestionSolver;
    Answer Ask(const InputConditionData& data) const override {
        const float value = std::get<float>(data);
        return value == 0 ? Answer() : value > 0;
    }
};

// Gives null as soon as the director, its scene or the settings are missing. Callers use the
// pointer within the same call and don't keep it.
const SceneSettingItem* SettingsOf(const Ref<GameplayDirector>& director) {
    return director && director->Scene() ? director->Scene()->Settings() : nullptr;
}

// It overrides Solve itself because the two conditions are not opposites. In the city IsGameScene
// holds; in the city with a lock being picked neither holds; in another scene, or with no
// settings, NotGameScene holds.
struct IsGameSceneSolver final : BaseConditionSolver {
    IsGameSceneSolver(const Ref<GameplayDirector>& director, const Ref<LockpickingSceneManager>& lockpicking,
                      bool isInverted)
        : BaseConditionSolver(isInverted), director(director), lockpicking(lockpicking) {}
    /// While a lock is picked in the city it is neither.
    bool Solve(const InputConditionData&) override {
        const SceneSettingItem* settings = SettingsOf(director);
        const bool isGame = settings && settings->SceneType() == SceneType::Game;
        return Inverted() ? !isGame : isGame && !(lockpicking && lockpicking->IsActive());
    }
    Ref<GameplayDirector> director;
    Ref<LockpickingSceneManager> lockpicking;
};

// Without settings the answer is a plain false, not an empty one. The list of scene types comes
// with the condition data and must not be null once there are settings, since it is then
// dereferenced.
struct BySceneTypeSolver final : QuestionSolver {
    BySceneTypeSolver(const Ref<GameplayDirector>& director, bool isInverted)
        : QuestionSolver(isInverted), director(director) {}
    Answer Ask(const InputConditionData& data) const override {
        const SceneSettingItem* settings = SettingsOf(director);
        return settings && std::get<const engine::List<SceneType>*>(data)->Contains(settings->SceneType());
    }
    Ref<GameplayDirector> director;
};

/// A question about the screen in front.
struct ViewSolver : QuestionSolver {
    ViewSolver(const Ref<ViewsManager>& views, bool isInverted) : QuestionSolver(isInverted), views(views) {}
    // The view is asked for anew on each call, so a solver follows the screen in front although it
    // is built only once.
    Ref<IView> Active() const { return views ? views->GetActiveView() : Ref<IView>(); }
    Ref<ViewsManager> views;
};

struct IsGameplayViewSolver final : ViewSolver {
    using ViewSolver::ViewSolver;
    // With no screen in front there is no answer, so the missing screen is not taken for a menu.
    Answer Ask(const InputConditionData&) const override { return Active() ? Active()->IsGameplayView() : Answer(); }
};

struct ByPanelTypeSolver final : ViewSolver {
    using ViewSolver::ViewSolver;
    Answer Ask(const InputConditionData& data) const override {
        // The list is dereferenced before the view is checked, so the data must carry one even
        // when no screen is in front.
        const auto& listed = *std::get<const engine::List<PanelType>*>(data);
        return Active() && listed.Contains(Active()->GetViewType());
    }
};

struct IsUsingDroneSolver final : ViewSolver {
    using ViewSolver::ViewSolver;
    Answer Ask(const InputConditionData&) const override {
        // Unknown stands for having no screen, which matches none of the three drone panels and so
        // answers false.
        const PanelType type = Active() ? Active()->GetViewType() : PanelType::Unknown;
        return type == PanelType::Drone || type == PanelType::DroneCameraMode || type == PanelType::DroneStation;
    }
};

struct IsVehicleAvaiableSolver final : ViewSolver {
    using ViewSolver::ViewSolver;
    Answer Ask(const InputConditionData&) const override {
        // The game view is looked up at the first question and kept. While it can't be found, the
        // lookup is tried again at the next question, so the solver may be built before the view
        // exists. The field is mutable because Ask is const.
        if (!gameView && views) gameView = views->GetView(PanelType::Game).As<GameView>();
        return gameView && gameView->VehicleAvaiable();
    }
    mutable Ref<GameView> gameView;
};

struct IsInFarmingZoneSolver final : QuestionSolver {
    IsInFarmingZoneSolver(const Ref<FieldsManager>& fields, bool isInverted)
        : QuestionSolver(isInverted), fields(fields) {}
    // A scene without fields answers false here, so the player then counts as outside the farming
    // zone.
    Answer Ask(const InputConditionData&) const override { return fields && fields->PlayerIsInFarmlands(); }
    Ref<FieldsManager> fields;
};

struct IsTutorialDialogVisibleSolver final : QuestionSolver {
    IsTutorialDialogVisibleSolver(const Ref<TutorialManager>& tutorials, bool isInverted)
        : QuestionSolver(isInverted), tutorials(tutorials) {}
    Answer Ask(const InputConditionData&) const override { return tutorials && tutorials->IsDialogVisible(); }
    Ref<TutorialManager> tutorials;
};

struct InteractionAvaiableSolver final : QuestionSolver {
    InteractionAvaiableSolver(const Ref<InteractiveMenuControl>& menu, bool isInverted)
        : QuestionSolver(isInverted), menu(menu) {}
    // With no menu there is no answer, unlike the solvers above that answer false when their
    // manager is missing.
    Answer Ask(const InputConditionData&) const override { return menu ? menu->IsAnyButtonActive() : Answer(); }
    Ref<InteractiveMenuControl> menu;
};

// No object is asked whether the intro runs; the solver remembers it from two messages. The flag
// starts as false, so an intro that began before the solver was built goes unnoticed.
struct IsPrisonFightIntroSolver final : QuestionSolver {
    explicit IsPrisonFightIntroSolver(bool isInverted) : QuestionSolver(isInverted) {
        ServiceLocator::SubscribeMessage(MessageID::PrisonFightClub::IntroStarted, this,
                                         &IsPrisonFightIntroSolver::OnIntroStarted);
        ServiceLocator::SubscribeMessage(MessageID::PrisonFightClub::EntranceDone, this,
                                         &IsPrisonFightIntroSolver::OnEntranceDone);
    }
    // The subscriptions hold this solver's address, so they have to be removed before it is
    // destroyed. Each one made in the constructor needs its counterpart here.
    void Deinitialize() override {
        ServiceLocator::UnsubscribeMessage(MessageID::PrisonFightClub::IntroStarted, this,
                                           &IsPrisonFightIntroSolver::OnIntroStarted);
        ServiceLocator::UnsubscribeMessage(MessageID::PrisonFightClub::EntranceDone, this,
                                           &IsPrisonFightIntroSolver::OnEntranceDone);
    }
    void OnIntroStarted(const Payload&, const Payload&) { m_introRunning = true; }
    void OnEntranceDone(const Payload&, const Payload&) { m_introRunning = false; }
    Answer Ask(const InputConditionData&) const override { return m_introRunning; }
    bool m_introRunning = false;
};

// Declares a solver and ends at the head of its AskAbout, so the braces that follow a use become
// the function body. That body is a member function and can call Inverted(), as two of the solvers
// below do.
#define APP_PLAYER_SOLVER(Name)                                    \
    struct Name final : PlayerQuestionSolver {                     \
        using PlayerQuestionSolver::PlayerQuestionSolver;          \
        Answer AskAbout(const PlayerAgent& player) const override; \
    };                                                             \
    Answer Name::AskAbout(const PlayerAgent& player) const

APP_PLAYER_SOLVER(InVehicleSolver) {
    // Either sign is enough: a driver mode that is running, or the player sitting in a vehicle,
    // even if he isn't the one driving.
    return (player.CharacterModesHandler() && player.CharacterModesHandler()->IsRunningAnyVehicleDrivers()) ||
           player.IsSittingInAnyVehicle();
}

/// Not grounded: any other movement mode, whatever the feet touch.
APP_PLAYER_SOLVER(IsPlayerGroundedSolver) {
    // IsGrounded asks the player directly. The inverted side goes on to look at movement modes,
    // and answers false, which makes NotGrounded hold, when one of them runs. A hero who swims
    // while his feet touch the bottom can therefore satisfy both, and one who is briefly off the
    // ground with none of these modes running satisfies neither.
    if (!Inverted()) return player.IsGrounded();
    if (player.SwimController() && player.SwimController()->running) return false;
    const Ref<PlayerAnimatorHandler>& animator = player.PlayerAnimatorHandler();
    // Without an animator the inverted side counts him as grounded. Leaving a climb counts as
    // airborne only when it ends in a jump.
    return !animator || !(animator->AirborneState().Running() || animator->FrontFlipState().Running() ||
                          animator->FlyState().Running() || animator->GlideState().Running() ||
                          (animator->ClimbExitState().Running() && player.PlayerController() &&
                           player.PlayerController()->IsJump()) ||
                          animator->PullRopeState().Running() || animator->PullToRopeState().Running());
}

APP_PLAYER_SOLVER(IsPlayerAimingSolver) {
    return player.PlayerController() && player.PlayerController()->IsAimingShooting();
}
APP_PLAYER_SOLVER(IsClimbingSolver) { return player.ClimbController() && player.ClimbController()->Running(); }
APP_PLAYER_SOLVER(IsPlayerAimingSniperSolver) {
    return player.AimingController() && player.AimingController()->IsAiming();
}
APP_PLAYER_SOLVER(CanPlayerAimSniperSolver) { return player.AimingController() && player.AimingController()->CanAim(); }

APP_PLAYER_SOLVER(CanDogAttackSolver) {
    const Ref<DogManager>& dogs = player.DogManager();
    // No dog manager means no answer, so the question is left open instead of being answered with
    // no.
    if (!dogs) return {};
    // Fingers have one button for it, which is always there.
    if (InputModeProvider::IsMobilePlatform() && !InputHelperManager::IsGamepad()) return !Inverted();
    // The dogs attack what the player aims at, so he must be aiming, and at least one dog has to
    // be alive. Empty entries in the list are skipped.
    return dogs->isActive && player.PlayerController() && player.PlayerController()->IsAimingShooting() &&
           std::ranges::any_of(dogs->dogs, [](const auto& dog) { return dog && dog->IsAlive(); });
}

APP_PLAYER_SOLVER(ThrowingAbilityActiveSolver) {
    // Abilities of other kinds give null in the cast and are passed over. A catching ability
    // counts only while an object is in hand, not merely because it is active.
    return player.AbilityManager() &&
           std::ranges::any_of(player.AbilityManager()->ActiveAbilities(), [](const Ref<Ability>& ability) {
               const Ref<AbilityCatchBase> power = ability.As<AbilityCatchBase>();
               return power && power->ThrowFightController() && power->ThrowFightController()->ObjectInHands();
           });
}

// The lookups happen once, and the solvers keep what was found, null included. A manager that
// appears later is not picked up by a solver that was given null.
void AddSolvers(InputConditionsSolver& solver, MvcApp& app) {
    const Ref<ViewsManager> views = app.ViewsManager();
    const auto sharedGui = app.FindComponent<SharedGui>();
    const auto menu = sharedGui ? sharedGui->interactiveMenuControl.GetSnippet<InteractiveMenuControl>()
                                : Ref<InteractiveMenuControl>();
    const auto director = ServiceLocator::Get<GameplayDirector>();

    using enum InputCondition;
    // The first condition is the plain one and the second the inverted one. Whatever follows goes
    // to the solver's constructor, ahead of the inverted flag, so the order of arguments must
    // match it.
    solver.Add<CursorLockedSolver>(CursorLocked, CursorNotLocked);
    solver.Add<IsGameSceneSolver>(IsGameScene, NotGameScene, director, ServiceLocator::Get<LockpickingSceneManager>());
    solver.Add<AxisValueCompareSolver>(AxisHigherThanZero, AxisLowerThanZero);
    solver.Add<IsGameplayViewSolver>(IsGameplayView, NotGameplayView, views);
    solver.Add<InVehicleSolver>(InVehicle, NotInVehicle, director);
    // There is no condition for the opposite, so the same one is named twice; BySceneType below
    // does likewise.
    solver.Add<ByPanelTypeSolver>(ByPanelType, ByPanelType, views);
    solver.Add<IsInFarmingZoneSolver>(IsInFarmingZone, NotInFarmingZone, ServiceLocator::Get<FieldsManager>(false));
    solver.Add<IsTutorialDialogVisibleSolver>(IsTutorialDialog, NotTutorialDialog,
                                              ServiceLocator::Get<TutorialManager>(false));
    solver.Add<IsPlayerGroundedSolver>(IsGrounded, NotGrounded, director);
    solver.Add<CanPlantStickyRocketsSolver>(CanPlantSticky, CannotPlantSticky, director);
    solver.Add<CanLaunchStickyRocketsSolver>(CanLaunchSticky, CannotLaunchSticky, director);
    solver.Add<IsPlayerAimingSolver>(IsAiming, IsNotAiming, director);
    solver.Add<CanDogAttackSolver>(DogCanAttack, DogCannotAttack, director);
    solver.Add<InteractionAvaiableSolver>(InteractionAvaiable, InteractionNotAvaiable, menu);
    solver.Add<ThrowingAbilityActiveSolver>(CatchThrowAbilityActive, CatchThrowAbilityNotActive, director);
    solver.Add<BySceneTypeSolver>(BySceneType, BySceneType, director);
    solver.Add<IsClimbingSolver>(IsClimbing, IsNotClimbing, director);
    solver.Add<IsPlayerAimingSniperSolver>(IsAimingSniper, IsNotAimingSniper, director);
    solver.Add<CanPlayerAimSniperSolver>(CanAimSniper, CannotAimSniper, director);
    solver.Add<IsUsingDroneSolver>(IsUsingDrone, IsNotUsingDrone, views);
    solver.Add<IsVehicleAvaiableSolver>(IsVehicleAvaiable, IsNotVehicleAvaiable, views);
    solver.Add<IsPrisonFightIntroSolver>(IsPrisonFightIntroRunning, IsNotPrisonFightIntroRunning);
}

// The constant exists for its initializer, which registers AddSolvers without any other code
// having to call it.
const bool added = InputConditionsSolver::AddSource(AddSolvers);

}

}
