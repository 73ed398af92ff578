#include "population/SpawnPoint.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::SpawnPoint) {}
ENGINE_DESCRIBE(App::AgentSpawnPoint) {}
