#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

/// Throws aside what a train runs into, but spares those who ride on it.
class TrainBumper final : public GameplayManager {
    ENGINE_TYPE(TrainBumper)
public:
    void SetCollisionIgnore(const engine::Ref<engine::Collider>& collider, bool isIgnored);
    /// The hero has left the train.
    void ResetPlayer();
};

}
