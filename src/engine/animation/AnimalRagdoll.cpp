/*
 * Drops a figure into physics and puts it back under its animator. SetLimp acts on a change of
 * state: Fall notes the colliders and bone poses, then gives the listed bones bodies, capsules and
 * joints, and Restore undoes this from the same lists.
 */
#include "engine/animation/AnimalRagdoll.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Joint.h"

ENGINE_DESCRIBE(engine::AnimalRagdoll::Part) {
    ENGINE_FIELD(bone);
    ENGINE_FIELD(center);
    ENGINE_FIELD(axis);
    ENGINE_FIELD(radius);
    ENGINE_FIELD(height);
    ENGINE_FIELD(mass);
}
ENGINE_DESCRIBE(engine::AnimalRagdoll) {
    ENGINE_FIELD(m_Parts);
    ENGINE_FIELD(m_Limit);
    ENGINE_FIELD(m_Topple);
}

namespace engine {

void AnimalRagdoll::SetLimp(bool isLimp) {
    // Asking twice for the same state does nothing, so Fall cannot note poses that are already
    // limp.
    if (std::exchange(m_IsLimp, isLimp) == isLimp) return;
    FindComponent<Animator>()->SetEnabled(!isLimp);
    isLimp ? Fall() : Restore();
}

void AnimalRagdoll::Fall() {
    const auto own = FindComponent<Body>();
    const Vector3 velocity = own ? own->Velocity() : Vector3();
    if (own) {
        m_WasKinematic = own->IsKinematic();
        own->SetKinematic(true);
    }
    Sceneling()->FindAll(m_OwnColliders);
    // Colliders that were off before the fall leave the list, or Restore would switch them on.
    m_OwnColliders.RemoveAll([](const auto& collider) { return !collider->IsEnabled(); });
    for (const auto& collider : m_OwnColliders) collider->SetEnabled(false);

    for (const Part& part : m_Parts) {
        const auto bone = Sceneling()->FindDeep(part.bone);
        // Looked up before this bone gets its own body. Parents are listed first, so theirs
        // already exists; finding the figure's own body marks a first part, which gets the
        // sideways push and no joint.
        const auto above = bone->FindInParents<Body>();
        m_Poses.Add({bone, bone->LocalPosition(), bone->LocalRotation()});
        bone->SetLayer(Sceneling()->Layer());
        const auto body = bone->AddComponent<Body>();
        const auto capsule = bone->AddComponent<CapsuleCollider>();
        capsule->SetCenter(part.center);
        capsule->SetAxis(part.axis);
        capsule->SetRadius(part.radius);
        capsule->SetHeight(part.height);
        body->SetMass(part.mass);
        body->SetAngularDrag(2);
        body->SetVelocity(above == own ? velocity + Sceneling()->Right() * -m_Topple : velocity);
        if (above != own) {
            const auto joint = bone->AddComponent<CharacterJoint>();
            joint->SetLimits(-m_Limit, m_Limit, m_Limit, m_Limit);
            joint->SetConnectedBody(above);
            // Joints go to the front, so Restore destroys them before the bodies they connect:
            // parts A and B give joint B, capsule A, body A, capsule B, body B.
            m_Added.Insert(0, joint);
        }
        m_Added.Add(capsule);
        m_Added.Add(body);
    }
}

void AnimalRagdoll::Restore() {
    for (const auto& added : std::exchange(m_Added, {}))
        if (added) added->Destroy();
    for (const auto& [bone, position, rotation] : std::exchange(m_Poses, {}))
        bone->SetLocalPose(position, rotation, bone->LocalScale());
    for (const auto& collider : std::exchange(m_OwnColliders, {})) collider->SetEnabled(true);
    if (const auto own = FindComponent<Body>()) own->SetKinematic(m_WasKinematic);
}

}
