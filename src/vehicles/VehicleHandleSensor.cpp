/*
 * Describes the sensor's type to the engine. The setter and both queries go straight to
 * engine::NotBuiltYet(), and the handle passed in is not stored.
 */
#include "vehicles/VehicleHandleSensor.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::VehicleHandleSensor) {}

namespace App {

void VehicleHandleSensor::SetTargetHandle(const engine::Ref<engine::Sceneling>&) { engine::NotBuiltYet(); }
bool VehicleHandleSensor::TargetTriggered() const { return engine::NotBuiltYet(); }
bool VehicleHandleSensor::Triggered() const { return engine::NotBuiltYet(); }

}
