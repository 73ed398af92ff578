#pragma once
#include "engine/core/Event.h"
#include "foundation/app/gameplay/GameplayObject.h"
#include "world/vehicles/VehicleComponent.h"
#include "world/vehicles/drivers/DroneDriver.h"

namespace engine {
class Body;
class CharacterJoint;
class Line;
class SphereCollider;
}

namespace App {

/// A parcel that a drone can carry. Its collider has the tag "DronePackage".
class DronePackage final : public GameplayObject {
    ENGINE_TYPE(DronePackage)
public:
    static constexpr engine::Vector3 Anchor{0, 0.35f, 0}; ///< where the rope holds it
    static constexpr float HalfHeight = 0.25f;            ///< metres

    /// Hangs it on the rigid body of `joint`.
    void Attach(const engine::Ref<engine::Sceneling>& joint);
    /// It falls from where it hangs.
    void Detach();

private:
    void OnInitialize() override;

    engine::Ref<engine::Body> _rigidbody;
    engine::Ref<engine::Collider> _collider;
    engine::Ref<engine::CharacterJoint> _joint; ///< while it is carried
    engine::Ref<engine::Sceneling> _previousParent;
};

/// Tracks one parcel within its sphere trigger.
class DronePackageDetector final : public engine::Component {
    ENGINE_TYPE(DronePackageDetector)
public:
    const engine::Ref<DronePackage>& Package() const { return _package; }
    void Empty();

    engine::Event<const engine::Ref<DronePackage>&> OnPackageChanged;

private:
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;
    void OnTriggerExit(const engine::Ref<engine::Collider>& other) override;
    void SetPackage(const engine::Ref<DronePackage>& package);
    /// A parcel that is moved, switched off or destroyed sends no trigger exit.
    engine::Runlet CheckStillInReach();

    engine::Ref<engine::SphereCollider> _collider;
    engine::Ref<DronePackage> _package;
    engine::Ref<engine::Collider> _current;
};

/// The quest objective that a cargo drone serves.
class IDroneDeliveryObjective {
public:
    virtual ~IDroneDeliveryObjective() = default;
    virtual engine::Ref<engine::Sceneling> DeliveryDestination() const = 0;
};

/// Picks up a parcel, carries it on a rope and releases it at its destination.
class DronePackageModule final : public DriverableVehicleComponentOf<DroneDriver> {
    ENGINE_TYPE(DronePackageModule)
public:
    bool IsPackageDetected() const { return bool(_detector->Package()); }
    bool IsPackageAttached() const { return bool(_attachedPackage); }
    bool CanAttach() const { return IsPackageDetected() && !IsPackageAttached(); }
    bool CanDetach() const { return IsPackageAttached(); }
    const engine::Ref<DronePackage>& AttachedPackage() const { return _attachedPackage; }
    bool InTargetDestination() const;
    void AttachDetectedPackage();
    /// Away from the destination it shows a notice instead.
    void DetachPackage();

    engine::Event<> OnPackageDetectedStateChanged, OnPackageAttachedStateChanged;
    engine::Ref<IDroneDeliveryObjective> DeliveryObjective; ///< written by the objective

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnLateFrame(float deltaTime) override;
    void OnPackageChanged(const engine::Ref<DronePackage>&) { OnPackageDetectedStateChanged.Raise(); }
    void Release();
    /// The parcel of a low drone stands on the floor, and does not hang through it.
    engine::Vector3 RopeEnd() const;

    engine::Ref<engine::Sceneling> _jointParent;   ///< where the rope starts
    engine::Ref<engine::Sceneling> _jointTarget;   ///< where it ends
    engine::Ref<engine::Sceneling> _jointFollower; ///< a kinematic body that the parcel hangs on
    float _jointFollowerAngularSpeed = 90;         ///< degrees per second
    engine::Ref<DronePackageDetector> _detector;
    engine::Ref<engine::Line> _rope;
    engine::Ref<DronePackage> _attachedPackage;
};

}
