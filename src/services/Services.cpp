/*
 * Describes LocalNotificationsScheduler to the engine without fields and defines its Initialize,
 * whose body calls engine::NotBuiltYet.
 */
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "services/LocalNotificationsScheduler.h"

ENGINE_DESCRIBE(App::LocalNotificationsScheduler) {}

namespace App {

void LocalNotificationsScheduler::Initialize(const engine::Ref<GameData>&) { engine::NotBuiltYet(); }

}
