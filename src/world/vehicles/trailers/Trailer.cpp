/*
 * Couples a trailer to a towing vehicle by a joint and turns its wheel meshes with its speed. The
 * trailer holds the joint, its connector the state of the coupling. Connect lines the trailer up,
 * creates the joint and then sets its anchors; Disconnect takes this back. It also runs when the
 * towing vehicle dies or when a physics step finds the hitch gone or too far away.
 */
#include "world/vehicles/trailers/Trailer.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/physics/Joint.h"
#include "engine/physics/Wheel.h"
#include "world/characters/damage/Health.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/trailers/TrailerHitch.h"

ENGINE_DESCRIBE(App::Trailer) {
    ENGINE_FIELD(WheelColliders);
    ENGINE_FIELD(WheelMeshes);
}
ENGINE_DESCRIBE(App::TrailerConnector_Child) { ENGINE_FIELD(Stand); }

namespace App {

using engine::Ref, engine::Vector3;

void Trailer::OnInitialize() {
    connectorChild = FindInChildren<TrailerConnector_Child>();
    connectorChild->Initialize(this);
    AllRenderers.Clear();
    Sceneling()->FindAllInChildren(AllRenderers);
    thisRigidbody = FindComponent<engine::Body>();
}

void Trailer::OnUpdate(float deltaTime) {
    constexpr float wheelMeshRotationSpeedConstant = 50;
    // Only the speed along the trailer counts, so sliding sideways does not turn the wheels.
    const float spin =
        Dot(thisRigidbody->Velocity(), Sceneling()->Forward()) * wheelMeshRotationSpeedConstant * deltaTime;
    for (int i = 0; i < WheelColliders.Count(); ++i) {
        // At 10 m/s and a step of 0.02 s the spin is 10, which a radius of 0.5 at scale 1 turns
        // into 20. Meshes pair with colliders by index, so there must be at least as many.
        const float angle = spin / (WheelColliders[i]->Radius() * WheelColliders[i]->Sceneling()->Scale().y);
        // A radius or scale of zero gives infinity or NaN, which would spoil the mesh's rotation.
        if (std::isfinite(angle)) WheelMeshes[i]->Rotate({angle, 0, 0});
    }
}

Ref<VehicleComponents> Trailer::ConnectedVehicle() const {
    return connectorChild ? connectorChild->ConnectedVehicle() : nullptr;
}

void Trailer::Disconnect() {
    if (connectorChild) connectorChild->Disconnect();
}

void Trailer::CreateJoint() {
    if (confJoint) return;
    confJoint = Sceneling()->AddComponent<engine::ConfigurableJoint>();
    // Sets the order of the limits below: up is the yaw axis, right the pitch axis, and roll is
    // left as the third.
    confJoint->SetAxis(Vector3::Up, Vector3::Right);
    constexpr float Limits[] = {65, 15, 10}; // degrees of yaw, pitch and roll
    for (int axis = 0; axis < 3; ++axis) {
        // No sliding along any axis, so the trailer can only turn about the anchor.
        confJoint->SetAlong(axis, {.motion = engine::Motion::Locked});
        confJoint->SetAbout(axis, {.motion = engine::Motion::Limited, .low = -Limits[axis], .high = Limits[axis]});
    }
    thisRigidbody->AddForce({0, 0.5f, 0}); // wakes it
}

void Trailer::DestroyJoint() {
    if (confJoint) confJoint->Destroy();
    // CreateJoint returns early while this is set, so the next coupling depends on its being
    // cleared.
    confJoint = {};
}

// --- The coupling

void TrailerConnector_Child::Initialize(const Ref<Trailer>& trailer) {
    if (std::exchange(initialized, true)) return;
    vehicleComponents = FindInParents<App::VehicleComponents>();
    ParentTrailer = trailer;
    attachParticles = FindInChildren<engine::Particles>(true);
}

void TrailerConnector_Child::Connect(const Ref<TrailerConnector_Parent>& hitch,
                                     const Ref<App::VehicleComponents>& towingVehicle) {
    connectedVehicle = towingVehicle;
    connectedParentConnector = hitch;
    towingVehicle->health->OnDie().AddUnique(this, &TrailerConnector_Child::Disconnect);

    // The joint's limits count from how the two stand now, so line the trailer up behind the hitch first.
    const auto trailer = ParentTrailer->Sceneling();
    // Taken in the trailer's own frame, so it still names the coupling after the trailer has been
    // moved.
    const Vector3 anchor = trailer->PointToLocal(Sceneling()->Position());
    const engine::Quaternion rotation = towingVehicle->Sceneling()->Rotation();
    // With the anchor at (0, 0, 4), the hitch at (10, 0, 0) and no rotation, the trailer goes to
    // (10, 0, -4) and the coupling meets the hitch.
    trailer->SetPose(hitch->Sceneling()->Position() - rotation * anchor, rotation);
    ParentTrailer->CreateJoint();
    const auto& joint = ParentTrailer->Joint();
    joint->SetAnchor(anchor);
    joint->SetConnectedBody(towingVehicle->Rigidbody());
    // The same point as the first anchor, but in the towing vehicle's frame, so the joint starts
    // without a gap to close.
    joint->SetConnectedAnchor(towingVehicle->Sceneling()->PointToLocal(hitch->Sceneling()->Position()));
    if (Stand) Stand->SetEnabled(false);
    // A new coupling within a second of the last would otherwise be lifted by both runs.
    m_Bump.Stop();
    m_Bump = StartRunlet(Bump());
}

/// Frees wheels that the coupling has pressed into the ground.
engine::Runlet TrailerConnector_Child::Bump() {
    // Lifts by 1 m after half a second and by 0.25 m half a second later.
    for (const float height : {1.0f, 0.25f}) {
        co_await engine::Seconds(0.5f);
        ParentTrailer->Sceneling()->Translate(Vector3::Up * height, false);
    }
}

void TrailerConnector_Child::Disconnect() {
    if (connectedVehicle.IsEmpty()) return;
    // The reference may be set while its vehicle is gone; then only the unsubscribing is skipped
    // and the rest is still undone.
    if (connectedVehicle) connectedVehicle->health->OnDie().Remove(this, &TrailerConnector_Child::Disconnect);
    // Otherwise a trailer let go within the first second would still be lifted.
    m_Bump.Stop();
    ParentTrailer->DestroyJoint();
    connectedVehicle = {};
    connectedParentConnector = {};
    if (Stand) Stand->SetEnabled(true);
}

void TrailerConnector_Child::OnPhysicsStep(float) {
    if (connectedVehicle.IsEmpty()) return;
    // The hitch is tested first, because the distance needs its position.
    if (!connectedParentConnector ||
        Distance(connectedParentConnector->Sceneling()->Position(), Sceneling()->Position()) > DISTANCE_TO_DISCONNECT)
        Disconnect();
}

void TrailerConnector_Child::PlayParticles() {
    if (attachParticles) attachParticles->Play();
}

void TrailerConnector_Child::StopParticles() {
    if (attachParticles) attachParticles->Stop();
}

}
