#include "player/SwimController.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::SwimController) {}
