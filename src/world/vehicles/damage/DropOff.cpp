/*
 * Tears a part off its vehicle as a body of its own and can put it back. A dent event compares the
 * mesh's structural damage with the limit and starts the tear-off; the place, tag and limit
 * remembered beforehand are what a repair returns to. A timer hides the fallen part after a while,
 * and the repair has to cancel it.
 */
#include "world/vehicles/damage/DropOff.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Tags.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/vehicles/damage/CrumpleMesh.h"

ENGINE_DESCRIBE(App::DropOff) { ENGINE_FIELD(impactLimit); }

namespace App {

void DropOff::Initialize(const engine::Ref<VehicleComponents>&) {
    crumpleMesh = GetComponentSafe<CrumpleMesh>(this);
    if (crumpleMesh) crumpleMesh->OnDeform().AddUnique(this, &DropOff::OnDeform);
    RememberPlace();
}

void DropOff::RememberPlace() {
    const auto object = Sceneling();
    tagOrg = object->Tag();
    parentOrg = object->Parent();
    originalLocalPosition = object->LocalPosition();
    originalLocalRotation = object->LocalRotation();
    impactLimitOrg = impactLimit;
    isInitialized = true;
}

void DropOff::Deinitialize() {
    if (crumpleMesh) crumpleMesh->OnDeform().Remove(this, &DropOff::OnDeform);
}

void DropOff::OnDeform() {
    // Once the part is off, further dents neither drop it again nor restart its timer.
    if (!isDroppedOff && crumpleMesh->StructuralDamage() > impactLimit) Process();
}

/// Just outside its flat side: a door would stand upright for good on the edge that it fell on.
static engine::Vector3 LopsidedCenter(const engine::BoxCollider& box) {
    constexpr float Outside = 0.03f; // metres
    const engine::Vector3 size = box.Size();
    engine::Vector3 center = box.Center();
    // The thinnest axis wins: a box of 1.2 by 1.0 by 0.1 centred on zero ends in the last branch,
    // with z at 0.05 + 0.03 = 0.08.
    if (size.x <= size.y && size.x <= size.z)
        center.x += size.x / 2 + Outside;
    else if (size.y <= size.z)
        center.y += size.y / 2 + Outside;
    else
        center.z += size.z / 2 + Outside;
    return center;
}

void DropOff::Process() {
    // In low quality nobody initialises it, yet explosions and weapons tear it off.
    if (!isInitialized) RememberPlace();
    const auto object = Sceneling();
    // Read before the parent is cleared, since the carrier cannot be found afterwards; the part
    // then flies on at the speed the vehicle had at that point instead of starting from rest.
    const auto carrier = object->FindInParents<engine::Body>();
    const engine::Vector3 velocity = carrier ? carrier->VelocityAt(object->Position()) : engine::Vector3();
    object->SetTag(Tags::FallenVehiclePart);
    object->SetParent({});
    if (const auto collider = FindComponent<engine::Collider>()) collider->SetEnabled(true); // it was off in traffic
    rigidbody = object->FindOrAdd<engine::Body>();
    rigidbody->SetKinematic(false);
    rigidbody->SetUsesGravity(true);
    rigidbody->SetMass(20);
    if (const auto box = FindComponent<engine::BoxCollider>()) rigidbody->SetCenterOfMass(LopsidedCenter(*box));
    rigidbody->SetVelocity(velocity);
    isDroppedOff = true;
    deactivationTimer.Cancel();
    deactivationTimer = CallLater(DEACTIVATION_TIME, [this] { Sceneling()->SetActive(false); });
}

void DropOff::Repair() {
    if (!isInitialized) return;
    const auto object = Sceneling();
    if (rigidbody) rigidbody->Destroy();
    rigidbody = {};
    if (object->Parent() != parentOrg) object->SetParent(parentOrg, false);
    // Local values only fit under the old parent, so this follows the reattachment.
    object->SetLocalPosition(originalLocalPosition);
    object->SetLocalRotation(originalLocalRotation);
    object->SetTag(tagOrg);
    object->SetActive(true);
    impactLimit = impactLimitOrg;
    if (crumpleMesh) crumpleMesh->Repair(1);
    // Otherwise a pending timer would hide the part on the repaired vehicle.
    deactivationTimer.Cancel();
    isDroppedOff = false;
}

}
