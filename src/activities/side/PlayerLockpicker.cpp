/*
 * Describes PlayerLockpicker to the engine without fields; StartLockpicking consists of a call to
 * engine::NotBuiltYet().
 */
#include "activities/side/PlayerLockpicker.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::PlayerLockpicker) {}

void App::PlayerLockpicker::StartLockpicking(LockDifficulty, engine::Vector3, std::function<void(bool)>, int) {
    engine::NotBuiltYet();
}
