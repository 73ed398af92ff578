#include "vehicles/VehicleHandleSensor.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::VehicleHandleSensor) {}
