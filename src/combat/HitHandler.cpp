/*
 * Describes HitHandler to the engine with no fields, and holds its method bodies.
 */
#include "combat/HitHandler.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::HitHandler) {}

bool App::HitHandler::Running() const { return engine::NotBuiltYet(); }
bool App::HitHandler::WillRagdoll() const { return engine::NotBuiltYet(); }
