#pragma once
#include "foundation/app/gameplay/GameplayObject.h"
#include "foundation/records/VehicleType.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/vehicles/VehicleManagerBase.h"
#include "world/vehicles/transforming/TransformableObject.h"

namespace engine {
class AudioSource;
class Body;
class BoxCollider;
}

namespace App {

class Health;
class HelicopterController;
class TiltController;

/// The floor of the airspace: only the area collider of a flying helicopter touches it.
class HelicopterZone final : public GameplayObject {
    ENGINE_TYPE(HelicopterZone)
public:
    const engine::Ref<engine::BoxCollider>& GroundCollider() const { return m_GroundCollider; }

private:
    engine::Ref<engine::BoxCollider> m_GroundCollider;
};

/// Starts the rotor, lifts the helicopter to its least height, hands it to the player and lands it again.
class HelicopterManager final : public VehicleManagerBase,
                                public ITransformableObjectInitializer,
                                public IUpdatableVehicleComponent {
    ENGINE_TYPE(HelicopterManager)
public:
    using Object = engine::Ref<engine::Sceneling>;
    using VehicleManagerBase::Initialize;

    bool IsActive() const override { return active; }
    VehicleType DriverType() const override { return VehicleType::Helicopter; }
    bool CanLand() const;
    /// Steered by its pilot.
    bool IsFlying() const;
    /// Does nothing unless it can.
    void Land();
    /// Its pilot is gone: it lands from any height.
    void Abandon();
    void Update(float deltaTime) override;

    engine::Ref<App::TransformableObject> TransformableObject() const override { return m_TransformableObject; }
    void Initialize(const Object& owner, const engine::Ref<VehicleComponents>& hub) override;
    void Activate(const Object& owner, const engine::Ref<VehicleComponents>& hub,
                  const TransformableSettings&) override;

    bool active = false; ///< set by the driver, cleared at the end of a landing

private:
    void OnInitialize() override;
    void OnDespawn() override;
    void OnPhysicsStep(float step) override;
    void BeginLanding();
    void StartRaising();
    void StopFlight();
    /// Rotors, controller, body and sound follow `active`.
    void ApplyState();
    void SetZoneGroundActive(bool isActive) const;
    void OnTransformationStarted();
    void OnTransformationEnded();

    float minY = 0;          ///< world height at which the player takes over
    float landDistance = 30; ///< metres
    float raisingSpeed = 2;  ///< metres per second
    float landForce = 0;     ///< newtons
    float landDuration = 3;  ///< seconds
    Object areaCollider;
    Object propelerBlur, propelerBlur2;                               ///< the second rotor may be missing
    engine::Ref<engine::Component> propelerRotator, propelerRotator2; ///< each beside the renderer of its still rotor

    engine::Ref<engine::Body> _rigidbody;
    engine::Ref<Health> health;
    engine::Ref<HelicopterController> controller;
    engine::Ref<TiltController> tiltController;
    bool raising = false, landing = false;
    DurationTimer landingStopTimer;
    engine::Ref<engine::AudioSource> rotorSound;
    engine::Ref<HelicopterZone> helicopterZone;                  ///< may be missing
    engine::Ref<App::TransformableObject> m_TransformableObject; ///< may be missing
    Object m_Owner;                                              ///< during a transformation
    engine::Ref<VehicleComponents> m_VehicleComponents;
};

}
