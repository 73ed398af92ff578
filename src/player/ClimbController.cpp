#include "player/ClimbController.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::ClimbController) {}
