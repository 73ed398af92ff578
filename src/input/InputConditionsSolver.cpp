/*
 * Decides whether the conditions attached to an input hold at this moment. Once the GUI exists,
 * OnGuiCreated fills a table with a solver for each supported condition, mostly in pairs of a
 * plain and an inverted one of the same type. Match looks up the solver of each condition and
 * wants all of them to agree. Most solvers only answer a question with yes, no or nothing, the
 * last when there is nothing to ask about, and leave the inversion to their base. Sources are kept
 * as references and questioned anew each time, so the answers follow the game.
 */
#include "input/InputConditionsSolver.h"
#include "abilities/AbilityCatchBase.h"
#include "abilities/AbilityManager.h"
#include "activities/farming/FieldsManager.h"
#include "activities/money/lockpicking/LockpickingSceneManager.h"
#include "activities/side/dogs/Dog.h"
#include "activities/side/dogs/DogManager.h"
#include "app/gameplay/GameplayDirector.h"
#include "app/messaging/ServiceLocator.h"
#include "combat/catching/ThrowFightController.h"
#include "combat/guns/AimingController.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "gui/MvcApp.h"
#include "gui/SharedGui.h"
#include "gui/ViewsManager.h"
#include "gui/hud/GameView.h"
#include "gui/hud/InteractiveMenuControl.h"
#include "input/InputLockerManager.h"
#include "input/InputModeProvider.h"
#include "input/hints/InputHelperManager.h"
#include "player/CharacterModesHandler.h"
#include "player/ClimbController.h"
#include "player/PlayerAnimatorHandler.h"
#include "player/PlayerController.h"
#include "player/SwimController.h"
#include "quests/TutorialManager.h"
#include "settings/catalogues/SceneSettings.h"
#include "weapons/StickyRocketSolvers.h"

ENGINE_DESCRIBE(App::InputConditionsSolver) {}

namespace App {

using engine::Payload;
using engine::Ref;
using Answer = std::optional<bool>;

// Asks the director for the player each time, so a replaced player is noticed. Without a director
// or a player the answer stays empty, and AskAbout can count on a player.
Answer PlayerQuestionSolver::Ask(const InputConditionData&) const {
    const Ref<PlayerAgent> player = m_director ? m_director->Player() : Ref<PlayerAgent>();
    return player ? AskAbout(*player) : Answer();
}

namespace {

struct CursorLockedSolver final : QuestionSolver {
    using QuestionSolver::QuestionSolver;
    Answer Ask(const InputConditionData&) const override { return engine::Input::IsCursorLocked(); }
};

struct AxisValueCompareSolver final : QuestionSolver {
    using QuestionSolver::QuestionSolver;
    // The data must hold a float, or std::get throws; Match sees to that by passing CurAxisValue
    // for the two axis conditions.
    Answer Ask(const InputConditionData& data) const override {
        const float value = std::get<float>(data);
        // 0.3 gives yes and -0.3 gives no, which the inverted solver turns into "lower than zero".
        // A plain no for 0 would make a resting axis count as lower, hence the empty answer.
        return value == 0 ? Answer() : value > 0;
    }
};

// Null while there is no director or no scene; callers have to test for it.
const SceneSettingItem* SettingsOf(const Ref<GameplayDirector>& director) {
    return director && director->Scene() ? director->Scene()->Settings() : nullptr;
}

// Built on BaseConditionSolver and not on QuestionSolver, because its two results are not always
// opposites.
struct IsGameSceneSolver final : BaseConditionSolver {
    IsGameSceneSolver(const Ref<GameplayDirector>& director, const Ref<LockpickingSceneManager>& lockpicking,
                      bool isInverted)
        : BaseConditionSolver(isInverted), director(director), lockpicking(lockpicking) {}
    /// While a lock is picked in the city it is neither.
    bool Solve(const InputConditionData&) override {
        const SceneSettingItem* settings = SettingsOf(director);
        const bool isGame = settings && settings->SceneType() == SceneType::Game;
        // In the city with a lock being picked, isGame is true, so the inverted solver says false,
        // and the plain one says false as well. Without scene settings isGame is false and only
        // the inverted one holds.
        return Inverted() ? !isGame : isGame && !(lockpicking && lockpicking->IsActive());
    }
    Ref<GameplayDirector> director;
    Ref<LockpickingSceneManager> lockpicking;
};

struct BySceneTypeSolver final : QuestionSolver {
    BySceneTypeSolver(const Ref<GameplayDirector>& director, bool isInverted)
        : QuestionSolver(isInverted), director(director) {}
    Answer Ask(const InputConditionData& data) const override {
        const SceneSettingItem* settings = SettingsOf(director);
        // Missing settings give a definite no here, not an empty answer. The data must hold a
        // pointer to a list of scene types.
        return settings && std::get<const engine::List<SceneType>*>(data)->Contains(settings->SceneType());
    }
    Ref<GameplayDirector> director;
};

/// A question about the screen in front.
struct ViewSolver : QuestionSolver {
    ViewSolver(const Ref<ViewsManager>& views, bool isInverted) : QuestionSolver(isInverted), views(views) {}
    // Read for each question, since the screen in front changes while the solver lives on.
    Ref<IView> Active() const { return views ? views->GetActiveView() : Ref<IView>(); }
    Ref<ViewsManager> views;
};

struct IsGameplayViewSolver final : ViewSolver {
    using ViewSolver::ViewSolver;
    // No active view means no answer, unlike in the panel solvers below, where it means no.
    Answer Ask(const InputConditionData&) const override { return Active() ? Active()->IsGameplayView() : Answer(); }
};

struct ByPanelTypeSolver final : ViewSolver {
    using ViewSolver::ViewSolver;
    Answer Ask(const InputConditionData& data) const override {
        return Active() && std::get<const engine::List<PanelType>*>(data)->Contains(Active()->GetViewType());
    }
};

struct IsUsingDroneSolver final : ViewSolver {
    using ViewSolver::ViewSolver;
    Answer Ask(const InputConditionData&) const override {
        // Without a view the type is Unknown, which is none of the three drone panels, so the
        // answer is a definite no.
        const PanelType type = Active() ? Active()->GetViewType() : PanelType::Unknown;
        return type == PanelType::Drone || type == PanelType::DroneCameraMode || type == PanelType::DroneStation;
    }
};

struct IsVehicleAvaiableSolver final : ViewSolver {
    using ViewSolver::ViewSolver;
    Answer Ask(const InputConditionData&) const override {
        // The view is looked up at the first question and not in the constructor. While it is not
        // found the answer is no and the search is repeated; afterwards the reference is kept.
        if (!gameView && views) gameView = views->GetView(PanelType::Game).As<GameView>();
        return gameView && gameView->VehicleAvaiable();
    }
    // Mutable because Ask is const and still has to remember the view.
    mutable Ref<GameView> gameView;
};

struct IsInFarmingZoneSolver final : QuestionSolver {
    IsInFarmingZoneSolver(const Ref<FieldsManager>& fields, bool isInverted)
        : QuestionSolver(isInverted), fields(fields) {}
    // The manager may be missing, which counts as not being in the fields.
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
    // Without a menu there is nothing to ask, so the answer is empty and not no.
    Answer Ask(const InputConditionData&) const override { return menu ? menu->IsAnyButtonActive() : Answer(); }
    Ref<InteractiveMenuControl> menu;
};

// Has no source to question, so it follows two messages and remembers the last one. The plain and
// the inverted solver are separate objects, each with its own subscriptions and its own flag.
struct IsPrisonFightIntroSolver final : QuestionSolver {
    explicit IsPrisonFightIntroSolver(bool isInverted) : QuestionSolver(isInverted) {
        ServiceLocator::SubscribeMessage(MessageID::PrisonFightClub::IntroStarted, this,
                                         &IsPrisonFightIntroSolver::OnIntroStarted);
        ServiceLocator::SubscribeMessage(MessageID::PrisonFightClub::EntranceDone, this,
                                         &IsPrisonFightIntroSolver::OnEntranceDone);
    }
    // Takes back the subscriptions of the constructor, which are bound to this object;
    // OnObjectDestroyed calls it for the solvers in the table.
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

// Declares a solver with the inherited constructors and then begins the definition of its
// AskAbout, so the braces that follow a use of the macro are the body of that method.
#define APP_PLAYER_SOLVER(Name)                                    \
    struct Name final : PlayerQuestionSolver {                     \
        using PlayerQuestionSolver::PlayerQuestionSolver;          \
        Answer AskAbout(const PlayerAgent& player) const override; \
    };                                                             \
    Answer Name::AskAbout(const PlayerAgent& player) const

// Sitting in a vehicle is enough; the player need not be the one who drives.
APP_PLAYER_SOLVER(InVehicleSolver) {
    return (player.CharacterModesHandler() && player.CharacterModesHandler()->IsRunningAnyVehicleDrivers()) ||
           player.IsSittingInAnyVehicle();
}

/// Not grounded is whoever moves in another way, whatever his feet touch.
APP_PLAYER_SOLVER(IsPlayerGroundedSolver) {
    // The plain solver trusts the ground check alone, while the inverted one goes by the movement
    // below. A player who glides with his feet on the ground can thus be both grounded and not
    // grounded.
    if (!Inverted()) return player.IsGrounded();
    // The answer still means "grounded" in this branch: false is what the base turns into "not
    // grounded".
    if (player.SwimController() && player.SwimController()->running) return false;
    const Ref<PlayerAnimatorHandler>& animator = player.PlayerAnimatorHandler();
    // Without an animator no other movement is known, so the player counts as grounded. Leaving a
    // climb counts as airborne only together with a jump.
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
// Asks the AimingController, whereas IsPlayerAimingSolver asks the PlayerController, so the two
// can differ.
APP_PLAYER_SOLVER(IsPlayerAimingSniperSolver) {
    return player.AimingController() && player.AimingController()->IsAiming();
}
APP_PLAYER_SOLVER(CanPlayerAimSniperSolver) { return player.AimingController() && player.AimingController()->CanAim(); }

// With touch controls both conditions hold: the plain solver answers yes, and the inverted one
// answers no, which its base turns into yes. Without a DogManager there is no answer.
APP_PLAYER_SOLVER(CanDogAttackSolver) {
    const Ref<DogManager>& dogs = player.DogManager();
    if (!dogs) return {};
    // Fingers have one button for it, which is always there.
    if (InputModeProvider::IsMobilePlatform() && !InputHelperManager::IsGamepad()) return !Inverted();
    // Elsewhere the dogs must be active, the player aiming and at least one dog alive; empty
    // places in the list are skipped.
    return dogs->isActive && player.PlayerController() && player.PlayerController()->IsAimingShooting() &&
           std::ranges::any_of(dogs->dogs, [](const auto& dog) { return dog && dog->IsAlive(); });
}

APP_PLAYER_SOLVER(ThrowingAbilityActiveSolver) {
    return player.AbilityManager() &&
           std::ranges::any_of(player.AbilityManager()->ActiveAbilities(), [](const Ref<Ability>& ability) {
               // The cast gives null for abilities of other types, which are thereby passed over.
               // One catching ability with an object in hand is enough.
               const Ref<AbilityCatchBase> power = ability.As<AbilityCatchBase>();
               return power && power->ThrowFightController() && power->ThrowFightController()->ObjectInHands();
           });
}

}

// The solvers need parts of the GUI, so the table stays empty until the message arrives. Until
// then Match fails for a list with at least one condition.
void InputConditionsSolver::OnObjectCreated() {
    ServiceLocator::SubscribeMessage(MessageID::GUI::GUICreated, this, &InputConditionsSolver::OnGuiCreated);
}

void InputConditionsSolver::OnObjectDestroyed() {
    // Lets the solvers give up their subscriptions while they still exist.
    for (auto [condition, solver] : m_runtimeSolvers) solver->Deinitialize();
    ServiceLocator::UnsubscribeMessage(MessageID::GUI::GUICreated, this, &InputConditionsSolver::OnGuiCreated);
}

template <class Solver, class... Sources>
void InputConditionsSolver::Add(InputCondition plain, InputCondition inverted, const Sources&... sources) {
    // The inversion flag goes last, after the sources, so a solver made through Add must take its
    // constructor arguments in this order.
    m_runtimeSolvers.Add(plain, std::make_shared<Solver>(sources..., false));
    // Conditions without an opposite pass the same value twice; the test keeps them from being
    // added a second time as inverted.
    if (inverted != plain) m_runtimeSolvers.Add(inverted, std::make_shared<Solver>(sources..., true));
}

// The sender has to be the MvcApp, as the views and the shared GUI are taken from it.
void InputConditionsSolver::OnGuiCreated(const Payload& sender, const Payload&) {
    const Ref<MvcApp> app = sender.As<MvcApp>();
    const Ref<ViewsManager> views = app->ViewsManager();
    // Without a shared GUI the menu reference is empty, and InteractionAvaiableSolver then gives
    // no answer.
    const auto sharedGui = app->FindComponent<SharedGui>();
    const auto menu = sharedGui ? sharedGui->interactiveMenuControl.GetSnippet<InteractiveMenuControl>()
                                : Ref<InteractiveMenuControl>();
    const auto director = ServiceLocator::Get<GameplayDirector>();

    using enum InputCondition;
    m_runtimeSolvers.Clear();
    Add<CursorLockedSolver>(CursorLocked, CursorNotLocked);
    Add<IsGameSceneSolver>(IsGameScene, NotGameScene, director, ServiceLocator::Get<LockpickingSceneManager>());
    Add<AxisValueCompareSolver>(AxisHigherThanZero, AxisLowerThanZero);
    Add<IsGameplayViewSolver>(IsGameplayView, NotGameplayView, views);
    Add<InVehicleSolver>(InVehicle, NotInVehicle, director);
    // The same value twice: the panel list comes with the condition, and there is no inverted
    // form. BySceneType below works the same way.
    Add<ByPanelTypeSolver>(ByPanelType, ByPanelType, views);
    // The fields and tutorial managers are requested with false and may be missing; their solvers
    // test for that.
    Add<IsInFarmingZoneSolver>(IsInFarmingZone, NotInFarmingZone, ServiceLocator::Get<FieldsManager>(false));
    Add<IsTutorialDialogVisibleSolver>(IsTutorialDialog, NotTutorialDialog,
                                       ServiceLocator::Get<TutorialManager>(false));
    Add<IsPlayerGroundedSolver>(IsGrounded, NotGrounded, director);
    Add<CanPlantStickyRocketsSolver>(CanPlantSticky, CannotPlantSticky, director);
    Add<CanLaunchStickyRocketsSolver>(CanLaunchSticky, CannotLaunchSticky, director);
    Add<IsPlayerAimingSolver>(IsAiming, IsNotAiming, director);
    Add<CanDogAttackSolver>(DogCanAttack, DogCannotAttack, director);
    Add<InteractionAvaiableSolver>(InteractionAvaiable, InteractionNotAvaiable, menu);
    Add<ThrowingAbilityActiveSolver>(CatchThrowAbilityActive, CatchThrowAbilityNotActive, director);
    Add<BySceneTypeSolver>(BySceneType, BySceneType, director);
    Add<IsClimbingSolver>(IsClimbing, IsNotClimbing, director);
    Add<IsPlayerAimingSniperSolver>(IsAimingSniper, IsNotAimingSniper, director);
    Add<CanPlayerAimSniperSolver>(CanAimSniper, CannotAimSniper, director);
    Add<IsUsingDroneSolver>(IsUsingDrone, IsNotUsingDrone, views);
    Add<IsVehicleAvaiableSolver>(IsVehicleAvaiable, IsNotVehicleAvaiable, views);
    // Takes no sources, as it subscribes to its messages while it is constructed.
    Add<IsPrisonFightIntroSolver>(IsPrisonFightIntroRunning, IsNotPrisonFightIntroRunning);
}

// An empty list holds unless input is blocked, since all_of is true when there is nothing to test.
bool InputConditionsSolver::Match(const InputConditions& conditions) const {
    if (InputLockerManager::BLOCK_ALL_INPUTS) return false;
    return std::ranges::all_of(conditions, [&](const Ref<SavedInputCondition>& condition) {
        const InputCondition type = condition->ConditionType;
        // Null for a condition that has no solver, which makes the whole list fail.
        const std::shared_ptr<IInputConditionSolver>* solver = m_runtimeSolvers.Find(type);
        // These two conditions carry no data of their own, so CurAxisValue must hold the value of
        // the axis in question before Match is called.
        const bool isAxis = type == InputCondition::AxisHigherThanZero || type == InputCondition::AxisLowerThanZero;
        return solver && (*solver)->Solve(isAxis ? InputConditionData(CurAxisValue)
                                                 : condition->GetData()); // a number without a meaning never holds
    });
}

// Leaves out the conditions in NOT_RUNTIME_CONDITIONS, so they cannot make Match fail, and keeps
// the order of the rest. If nothing is left, the result matches whenever input is not blocked. The
// entries are made from plain pointers, so the saved conditions must outlive the result.
InputConditions InputConditionsSolver::TryCreateRuntimeConditions(const SavedInputConditions& conditions) {
    InputConditions found;
    for (const auto& condition : conditions)
        if (std::ranges::find(NOT_RUNTIME_CONDITIONS, condition->ConditionType) == std::end(NOT_RUNTIME_CONDITIONS))
            found.Add(condition.get());
    return found;
}

}
