#include "world/player/PlayerNavigator.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavObstacle.h"
#include "world/ai/NavmeshWalker.h"
#include "world/characters/PlayerAgent.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleHandleSensor.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/VehicleSensor.h"
#include "world/vehicles/cars/CarController.h"
#include "world/vehicles/traffic/AIVehicleModesHandler.h"

ENGINE_DESCRIBE(App::PlayerNavigator) {}

namespace App {

using engine::Ref;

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
    if (const auto around = vehicle->FindComponent<engine::NavObstacle>()) around->SetCarving(true);
    NavigateTo(handle);
    m_Vehicle = vehicle;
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
    m_LastPlace = Position();
    m_StoodFor = m_RanAfter = 0;
    preventInterruptTimer.Run(FirmFor);
    interruptTimer.Run(LongestWalk);
}

void PlayerNavigator::Interrupt(bool force) {
    if (!m_Navigating || (!force && preventInterruptTimer.InProgress())) return;
    interruptTimer.Stop();
    target = {};
    m_Vehicle = {};
    SetWalking(false);
}

bool PlayerNavigator::IsHeldUp(float deltaTime) {
    constexpr float Patience = 0.7f, Standing = 0.5f; // seconds, metres a second
    const engine::Vector3 place = Position(), before = std::exchange(m_LastPlace, place);
    const float least = Standing * deltaTime;
    const bool isStanding = Distance(place, before) < least,
               isNearer = target && Distance(place, target->Position()) < Distance(before, target->Position()) - least;
    // Somebody who stands in the way may also push him about.
    m_StoodFor = isNearer ? 0 : m_StoodFor + (isStanding ? deltaTime : deltaTime / 2);
    return m_StoodFor > Patience;
}

/// Drivers in traffic stop for whoever wants their car. Pursuers and those of a quest don't.
static void HoldUp(const VehicleComponents& vehicle) {
    constexpr float Notice = 0.5f; // seconds, renewed on the way
    const auto car = vehicle.FindComponent<CarController>();
    const auto modes = vehicle.vehicleModesHandler;
    const auto lane = vehicle.AIVehicleModesHandler;
    const bool isInTraffic = vehicle.driver && !vehicle.IsQuestLocked && modes && modes->Mode() == VehicleMode::AI &&
                             lane && (lane->mode == AIVehicleMode::Common || lane->mode == AIVehicleMode::Target);
    if (car && isInTraffic) car->Paralyse(Notice);
}

bool PlayerNavigator::IsOutrun(float deltaTime) {
    constexpr float Rolling = 1, Patience = 2; // metres a second, seconds
    const auto body = m_Vehicle ? m_Vehicle->Rigidbody() : nullptr;
    m_RanAfter = body && body->Velocity().Length() > Rolling ? m_RanAfter + deltaTime : 0;
    return m_RanAfter > Patience;
}

void PlayerNavigator::OnUpdate(float deltaTime) {
    constexpr float Reach = 5; // metres
    if (m_Vehicle) HoldUp(*m_Vehicle);
    if (IsOutrun(deltaTime)) return Interrupt(true);
    if (target && IsHeldUp(deltaTime) && Distance(target->Position(), Position()) < Reach) {
        m_StoodFor = 0;
        const engine::Vector3 handle = target->Position();
        owner->Sceneling()->SetPosition({handle.x, Position().y, handle.z});
    }
    if (interruptTimer.InProgress() && !(target && vehicleHandleSensor && vehicleHandleSensor->TargetTriggered()))
        return;
    Interrupt(true);
    OnReachTargetHandle.Raise();
}

}
