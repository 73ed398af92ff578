/*
 * Holds the descriptions and method bodies of two garbage truck components, GarbageCapacity and
 * GarbageTruckDispatching. Neither lists a field, and the bodies keep no state: they hand over to
 * engine::NotBuiltYet at once.
 */
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "vehicles/traffic/GarbageCapacity.h"
#include "vehicles/traffic/GarbageTruckDispatching.h"

ENGINE_DESCRIBE(App::GarbageCapacity) {}
ENGINE_DESCRIBE(App::GarbageTruckDispatching) {}

namespace App {

engine::Ref<GarbageCapacity> GarbageCapacity::Instance() { return engine::NotBuiltYet(); }
void GarbageCapacity::Activate() { engine::NotBuiltYet(); }
void GarbageCapacity::Deactivate() { engine::NotBuiltYet(); }
float GarbageCapacity::Progress() const { return engine::NotBuiltYet(); }
void GarbageTruckDispatching::MissionFailed() { engine::NotBuiltYet(); }

}
