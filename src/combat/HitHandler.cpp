#include "combat/HitHandler.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::HitHandler) {}
