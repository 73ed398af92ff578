#pragma once
#include "app/gameplay/GameplayManager.h"
#include "engine/assets/Assets.h"

namespace engine {
class Blueprint;
}

namespace App {

class Projectile;

class ProjectileManager final : public GameplayManager {
    ENGINE_TYPE(ProjectileManager)
public:
    /// Has so many ready, made over several frames.
    void Register(const engine::AssetLink<engine::Blueprint>& blueprint, int preCacheAmount);
    /// A free one, or a new one made at once.
    engine::Ref<Projectile> GetProjectile(const engine::AssetLink<engine::Blueprint>& blueprint);
};

}
