#include "activities/side/PlayerLockpicker.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::PlayerLockpicker) {}
