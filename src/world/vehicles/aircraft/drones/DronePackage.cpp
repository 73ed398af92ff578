/*
 * Lets a drone find a parcel, carry it on a rope and set it down at its destination. The detector
 * follows one parcel in its trigger and reports changes by an event; the module takes that parcel
 * and hangs it by a joint on a follower body, which OnLateFrame moves along below the drone.
 * Floors are considered both while carrying and on release, so that the parcel does not end up
 * inside them. Release is the common end, whether the parcel was delivered or destroyed or the
 * module shuts down.
 */
#include "world/vehicles/aircraft/drones/DronePackage.h"
#include "engine/core/Describe.h"
#include "engine/effects/Line.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Joint.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/TextColors.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::DronePackage) {
    ENGINE_FIELD(_rigidbody);
    ENGINE_FIELD(_collider);
}
ENGINE_DESCRIBE(App::DronePackageDetector) { ENGINE_FIELD(_collider); }
ENGINE_DESCRIBE(App::DronePackageModule) {
    ENGINE_FIELD(_jointParent);
    ENGINE_FIELD(_jointTarget);
    ENGINE_FIELD(_jointFollower);
    ENGINE_FIELD(_jointFollowerAngularSpeed);
    ENGINE_FIELD(_detector);
    ENGINE_FIELD(_rope);
}

namespace App {

using engine::Ref, engine::Vector3;

// It stays where it was placed until the first Attach frees the body.
void DronePackage::OnInitialize() { _rigidbody->SetKinematic(true); }

void DronePackage::Attach(const Ref<engine::Sceneling>& joint) {
    _previousParent = Sceneling()->Parent();
    // As a trigger it does not collide with the drone or its surroundings while it swings.
    _collider->SetTrigger(true);
    _rigidbody->SetKinematic(false);
    Sceneling()->SetParent(joint);
    // Brings the parcel's anchor onto the joint: below an upright, unscaled joint at height 10 the
    // parcel's origin lies at 9.65.
    Sceneling()->SetPose(joint->PointToWorld(-Anchor), joint->Rotation()); // the joint's rest pose
    _joint = Sceneling()->AddComponent<engine::CharacterJoint>();
    _joint->SetAnchor(Anchor);
    _joint->SetConnectedAnchor({});
    _joint->SetConnectedBody(joint->FindComponent<engine::Body>());
}

void DronePackage::Detach() {
    _collider->SetTrigger(false);
    Sceneling()->SetParent(_previousParent);
    if (const auto joint = std::exchange(_joint, {})) joint->Destroy();
    // A sleeping body would stay in the air although its joint is gone.
    _rigidbody->Wake();
}

// --- Detector

void DronePackageDetector::SetPackage(const Ref<DronePackage>& package) {
    _package = package;
    OnPackageChanged.Raise(package);
}

void DronePackageDetector::Empty() {
    _current = {};
    SetPackage({});
}

void DronePackageDetector::OnTriggerEnter(const Ref<engine::Collider>& other) {
    if (_current || other->Sceneling()->Tag() != Tags::DronePackage || !other->Body()) return;
    const auto package = other->Body()->FindComponent<DronePackage>();
    if (!package) return;
    _current = other;
    SetPackage(package);
    // If one parcel leaves and another enters within half a second, the earlier check would find
    // _current set and go on beside the new one.
    StopAllRunlets();
    StartRunlet(CheckStillInReach());
}

void DronePackageDetector::OnTriggerExit(const Ref<engine::Collider>& other) {
    if (other == _current) Empty();
}

engine::Runlet DronePackageDetector::CheckStillInReach() {
    // IsEmpty is true for a cleared reference, not for one whose collider was destroyed. That one
    // stays in the loop until the test of _current below clears it.
    while (!_current.IsEmpty()) {
        co_await engine::Seconds(0.5f);
        // A trigger exit may have emptied it during the wait.
        if (_current.IsEmpty()) break;
        std::array<Ref<engine::Collider>, 16> found;
        const int count =
            engine::Physics::FindInSphere(found, Sceneling()->Position() + _collider->Center(), _collider->Radius(),
                                          {.layers = LayerMasks::Of({Layers::Default}), .hitsTriggers = false});
        if (!_current || std::find(found.begin(), found.begin() + count, _current) == found.begin() + count) Empty();
    }
}

// --- Module

void DronePackageModule::OnInitialize() {
    _detector->OnPackageChanged.Add(this, &DronePackageModule::OnPackageChanged);
    _rope->SetPointCount(2);
    _rope->SetEnabled(false);
}

void DronePackageModule::OnDeinitialize() {
    _detector->OnPackageChanged.Remove(this, &DronePackageModule::OnPackageChanged);
    Release(); // or the parcel would hang in the air for good
}

bool DronePackageModule::InTargetDestination() const {
    // The parcel must be nearer than 4 m: at 3 m the square is 9, at exactly 4 m it is 16 and no
    // longer enough.
    constexpr float DeliverSqrDistance = 16;
    const auto destination = DeliveryObjective ? DeliveryObjective->DeliveryDestination() : nullptr;
    return destination && _attachedPackage &&
           (_attachedPackage->Position() - destination->Position()).LengthSquared() < DeliverSqrDistance;
}

void DronePackageModule::AttachDetectedPackage() {
    if (!CanAttach()) return;
    // Outside the drone's hierarchy the follower no longer tilts with it. Its pose must be set
    // before Attach, which places the parcel by it.
    _jointFollower->SetParent({});
    _jointFollower->SetPose(RopeEnd(), _jointTarget->Rotation());
    _attachedPackage = _detector->Package();
    _attachedPackage->Attach(_jointFollower);
    _rope->SetEnabled(true);
    OnPackageAttachedStateChanged.Raise();
}

void DronePackageModule::DetachPackage() {
    constexpr int WrongPlaceText = 20818;
    if (!CanDetach()) return;
    if (InTargetDestination()) return Release();
    ServiceLocator::SendMessage(MessageID::GUI::ShowText, this,
                                LocalizationManager::Instance().GetColoredText(WrongPlaceText, TextColors::Refusal));
}

/// The place, or so far above a floor between it and the drone.
static Vector3 KeepAboveFloor(Vector3 place, Vector3 drone, float height) {
    constexpr engine::LayerMask Floors = LayerMasks::Of({Layers::Ground, Layers::Climbable, Layers::NotClimb});
    const Vector3 up = Vector3::Up * height;
    // The line runs straight down from the drone's height. For a place at 0.4, a height of 0.6 and
    // a floor at 0 it ends at -0.2 and hits, which gives 0.6; for a place at 2 it ends at 1.4 and
    // the place is kept.
    const auto floor =
        engine::Physics::CastLine({place.x, drone.y, place.z}, place - up, {.layers = Floors, .hitsTriggers = false});
    return floor ? floor.point + up : place;
}

Vector3 DronePackageModule::RopeEnd() const {
    // The anchor is 0.35 + 0.25 = 0.6 m above the parcel's underside.
    return KeepAboveFloor(_jointTarget->Position(), Position(), DronePackage::Anchor.y + DronePackage::HalfHeight);
}

void DronePackageModule::Release() {
    // A destroyed parcel is not empty and must pass here, so that the rope is hidden, the follower
    // returns and listeners are told.
    if (_attachedPackage.IsEmpty()) return;
    if (const auto package = std::exchange(_attachedPackage, {})) {
        package->SetPosition(KeepAboveFloor(package->Position(), Position(), DronePackage::HalfHeight)); // it swings
        package->Detach();
    }
    _rope->SetEnabled(false);
    if (_jointFollower) _jointFollower->SetParent(_jointParent);
    OnPackageAttachedStateChanged.Raise();
}

void DronePackageModule::OnLateFrame(float deltaTime) {
    if (!_attachedPackage) return Release(); // its quest may have destroyed it
    const Vector3 end = RopeEnd();
    // The end is above its target just when a floor has pushed it up.
    const bool stands = end.y > _jointTarget->Position().y;
    const Vector3 speed = vehicle->Rigidbody()->Velocity();
    if (stands && speed.y < 0) // it does not come down into the parcel
        vehicle->Rigidbody()->SetVelocity({speed.x, 0, speed.z});
    // The position follows at once, the rotation at a limited speed: at 90 degrees per second, 1.8
    // degrees in a frame of 0.02 s.
    _jointFollower->SetPose(end, RotateTowards(_jointFollower->Rotation(), _jointTarget->Rotation(),
                                               _jointFollowerAngularSpeed * deltaTime));
    _rope->SetPoint(0, _jointParent->Position());
    _rope->SetPoint(1, _jointFollower->Position());
}

}
