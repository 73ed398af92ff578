/*
 * Describes InteractiveObject to the engine, with no fields of its own.
 */
#include "agents/InteractiveObject.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::InteractiveObject) {}
