#include "agents/HandPropsManager.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::HandPropsManager) {}
