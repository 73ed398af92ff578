#pragma once
#include "app/BaseBehaviour.h"

namespace App {

/// Marks a place and a direction.
class SpawnPoint : public BaseBehaviour { ENGINE_TYPE(SpawnPoint) };

/// Where a character appears.
class AgentSpawnPoint : public SpawnPoint { ENGINE_TYPE(AgentSpawnPoint) };

}
