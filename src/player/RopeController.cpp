#include "player/RopeController.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::RopeController) {}
