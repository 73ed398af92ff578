/*
 * Looks for cars around the hero on each physics step and keeps those within reach in order of
 * arrival, so that the newest can be reported through the trigger monitor. When that one leaves,
 * the car that came before it takes over. Choosing a door handle is separate and uses no state of
 * the sensor.
 */
#include "world/vehicles/VehicleSensor.h"
#include "engine/core/Describe.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::VehicleSensor) { ENGINE_FIELD(m_Radius); }

namespace App {

using engine::Ref;

Ref<VehicleComponents> VehicleSensor::Components() const { return vehicleTrigger.GetTrigger().As<VehicleComponents>(); }

void VehicleSensor::OnPhysicsStep(float) {
    // Comes before the early return, so that the exit is also marked while the hero is seated or
    // not spawned.
    vehicleTrigger.MarkTriggerExit();
    if (!isSpawned || Sceneling()->Parent()) return; // seated
    // A car has some 15 colliders. One that no longer found room would seem to be gone, and newly touched when it came
    // back.
    std::array<Ref<engine::Collider>, 256> found;
    const engine::Filter filter{.layers = LayerMasks::Of({Layers::Impact}), .hitsTriggers = false};
    const int count = engine::Physics::FindInSphere(found, Position() + engine::Vector3::Up, m_Radius, filter);
    engine::List<Ref<VehicleComponents>> touched;
    for (int i = 0; i < count; ++i) {
        if (found[i]->Sceneling()->Tag() != Tags::Vehicle) continue;
        const auto vehicle = found[i]->FindComponent<VehicleComponents>();
        // Several colliders of one car lead to the same components, so duplicates are dropped.
        if (vehicle && vehicle->type == VehicleType::Car) touched.AddUnique(vehicle);
    }
    // Cars that stay keep their places and new ones go to the end: with A, B in the list and C, A
    // found, it becomes A, C, and C is reported.
    m_Touched.RemoveAll([&](const auto& vehicle) { return !touched.Contains(vehicle); });
    for (const auto& vehicle : touched) m_Touched.AddUnique(vehicle);
    if (!m_Touched.IsEmpty()) vehicleTrigger.MarkTrigger(m_Touched[m_Touched.Count() - 1]);
}

Ref<engine::Sceneling> VehicleSensor::GetClosestUsableHandle(const VehicleComponents& vehicle,
                                                             engine::Vector3 invokerPosition) {
    const auto& own = vehicle.handleTrigger;
    const auto& other = vehicle.passengerHandleTrigger;
    if (!other || vehicle.passenger || other->Tag() != Tags::HandleTrigger) return own;
    return Distance(own->Position(), invokerPosition) < Distance(other->Position(), invokerPosition) ? own : other;
}

}
