#include "player/PlayerAnimatorHandler.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::PlayerAnimatorHandler) {}
