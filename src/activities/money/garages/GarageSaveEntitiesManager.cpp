/*
 * Describes the garage manager to the engine, with no fields.
 */
#include "activities/money/garages/GarageSaveEntitiesManager.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::GarageManager) {}
