/*
 * Marks trigger contacts in two monitors, one for tagged handles and one for the handle the
 * character was sent to, and steps both with the physics. Choosing a target also looks up its door
 * handle component, from which the door, seat, glass and reservator are then read.
 */
#include "world/vehicles/VehicleHandleSensor.h"
#include "engine/core/Describe.h"
#include "engine/render/Renderer.h"
#include "foundation/app/Tags.h"
#include "world/vehicles/DoorReservator.h"
#include "world/vehicles/damage/FragmentablePart.h"

ENGINE_DESCRIBE(App::VehicleHandleSensor) {}

namespace App {

using engine::Ref;

void VehicleHandleSensor::SetTargetHandle(const Ref<engine::Sceneling>& handle) {
    targetHandle = handle;
    doorHandle = handle ? handle->FindComponent<VehicleDoorHandle>() : nullptr;
    // A contact with the previous target must not count as having reached the new one.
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
}

void VehicleHandleSensor::OnTriggerStay(const Ref<engine::Collider>& other) {
    if (other->Sceneling()->Tag() == Tags::HandleTrigger) handleTrigger.MarkTrigger(other);
    // Compared by object, not by tag, so a tagged target marks both monitors.
    if (other->Sceneling() == targetHandle) targetHandleTrigger.MarkTrigger(other);
}

}
