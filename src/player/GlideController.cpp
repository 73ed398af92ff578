#include "player/GlideController.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::GlideController) {}

namespace App {

bool GlideController::Running() const { return engine::NotBuiltYet(); }

}
