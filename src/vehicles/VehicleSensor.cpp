/*
 * Describes the sensor's type to the engine and answers its three queries through
 * engine::NotBuiltYet(). The position given for the closest handle is not read.
 */
#include "vehicles/VehicleSensor.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::VehicleSensor) {}

namespace App {

bool VehicleSensor::Triggered() const { return engine::NotBuiltYet(); }
engine::Ref<VehicleComponents> VehicleSensor::Components() const { return engine::NotBuiltYet(); }
engine::Ref<engine::Sceneling> VehicleSensor::GetClosestUsableHandle(engine::Vector3) const {
    return engine::NotBuiltYet();
}

}
