/*
 * Fits the general gravity target to two sorts of owner: a ragdoll made of many bodies, and a
 * vehicle or prop with a single one. The base class calls these hooks in turn: the owner hook
 * collects bodies and mass, activation frees them for physics and watches their contacts, each
 * update adds the small extras of the current state, and the reset forgets everything. Drag,
 * kinematic state and contact watchers go through `Hold()`, which undoes them when the owner is
 * released.
 */
#include "world/abilities/gravity/GravityTargetKinds.h"
#include "engine/animation/Animator.h"
#include "engine/navigation/NavAgent.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/damage/IParalyzable.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/characters/ragdoll/RigidbodyExt.h"
#include "world/vehicles/mounts/Mount.h"

namespace App {

using engine::Body;
using engine::Ref;
using engine::Vector3;

constexpr float ParalyzeTime = 3; ///< seconds that a vehicle stays paralysed after its last tick

// --- Humans

void HumanGravityTarget::OnSetOwner() {
    m_HumanAgent = Owner()->FindComponent<App::HumanAgent>();
    helper = m_HumanAgent ? m_HumanAgent->RagdollHelper() : nullptr;
    interactor = m_HumanAgent ? m_HumanAgent->RagdollInteractor() : nullptr;
    bodyParts.Clear();
    // Without a ragdoll there is no body and no mass, and a later `Lift` returns without effect.
    if (!helper) return;
    for (const RagdollHelper::BodyPart& part : helper->BodyParts()) {
        if (!part.rigidbody) continue;
        RigidbodyExt::SetCollisionDetection(part.rigidbody, part.rigidbody->IsKinematic());
        bodyParts.Add(part.rigidbody);
    }
    // Needs the list filled above. Two bodies play different parts: the pelvis measures the rise,
    // while a random limb is the one held, so that people hang in different poses.
    SetRandomHoldRigidbody();
    SetRigidbody(GetPelvisRigidbody());
    SetMass(GetTotalMass());
}

Ref<Body> HumanGravityTarget::GetPelvisRigidbody() const {
    const auto* pelvis =
        bodyParts.Find([&](const Ref<Body>& part) { return part && part->Sceneling() == helper->pelvis; });
    // A ragdoll without a body on its pelvis is tracked by some other part.
    return pelvis ? *pelvis : GetRandomRigidbody();
}

Ref<Body> HumanGravityTarget::GetRandomRigidbody() const { return GetRandomElement(bodyParts); }
void HumanGravityTarget::SetRandomHoldRigidbody() { holdRigidbody = GetRandomElement(bodyParts, false); }

float HumanGravityTarget::GetTotalMass() const {
    // Summed anew on each call, so parts that have gone since then no longer count in the shares
    // of `Push`.
    return Sum(bodyParts, [](const Ref<Body>& part) { return part ? part->Mass() : 0.0f; });
}

bool HumanGravityTarget::SetHoldRigidbody(engine::HumanBone bone) {
    const auto transform = m_HumanAgent && m_HumanAgent->Animator() ? m_HumanAgent->Animator()->Bone(bone) : nullptr;
    const auto* found = bodyParts.Find([&](const Ref<Body>& part) { return part && part->Sceneling() == transform; });
    // If the bone has no body, the limb held so far stays and the caller gets false.
    if (found) holdRigidbody = *found;
    return found;
}

void HumanGravityTarget::OnActivate() {
    if (!helper) return;
    // The ragdoll must be on before any push, and recovery is turned off so that the person does
    // not get up in mid-air.
    helper->SetRagdolled(true);
    SetRecoverFromRagdoll(false);
    // Activation can happen again for the same owner, and a second set of watchers would report
    // each contact twice. The layers are read here, so a later change of `HitsPeople` has no
    // effect until the next owner.
    if (std::exchange(m_HasDetectors, true)) return;
    for (const auto& part : bodyParts)
        Hold().WatchContacts(part, HitLayers(), [this](const engine::Contact& contact) {
            // Limbs of one ragdoll touch each other all the time, which is no impact. Contacts
            // while rising, hovering or being pulled are dropped as well.
            const bool isOwnLimb = contact.object && contact.object->IsChildOf(Owner());
            if (State() == GravityState::Falling && !isOwnLimb) OnCollisionHit(contact);
        });
}

void HumanGravityTarget::OnReset() {
    // The body may serve another person soon: nothing of it is kept.
    m_HasDetectors = false;
    m_HumanAgent = {};
    holdRigidbody = {};
    helper = {};
    interactor = {};
    bodyParts.Clear();
}

void HumanGravityTarget::SetAutoStandUp(float time) {
    if (!interactor) return;
    // Reverses the block set on activation; otherwise the timer would start for somebody who may
    // not recover.
    SetRecoverFromRagdoll(true);
    interactor->SetStandUpTimer(time);
}

void HumanGravityTarget::SetDrag(float drag) {
    for (const auto& part : bodyParts) Hold().SetDrag(part, drag);
}

// The drag calms the swinging while hovering. It is taken off before a fall or throw, which it
// would slow down.
void HumanGravityTarget::OnZeroGravityChanged(bool isActive) {
    if (isActive)
        SetDrag(1);
    else
        Hold().RestoreDrag();
}

void HumanGravityTarget::OnUpdate(float deltaTime) {
    // A slow turn about the vertical axis: 80 kg at a step of 0.02 s gives a torque of 1.6. The
    // body needs no check, since `Update` has just made it.
    if (State() == GravityState::ZeroGravity) Rigidbody()->AddTorque(Vector3::Up * (Mass() * deltaTime));
    // Somebody caught while getting up cannot fall again until that blend is over.
    const bool isCarried =
        State() == GravityState::Rising || State() == GravityState::ZeroGravity || State() == GravityState::Pulling;
    if (isCarried && helper && helper->State() == RagdollState::animated) helper->SetRagdolled(true);
}

/// The whole body's momentum on one limb would stretch the joints for several steps. The limb gets enough steady
/// force to lead, and the rest is distributed by mass.
void HumanGravityTarget::Push(const Ref<Body>& body, Vector3 force, engine::Push mode) {
    const float total = GetTotalMass();
    if (total <= 0) return;
    // Example: 1000 of steady force on an 80 kg person puts 250 on the held limb and spreads 750
    // by mass, so an 8 kg limb gets 75 and the sum stays 1000. An impulse has no lead: each part
    // gains the same speed and the pose is kept.
    const float lead = mode == engine::Push::Force ? 0.25f : 0;
    body->AddForce(force * lead, mode);
    for (const auto& part : bodyParts)
        if (part) part->AddForce(force * ((1 - lead) * part->Mass() / total), mode);
}

void HumanGravityTarget::SetZeroVelocity() {
    for (const auto& part : bodyParts)
        if (part) part->SetVelocity({});
}

void HumanGravityTarget::SetPosition(Vector3 position) {
    if (!holdRigidbody) return;
    // Every part moves by the same offset, so the pose survives. With the held limb at height 2
    // and a goal at height 5, a pelvis at height 1 goes to 4.
    const Vector3 shift = position - holdRigidbody->Position();
    for (const auto& part : bodyParts)
        if (part) part->MoveTo(part->Position() + shift, part->Rotation());
}

const AbilityClips& HumanGravityTarget::KillSounds() const {
    return interactor ? interactor->deathSoundClips : GravityTarget::KillSounds();
}

// --- Vehicles and props

void VehicleGravityTarget::OnSetOwner() {
    SetRigidbody(Owner()->FindComponent<Body>());
    // An owner without a body of its own gets mass 0 and cannot be lifted.
    SetMass(Rigidbody() ? Rigidbody()->Mass() : 0);
    InitParalyzables();
    Paralyze(ParalyzeTime);
}

void VehicleGravityTarget::InitParalyzables() {
    // Collected once per owner. Parts may be destroyed later, which is why `Paralyze` checks each
    // one.
    paralyzables.Clear();
    Owner()->FindAllInChildren(paralyzables);
    // A paralysed horse drops limp to the ground and dies.
    paralyzables.RemoveAll(
        [](const Ref<IParalyzable>& part) { return part.Is<AgentComponent>() || part.Is<MountController>(); });
}

void VehicleGravityTarget::Paralyze(float duration) {
    for (const auto& part : paralyzables)
        if (part) part->Paralyze(duration);
}

void VehicleGravityTarget::OnActivate() {
    const Ref<Body> body = Rigidbody();
    if (!body) return;
    body->SetUsesGravity(true);
    // Has to be done before the lift pushes, since a kinematic or frozen body would not move.
    Hold()
        .SetKinematic(body, false) // parked aircraft and mounts are
        .SetDrag(body, 1)
        .SetAngularDrag(body, 0)
        .SetFrozen(body, engine::Freeze::Nothing);
    // Whatever else moves the object is switched off through the hold, so that it works again
    // after the release.
    if (const auto walker = Owner()->FindComponent<engine::NavAgent>()) Hold().SetEnabled(walker, false);
    if (const auto horse = Owner()->FindComponent<MountController>()) { // its steps would hold it in place
        Hold().SetEnabled(horse, false);
        // Stops the walking animation. The handler is expected on the same object as the mount's
        // controller.
        Owner()->FindComponent<MountAnimatorHandler>()->SetMovement(0, 0);
    }
    // Watched once per owner. Unlike a person's, these contacts are passed on in every state, so
    // the user decides by setting `CollisionHit` when they matter.
    if (!std::exchange(m_HasDetector, true))
        Hold().WatchContacts(body, HitLayers(), [this](const engine::Contact& contact) { OnCollisionHit(contact); });
}

void VehicleGravityTarget::OnReset() {
    m_HasDetector = false;
    paralyzables.Clear();
}

void VehicleGravityTarget::OnUpdate(float deltaTime) {
    // Renewed in each step, so the vehicle stays paralysed however long it is held and recovers a
    // few seconds after the last one.
    Paralyze(ParalyzeTime);
    // The random vector serves as a drift direction here. Its length is at most 1, so 1000 kg at a
    // step of 0.02 s gets no more than 20 newtons, a barely visible glide.
    if (State() == GravityState::ZeroGravity) Rigidbody()->AddForce(torque * (Mass() * deltaTime));
}

}
