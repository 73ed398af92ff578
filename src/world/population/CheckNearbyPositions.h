#pragma once
#include "engine/scene/Layers.h"
#include "foundation/app/BaseBehaviour.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class BoxCollider;
}

namespace App {

/// A box on the ground that detects whether something is in it.
class CollisionCheckTrigger final : public BaseBehaviour {
    ENGINE_TYPE(CollisionCheckTrigger)
public:
    engine::Vector3 Position() const; ///< of the box
    engine::Quaternion Rotation() const { return Sceneling()->Rotation(); }
    bool IsColliding() const;

private:
    void OnObjectCreated() override;
    void OnPhysicsStep(float) override;

    float Yoffset = 40;            ///< metres above it from where it looks for the ground
    engine::LayerMask raycastMask; ///< what is ground and what is in the way
    float checkFrequency = 0.2f;   ///< seconds
    engine::Ref<engine::BoxCollider> collider;
    DurationTimer checkTimer;
};

/// Several places, of which one may be free.
class CheckNearbyPositions final : public BaseBehaviour {
    ENGINE_TYPE(CheckNearbyPositions)
public:
    /// The first free one, else the first.
    engine::Ref<CollisionCheckTrigger> FindSpawnPosition() const;

private:
    engine::List<engine::Ref<CollisionCheckTrigger>> collisionCheckTriggers;
};

}
