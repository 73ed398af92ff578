/*
 * Throws one vehicle part clear as a free rigid body and later puts it back where it hung. The
 * constructor records the parent and local pose, so it has to run while the part is still
 * attached. Drop detaches the part and gives it physics, and Reset takes that physics away and
 * restores the recorded place. The two are paired by m_IsDropped, so a Reset with no Drop before
 * it changes nothing.
 */
#include "world/vehicles/damage/DynamicDropoffPart.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "world/vehicles/damage/DeformationController.h"
#include "world/vehicles/damage/DropOff.h"

ENGINE_DESCRIBE(App::AdditionalPart) {
    ENGINE_FIELD(Transform);
    ENGINE_FIELD(Mass);
    ENGINE_FIELD(AdditionalExplosionForce);
    ENGINE_FIELD(ExplosionCenterOffset);
}

namespace App {

using engine::Random, engine::Vector3;

DynamicDropoffPart::DynamicDropoffPart(const engine::Ref<engine::Sceneling>& part, float mass, float additionalForce,
                                       Vector3 explosionCenterOffset)
    : Part(part),
      Mass(mass),
      AdditionalForce(additionalForce),
      ExplosionCenterOffset(explosionCenterOffset),
      originalParent(part->Parent()),
      localPos(part->LocalPosition()),
      localScale(part->LocalScale()),
      localRot(part->LocalRotation()) {}

void DynamicDropoffPart::Drop(Vector3 vehicleVelocity) {
    if (!Part || !Part->Parent()) return; // it came off earlier and lies elsewhere
    m_IsDropped = true;
    if (const auto dropOff = Part->FindComponent<DropOff>()) dropOff->Now();
    Part->SetParent({});
    if (!Part->FindComponent<engine::Collider>()) collider = AddBoxAroundRenderer(Part);
    // The part may already have a body, so its kinematic, gravity and mass settings are all
    // written here instead of relying on defaults.
    rigidbody = Part->FindOrAdd<engine::Body>();
    rigidbody->SetKinematic(false);
    rigidbody->SetUsesGravity(true);
    rigidbody->SetMass(Mass);
    // The drawn value is stored, so later drops of the same part reuse it.
    if (AdditionalForce == 0) AdditionalForce = Random::Range(0.5f, 3.0f);

    const Vector3 position = Part->Position();
    const Vector3 offset =
        Part->PointToWorld(ExplosionCenterOffset + Vector3::Right * Random::Range(-0.3f, 0.3f)) - position;
    // The turn about the vertical axis below keeps the height of the offset but lets the blast
    // come from any side. An offset of (0, -2, -4) on an upright, unscaled part stays 2 below it
    // and about 4 away, before this jitter.
    const Vector3 jitter{Random::Range(-1.0f, 1.0f), Random::Range(-1.0f, 1.0f), Random::Range(-1.0f, 1.0f)};
    const Vector3 center =
        position + engine::Quaternion::AngleAxis(Random::Range(0.0f, 360.0f), Vector3::Up) * offset + jitter;
    rigidbody->SetVelocity(vehicleVelocity);
    rigidbody->AddExplosion(Mass * AdditionalForce * Random::Range(0.6f, 1.4f), center, 30);
}

void DynamicDropoffPart::Reset() {
    if (!std::exchange(m_IsDropped, false) || !Part) return;
    if (rigidbody) rigidbody->Destroy();
    if (collider) collider->Destroy();
    // The parent goes first, because the recorded pose is relative to it.
    Part->SetParent(originalParent, false);
    Part->SetLocalPose(localPos, localRot, localScale);
}

}
