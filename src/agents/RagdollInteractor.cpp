#include "agents/RagdollInteractor.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::RagdollInteractor) {}
