#include "player/ClimbController.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::ClimbController) { type.Field("bodyCenter", &ClimbController::bodyCenter); }

namespace App {

bool ClimbController::Running() const { return engine::NotBuiltYet(); }

}
