/*
 * Takes a miner to a free spot beside his target and reports through its state when he has
 * arrived. TrySolveAgentDestination picks the spot and marks it with a pooled reservation, Steer
 * renews the course at intervals, and OnUpdate tests for arrival and calls Stop, which MinerAgent
 * answers with the next activity. Off the navigation mesh he heads straight for the target
 * instead. Two triggers complete it: one removes fired miners, the other returns the player to a
 * set point.
 */
#include "activities/mining/miners/MinerWalker.h"
#include "activities/mining/BoringGameManager.h"
#include "activities/mining/BoringMiniMap.h"
#include "activities/mining/BoringUtils.h"
#include "activities/mining/miners/MinerAgent.h"
#include "activities/mining/miners/MinerControl.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Tags.h"
#include "foundation/app/messaging/ServiceLocator.h"

ENGINE_DESCRIBE(App::MinerReservation) {}
ENGINE_DESCRIBE(App::MinerWalker) {}
ENGINE_DESCRIBE(App::MinerDespawner) {}
ENGINE_DESCRIBE(App::RespawnTrigger) { ENGINE_FIELD(respawnPoint); }

namespace App {

using engine::Ref;
using engine::Vector3;

// The collider is created on first use. Its layer is the one TestDestination searches; at unscaled
// size, a point within 0.5 + 0.35 = 0.85 metres of an active reservation is refused.
void MinerReservation::ToggleActive(bool isActive) {
    Sceneling()->SetLayer(Layer);
    const auto destinationBlocker = Sceneling()->FindOrAdd<engine::SphereCollider>();
    destinationBlocker->SetRadius(0.35f);
    destinationBlocker->SetTrigger(true);
    destinationBlocker->SetEnabled(isActive);
}

void MinerWalker::OnInitialize(const Ref<Agent>&) {
    agent = owner->NavMeshAgent();
    minerControl = owner->GetAgentComponent<MinerControl>();
    // The agent only plans; OnUpdate tells it where the body is.
    agent->SetMoving(false);
}

// An empty argument just gives the old one back. Do not pass the reservation already held, as it
// would be released while still in use.
void MinerWalker::SetReservation(const Ref<MinerReservation>& reservation) {
    if (const auto previous = std::exchange(destinationReservation, reservation))
        ServiceLocator::Get<BoringGameManager>()->ReleaseMinerReservation(previous);
}

// SetMode clears the solved flag, so it must run before the search. If no spot is free, Steer
// tries again.
void MinerWalker::GoToPosition(Vector3 destination) {
    targetPosition = destination;
    m_State = MinerWalkerState::Walk;
    SetMode(MinerWalkerMode::Navmesh);
    TrySolveAgentDestination(true);
}

void MinerWalker::WalkToDespawn() {
    // Set before the search, which reads this state to aim at the exit itself.
    m_State = MinerWalkerState::Despawn;
    targetPosition = ServiceLocator::Get<MinerDespawner>()->Position();
    SetReservation({});
    SetMode(MinerWalkerMode::Navmesh);
    TrySolveAgentDestination(false);
}

bool MinerWalker::InPositionToMine() {
    if (!destinationReservation) {
        TrySolveAgentDestination(true);
        return false;
    }
    const Vector3 spot = destinationReservation->Position();
    // Twice the slack used for arrival, so a small drift does not send him walking again. With a
    // stopping distance of 0.3 he halts within 0.4 and may mine within 0.5.
    if ((spot - owner->Position()).Flat().Length() <= agent->StoppingDistance() + 2 * ArrivalSlack) {
        owner->Sceneling()->SetForward((targetPosition - owner->Position()).Flat());
        return true;
    }
    // Stop disabled the agent, so it has to be enabled before it can take a destination.
    agent->SetEnabled(true);
    agentDestinationSolved = agent->SetDestination(spot);
    m_State = MinerWalkerState::Walk;
    return false;
}

void MinerWalker::MiningOnLoad(Vector3 depositPosition, const Ref<MinerReservation>& reservation) {
    Stop();
    targetPosition = depositPosition;
    SetReservation(reservation);
    SetMode(MinerWalkerMode::Navmesh);
    // Set last, because Stop and SetMode both clear it.
    agentDestinationSolved = true;
}

void MinerWalker::RoamOnLoad(const Ref<MinerReservation>& reservation) {
    targetPosition = reservation->Position();
    SetReservation(reservation);
    Stop();
}

void MinerWalker::Stop() {
    if (m_State == MinerWalkerState::Stop) return;
    // Must come before the agent is disabled, since it still has to halt the agent on the mesh.
    ResetStates();
    agent->SetEnabled(false);
    minerControl->SetWalk(false);
}

void MinerWalker::ResetStates() {
    m_State = MinerWalkerState::Stop;
    agentDestinationSolved = false;
    if (agent->IsOnMesh()) agent->SetStopped(true);
}

// Either the agent or MinerControl turns the body, never both. The route is cleared, so a change
// of mode leads to a new search.
void MinerWalker::SetMode(MinerWalkerMode mode) {
    Mode = mode;
    agentDestinationSolved = false;
    agent->SetTurning(mode == MinerWalkerMode::Navmesh);
    minerControl->ApplyRotationForAI = mode == MinerWalkerMode::Free;
    if (mode == MinerWalkerMode::Free && agent->IsOnMesh()) agent->SetStopped(true);
}

void MinerWalker::OnUpdate(float deltaTime) {
    m_SinceSteering += deltaTime;
    // At 60 frames per second both limits give 0.5 seconds; at 20 the time limit acts after 10
    // frames. Steer receives the whole time since its last run, which the animator's damping
    // needs.
    if (++frames >= updateRate || m_SinceSteering >= LongestInterval) {
        frames = 0;
        Steer(std::exchange(m_SinceSteering, 0));
    }
    if (!agent->IsEnabled() || !IsWalking() || !agentDestinationSolved) return;
    // Arrival is tested every frame: between two steering steps he would walk through his spot.
    agent->SetNextPosition(owner->Position());
    // A miner on his way out holds no reservation, so the exit position counts.
    const Vector3 spot = destinationReservation ? destinationReservation->Position() : targetPosition;
    if ((spot - owner->Position()).Flat().Length() <= agent->StoppingDistance() + ArrivalSlack) Stop();
}

void MinerWalker::Steer(float deltaTime) {
    if (!agent->IsEnabled()) return;
    const bool isOnMesh = bool(engine::Navigation::Nearest(owner->Position(), 1, agent->Filter()));
    // Called only on a change, as each call discards the route.
    if (const auto mode = isOnMesh ? MinerWalkerMode::Navmesh : MinerWalkerMode::Free; mode != Mode) SetMode(mode);
    if (Mode == MinerWalkerMode::Free) {
        const Vector3 direction = (targetPosition - owner->Position()).Unit();
        return minerControl->Move(direction.Flat() * CalculatedSpeed(), deltaTime);
    }
    if (!IsWalking()) return;
    if (!agentDestinationSolved) TrySolveAgentDestination(m_State != MinerWalkerState::Despawn);
    if (agent->IsOnMesh()) {
        agent->SetStopped(false);
        agent->SetSpeed(CalculatedSpeed());
    }
    minerControl->Move(agent->DesiredVelocity(), deltaTime);
    // A path that ends short of the spot, such as one across a tunnel that was just blasted, is searched again.
    if (!agent->IsPathPending() && agent->RemainingDistance() <= agent->StoppingDistance())
        agentDestinationSolved = false;
}

// Tries one random point per call. A refused point leaves the flag unset for the next steering
// step, except on the way out: there the radius is 0 and the exit is accepted even if the test
// fails.
void MinerWalker::TrySolveAgentDestination(bool withReservation) {
    agent->SetEnabled(true);
    if (!agent->IsOnMesh()) return;
    const bool isLeaving = m_State == MinerWalkerState::Despawn;
    Vector3 point =
        BoringUtils::RandomUnitOnCircle(targetPosition, isLeaving ? 0 : BoringGameSettings::OffsetFromDeposit);
    if (BoringUtils::TestDestination(point) || isLeaving) {
        // A reservation already held is moved, so he never occupies two.
        if (withReservation && destinationReservation)
            destinationReservation->SetReservation(point);
        else if (withReservation)
            destinationReservation = ServiceLocator::Get<BoringGameManager>()->GetMinerReservation(point);
        agentDestinationSolved = agent->SetDestination(point);
    }
    minerControl->SetWalk(agentDestinationSolved);
}

// Tested while he stays, not just on entry, so a miner who is fired inside the trigger also
// leaves. The map may be absent.
void MinerDespawner::OnTriggerStay(const Ref<engine::Collider>& other) {
    const auto miner = other->FindComponent<MinerAgent>();
    if (!miner || !miner->isFired) return;
    miner->Despawn();
    if (const auto map = ServiceLocator::Get<BoringMiniMap>()) map->ReleaseMinerIcon(miner);
}

void RespawnTrigger::OnTriggerEnter(const Ref<engine::Collider>& other) {
    // The pose is set on the body's object, because the collider may sit on a child of it.
    if (other->Sceneling()->Tag() == Tags::Player && other->Body())
        other->Body()->Sceneling()->SetPose(respawnPoint->Position(), respawnPoint->Rotation());
}

}
