/*
 * Gives Animal its engine description; ExtraVelocity is not listed there.
 */
#include "ai/machines/animals/Animal.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::Animal) {}

bool App::Animal::IsGrounded() const { return engine::NotBuiltYet(); }
