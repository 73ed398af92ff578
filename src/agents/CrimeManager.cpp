#include "agents/CrimeManager.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::CrimeManager) {}
