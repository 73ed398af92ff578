#include "agents/HumanFireManager.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::HumanFireManager) {}
