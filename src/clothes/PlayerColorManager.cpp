#include "clothes/PlayerColorManager.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::PlayerColorManager) {}
