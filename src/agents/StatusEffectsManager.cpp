/*
 * Describes StatusEffectsManager to the engine, with no fields of its own.
 */
#include "agents/StatusEffectsManager.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::StatusEffectsManager) {}
