/*
 * Turns requested velocities into a force and an angular velocity on the body. SetInputs stores
 * clamped requests and the physics step consumes them, so a caller has to set them again for each
 * step.
 */
#include "engine/physics/DroneFlight.h"
#include "engine/core/Describe.h"
#include "engine/math/Math.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"

ENGINE_DESCRIBE(engine::DroneFlight) {
    ENGINE_FIELD(m_Speed);
    ENGINE_FIELD(m_ClimbSpeed);
    ENGINE_FIELD(m_TurnSpeed);
    ENGINE_FIELD(m_Response);
    ENGINE_FIELD(m_MaxTilt);
    ENGINE_FIELD(m_TiltResponse);
    type.Order(engine::Hook::PhysicsStep, 10); // after the inputs are set
}

namespace engine {

void DroneFlight::OnObjectCreated() { m_Body = FindComponent<Body>(); }

void DroneFlight::SetInputs(float strafe, float drive, float turn, float lift) {
    // Strafe and drive share one length limit, so a diagonal isn't faster: (1, 1) becomes about
    // (0.71, 0.71).
    m_Move = ClampLength({strafe, 0, drive}, 1) + Vector3::Up * Clamp(lift, -1, 1);
    m_Turn = Clamp(turn, -1, 1);
}

void DroneFlight::OnPhysicsStep(float) {
    const Vector3 move = std::exchange(m_Move, {});
    const Quaternion rotation = m_Body->Rotation();
    const Quaternion heading = Quaternion::Look((rotation * Vector3::Forward).Flat());

    const Vector3 wanted = heading * move.Flat() * m_Speed + Vector3::Up * (move.y * m_ClimbSpeed);
    const Vector3 hover = m_Body->UsesGravity() ? -Physics::Gravity() : Vector3();
    // With the default values, full drive from rest gives (14 - 0) * 2.5 = 35 m/s², which fades as
    // the velocity nears the wanted one.
    m_Body->AddForce((wanted - m_Body->Velocity()) * m_Response + hover, Push::Acceleration);

    const Vector3 wantedUp = heading * Quaternion::Euler(move.z * m_MaxTilt, 0, -move.x * m_MaxTilt) * Vector3::Up;
    const float yawRate = std::exchange(m_Turn, 0.0f) * m_TurnSpeed * ToRadians;
    // The cross product shrinks with the angle between the two up vectors, so the levelling eases
    // out.
    m_Body->SetAngularVelocity(Cross(rotation * Vector3::Up, wantedUp) * m_TiltResponse + Vector3::Up * yawRate);
}

}
