#pragma once
#include "engine/scene/Sceneling.h"

namespace engine {
class Body;
class Collider;
}

// What the strikes of tentacles and robot hands have in common.
namespace App {

class Health;

/// The body of the hips of the enemy that `target` belongs to; nothing for anybody else.
engine::Ref<engine::Body> FindEnemyHips(const engine::Ref<engine::Sceneling>& target);
/// Of the boss that `target` belongs to; nothing for anybody else.
engine::Ref<Health> FindBossHealth(const engine::Ref<engine::Sceneling>& target);
/// A callback for an `AnimationBehaviour` that does nothing once its owner is gone.
template <class T>
auto WhileAlive(T* owner, void (T::*function)()) {
    return [self = engine::Ref<T>(owner), function](const auto&) {
        if (self) ((*self).*function)();
    };
}
/// Bursts the glass or other fragmentable part of this collider, as struck from `from`.
void BurstStruckPart(const engine::Ref<engine::Collider>& collider, engine::Vector3 from);

}
