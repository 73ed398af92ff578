/*
 * Describes the zone component to the engine, with no fields listed.
 */
#include "activities/money/garages/GarageControlZone.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::GarageControlZone) {}

bool App::GarageControlZone::IsPlayerIn() const { return engine::NotBuiltYet(); }
