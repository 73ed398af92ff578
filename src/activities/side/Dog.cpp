#include "activities/side/Dog.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::Dog) {}

bool App::Dog::IsAlive() const { return engine::NotBuiltYet(); }
