#include "player/FlyController.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::FlyController) {}
