/*
 * Keeps a camera behind its target, turned by the mouse and, if set, by the target's direction of
 * travel. Each late frame updates the angles, then the trailing look point, and finally places the
 * camera from both.
 */
#include "engine/demo/DemoCamera.h"
#include "engine/animation/Animator.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"

ENGINE_DESCRIBE(engine::DemoCamera) {
    type.Field("m_Target", &DemoCamera::m_Target);
    type.Field("m_Distance", &DemoCamera::m_Distance);
    type.Field("m_Height", &DemoCamera::m_Height);
    type.Field("m_Swing", &DemoCamera::m_Swing);
    type.Field("m_Yaw", &DemoCamera::m_Yaw);
    type.Field("m_Pitch", &DemoCamera::m_Pitch);
}

namespace engine {

// Starts the look point on the target, so the first frames do not glide in from elsewhere.
void DemoCamera::OnFirstFrame() { m_At = Middle(); }

/// A figure that fell lies away from its object.
Vector3 DemoCamera::Middle() const {
    const Ref<Animator> animator = m_Target ? m_Target->FindComponent<Animator>() : nullptr;
    // Height is lowered by 1 because it counts from the hips here: the default 1.3 looks 0.3 above
    // them.
    if (const Ref<engine::Sceneling> hips = animator ? animator->Bone(HumanBone::Hips) : nullptr) return hips->Position() + Vector3::Up * (m_Height - 1);
    return m_Target ? m_Target->Position() + Vector3::Up * m_Height : m_At;
}

void DemoCamera::OnLateFrame(float delta) {
    const Vector2 mouse = Input::IsHeld(KeyCode::MouseRight) || Input::IsCursorLocked() ? Input::MouseMovement() : Vector2();
    m_Yaw += mouse.x * 0.2f;
    m_Pitch = Clamp(m_Pitch - mouse.y * 0.2f, -30, 80);
    if (m_Swing > 0 && m_Target)
        if (const Ref<Body> body = m_Target->FindComponent<Body>(); body && body->Velocity().Flat().Length() > 2)
            m_Yaw = LerpAngle(m_Yaw, Quaternion::Look(body->Velocity().Flat()).EulerAngles().y, 1 - std::exp(-m_Swing * delta));
    // The exponential makes the trailing independent of frame rate: one step of 1/30 s closes
    // about 33% of the gap, as do two of 1/60 s at 18% each.
    m_At = Lerp(m_At, Middle(), 1 - std::exp(-12 * delta));
    const Quaternion turn = Quaternion::Euler(m_Pitch, m_Yaw, 0);
    const Vector3 back = turn * Vector3::Back;
    // Leaving out the target keeps its own colliders from counting as a wall and pulling the
    // camera in.
    const RayHit wall = Physics::CastSphere(m_At, 0.2f, back, m_Distance, {.hitsTriggers = false, .without = m_Target});
    Sceneling()->SetPose(m_At + back * (wall ? wall.distance : m_Distance), turn);
}

}
