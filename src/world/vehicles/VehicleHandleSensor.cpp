#include "world/vehicles/VehicleHandleSensor.h"
#include "engine/core/Describe.h"
#include "engine/render/Renderer.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/IRunningQuest.h"
#include "world/characters/PlayerAgent.h"
#include "world/vehicles/DoorReservator.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleSensor.h"
#include "world/vehicles/damage/FragmentablePart.h"

ENGINE_DESCRIBE(App::VehicleHandleSensor) {}

namespace App {

using engine::Ref;

void VehicleHandleSensor::SetTargetHandle(const Ref<engine::Sceneling>& handle) {
    targetHandle = handle;
    doorHandle = handle ? handle->FindComponent<VehicleDoorHandle>() : nullptr;
    targetHandleTrigger.MarkTriggerExit();
    const auto glass = GetTargetDoorGlass();
    doorGlassRenderer = glass ? glass->FindComponent<engine::Renderer>() : nullptr;
}

Ref<engine::Sceneling> VehicleHandleSensor::GetTargetDoor() const { return doorHandle ? doorHandle->Door : nullptr; }
Ref<engine::Sceneling> VehicleHandleSensor::GetTargetSitPoint() const {
    return doorHandle ? doorHandle->SitPoint : nullptr;
}
Ref<FragmentablePart> VehicleHandleSensor::GetTargetDoorGlass() const {
    return doorHandle ? doorHandle->DoorGlass : nullptr;
}
Ref<DoorReservator> VehicleHandleSensor::GetTargetDoorReservator() const {
    return doorHandle ? doorHandle->DoorReservator : nullptr;
}

void VehicleHandleSensor::OnPhysicsStep(float) {
    handleTrigger.FixedUpdate();
    targetHandleTrigger.FixedUpdate();
    if (const auto hero = owner.As<PlayerAgent>()) MarkLastRide(*hero);
}

bool VehicleHandleSensor::IsBesideQuest(const PlayerAgent& hero, const VehicleComponents& vehicle) {
    const auto near = hero.VehicleSensor() ? hero.VehicleSensor()->Components() : nullptr;
    const auto quest = near && near.Get() != &vehicle ? hero.GameplayDirector()->GetManager<IRunningQuest>() : nullptr;
    return quest && quest->UsesVehicle(near);
}

float VehicleHandleSensor::Preference(const VehicleComponents& vehicle) const {
    constexpr float OfLastRide = 0.5f, OfLocked = -3;
    const float facing = Dot(Sceneling()->Forward(), (vehicle.Position() - Position()).Flat().Unit());
    return facing + (m_LastRide.Get() == &vehicle ? OfLastRide : 0) + (vehicle.IsLocked() ? OfLocked : 0);
}

void VehicleHandleSensor::MarkLastRide(const PlayerAgent& hero) {
    constexpr float Reach = 2; // metres
    if (const auto vehicle = hero.GetVehicle()) return void(m_LastRide = vehicle);
    const auto ride = m_LastRide.Get();
    const bool isTwoWheeler = ride && (ride->type == VehicleType::Bike || ride->type == VehicleType::Bicycle);
    if (!isTwoWheeler || ride->driver || !ride->handleTrigger || Distance(ride->Position(), Position()) > Reach) return;
    const auto handle = ride->handleTrigger->FindComponent<engine::Collider>();
    const auto car = hero.VehicleSensor() ? hero.VehicleSensor()->Components() : nullptr;
    if (handle && handle->IsActiveAndEnabled() && !IsBesideQuest(hero, *ride) &&
        (!car || Preference(*ride) > Preference(*car)))
        handleTrigger.MarkTrigger(handle);
}

void VehicleHandleSensor::OnTriggerStay(const Ref<engine::Collider>& other) {
    if (other->Sceneling()->Tag() == Tags::HandleTrigger) {
        const auto hero = owner.As<PlayerAgent>();
        const auto vehicle = hero ? other->FindInParents<VehicleComponents>() : nullptr;
        const auto& marked = handleTrigger.GetMarketTrigger();
        const auto before = vehicle && marked ? marked->FindInParents<VehicleComponents>() : nullptr;
        const bool isMeant = !vehicle || !IsBesideQuest(*hero, *vehicle);
        if (isMeant && (!before || Preference(*vehicle) >= Preference(*before))) handleTrigger.MarkTrigger(other);
    }
    if (other->Sceneling() == targetHandle) targetHandleTrigger.MarkTrigger(other);
}

}
