#include "abilities/AbilityManager.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::AbilityManager) {}
