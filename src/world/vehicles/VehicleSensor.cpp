#include "world/vehicles/VehicleSensor.h"
#include "engine/core/Describe.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/IRunningQuest.h"
#include "world/characters/damage/Health.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::VehicleSensor) { ENGINE_FIELD(m_Radius); }

namespace App {

using engine::Ref;

Ref<VehicleComponents> VehicleSensor::Components() const { return vehicleTrigger.GetTrigger().As<VehicleComponents>(); }

/// Its distance, as if what he turns his back on were farther, and that of his quest nearer than all others.
float VehicleSensor::EffortToReach(const Ref<VehicleComponents>& vehicle) const {
    constexpr float Behind = 4, OfQuest = -100; // metres
    const auto quest = gameplayDirector ? gameplayDirector->GetManager<IRunningQuest>() : nullptr;
    const engine::Vector3 way = (vehicle->Position() - Position()).Flat().Unit();
    const float turn = (1 - Dot(way, Sceneling()->Forward().Flat().Unit())) / 2;
    return Distance(GetClosestUsableHandle(*vehicle, Position())->Position(), Position()) + Behind * turn +
           (quest && quest->UsesVehicle(vehicle) ? OfQuest : 0);
}

void VehicleSensor::OnPhysicsStep(float) {
    vehicleTrigger.MarkTriggerExit();
    if (!isSpawned || Sceneling()->Parent()) return; // seated
    std::array<Ref<engine::Collider>, 24> found;
    const engine::Filter filter{.layers = LayerMasks::Of({Layers::Impact}), .hitsTriggers = false};
    const int count = engine::Physics::FindInSphere(found, Position() + engine::Vector3::Up, m_Radius, filter);
    Ref<VehicleComponents> nearest;
    float least = std::numeric_limits<float>::max();
    for (int i = 0; i < count; ++i) {
        if (found[i]->Sceneling()->Tag() != Tags::Vehicle) continue;
        const auto vehicle = found[i]->FindComponent<VehicleComponents>();
        if (!vehicle || vehicle->type != VehicleType::Car || !vehicle->handleTrigger ||
            (vehicle->health && vehicle->health->Dead()))
            continue;
        const float effort = EffortToReach(vehicle);
        if (effort < least) {
            least = effort;
            nearest = vehicle;
        }
    }
    if (nearest) vehicleTrigger.MarkTrigger(nearest);
}

Ref<engine::Sceneling> VehicleSensor::GetClosestUsableHandle(const VehicleComponents& vehicle,
                                                             engine::Vector3 invokerPosition) {
    const auto& own = vehicle.handleTrigger;
    const auto& other = vehicle.passengerHandleTrigger;
    if (!other || vehicle.passenger || other->Tag() != Tags::HandleTrigger) return own;
    return Distance(own->Position(), invokerPosition) < Distance(other->Position(), invokerPosition) ? own : other;
}

}
