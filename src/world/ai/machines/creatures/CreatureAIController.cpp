/*
 * Drives a creature that is spawned and despawned repeatedly: OnInitialize finds the components,
 * Spawn_Internal sets the state machine running, and OnDespawn halts it. Each OnUpdate lets the
 * state act, then validates the target, and last copies the result to the animator. Attack only
 * leaves a request in isAttack, which that last step delivers. Paralysis suspends this whole
 * chain.
 */
#include "world/ai/machines/creatures/CreatureAIController.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/ai/machines/Pursuit.h"
#include "world/ai/machines/creatures/BiteBehaviours.h"
#include "world/ai/machines/creatures/CreatureAIStates.h"
#include "world/ai/machines/creatures/CreatureSounds.h"
#include "world/ai/machines/creatures/CreatureTargetManager.h"
#include "world/characters/damage/Health.h"
#include "world/population/SmartPooler.h"

ENGINE_DESCRIBE(App::CreatureSounds) {
    ENGINE_FIELD(Attacks);
    ENGINE_FIELD(Barks);
    ENGINE_FIELD(Deaths);
}
ENGINE_DESCRIBE(App::CreatureAIController) {}

namespace App {

using engine::Ref, engine::Vector3;

CreatureAIController::CreatureAIController() = default;
CreatureAIController::~CreatureAIController() = default;

ITargetManager* CreatureAIController::TargetManager() { return targetManager.get(); }
float CreatureAIController::Health() const { return m_Health->GetCurrentHealth(); }
void CreatureAIController::RotateTo(Vector3 position) { Pursuit::RotateTo(*Sceneling(), position); }
// Null as long as there is no state machine.
AIState* CreatureAIController::CurrentState() const { return stateMachine ? stateMachine->Current : nullptr; }

void CreatureAIController::Attack(const Ref<engine::Sceneling>&) {
    if (Blackboard()->IsAttacking) return;
    isAttack = true;
    PlayAttackCry();
}

void CreatureAIController::Paralyze(float seconds) {
    if (!stateMachine || !stateMachine->IsRunning || m_Health->Dead()) return;
    // The stopped flag is saved only at the start of a paralysis. A second hit would otherwise
    // save the true set here, and the creature would never walk again. The timer is restarted
    // either way, so the latest duration counts.
    if (!paralyzeTimer.Running()) {
        m_WasStopped = navMeshAgent->IsStopped();
        navMeshAgent->SetStopped(true);
        animator->SetSpeed(0);
    }
    paralyzeTimer.Run(seconds);
}

void CreatureAIController::EndParalysis() {
    // Spawning, despawning and death call this whether or not the creature is paralyzed. Without
    // the check, a stale m_WasStopped would be written to the agent.
    if (!paralyzeTimer.Running()) return;
    paralyzeTimer.Stop();
    navMeshAgent->SetStopped(m_WasStopped);
    animator->SetSpeed(1);
}

void CreatureAIController::OnInitialize() {
    m_Health = FindComponent<App::Health>();
    navMeshAgent = FindComponent<engine::NavAgent>();
    animator = FindInChildren<engine::Animator>(true);
    smartPooler = ServiceLocator::Get<SmartPooler>();
    stateMachine->Initialize();
    navMeshAgent->SetSpeed(WalkSpeed());
}

void CreatureAIController::Spawn_Internal(Vector3 position) {
    // Clears what a former life may have left, before the agent is placed and the states run
    // again.
    EndParalysis();
    navMeshAgent->SetEnabled(true);
    navMeshAgent->Warp(position);
    stateMachine->IsRunning = true;
    Blackboard()->ResetToDefault();
    SetAnimationCallbacks();
}

void CreatureAIController::SetAnimationCallbacks() {
    const auto behaviour = FindAttackBehaviour();
    // A creature without an attack behaviour spawns normally, just without bite callbacks.
    if (!behaviour) return;
    behaviour->Enter = {this, &CreatureAIController::OnAttackEnter};
    behaviour->Exit = {this, &CreatureAIController::OnAttackExit};
    behaviour->Attack = {this, &CreatureAIController::OnAttackMoment};
}

void CreatureAIController::OnDespawn() {
    EndParalysis();
    targetManager->Clean();
    stateMachine->IsRunning = false;
}

void CreatureAIController::OnUpdate() {
    if (!stateMachine || !stateMachine->IsRunning) return;
    // Death ends the paralysis early. Otherwise the return below would keep the states from
    // updating and IsDead from reaching the animator until the time ran out.
    if (paralyzeTimer.Done() || m_Health->Dead()) EndParalysis();
    if (paralyzeTimer.Running()) return;
    stateMachine->Update();
    if (!Sceneling()) return; // a death listener destroyed it
    targetManager->ValidateTarget();
    UpdateAnimState();
    // Cleared after the animator has read it, so one request holds "Attack" for one update. A
    // request made during paralysis is kept, because the early return skips this line.
    isAttack = false;
}

void CreatureAIController::UpdateAnimState() {
    static const engine::Name speedParamID("Speed"), deadParamID("IsDead"), attackParamID("Attack");
    // A share of the running speed: moving at 2 with a RunSpeed of 4 gives 0.5. A RunSpeed of 0
    // gives 0 and avoids the division.
    animator->SetFloat(speedParamID, RunSpeed() > 0 ? navMeshAgent->Velocity().Length() / RunSpeed() : 0);
    animator->SetBool(attackParamID, isAttack);
    animator->SetBool(deadParamID, m_Health->Dead());
}

void CreatureAIController::ShowImpact(const engine::Held<engine::Blueprint>& effect, Vector3 targetPosition) const {
    // Without an effect or a pool nothing is shown. The effect appears one unit above the target,
    // turned as its blueprint's root is.
    if (effect && smartPooler) smartPooler->Pop(effect, targetPosition + Vector3::Up, effect->Root()->LocalRotation());
}

}
