/*
 * Here a creature chases, bites and dies, with the walking that its moving states share.
 * UrgentState ranks death before biting and biting before chasing, and the states ask it when they
 * choose a successor. The weapon range divides the two hunting states: a target beyond it is
 * chased, one at or within it is bitten. All states steer one navigation agent, so whatever a
 * state changes on entry it must put back on exit.
 */
#include "world/ai/machines/creatures/CreatureAIStates.h"
#include "engine/math/Random.h"
#include "engine/navigation/NavAgent.h"
#include "world/ai/ITargetManager.h"
#include "world/ai/machines/Pursuit.h"

namespace App {

using engine::Ref, engine::Vector3;

AIState* CreatureAIState::UrgentState() const {
    if (IsDead()) return GetFollower<CreatureAIStateDead>();
    if (AIState* attack = GetFollower<CreatureAIStateAttack>(); attack->IsValid()) return attack;
    AIState* chase = GetFollower<CreatureAIStateGoToAttackRange>();
    return chase->IsValid() ? chase : nullptr;
}

engine::NavAgent& CreatureAIState::NavMeshAgent() const { return *AIEntity.NavMeshAgent(); }
Ref<engine::Sceneling> CreatureAIState::Target() const { return AIEntity.TargetManager()->GetTarget(); }

void CreatureAIState::SetStopped(bool isStopped) const {
    if (NavMeshAgent().IsOnMesh()) NavMeshAgent().SetStopped(isStopped);
}

// --- Moving

CreatureMoveState::CreatureMoveState(CreatureAIController& entity, const CreatureAIStateMachine& machine)
    : CreatureAIState(entity, machine) {
    TimerInterval = 0.25f;
}

void CreatureMoveState::BeginMove(float speed) {
    isValid = true;
    lastDestination = {};
    // Paths come from WalkTo alone while a state moves the creature; EndMove gives repathing back
    // to the agent.
    NavMeshAgent().SetRepathing(false);
    NavMeshAgent().SetSpeed(speed);
}

void CreatureMoveState::EndMove(float speed) {
    // A failed path leaves this false, and OnIsValid would then refuse the state forever.
    isValid = true;
    NavMeshAgent().SetRepathing(true);
    NavMeshAgent().SetSpeed(speed);
}

// Measures from the last accepted destination, not from the last tick, so slow drift adds up: at
// 0.1 m a tick the third tick, at 0.3 m, passes the limit of 0.25 m.
bool CreatureMoveState::NeedsPath(Vector3 destination) {
    if (Distance(destination, lastDestination) < MinDistanceToRepath) return false;
    lastDestination = destination;
    return true;
}

void CreatureMoveState::WalkTo(Vector3 destination) {
    // The order matters: SetPath is reached only with a complete path and a creature that is not
    // ragdolled, so a partial path is never handed to the agent.
    isValid = NavMeshAgent().FindPath(destination, path) && path.Status() == engine::NavStatus::Complete &&
              !m_Creature.IsRagdolled() && NavMeshAgent().SetPath(path);
}

// --- Chasing

AIState* CreatureAIStateGoToAttackRange::GetNextState() {
    AIState* urgent = UrgentState();
    return urgent ? urgent : m_Machine.FollowState();
}

bool CreatureAIStateGoToAttackRange::OnIsValid() {
    // Target() is tested before its position is read. A bite in progress also ends the chase, so
    // the creature does not run during the animation.
    return isValid && !m_Creature.IsRagdolled() && !IsAttacking() && !IsDead() && Target() &&
           Distance(Target()->Position(), Position()) > AIEntity.GetWeaponRange();
}

void CreatureAIStateGoToAttackRange::OnEnter() {
    BeginMove(m_Creature.RunSpeed());
    m_Avoidance = NavMeshAgent().AvoidanceQuality();
    NavMeshAgent().SetAvoidanceQuality(engine::Avoidance::None); // or avoidance keeps it away from its victim
    m_TargetPosition = Target() ? Target()->Position() : Vector3();
    barkTimer.Run(engine::Random::Range(1.0f, 10.0f));
}

void CreatureAIStateGoToAttackRange::OnExit() {
    NavMeshAgent().SetAvoidanceQuality(m_Avoidance);
    EndMove(m_Creature.WalkSpeed());
}

void CreatureAIStateGoToAttackRange::OnUpdate(float) {
    if (!barkTimer.Done()) return;
    m_Creature.PlayChaseBark();
    barkTimer.Stop();
}

void CreatureAIStateGoToAttackRange::OnTimerTick() {
    if (!Target()) return;
    // The exchange yields the old position while it stores the new one. A victim at 6 m/s moves
    // 1.5 m in a tick of 0.25 s and is led by 1.5 m; a jump of 5 m is not led.
    const Vector3 position = Target()->Position(), moved = position - std::exchange(m_TargetPosition, position);
    // Leads a moving victim by one tick, or it would never come within reach.
    const Vector3 ahead = moved.Length() < MaxLead ? position + moved : position;
    if (!NeedsPath(ahead)) return;
    NavMeshAgent().ClearPath();
    WalkTo(ahead);
    // Overwrites isValid, so the chase fails only when both calls do.
    if (!isValid) WalkTo(position); // a wall is there
}

// --- Biting

CreatureAIStateAttack::CreatureAIStateAttack(CreatureAIController& entity, const CreatureAIStateMachine& machine)
    : CreatureAIState(entity, machine) {
    TimerInterval = 1;
}

AIState* CreatureAIStateAttack::GetNextState() {
    AIState* urgent = UrgentState();
    return urgent ? urgent : m_Machine.FollowState();
}

bool CreatureAIStateAttack::OnIsValid() {
    return !IsDead() && !m_Creature.IsRagdolled() && Target() &&
           Distance(Target()->Position(), Position()) <= AIEntity.GetWeaponRange();
}

void CreatureAIStateAttack::OnEnter() {
    // Empty until OnUpdate finds the victim in front, so an earlier tick orders no bite.
    target = {};
    NavMeshAgent().SetStopped(true);
}

void CreatureAIStateAttack::OnUpdate(float) {
    constexpr float FacingThreshold = 0.8f;
    target = Target();
    // Turning and biting exclude each other: while the creature still turns, target ends up empty
    // and OnTimerTick does nothing.
    if (!target || Pursuit::IsFacing(*AIEntity.Owner(), target->Position(), FacingThreshold)) return;
    AIEntity.RotateTo(target->Position());
    target = {};
}

void CreatureAIStateAttack::OnTimerTick() {
    if (target) AIEntity.Attack(target);
}

void CreatureAIStateAttack::OnExit() { NavMeshAgent().SetStopped(false); }

// --- Dead

void CreatureAIStateDead::OnEnter() {
    SetStopped(true);
    m_Creature.AnnounceDeath();
}

void CreatureAIStateDead::OnExit() { NavMeshAgent().SetStopped(false); }

}
