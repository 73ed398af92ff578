/*
 * Keeps the anchor at its target plus an offset, and hides a change of target behind a remainder
 * that shrinks to zero. Set computes that remainder, OnFrame shortens it, and Place adds it at
 * each hook. A respawn or a teleport clears it.
 */
#include "world/player/camera/CameraAnchor.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"

ENGINE_DESCRIBE(App::CameraAnchor) {
    ENGINE_FIELD(transitionSpeed);
    type.Order(engine::Hook::LateFrame, 190); // the target's pose is final, the camera comes next
}

namespace App {

using engine::Vector3;

void CameraAnchor::OnObjectCreated() {
    ServiceLocator::SubscribeMessage(MessageID::Player::Respawned, this, &CameraAnchor::OnRespawned);
}

void CameraAnchor::OnRespawned(const engine::Payload&, const engine::Payload&) {
    respawned = true;
    remainDistance = {};
}

void CameraAnchor::Set(const engine::Ref<engine::Sceneling>& target, Vector3 offset) {
    if (m_Target && target && (m_Target != target || m_Offset != offset)) {
        // The remainder is capped at one metre: if the new place is 5 m away, the anchor jumps 4 m
        // and glides the last one, in 1.25 s at 0.8 m/s.
        if (std::exchange(respawned, false))
            remainDistance = {};
        else
            remainDistance = engine::ClampLength(m_Target->Position() + m_Offset - target->Position() - offset, 1);
    }
    m_Target = target;
    m_Offset = offset;
    Place();
}

void CameraAnchor::TeleportToTarget() {
    remainDistance = {};
    Place();
}

void CameraAnchor::OnFrame(float deltaTime) {
    remainDistance = engine::MoveTowards(remainDistance, {}, transitionSpeed * deltaTime);
    Place();
}

void CameraAnchor::Place() {
    if (m_Target) Sceneling()->SetPosition(m_Target->Position() + m_Offset + remainDistance);
}

}
