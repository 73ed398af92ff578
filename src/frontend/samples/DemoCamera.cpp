/*
 * Circles a target at a chosen yaw and pitch and moves closer when something stands between. In
 * OnLateFrame, Turn first settles the angles, then the point looked at trails Middle, and a sphere
 * cast from there finds how far back the camera may stand. The factors of the form 1 - exp(-rate *
 * delta) make the smoothing independent of the frame rate.
 */
#include "frontend/samples/DemoCamera.h"
#include "engine/animation/Animator.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "engine/ui/EventSystem.h"

ENGINE_DESCRIBE(engine::DemoCamera) {
    ENGINE_FIELD(m_Target);
    ENGINE_FIELD(m_Distance);
    ENGINE_FIELD(m_Height);
    ENGINE_FIELD(m_Swing);
    ENGINE_FIELD(m_Yaw);
    ENGINE_FIELD(m_Pitch);
}

namespace engine {

void DemoCamera::OnFirstFrame() {
    // Starts on the target at full distance, so that the first frames do not glide in from
    // elsewhere.
    m_At = Middle();
    m_Away = m_Distance;
}

/// A figure that fell lies away from its object.
Vector3 DemoCamera::Middle() const {
    // The hips count as one metre up, so a height of 1.3 looks 0.3 above them, or 1.3 above the
    // object if there are none. Without a target it keeps m_At and the camera stays where it is.
    const Ref<Animator> animator = m_Target ? m_Target->FindComponent<Animator>() : nullptr;
    if (const Ref<engine::Sceneling> hips = animator ? animator->Bone(HumanBone::Hips) : nullptr)
        return hips->Position() + Vector3::Up * (m_Height - 1);
    return m_Target ? m_Target->Position() + Vector3::Up * m_Height : m_At;
}

void DemoCamera::Follow(const Ref<engine::Sceneling>& target, float distance, float height, float swing) {
    m_Target = target;
    m_Distance = distance;
    m_Height = height;
    m_Swing = swing;
}

void DemoCamera::Turn(float delta) {
    const Pointer& pointer = Input::Pointer();
    // A press that begins on the canvas never takes hold, even if it is dragged off later. Setting
    // m_Grip here makes the first movement zero instead of a jump.
    if (pointer.wentDown) m_IsHeld = !EventSystem::TopHit(pointer.position).isOnCanvas, m_Grip = pointer.position;
    m_IsHeld &= pointer.isHeld;
    const Vector2 by = Input::IsHeld(KeyCode::MouseRight) || Input::IsCursorLocked() ? Input::MouseMovement()
                       : m_IsHeld ? pointer.position - std::exchange(m_Grip, pointer.position)
                                  : Vector2();
    m_SinceTurn = by == Vector2() ? m_SinceTurn + delta : 0;
    m_Yaw += by.x * 0.2f;
    m_Pitch = Clamp(m_Pitch - by.y * 0.2f, -30, 80);
    // The swing waits until the player has left the view alone for more than a second, so that it
    // does not fight his hand.
    const Ref<Body> body = m_Swing > 0 && m_SinceTurn > 1 && m_Target ? m_Target->FindComponent<Body>() : nullptr;
    if (!body || body->Velocity().Flat().Length() < 1) return;
    // By the sine, so that it stays before one who comes towards it.
    const Vector3 way = body->Velocity().Flat();
    // Backwards, the direction is flipped, so the camera stays behind the tail instead of swinging
    // round to the bonnet.
    const bool isReversing = Dot(way, m_Target->Forward()) < 0;
    const float off = Quaternion::Look(isReversing ? -way : way).EulerAngles().y - m_Yaw;
    m_Yaw += std::sin(off * ToRadians) * ToDegrees * (1 - std::exp(-m_Swing * delta));
}

void DemoCamera::OnLateFrame(float delta) {
    Turn(delta);
    m_At = Lerp(m_At, Middle(), 1 - std::exp(-12 * delta));
    const Quaternion turn = Quaternion::Euler(m_Pitch, m_Yaw, 0);
    const Vector3 back = turn * Vector3::Back;
    const RayHit wall = Physics::CastSphere(m_At, 0.2f, back, m_Distance, {.hitsTriggers = false, .without = m_Target});
    const float room = wall ? wall.distance : m_Distance;
    // In at once, out gently: a lamp passes by.
    m_Away = room < m_Away ? room : Lerp(m_Away, room, 1 - std::exp(-4 * delta));
    Sceneling()->SetPose(m_At + back * m_Away, turn);
}

}
