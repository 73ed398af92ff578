#include "player/CameraManager.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::CameraManager) {}
