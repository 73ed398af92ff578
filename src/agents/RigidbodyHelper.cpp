/*
 * Describes RigidbodyHelper to the engine, with no fields of its own.
 */
#include "agents/RigidbodyHelper.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::RigidbodyHelper) {}
