/*
 * Describes IKTarget to the engine, with no fields of its own.
 */
#include "agents/IKTarget.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::IKTarget) {}
