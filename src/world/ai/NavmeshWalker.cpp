/*
 * Carries out movement commands for the hero and for NPCs. A command stores state, speed and goal;
 * the frame update then steers by the navigation agent while the owner is on the mesh, or straight
 * ahead in free mode when he is off it or flees. Either way the agent only plans, and the
 * resulting vector goes to CharacterControl, which moves the character. A command ends by arrival,
 * by Stop or by the next command.
 */
#include "world/ai/NavmeshWalker.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/navigation/NavAgent.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/ai/NavMeshUtils.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/ragdoll/RigidbodyHelper.h"
#include "world/player/CharacterControl.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/VehiclesManager.h"

ENGINE_DESCRIBE(App::NavmeshWalker) {
    ENGINE_FIELD(hrac);
    ENGINE_FIELD(kooficient);
}
ENGINE_DESCRIBE(App::BlockRotationManager) {}

namespace App {

using engine::Ref;
using engine::Vector3;

void NavmeshWalker::OnInitialize(const Ref<Agent>&) {
    agent = owner->NavMeshAgent();
    // The agent must not move the owner itself, since CharacterControl does that.
    // FrameOptimalUpdate reports the real position back to it.
    agent->SetMoving(false);
    characterControl = owner->GetAgentComponent<CharacterControl>();
    isPlayer = owner.Is<PlayerAgent>();
    // Both managers may stay null: GoRandom then stops, and walkers do not wait for vehicles.
    humanSpawner = gameplayDirector ? gameplayDirector->GetManager<HumanSpawner>() : nullptr;
    m_Vehicles = gameplayDirector ? gameplayDirector->GetManager<VehiclesManager>() : nullptr;
}

float NavmeshWalker::CalculateAgentSpeed(NavmeshWalkerSpeed speed) {
    switch (speed) {
    case NavmeshWalkerSpeed::Walk: return 0.5f;
    case NavmeshWalkerSpeed::Run: return 1 / 1.3f;
    case NavmeshWalkerSpeed::RunFast: return 1;
    default: return 0;
    }
}

bool NavmeshWalker::IsOnNavmesh() const { return agent && agent->IsOnMesh(); }

// --- Commands

void NavmeshWalker::Command(const Commander& who, NavmeshWalkerState state, NavmeshWalkerSpeed speed, Vector3 goal) {
    commander = who;
    m_State = state;
    m_Speed = speed;
    // Forgets whom the previous command followed or fled from. The callers therefore set their own
    // transform after this method, not before.
    m_TargetTransform = m_ChaserTransform = {};
    target = goal;
    SetMode(state == NavmeshWalkerState::Flee ? NavmeshWalkerMode::Free : NavmeshWalkerMode::Navmesh);
    // Must follow SetMode, which marks the destination as unsolved. If the owner is off the mesh
    // now, the frame update tries again.
    if (m_Mode == NavmeshWalkerMode::Navmesh) SolveDestination();
}

void NavmeshWalker::GoToPosition(const Commander& who, NavmeshWalkerSpeed speed, Vector3 position) {
    Command(who, NavmeshWalkerState::FollowTarget, speed, position);
}

void NavmeshWalker::FollowTransform(const Commander& who, const Ref<engine::Sceneling>& followed,
                                    NavmeshWalkerSpeed speed, float) {
    if (!followed) return Stop();
    Command(who, NavmeshWalkerState::FollowTarget, speed, followed->Position());
    m_TargetTransform = followed;
}

void NavmeshWalker::GoRandom(const Commander& who, NavmeshWalkerSpeed speed) {
    const Vector3 goal = humanSpawner ? humanSpawner->GetRandomTargetPoint(owner->Sceneling()) : Vector3();
    // A zero vector means that the spawner had no point to offer.
    if (IsSet(goal))
        Command(who, NavmeshWalkerState::RandomWalk, speed, goal);
    else
        Stop();
}

void NavmeshWalker::Flee(const Commander& who, const Ref<engine::Sceneling>& chaser, float) {
    // Fleeing steers by the chaser alone, so the old goal is merely passed through.
    Command(who, NavmeshWalkerState::Flee, NavmeshWalkerSpeed::RunFast, target);
    m_ChaserTransform = chaser;
}

void NavmeshWalker::ClearCommand() {
    m_State = NavmeshWalkerState::Stay;
    m_Speed = NavmeshWalkerSpeed::Stand;
    commander = {};
    m_TargetTransform = m_ChaserTransform = {};
    agentDestinationSolved = false;
    // The agent is told to stop only while it is on the mesh, as everywhere in this class.
    if (IsOnNavmesh()) agent->SetStopped(true);
}

void NavmeshWalker::Stop() {
    // Repeated calls do nothing, so they do not send further empty moves to CharacterControl.
    if (m_State == NavmeshWalkerState::Stay) return;
    ClearCommand();
    Move({});
}

void NavmeshWalker::ResetStates() {
    // Unlike Stop, this clears the command even when the state is Stay already, and sends no move.
    ClearCommand();
    blockRotationUpdate = false;
}

void NavmeshWalker::SolveDestination() {
    if (!IsOnNavmesh()) return;
    agent->SetDestination(target);
    // Stays false when the owner is off the mesh, which makes the frame update repeat the attempt.
    agentDestinationSolved = true;
}

void NavmeshWalker::SetMode(NavmeshWalkerMode mode) {
    m_Mode = mode;
    // The destination has to be given to the agent again after a change of mode.
    agentDestinationSolved = false;
    if (mode == NavmeshWalkerMode::Free && IsOnNavmesh()) agent->SetStopped(true);
    ApplyRotationControl();
}

void NavmeshWalker::BlockRotationUpdate(bool isBlocked) {
    // The hero's rotation is not controlled from here, and before initialisation there is no agent
    // to apply it to.
    if (isPlayer || !isInitialized) return;
    blockRotationUpdate = isBlocked;
    ApplyRotationControl();
}

void NavmeshWalker::ApplyRotationControl() {
    if (isPlayer) return;
    // At most one of the two turns an NPC: the agent on the mesh, CharacterControl in free mode,
    // and neither while rotation is blocked. Both lines must change together, or the two would
    // compete.
    agent->SetTurning(!blockRotationUpdate && m_Mode == NavmeshWalkerMode::Navmesh);
    characterControl->ApplyRotationForAI = !blockRotationUpdate && m_Mode == NavmeshWalkerMode::Free;
}

// --- Each frame

void NavmeshWalker::OnUpdate(float) {
    if (isPlayer) return FrameOptimalUpdate();
    // Thins out the updates of distant NPCs: at a value of 3, two frames of three end here.
    if (omezeni <= 0 || ++frames % unsigned(omezeni)) return;
    FrameOptimalUpdate();
    if (hrac) distance = Distance(hrac->Position(), owner->Position());
    // Below 40 m he updates every frame. Farther away, a kooficient of 10 gives 30 / 10 = 3, so
    // every third frame. Without hrac the last distance stays in use.
    omezeni = distance < 40 ? 1 : kooficient ? 30 / kooficient : 0;
}

void NavmeshWalker::FrameOptimalUpdate() {
    if (!agent->IsEnabled()) return;
    const Vector3 position = owner->Position();
    // Keeps the agent's simulated position with the body, which CharacterControl moves.
    if (agent->HasPath()) agent->SetNextPosition(position);
    // An idle owner still gets an empty move, so that no earlier one lingers.
    if (m_State == NavmeshWalkerState::Stay) return Move({});

    constexpr float Step = 0.6f; // metres
    // A hero at height 1.5 whose target is at 0.2 stands 1.3 m above it, more than the step, and
    // walks straight towards it instead of following a mesh path.
    const bool standsOnCar = isPlayer && m_TargetTransform && position.y - m_TargetTransform->Position().y > Step;
    const auto mode = IsOnNavmesh() && !standsOnCar ? NavmeshWalkerMode::Navmesh : NavmeshWalkerMode::Free;
    // Flee is left out because it stays in free mode even on the mesh.
    if (m_State != NavmeshWalkerState::Flee && mode != m_Mode) SetMode(mode);
    const float amount = CalculateAgentSpeed(m_Speed);
    // Small shifts of the followed object are ignored, so the path is not solved anew for each of
    // them.
    if (m_TargetTransform && Distance(m_TargetTransform->Position(), target) > 0.2f) {
        target = m_TargetTransform->Position();
        agentDestinationSolved = false;
    }
    if (m_Mode == NavmeshWalkerMode::Free) {
        // With the chaser gone there is no direction to flee in.
        if (m_State == NavmeshWalkerState::Flee && !m_ChaserTransform) return Stop();
        const Vector3 direction =
            m_State == NavmeshWalkerState::Flee ? position - m_ChaserTransform->Position() : target - position;
        // Free mode returns before the arrival test below, so reaching the goal does not end the
        // command here.
        return Move(amount * direction.Unit().Flat());
    }

    if (!agentDestinationSolved) SolveDestination();
    if (agent->HasPath()) {
        // Undoes the stop that an earlier ClearCommand or change to free mode left on the agent.
        agent->SetStopped(false);
        agent->SetSpeed(amount);
    }
    constexpr float NextStep = 1.5f; // metres; who runs has other worries
    const Vector3 wanted = agent->DesiredVelocity();
    // Only walking NPCs give way. The command stays active meanwhile, so he goes on by himself
    // once the vehicle has passed. IsSet makes sure that there is a direction to normalise.
    const bool isWaiting = !isPlayer && m_Speed == NavmeshWalkerSpeed::Walk && m_Vehicles && IsSet(wanted) &&
                           m_Vehicles->IsAboutToPass(position, wanted.Flat().Unit() * NextStep);
    Move(isWaiting ? Vector3() : wanted);
    // Without a path to its goal it would wait forever for its arrival.
    const bool hasArrived = agent->HasPath() ? agent->RemainingDistance() <= agent->StoppingDistance()
                                             : m_State == NavmeshWalkerState::RandomWalk;
    // A path still being computed must not count as missing, or a random walk would end as soon as
    // it began.
    if (hasArrived && !agent->IsPathPending()) Stop();
}

// The walking type is the same for every speed; the pace lies in the length of the vector.
void NavmeshWalker::Move(Vector3 move) { characterControl->Move(move, WalkingType::Run, false, false, {}, -1); }

void NavmeshWalker::OnPhysicsStep(float step) {
    if (!owner) return;
    const Vector3 position = owner->Position();
    // The exchange stores the new position and yields the old one, so this is the distance really
    // covered: 0.1 m in a step of 0.02 s gives 5 m/s.
    lastVelocity = (position - std::exchange(lastPosition, position)) / step;
}

void BlockRotationManager::OnObjectCreated() {
    // Ties the rotation block to the body's kinematic state: it is set when the body turns
    // kinematic and lifted when that ends. The walker is looked up once, on this same object, and
    // the helper must exist under the components root.
    ComponentsRoot()->FindComponent<RigidbodyHelper>()->OnKinematic().Add(
        this,
        [walker = FindComponent<NavmeshWalker>()](bool isKinematic) { walker->BlockRotationUpdate(isKinematic); });
}

}
