#pragma once
#include "engine/physics/Wheel.h"
#include "engine/scene/Component.h"

namespace App {
class VehicleComponents;
}

namespace App::AirTracks {

class TrackManager;

/// A piece of a course that carries the player's car once three wheels stand on it.
class MovingPlatform : public engine::Component {
    ENGINE_TYPE(MovingPlatform)
public:
    void Initialize(const engine::Ref<TrackManager>& track);
    virtual void ResetTransformations();

protected:
    virtual void Initialize();
    /// In every physics step while the car rides.
    virtual void OnColisionStarted() {}
    void OnPhysicsStep(float) override;

    engine::Ref<engine::Body> _rigidbody; ///< may be missing

private:
    void SetSprings(const engine::Suspension& suspension) const;

    bool ResetToInitTransformations = false;
    bool WheelsSpringFix = false; ///< the riding car's springs go soft
    engine::Ref<TrackManager> assignedTrack;
    engine::Ref<engine::Collider> thisCollider;
    engine::Vector3 initPosition;
    engine::Quaternion initRotation;
    engine::Ref<VehicleComponents> testedCar;
    engine::Suspension initSuspensionSpring;
    bool m_IsCarrying = false;
};

}
