/*
 * Carries one caught body around a tornado and then lets it drop. `Activate` has the subclass
 * choose the body and mass, ties that body to the tornado with a spring and starts the rise; each
 * physics step then pushes it round the axis. `Fall` cuts the spring and starts a timer, and the
 * first impact or the end of that time makes `OnFrame` call `Deactivate`, which undoes the hold
 * and destroys the component. People are held by a random ragdoll part, vehicles by their root
 * body.
 */
#include "world/abilities/gravity/TornadoItems.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/math/Random.h"
#include "engine/physics/Joint.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/IParalyzable.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/characters/ragdoll/RagdollInteractor.h"

ENGINE_DESCRIBE(App::TornadoItemBase) {}
ENGINE_DESCRIBE(App::HumanTornadoItem) {}
ENGINE_DESCRIBE(App::VehicleTornadoItem) {}

namespace App {

using engine::Body, engine::Quaternion, engine::Random, engine::Ref, engine::Vector3;

void TornadoItemBase::Activate(const Ref<ITornado>& source) {
    tornado = source;
    m_Audio = FindComponent<engine::AudioSource>();
    // An item caught again while active keeps its body and hold; just the spring, spin and state
    // are renewed.
    if (!m_IsActive) {
        m_Hold = BodyHold(Sceneling(), [this] { Deactivate(); });
        OnActivate();
    }
    if (!holderRigidBody) return engine::Log::Error("HolderRigidBody is null. Parent = {0}", Sceneling()->Name());
    SetSpringJoint();
    // The spin grows with mass: 80 kilograms and a draw of 2 give 160, which the whole-number
    // draws below then multiply for y and z.
    const float spin = Random::Range(1.0f, 3.0f) * m_Mass;
    rotateForce = {0, spin * float(Random::Range(1, 3)), spin * float(Random::Range(1, 3))};
    isOnGroudAfterFalling = false;
    m_IsActive = true;
    SetEnabled(true);
    m_State = GravityState::Rising;
}

void TornadoItemBase::SetSpringJoint() {
    constexpr float Damper = 0.2f;
    // Without this, a body caught a second time would hang on two springs.
    RemoveSpring();
    springJoint = holderRigidBody->Sceneling()->AddComponent<engine::SpringJoint>();
    // Scaled by mass so that light and heavy bodies are drawn in alike: at a ratio of 0.45, 80
    // kilograms give 36 newtons per metre and 1000 give 450.
    springJoint->SetSpring(m_Mass * tornado->SpringStrengthRatio(), Damper);
    springJoint->SetConnectedBody(tornado->TornadoRigidBody());
    MoveAnchor();
}

/// Level with the body, so the spring only pulls inwards.
void TornadoItemBase::MoveAnchor() {
    // Repeated each physics step because the body climbs: at height 12, with the tornado at 5, the
    // anchor goes to 7.
    if (springJoint)
        springJoint->SetConnectedAnchor(
            {0, holderRigidBody->Position().y - tornado->TornadoRigidBody()->Position().y, 0});
}

void TornadoItemBase::RemoveSpring() {
    if (springJoint) springJoint->Destroy();
}

void TornadoItemBase::WatchImpacts(const Ref<Body>& body) {
    m_Hold.WatchContacts(body, GravityTarget::hitMask, [this](const engine::Contact& contact) {
        // Just a flag, which `OnFrame` acts on. Deactivating here would clear the callback and the
        // state that the next line still needs.
        if (m_State == GravityState::Falling) isOnGroudAfterFalling = true;
        // Called through a copy, because the callback may clear `CollisionHit` while it runs.
        if (const auto callback = CollisionHit) callback(*this, contact);
    });
}

void TornadoItemBase::OnFrame(float) {
    if (!m_IsActive) return;
    // A falling item no longer needs its tornado and ends by impact or timer; one still whirling
    // ends as soon as the tornado is gone.
    if (isOnGroudAfterFalling || !holderRigidBody ||
        (m_State == GravityState::Falling ? deactivationTimer.Done() : !tornado))
        Deactivate();
    else if (m_State != GravityState::Falling)
        OnUpdate();
}

void TornadoItemBase::OnPhysicsStep(float step) {
    if (!m_IsActive || m_State == GravityState::Falling || !tornado || !holderRigidBody) return;
    MoveAnchor();
    const Vector3 axis = RotateAxis().Unit();
    // The line from the axis out to the body, without its part along the axis. It is turned by
    // `angle` about the axis and then tilted about itself, so the tilt changes only the part of
    // the push at right angles to it.
    const Vector3 radial =
        ProjectOnPlane(holderRigidBody->Position() - tornado->TornadoRigidBody()->Position(), axis).Unit();
    const Vector3 direction =
        Quaternion::AngleAxis(TornadoLift(), radial) * (Quaternion::AngleAxis(angle, axis) * radial);
    // At a ratio of 11, 80 kilograms are pushed with 880 newtons. For a person this is the mass of
    // the whole ragdoll, acting on the one part that is held.
    holderRigidBody->AddForce(direction * (m_Mass * tornado->RotateForceRatio()));
    // As an impulse, so that it can be limited before the solver sees it: the holder may be a forearm.
    holderRigidBody->AddTorque(rotateForce * step, engine::Push::Impulse);
    holderRigidBody->SetAngularVelocity(
        ClampLength(holderRigidBody->AngularVelocity(), holderRigidBody->MaxAngularSpeed()));
}

void TornadoItemBase::Fall(float deactivateAfter) {
    // From here on the physics step stops pushing and an impact counts as the landing.
    m_State = GravityState::Falling;
    RemoveSpring();
    SetEnabled(true); // it is off while it is too far from the tornado
    if (deactivateAfter <= 0)
        Deactivate();
    else
        deactivationTimer.Run(deactivateAfter);
}

// Also called for an item that never became active. The component is destroyed, so a later capture
// adds a new one.
void TornadoItemBase::Deactivate() {
    RemoveSpring();
    m_Hold.Release();
    m_State = GravityState::None;
    CollisionHit = {};
    m_IsActive = false;
    Destroy();
}

void TornadoItemBase::PlaySound(const engine::Held<engine::AudioClip>& clip) const { PlayOneShotSafe(m_Audio, clip); }

void HumanTornadoItem::OnActivate() {
    const auto helper = FindComponent<RagdollHelper>();
    health = FindComponent<Health>();
    interactor = FindComponent<RagdollInteractor>();
    // Leaves the holder null, so that `Activate` reports it and the item stays inactive.
    if (!helper) return;
    helper->SetRagdolled(true);
    engine::List<Ref<Body>> parts;
    for (const RagdollHelper::BodyPart& part : helper->BodyParts()) {
        if (!part.rigidbody) continue;
        parts.Add(part.rigidbody);
        m_Hold.SetDrag(part.rigidbody, 1).SetDetection(part.rigidbody, engine::Detection::Continuous);
        // Each part is watched, not just the held one, so whichever limb lands first ends the
        // fall.
        WatchImpacts(part.rigidbody);
    }
    holderRigidBody = GetRandomElement(parts);
    m_Mass = helper->GetTotalBodyMass();
    m_Hold.BlockStandUp();
}

// The pointer leads into the interactor, so use it at once and do not keep it.
const AbilityClips* HumanTornadoItem::KillSounds() const {
    return interactor && health && health->GetCurrentHealth() > 0 ? &interactor->deathSoundClips : nullptr;
}

void VehicleTornadoItem::OnActivate() {
    Sceneling()->FindAllInChildren(paralyzables);
    // Its riders have their own.
    paralyzables.RemoveAll([](const Ref<IParalyzable>& part) { return part.Is<AgentComponent>(); });
    // Paralyses at once instead of waiting for the next frame.
    OnUpdate();
    holderRigidBody = FindComponent<Body>();
    if (!holderRigidBody) return;
    m_Mass = holderRigidBody->Mass();
    holderRigidBody->SetUsesGravity(true);
    // No angular drag, so that the spin given by the torque is not braked.
    m_Hold.SetDrag(holderRigidBody, 1)
        .SetAngularDrag(holderRigidBody, 0)
        .SetFrozen(holderRigidBody, engine::Freeze::Nothing);
    WatchImpacts(holderRigidBody);
}

void VehicleTornadoItem::OnUpdate() {
    constexpr float Seconds = 3;
    // Asked for anew each frame until the fall begins, when `OnFrame` stops calling this. A part
    // may have been destroyed since it was collected.
    for (const auto& part : paralyzables)
        if (part) part->Paralyze(Seconds);
}

}
