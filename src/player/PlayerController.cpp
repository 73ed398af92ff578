#include "player/PlayerController.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::PlayerController) {}

namespace App {

engine::Vector3 DynamicPlayerStats::PlayerVelocity() const { return engine::NotBuiltYet(); }

}
