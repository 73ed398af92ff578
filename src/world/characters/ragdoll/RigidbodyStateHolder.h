#pragma once
#include "engine/physics/Body.h"

namespace App {

/// A body's state before the game changed it.
struct RigidbodyStateHolder {
    bool IsInitialize = false; ///< something was recorded
    bool IsKinematic = false;
    engine::Detection CollisionDetectionMode = engine::Detection::Discrete;

    void Initialize(const engine::Ref<engine::Body>& rigidbody) {
        IsKinematic = rigidbody->IsKinematic();
        CollisionDetectionMode = rigidbody->Detection();
        IsInitialize = true;
    }
};

}
