#include "combat/AdvancedFightController.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::AdvancedFightController) {}
