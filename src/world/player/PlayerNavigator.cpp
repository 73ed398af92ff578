/*
 * Walks the hero to a vehicle's handle and reports when the walk is over. NavigateToVehicle picks
 * the handle, NavigateTo starts the walker and two timers, and OnUpdate waits for arrival or for
 * the time to run out. Both cases end in Interrupt and then in the event, so listeners must check
 * for themselves whether he has arrived.
 */
#include "world/player/PlayerNavigator.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavObstacle.h"
#include "world/ai/NavmeshWalker.h"
#include "world/characters/PlayerAgent.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleHandleSensor.h"
#include "world/vehicles/VehicleSensor.h"

ENGINE_DESCRIBE(App::PlayerNavigator) {}

namespace App {

using engine::Ref;

// FirmFor is the time in which an unforced Interrupt is ignored; LongestWalk ends the walk
// wherever he is.
constexpr float FirmFor = 0.5f, LongestWalk = 20; ///< seconds

void PlayerNavigator::OnInitialize(const Ref<Agent>& agent) {
    UpdatableAgentComponent::OnInitialize(agent);
    const auto hero = agent.Cast<PlayerAgent>();
    obstacle = hero->NavMeshObstacle();
    walker = hero->NavMeshWalker();
    vehicleHandleSensor = hero->VehicleHandleSensor();
    playerCarSensor = hero->VehicleSensor();
    SetEnabled(false);
}

void PlayerNavigator::NavigateToVehicle() {
    if (!playerCarSensor || !playerCarSensor->Triggered()) return;
    const auto vehicle = playerCarSensor->Components();
    const auto handle = VehicleSensor::GetClosestUsableHandle(*vehicle, Position());
    // Has to be on before the walk starts, so that his path leads around the vehicle and not
    // through it.
    if (const auto around = vehicle->FindComponent<engine::NavObstacle>()) around->SetCarving(true);
    NavigateTo(handle);
    vehicleHandleSensor->SetTargetHandle(handle);
}

void PlayerNavigator::SetWalking(bool isWalking) {
    m_Navigating = isWalking;
    walker->SetEnabled(isWalking);
    owner->NavMeshAgent()->SetEnabled(isWalking);
    if (obstacle) obstacle->SetEnabled(!isWalking);
    SetEnabled(isWalking);
}

void PlayerNavigator::NavigateTo(const Ref<engine::Sceneling>& handle) {
    target = handle;
    walker->FollowTransform(this, target, NavmeshWalkerSpeed::RunFast);
    SetWalking(true);
    preventInterruptTimer.Run(FirmFor);
    interruptTimer.Run(LongestWalk);
}

// Raises no event: whoever interrupts the walk gets no report of an arrival.
void PlayerNavigator::Interrupt(bool force) {
    if (!m_Navigating || (!force && preventInterruptTimer.InProgress())) return;
    interruptTimer.Stop();
    target = {};
    SetWalking(false);
}

void PlayerNavigator::OnUpdate(float) {
    // Whoever comes down from a bonnet has to land first: nobody gets in from the air.
    const bool isThere = target && vehicleHandleSensor && vehicleHandleSensor->TargetTriggered() && owner->IsGrounded();
    // Arrival counts at once, even in the first half second; otherwise he goes on until 20 seconds
    // have passed.
    if (interruptTimer.InProgress() && !isThere) return;
    // Forced, since he may arrive while the walk is still firm. It precedes the event so that a
    // listener can start a new walk without having it cancelled here.
    Interrupt(true);
    OnReachTargetHandle.Raise();
}

}
