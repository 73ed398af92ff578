/*
 * Gives the component its engine description, which lists no fields.
 */
#include "ai/AggressionTracker.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::AggressionTracker) {}
