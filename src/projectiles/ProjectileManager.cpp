#include "projectiles/ProjectileManager.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::ProjectileManager) {}
