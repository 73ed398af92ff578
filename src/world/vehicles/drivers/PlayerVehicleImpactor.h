#pragma once
#include "engine/scene/Component.h"
#include "world/vehicles/damage/IDeformable.h"

namespace App {

/// Under the hero's hand: after a fighting move it switches its collider on when a vehicle is in range, so that the
/// blow dents the bodywork.
class PlayerVehicleImpactor final : public engine::Component, public IImpactor {
    ENGINE_TYPE(PlayerVehicleImpactor)
public:
    /// Arms it for half a second.
    void ProcessImpact();
    engine::Vector3 Force() const override;

private:
    void OnObjectCreated() override;
    void OnFrame(float deltaTime) override;
    bool IsVehicleInRange() const;

    float forceMultiplier = 3;
    engine::Ref<engine::Collider> _collider;
    float radius = 0.25f; ///< metres
    float timer = 0;      ///< seconds that it stays armed
    bool isHit = false;
};

}
