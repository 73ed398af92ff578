#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class Collider;
}

namespace App {

class Water;

/// Detects if its collider, a part of the hero's body, is in water.
class PlayerSwimTriggerDetector final : public engine::Component {
    ENGINE_TYPE(PlayerSwimTriggerDetector)
public:
    // Raised at each check, even if nothing has changed
    engine::Event<const engine::Ref<Water>&> OnStartSwim;
    engine::Event<> OnEndSwim;

    bool IsInsideWater() const { return isInsideWater && !IsWaterBlocked; }
    void SetIsInsideWater(bool isInside);
    /// Whether its upper end is too.
    bool IsTopInsideWater() const;

    /// Checks immediately.
    void CheckWater();

    bool IsWaterBlocked = false;

private:
    void OnObjectCreated() override;
    void OnPhysicsStep(float step) override;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;
    void OnTriggerExit(const engine::Ref<engine::Collider>& other) override { OnTriggerEnter(other); }

    bool useWaterSurfaceYPosition = true; ///< its lower end must be below the surface
    float walkUnderwaterOffset = 0.05f;   ///< metres above the surface that still count
    engine::Ref<engine::Collider> thisCollider;
    engine::Ref<Water> currentWater;
    bool isInsideWater = false;
    DurationTimer checkTimer;
};

}
