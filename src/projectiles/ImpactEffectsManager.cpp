#include "projectiles/ImpactEffectsManager.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::ImpactEffectsManager) {}
