#include "combat/StickyRocketController.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::StickyRocketController) {}
