/*
 * Describes AnimationSimulator to the engine with no fields of its own.
 */
#include "combat/AnimationSimulator.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::AnimationSimulator) {}
