/*
 * Describes the progress tracker to the engine, without any fields.
 */
#include "loot/ProgressTrackerManager.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::ProgressTrackerManager) {}
