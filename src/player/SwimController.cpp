#include "player/SwimController.h"
#include "agents/Water.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::SwimController) {}

namespace App {

bool SwimController::Runnable() { return engine::NotBuiltYet(); }
bool SwimController::IsUnderwater() const { return engine::NotBuiltYet(); }
bool SwimController::WalkingInWater() const { return engine::NotBuiltYet(); }

}
