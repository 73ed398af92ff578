#include "ai/NavmeshWalker.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::NavmeshWalker) {}
