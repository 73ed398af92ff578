#include "vehicles/damage/VehicleExplosion.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::VehicleExplosion) {}
