/*
 * Moves an NPC on foot: wandering, fleeing from the player, running about while burning, and
 * patrolling between points. The modules share the character's one walker, where a new command
 * replaces the last, so they check its present target or command, or wait for a timer, before they
 * command again. Disabling a module stops the walker, except for the free walk. Fleeing also
 * changes the road cost of the nav agent and puts it back when it is disabled.
 */
#include "world/ai/modules/WalkModules.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "foundation/app/NavMeshAreas.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/NavMeshComponents.h"
#include "world/ai/NavmeshWalker.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"

ENGINE_DESCRIBE(App::AIModule) {}
ENGINE_DESCRIBE(App::FreeWalkAIModule) {}
ENGINE_DESCRIBE(App::DummyFreeWalkAIModule) {}
ENGINE_DESCRIBE(App::FleeAIModule) { ENGINE_FIELD(clip); }
ENGINE_DESCRIBE(App::BurningAIModule) {}
ENGINE_DESCRIBE(App::PatrolAIModule) {
    ENGINE_FIELD(m_PatrolPoints);
    ENGINE_FIELD(m_Destination);
    ENGINE_FIELD(m_IsRandom);
}
ENGINE_DESCRIBE(App::GuardAIModule) {}

namespace App {

using engine::Ref;

NavmeshWalker& AIModule::Walker() const { return *humanOwner->NavMeshWalker(); }

void AIModule::Follow(const Ref<engine::Sceneling>& target, bool isRunning) {
    // Only the target is compared, not the speed: asking to run to a target that he already walks
    // to changes nothing.
    if (Walker().TargetTransform() != target)
        Walker().FollowTransform(this, target, isRunning ? NavmeshWalkerSpeed::Run : NavmeshWalkerSpeed::Walk);
}

float AIModule::DistanceTo(const Ref<engine::Sceneling>& target) const {
    return Distance(ComponentsRoot()->Position(), target->Position());
}

void AIModule::OnDisable() { Walker().Stop(); }

void FreeWalkAIModule::OnUpdate(float) {
    const auto npc = owner.As<EnemyAgent>();
    // The stop is repeated on every update while the entry is set; the walk resumes by itself once
    // it is cleared.
    if (npc && npc->Blackboard()->GetValue<bool>(EnemyBlackboardKey::ForceIdle)) return Walker().Stop();
    if (!Walker().CompareCommand(this, NavmeshWalkerState::RandomWalk))
        Walker().GoRandom(this, NavmeshWalkerSpeed::Walk);
}

void FreeWalkAIModule::OnDespawned() { Walker().Stop(); }

void FleeAIModule::OnInitialize(const Ref<Agent>&) {
    // With an empty list the number stays 0 but is not used, because OnPhysicsStep checks the list
    // before indexing.
    clipNum = clip.IsEmpty() ? 0 : engine::Random::Range(0, clip.Count());
}

void FleeAIModule::OnEnable() {
    stuckTimer.Stop();
    // Without a player there is no chaser, and OnUpdate sends him to random points instead.
    if (Player()) Walker().Flee(this, Player()->Sceneling());
}

void FleeAIModule::OnDisable() {
    AIModule::OnDisable();
    // Undoes the zero cost that OnPhysicsStep sets when he gets stuck.
    owner->NavMeshAgent()->SetAreaCost(NavMeshAreas::Road(), UsualRoadCost);
    scream = false;
}

void FleeAIModule::OnUpdate(float) {
    const auto agent = owner->NavMeshAgent();
    // A pending path has no desired velocity yet; without that check he would get a new point on
    // every update while the path is being computed.
    if (!Walker().ChaserTransform() && !agent->IsPathPending() && agent->DesiredVelocity().Length() < 0.1f)
        Walker().GoRandom(this, NavmeshWalkerSpeed::RunFast);
}

void FleeAIModule::OnPhysicsStep(float) {
    if (!isInitialized || !Walker().ChaserTransform()) return;
    // A single step at 4 m/s or more starts the second over, so only an uninterrupted hold-up
    // counts.
    if (Walker().GetLastVelocity().Length() >= StuckSpeed) {
        stuckTimer.Stop();
    } else if (!stuckTimer.Running()) {
        stuckTimer.Run(1);
        const auto audio = FindComponent<engine::AudioSource>();
        if (!scream && audio && !audio->IsPlaying() && !clip.IsEmpty()) {
            scream = true;
            audio->PlayOneShot(clip[clipNum]);
        }
    }
    if (!stuckTimer.Done()) return;
    stuckTimer.Stop();
    // Free roads open more ways out for the random run; the cost stays at zero until the module is
    // disabled.
    owner->NavMeshAgent()->SetAreaCost(NavMeshAreas::Road(), 0);
    scream = false;
    Walker().GoRandom(this, NavmeshWalkerSpeed::RunFast);
}

void BurningAIModule::RunSomewhere() {
    Walker().GoRandom(this, NavmeshWalkerSpeed::RunFast);
    findPositionTimer.Run(float(engine::Random::Range(3, 6)));
}

void BurningAIModule::OnUpdate(float) {
    // While the nav agent is off, the finished timer stays finished, so he sets off as soon as it
    // is on again.
    if (owner->NavMeshAgent()->IsEnabled() && findPositionTimer.Done()) RunSomewhere();
}

void PatrolAIModule::OnUpdate(float deltaTime) {
    if (!m_Destination) return;
    if (!m_IsOnPosition) {
        m_IsOnPosition = DistanceTo(m_Destination->Sceneling()) <= 0.5f;
        return Follow(m_Destination->Sceneling(), false);
    }
    Walker().Stop();
    ComponentsRoot()->SetForward(m_Destination->Sceneling()->Forward().Flat());
    // The wait runs only at the point. With 2 seconds and steps of 0.5 it goes 1.5, 1, 0.5, 0, and
    // the fourth update moves on. The authored first point has no wait unless Patrol has set one.
    if ((m_WaitTimer = std::max(m_WaitTimer - deltaTime, 0.0f)) > 0) return;
    Patrol();
    m_IsOnPosition = false;
}

void PatrolAIModule::Patrol() {
    if (m_PatrolPoints.IsEmpty()) return;
    m_Destination = GetNextPatrolPoint();
    m_WaitTimer = m_Destination->WaitForSeconds().GetRandomValue();
    owner->NavMeshAgent()->SetEnabled(true);
    Walker().FollowTransform(this, m_Destination->Sceneling(), NavmeshWalkerSpeed::Walk);
}

Ref<PatrolPoint> PatrolAIModule::GetNextPatrolPoint() {
    if (m_IsRandom) return GetRandomElement(m_PatrolPoints, false);
    // Wraps around: with three points, index 2 leads to (2 + 1) % 3 = 0.
    return m_PatrolPoints[(m_PatrolPoints.IndexOf(m_Destination) + 1) % m_PatrolPoints.Count()];
}

void PatrolAIModule::OnDisable() {
    AIModule::OnDisable();
    m_IsOnPosition = false;
    // The destination is kept: enabled again without new points, he returns to it and stays.
    m_PatrolPoints.Clear();
}

}
