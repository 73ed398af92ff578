#include "agents/RagdollHelper.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::RagdollHelper) {}
