#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class SpawnPoint;

/// The houses that the player can buy.
class HouseManager final : public GameplayManager {
    ENGINE_TYPE(HouseManager)
public:
    /// Before the one he lives in.
    engine::Ref<SpawnPoint> GetActiveSpawnPoint() const;
};

}
