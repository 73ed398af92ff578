/*
 * Decides how the boss stands, turns, chases and strikes, one state at a time. Each state stays
 * while it is valid and otherwise names its follower through FirstValid, where death comes before
 * everything and Idle is the last resort. The states read the blackboard and the target manager,
 * and act through the agent and the controller's RotateTo and Attack. The controller must have its
 * boss and target manager before the states are generated, since their constructors fetch them.
 */
#include "world/ai/machines/bosses/BossAIStates.h"
#include "engine/core/Log.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "world/ai/machines/Pursuit.h"
#include "world/ai/machines/bosses/Boss.h"
#include "world/ai/machines/bosses/BossAIController.h"
#include "world/ai/machines/bosses/BossTargetManager.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"

namespace App {

using engine::NavStatus, engine::Ref, engine::Vector3;

BossAIStateMachine::BossAIStateMachine(BossAIController& controller)
    : AIStateMachine(controller), m_Controller(controller) {}

void BossAIStateMachine::GenerateStates(StateList& states) {
    // Roar is the default, which fits the roaring flag that a spawn sets.
    defaultState = states.emplace_back(std::make_unique<BossAIStateRoar>(m_Controller)).get();
    states.push_back(std::make_unique<BossAIStateMagic>(m_Controller));
    states.push_back(std::make_unique<BossAIStateGoToAttackRange>(m_Controller));
    states.push_back(std::make_unique<BossAIStateAttack>(m_Controller));
    states.push_back(std::make_unique<BossAIStateDead>(m_Controller));
    states.push_back(std::make_unique<BossAIStateIdle>(m_Controller));
    states.push_back(std::make_unique<BossAIStateCharge>(m_Controller));
}

// Keeps a reference to the controller's own blackboard, so changes made by animator callbacks are
// seen at once.
BossAIState::BossAIState(BossAIController& controller, float timerInterval)
    : AIState(controller), Boss(controller.Boss()), Blackboard(*controller.Blackboard()) {
    TimerInterval = timerInterval;
}

// The order of the template arguments is the order of preference: with Magic before Attack, a
// valid magic wins even when the target is in range.
template <class... States>
AIState* BossAIState::FirstValid() const {
    if (IsDead()) return GetFollower<BossAIStateDead>();
    for (AIState* state : {static_cast<AIState*>(GetFollower<States>())...})
        if (state->IsValid()) return state;
    return GetFollower<BossAIStateIdle>();
}

engine::NavAgent& BossAIState::NavMeshAgent() const { return *AIEntity.NavMeshAgent(); }
Ref<engine::Sceneling> BossAIState::Target() const { return AIEntity.TargetManager()->GetTarget(); }
// Needs a target; callers test Target() first.
bool BossAIState::IsTargetInRange() const {
    return Distance(Target()->Position(), Position()) <= AIEntity.GetWeaponRange();
}

// --- Standing

AIState* BossStandingState::GetNextState() { return IsValid() ? this : FirstValid<BossAIStateGoToAttackRange>(); }

// Stopping keeps the agent's path but holds the boss in place; OnExit must release it or the chase
// would not move.
void BossStandingState::OnEnter() {
    target = {};
    NavMeshAgent().SetStopped(true);
}

// The target is kept only once the boss faces it, so the timer ticks of Magic and Attack order
// nothing while it is still turning. A threshold of 0.8 allows about 37 degrees to either side,
// Magic's 0.1 about 84.
void BossStandingState::OnUpdate(float) {
    target = Target();
    if (!target || Pursuit::IsFacing(*AIEntity.Owner(), target->Position(), FacingThreshold())) return;
    AIEntity.RotateTo(target->Position());
    target = {};
}

void BossStandingState::OnExit() { NavMeshAgent().SetStopped(false); }

bool BossAIStateRoar::OnIsValid() { return !IsDead() && Blackboard.IsRoaring; }
bool BossAIStateMagic::OnIsValid() { return !IsDead() && Target() && Blackboard.IsMagic(); }
bool BossAIStateCharge::OnIsValid() { return !IsDead() && Blackboard.IsCharging(); }

// Orders an ordinary blow; the controller drops it while the animation can't be interrupted.
void BossAIStateMagic::OnTimerTick() {
    if (target) AIEntity.Attack(target);
}

void BossAIStateCharge::OnEnter() {
    // The base clears the target, so it has to run before the target is fetched.
    BossStandingState::OnEnter();
    target = Target();
    if (target) AIEntity.RotateTo(target->Position());
}

// Tests the boss first, since the later tests go through it. A ragdolled player is not attacked,
// while other targets are not tested for that.
bool BossAIStateAttack::OnIsValid() {
    const char* missing = !Boss                       ? "Boss is null! "
                          : !Boss->Player()           ? "Boss.Player is null!"
                          : !AIEntity.TargetManager() ? "AIEntity.TargetManager is null!"
                                                      : nullptr;
    if (missing) engine::Log::Error(missing);
    if (missing || IsDead() || !Target()) return false;
    return !(Target() == Boss->PlayerObject() && AgentExtensions::IsRagdolled(Boss->Player())) && IsTargetInRange();
}

// Besides striking, prepares a path to the player, even when the target is someone else.
void BossAIStateAttack::OnTimerTick() {
    if (target) AIEntity.Attack(target);
    const Vector3 player = Boss->Player()->Position();
    if (Distance(player, lastTargetPos) < MinDistanceDifferenceToRepath) return;
    NavMeshAgent().ClearPath();
    // Stored before the search, so a failed one is not repeated until the player has moved 0.25
    // from here. Small steps add up: three of 0.1 in one direction are enough.
    lastTargetPos = player;
    if (NavMeshAgent().FindPath(player, path) && path.Status() == NavStatus::Complete) NavMeshAgent().SetPath(path);
}

// --- The chase

BossAIStateGoToAttackRange::BossAIStateGoToAttackRange(BossAIController& controller) : BossAIState(controller, 0.15f) {
    rangePositionFinder.Initialize(Boss, controller.Targets());
}

AIState* BossAIStateGoToAttackRange::GetNextState() {
    return IsValid() ? this : FirstValid<BossAIStateCharge, BossAIStateMagic, BossAIStateAttack, BossAIStateRoar>();
}

// The flag isValid holds the result of the last path search, so a target without a way to it ends
// the chase.
bool BossAIStateGoToAttackRange::OnIsValid() {
    return isValid && !Blackboard.CannotInterruptAnimation() && !IsDead() && Target() && !IsTargetInRange();
}

void BossAIStateGoToAttackRange::OnEnter() {
    isValid = true;
    // Forgets the last search, so that a new chase looks for a path even to a target that has not
    // moved.
    lastTargetPos = {};
    SetMaxSpeed(true);
    // This state finds its paths itself on its timer; the agent's own repathing is off until
    // OnExit.
    NavMeshAgent().SetRepathing(false);
    StartRoarTimer();
}

void BossAIStateGoToAttackRange::OnExit() {
    // Must be set again here: left false, it would keep OnIsValid false and the chase could never
    // be entered again.
    isValid = true;
    SetMaxSpeed(false);
    NavMeshAgent().SetRepathing(true);
}

void BossAIStateGoToAttackRange::SetMaxSpeed(bool running) {
    NavMeshAgent().SetSpeed(running ? Boss->Settings()->RunSpeed() : Boss->Settings()->WalkSpeed());
}

void BossAIStateGoToAttackRange::StartRoarTimer() { roarTimer.Run(engine::Random::Range(5.0f, 20.0f)); }

// Only the sound is played; the roaring flag stays as it is and the chase goes on.
void BossAIStateGoToAttackRange::OnUpdate(float) {
    if (!roarTimer.Done()) return;
    Boss->PlayRoarSound();
    StartRoarTimer();
}

void BossAIStateGoToAttackRange::OnTimerTick() {
    if (!Target() || Distance(Target()->Position(), lastTargetPos) < MinDistanceDifferenceToRepath) return;
    NavMeshAgent().ClearPath();
    lastTargetPos = Target()->Position();
    NavMeshAgent().FindPath(lastTargetPos, path);
    // Only the player is worth a detour. For other targets an incomplete path ends the chase in
    // the next line.
    if (path.Status() != NavStatus::Complete && Target() == Boss->PlayerObject()) FindWayToUnreachablePlayer();
    isValid = path.Status() == NavStatus::Complete && NavMeshAgent().SetPath(path);
}

// Uses the position found earlier while it is still valid, then searches for a new one, and at
// last settles for the walkable point nearest to the player.
void BossAIStateGoToAttackRange::FindWayToUnreachablePlayer() {
    if (!rangePositionFinder.IsValid()) {
        rangePositionFinder.GetClearPosition();
        if (!rangePositionFinder.IsValid()) return FindClosestPoint(lastTargetPos);
    }
    // From where the boss stands now: the finder's own path begins where it stood at the search.
    NavMeshAgent().FindPath(rangePositionFinder.path.Corners().Last(), path);
}

void BossAIStateGoToAttackRange::FindClosestPoint(Vector3 position) {
    constexpr float SearchRadius = 150; // metres
    // If no point is found, the path stays incomplete and the caller ends the chase.
    if (const auto point = engine::Navigation::Nearest(position, SearchRadius, Pursuit::HumanoidFilter()))
        NavMeshAgent().FindPath(point.position, path);
}

// --- Idle and dead

AIState* BossAIStateIdle::GetNextState() {
    // Does not test itself: when none of these is valid, FirstValid returns Idle and the boss
    // stays here.
    return FirstValid<BossAIStateMagic, BossAIStateAttack, BossAIStateGoToAttackRange>();
}

void BossAIStateIdle::OnEnter() { NavMeshAgent().SetStopped(true); }
void BossAIStateIdle::OnExit() { NavMeshAgent().SetStopped(false); }
void BossAIStateDead::OnEnter() { NavMeshAgent().SetStopped(true); }
// Lets the boss walk again once its health is no longer 0.
void BossAIStateDead::OnExit() { NavMeshAgent().SetStopped(false); }

}
