#include "activities/money/garages/GarageControlZone.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::GarageControlZone) {}
