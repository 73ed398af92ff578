/*
 * Remembers the vert ramp under the wheel and answers from it whether the board is above the lip,
 * where it should hover and whether a jump goes straight up. MarkHit feeds it from ground
 * contacts, and the answers last through the air until another collider is touched.
 */
#include "world/vehicles/boards/RampTracker.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Wheel.h"

ENGINE_DESCRIBE(App::RampData) {
    ENGINE_FIELD(vertNormal);
    ENGINE_FIELD(copingPosition);
    ENGINE_FIELD(minVertY);
    ENGINE_FIELD(isCorner);
}
ENGINE_DESCRIBE(App::VertRamp) { ENGINE_FIELD(rampData); }
ENGINE_DESCRIBE(App::SkateparkGrid) { ENGINE_FIELD(columnSize); }
ENGINE_DESCRIBE(App::RampTracker) {
    ENGINE_FIELD(minVertOffset);
    ENGINE_FIELD(maxVertOffset);
    ENGINE_FIELD(maxSpeed);
    ENGINE_FIELD(minVertY);
}

namespace App {

using engine::Vector3;

void RampTracker::Clear() {
    ramp = {};
    _collider = {};
}

void RampTracker::MarkHit(const engine::WheelContact& contact) {
    // Spares the lookup while the board stays on one collider. A collider without a VertRamp ends
    // the tracking.
    if (contact.collider == _collider) return;
    _collider = contact.collider;
    ramp = _collider->FindComponent<VertRamp>();
}

bool RampTracker::IsAboveRamp() const {
    return ramp && FindComponent<engine::Body>()->Position().y > ramp->TranslateCopingPosition().y;
}

Vector3 RampTracker::GetVertAirPosition() const {
    const Vector3 position = FindComponent<engine::Body>()->Position(), normal = ramp->TranslateVertNormal();
    // Distance in front of the lip: at 0.8 metres it is clamped to 0.5, so the position moves back
    // by 0.3.
    const float offset = Dot(position - ramp->TranslateCopingPosition(), normal);
    return position + normal * (engine::Clamp(offset, minVertOffset, maxVertOffset) - offset);
}

VertJumpData RampTracker::ResolveJump() const {
    if (!ramp) return {};
    const auto body = FindComponent<engine::Body>();
    const Vector3 normal = ramp->TranslateVertNormal();
    // The normal points out of the face, hence the minus for speed towards it. At 12.5 of 25
    // metres per second the height lies halfway between both marks.
    const float height = engine::Lerp(ramp->TranslateMinVertY(), ramp->TranslateVertY(minVertY),
                                      -Dot(body->Velocity(), normal) / maxSpeed);
    return {body->Position().y > height, normal, ProjectOnPlane(body->Velocity(), normal).Unit(),
            ramp->rampData->isCorner};
}

}
