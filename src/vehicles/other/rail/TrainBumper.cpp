/*
 * Describes the bumper's type to the engine. Both calls go to engine::NotBuiltYet(), and no
 * ignored collider is remembered here.
 */
#include "vehicles/other/rail/TrainBumper.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::TrainBumper) {}

namespace App {

void TrainBumper::SetCollisionIgnore(const engine::Ref<engine::Collider>&, bool) { engine::NotBuiltYet(); }
void TrainBumper::ResetPlayer() { engine::NotBuiltYet(); }

}
