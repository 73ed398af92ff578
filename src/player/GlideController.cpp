#include "player/GlideController.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::GlideController) {}
