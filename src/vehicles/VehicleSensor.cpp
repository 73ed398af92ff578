#include "vehicles/VehicleSensor.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::VehicleSensor) {}
