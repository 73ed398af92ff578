/*
 * Gives spawners of the hero a common base, which fixes their place in the initialisation order
 * and lets them be asked for him.
 */
#pragma once
#include "agents/PlayerAgent.h"
#include "app/gameplay/GameplayManager.h"

namespace App {

/// Puts the hero into the scene.
class PlayerSpawnerBase : public GameplayManager {
    ENGINE_TYPE(PlayerSpawnerBase)
public:
    // Empty unless a derived spawner overrides it, so callers have to check the result.
    virtual engine::Ref<PlayerAgent> Player() const { return {}; }
    int GetOrder() const override { return InitOrder::PlayerSpawner; }
};

}
