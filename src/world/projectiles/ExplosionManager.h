#pragma once
#include "foundation/app/gameplay/GameplayObject.h"
#include "world/projectiles/explosions/Explosion.h"

namespace App {

/// Pools explosions, ticks the active ones and ends them when their time is over.
class ExplosionManager final : public ObjectManager<Explosion>, public IUpdatableComponent {
    ENGINE_TYPE(ExplosionManager)
public:
    bool CanUpdate() const override { return IsInitialized(); }
    void Update(float deltaTime) override;
};

}
