#include "projectiles/EffectsManager.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::EffectsManager) {}
