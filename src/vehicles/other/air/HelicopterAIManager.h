#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class HelicopterAI;

/// Spawns the helicopters that hunt the player.
class HelicopterAIManager final : public GameplayManager {
    ENGINE_TYPE(HelicopterAIManager)
public:
    /// Appends to the list.
    void GetSpawnedHelicopters(engine::List<engine::Ref<HelicopterAI>>& result) const;
};

}
