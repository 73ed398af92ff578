/*
 * Decides what may travel through one portal, notices when it crosses the plane and moves it to
 * the exit. Trigger events map a collider to the object that really travels and keep a record of
 * it; the crossing test and the move happen in OnFrame. Two guards keep an object from going
 * straight back: the blocked time of its transient, and the controller's list, which it joins on
 * entry and again on transit.
 */
#include "world/abilities/portal/PortalTransition.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Tags.h"
#include "world/abilities/effects/Transient.h"
#include "world/abilities/portal/PortalController.h"
#include "world/ai/IAIEntityBT.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::PortalTransition) {
    ENGINE_FIELD(portalController);
    ENGINE_FIELD(entryPlane);
    ENGINE_FIELD(transitThreshold);
    ENGINE_FIELD(planeSize);
    ENGINE_FIELD(exit);
    ENGINE_FIELD(audioSource);
    ENGINE_FIELD(clipOpen);
    ENGINE_FIELD(clipClose);
    ENGINE_FIELD(clipTransition);
    ENGINE_FIELD(bulletLayerMask);
    type.Event("OnPortalOpen", &PortalTransition::OnPortalOpen);
    type.Event("OnPortalClose", &PortalTransition::OnPortalClose);
}

namespace App {

using engine::Collider, engine::List, engine::Quaternion, engine::Ref, engine::Time, engine::Vector3;

namespace {

/// How far a vehicle's colliders reach from its origin in a direction; 0 for anything else. A portal stands one metre
/// from its wall, so the middle of a car never gets to it, and a car set down with its middle there would be in the
/// wall.
float VehicleReach(const Ref<engine::Sceneling>& object, Vector3 direction) {
    List<Ref<Collider>> colliders;
    if (object->FindComponent<VehicleComponents>()) object->FindAllInChildren(colliders);
    float reach = 0;
    // The closest point to a spot 30 m away approximates the collider's far end in that direction,
    // and the dot product measures it from the origin. A bumper 2.2 m ahead gives 2.2; colliders
    // wholly behind the origin leave 0.
    for (const auto& collider : colliders)
        if (collider->IsEnabled() && !collider->IsTrigger())
            reach =
                std::max(reach, Dot(collider->ClosestPoint(object->Position() + direction * 30) - object->Position(),
                                    direction));
    return std::min(reach, 10.0f);
}

}

void PortalTransition::OpenPortal() {
    // The exchange makes repeated calls harmless: a portal that is moved while open raises no
    // second event and plays no sound.
    if (std::exchange(isPortalOpened, true)) return;
    OnPortalOpen.Raise();
    audioSource->PlayOneShot(clipOpen);
}

void PortalTransition::ClosePortal() {
    if (!std::exchange(isPortalOpened, false)) return;
    OnPortalClose.Raise();
    audioSource->PlayOneShot(clipClose);
}

void PortalTransition::PlayTransition() { audioSource->PlayOneShot(clipTransition); }

bool PortalTransition::IsBullet(const Ref<engine::Sceneling>& object) const {
    return bulletLayerMask.Has(object->Layer()) || object->Tag() == Tags::Bullet;
}

Ref<engine::Sceneling> PortalTransition::TravellerOf(const Ref<Collider>& collider) const {
    const auto object = collider->Sceneling();
    // Bullets are tested before the trigger check, so a bullet whose collider is a trigger still
    // passes.
    if (IsBullet(object)) return object;
    if (collider->IsTrigger()) return {}; // the sensors of people and cars
    // Searching the parents makes a car's separate colliders resolve to one traveller, so it gets
    // one record and moves as a whole.
    if (const auto vehicle = object->FindInParents<VehicleComponents>())
        return vehicle->Sceneling(); // with its occupants
    // Refuses a loose body part even if it has an IPortalTransient or lies on the Enemy layer.
    if (object->Tag() == Tags::RagdollPart) return {};
    return object->FindComponent<IPortalTransient>() || object->Layer() == Layers::Enemy ? object : nullptr;
}

void PortalTransition::OnTriggerEnter(const Ref<Collider>& collider) {
    const auto object = TravellerOf(collider);
    if (!object) return;
    auto transient = object->FindComponent<IPortalTransient>();
    // Bullets, vehicles and enemies can be accepted without this component. Adding one here lets
    // the rest of the class use record.transient unchecked.
    if (!transient) transient = object->AddComponent<Transient>();
    if (transient->blockedTransitionTo() > Time::PhysicsNow() ||
        !portalController->IsTransformCorrectToTransition(object))
        return;
    // Listed on entry, not just on crossing, so further colliders of the same object stop at the
    // test above. The search below covers an object that was cleared from that list while its
    // record still stands.
    portalController->AddTransition(object);
    if (!transients.Find([&](const auto& known) { return known.transform == object; }))
        transients.Add({object, transient, Time::PhysicsStep()});
}

void PortalTransition::OnTriggerStay(const Ref<Collider>& collider) {
    if (transients.IsEmpty()) return;
    const auto object = TravellerOf(collider);
    // Any one collider still inside keeps the whole object's record fresh.
    if (auto* record = transients.Find([&](const auto& known) { return known.transform == object; }))
        record->lastSeen = Time::PhysicsStep();
}

void PortalTransition::OnFrame(float) {
    // Runs backwards so that RemoveAt does not make the loop skip a record.
    for (int i = transients.Count(); i-- > 0;) {
        const PortalTransient record = transients[i];
        // Also removes objects that despawned inside, or whose last collider has left: neither sends an exit event of
        // its own.
        bool isDone = !record.transform || !record.transform->IsActive();
        // While the pair is not open the record is kept, so something waiting in the trigger can
        // pass once it opens without entering again.
        if (!isDone && portalController->IsPortalOpened()) {
            const Vector3 local = entryPlane->PointToLocal(record.transient->Position());
            isDone = PositionInRect(local, planeSize) && HasCrossed(record, local);
            if (isDone) Transit(record, local);
        }
        // Tolerates two missed physics steps: a record last seen in step 100 survives step 102 and
        // goes in step 103.
        if (isDone || record.lastSeen < Time::PhysicsStep() - 2) transients.RemoveAt(i);
    }
}

bool PortalTransition::HasCrossed(const PortalTransient& record, Vector3 local) const {
    const auto& object = record.transform;
    // The threshold carries a sign. With 0.3 m and a person 0.2 m past a wall portal's plane,
    // facing straight in gives a depth of -0.1, not yet through; walking in backwards gives 0.5,
    // through.
    const float threshold =
        record.transient->UseThreshold() ? transitThreshold * Dot(entryPlane->Forward(), object->Forward()) : 0;
    // On a wall a vehicle counts from its leading end: with the origin 2 m short of the plane, a
    // reach of 2.2 and no threshold, the depth is 0.2. A floor portal instead takes things 0.1 m
    // early.
    const float depth = local.z + (isVertical ? 0.1f : VehicleReach(object, entryPlane->Forward())) - threshold;
    // Characters with an IAIEntityBT may pass from just under 0.15 m short, and a bullet passes at
    // whatever depth it is found within the rectangle.
    return depth > 0 || (object->FindComponent<IAIEntityBT>() && std::abs(depth) < 0.15f) || IsBullet(object);
}

void PortalTransition::Transit(const PortalTransient& record, Vector3 local) {
    Vector3 position;
    Quaternion rotation;
    if (IsBullet(record.transform)) {
        // Bullets keep their offset and angle relative to the plane; other travellers come out at
        // the exit's own position wherever they entered.
        CalculateTransformation(record, local, position, rotation);
    } else {
        const auto out = exit->Sceneling();
        const Vector3 angles = record.transform->EulerAngles();
        position = out->Position() + Vector3::Down * (exit->isVertical ? 0.2f : 1.5f);
        // The exit looks into its surface, so subtracting its forward moves a vehicle away from
        // the wall by the length of its tail: 2 m behind the origin puts the origin 2 m further
        // out.
        if (!exit->isVertical)
            position -= out->Forward().Flat() * VehicleReach(record.transform, -record.transform->Forward());
        // On a wall the traveller faces out of the surface: an exit yaw of 30 gives -150. Its
        // pitch and roll are kept.
        rotation = Quaternion::Euler(angles.x, out->EulerAngles().y - (exit->isVertical ? 90.0f : 180.0f), angles.z);
    }
    record.transient->Teleport(position, rotation, entryPlane, exit->entryPlane);
    // The periodic cleanup may have dropped it since it entered. Listing it again, which adds no
    // duplicate, makes the exit's trigger turn it away.
    portalController->AddTransition(record.transform);
    exit->PlayTransition();
}

void PortalTransition::CalculateTransformation(const PortalTransient& record, Vector3 local, Vector3& position,
                                               Quaternion& rotation) const {
    const auto& out = exit->entryPlane;
    // A half turn about the plane's up axis: local (0.5, 1, 0.1), just past the entry, becomes
    // (-0.5, 1, -0.1), just in front of the exit.
    position = out->PointToWorld({-local.x, local.y, -local.z});
    // Read from right to left: into the entry's frame, out through the exit's, then the same half
    // turn, so that a shot flying into one surface flies out of the other.
    rotation = Quaternion::AngleAxis(180, out->Up()) * out->Rotation() * entryPlane->Rotation().Inverse() *
               record.transform->Rotation();
}

}
