/*
 * Works out, about three times a second, which interactive objects the hero can use from where he
 * stands. Registration messages maintain a list of candidates, and each scan refills it from the
 * director's own list when the two counts differ. Candidates that are active, in reach and offered
 * to the owner go into a second list, which is then thinned so that its first entry lies nearest
 * the view direction.
 */
#include "world/interaction/InteractiveObjectSensor.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"

namespace App {

using engine::Ref, engine::Vector3;

void InteractiveObjectSensor::OnInitialize() {
    availableInteractions.Reserve(256);
    allInteractions.Reserve(256);
    director = owner->GameplayDirector();
    ServiceLocator::SubscribeMessage(MessageID::InteractiveObject::Registered, this,
                                     &InteractiveObjectSensor::OnRegistered);
    ServiceLocator::SubscribeMessage(MessageID::InteractiveObject::Unregistered, this,
                                     &InteractiveObjectSensor::OnUnregistered);
}

void InteractiveObjectSensor::OnDeinitialize() {
    ServiceLocator::UnsubscribeMessage(MessageID::InteractiveObject::Registered, this,
                                       &InteractiveObjectSensor::OnRegistered);
    ServiceLocator::UnsubscribeMessage(MessageID::InteractiveObject::Unregistered, this,
                                       &InteractiveObjectSensor::OnUnregistered);
}

void InteractiveObjectSensor::OnRegistered(const engine::Payload&, const engine::Payload& data) {
    if (const auto object = data.As<InteractiveObject>()) allInteractions.AddUnique(object);
}
void InteractiveObjectSensor::OnUnregistered(const engine::Payload&, const engine::Payload& data) {
    allInteractions.Remove(data.As<InteractiveObject>());
}

void InteractiveObjectSensor::OnUpdate(float deltaTime) {
    scanTimer -= deltaTime;
    if (scanTimer > 0 || !director) return;
    scanTimer = SCAN_INTERVAL;
    // Objects registered before this sensor subscribed were not announced to it; the differing
    // count is what brings them in.
    if (allInteractions.Count() != director->InteractiveObjects().Count()) {
        allInteractions.Clear();
        allInteractions.AddRange(director->InteractiveObjects());
    }
    // Cleared before the checks below, so without a camera or with a dead owner nothing stays on
    // offer.
    availableInteractions.Clear();
    const auto camera = director->Camera();
    if (!camera || (owner->Health() && owner->Health()->Dead())) return;
    const Vector3 from = owner->Position();
    for (int i = allInteractions.Count(); i-- > 0;) {
        const Ref<InteractiveObject>& object = allInteractions[i];
        if (object && object->Sceneling()->IsActive() && IsReached(*object, from) && object->IsOfferedTo(*owner))
            availableInteractions.Add(object);
    }
    OrderByView(*camera->Sceneling());
}

// Measures from the object's own position when an OBB object has no trigger or another has no
// collider. Lengths stay squared: an offset of (2, 0, 2) gives 8, within the default of 9, while
// (3, 0, 1) gives 10 and is out.
bool InteractiveObjectSensor::IsReached(const InteractiveObject& object, Vector3 from) const {
    Vector3 place = object.Position();
    if (object.DetectionType() == DetectionType::OBB) {
        if (object.TriggerOBB().trigger) return object.TriggerOBB().IsInside(from);
    } else if (object.Collider()) {
        if (object.DetectionType() == DetectionType::ClosestColliderPoint)
            place = object.Collider()->ClosestPoint(from);
        if (object.DetectionType() == DetectionType::ClosestBoundsPoint)
            place = object.Collider()->WorldBounds().ClosestPoint(from);
    }
    return (place - from).LengthSquared() <=
           (object.InteractionDistanceSqr() > 0 ? object.InteractionDistanceSqr() : SCAN_DISTANCE_SQR);
}

/// Keeps each that faces the view better than all after it, and appends it again at the end.
void InteractiveObjectSensor::OrderByView(const engine::Sceneling& camera) {
    const Vector3 from = camera.Position(), forward = camera.Forward();
    float best = -1;
    // With facings A 0.9, B 0.2, C 0.5 the list A B C becomes A B C C, then A C C, then A C C A:
    // the best comes first and each kept object appears twice. Walking backwards keeps the indices
    // still to visit valid through appends and removals.
    for (int i = availableInteractions.Count(); i-- > 0;) {
        const Ref<InteractiveObject> object = availableInteractions[i];
        const float facing = Dot(forward, (object->Position() - from).Unit());
        if (facing > best) {
            best = facing;
            availableInteractions.Add(object);
        } else {
            availableInteractions.RemoveAt(i);
        }
    }
}

}
