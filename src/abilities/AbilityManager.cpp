#include "abilities/AbilityManager.h"
#include "abilities/Ability.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::Ability) {}
ENGINE_DESCRIBE(App::AbilityManager) {}
