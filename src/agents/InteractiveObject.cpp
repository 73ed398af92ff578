#include "agents/InteractiveObject.h"
#include "agents/Water.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::InteractiveObject) {}
ENGINE_DESCRIBE(App::Water) {}
