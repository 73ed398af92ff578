/*
 * Describes the trigger components' stored fields, switches a trigger's collider, and passes on a
 * body's contacts by layer.
 */
#include "world/interaction/Triggers.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::Trigger) {}
ENGINE_DESCRIBE(App::TriggerStaySensor) {}
ENGINE_DESCRIBE(App::CollisionDetector) { ENGINE_FIELD(LayerMask); }
ENGINE_DESCRIBE(App::SceneBorders::Borders) {
    ENGINE_FIELD(center);
    ENGINE_FIELD(extents);
}
ENGINE_DESCRIBE(App::SceneBorders) { ENGINE_FIELD(borders); }

namespace App {

void Trigger::SetActiveCollider(bool isActive) {
    if (const auto collider = FindComponent<engine::Collider>()) collider->SetEnabled(isActive);
}

void CollisionDetector::OnContactEnter(const engine::Contact& contact) {
    // Tested before anything is stored, so a contact on another layer leaves the last reported
    // collision as it was.
    if (!LayerMask.Has(contact.object->Layer())) return;
    Collision = contact;
    if (OnCollision) OnCollision(*this);
    Collision.points = {};
}

}
