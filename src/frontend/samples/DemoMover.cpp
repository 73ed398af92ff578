/*
 * Works out the object's place afresh in each physics step from its start and the time passed,
 * along a circle or a line, so that small errors of movement cannot add up.
 */
#include "frontend/samples/DemoMover.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/scene/Sceneling.h"

ENGINE_DESCRIBE(engine::DemoMover) {
    ENGINE_FIELD(m_Way);
    ENGINE_FIELD(m_Radius);
    ENGINE_FIELD(m_Speed);
    ENGINE_FIELD(m_Rest);
}

namespace engine {

void DemoMover::OnObjectCreated() {
    m_Start = Sceneling()->Position();
    m_Yaw = Sceneling()->EulerAngles().y;
}

void DemoMover::OnPhysicsStep(float step) {
    m_Time += step;
    Vector3 place;
    Quaternion rotation = Quaternion::Euler(0, m_Yaw, 0);
    if (m_Radius > 0) {
        // Arc length over radius is the angle: 3 m/s on a radius of 3 m turns about 57 degrees a
        // second.
        const float turned = m_Time * m_Speed / m_Radius * ToDegrees;
        const Vector3 middle = m_Start + rotation * Vector3::Right * m_Radius;
        rotation = Quaternion::Euler(0, m_Yaw + turned, 0);
        place = middle - rotation * Vector3::Right * m_Radius;
    } else {
        // One round is there, rest, back, rest: 10 m at 3 m/s with rests of 3 s takes about 12.7
        // s. The floors of 0.01 prevent a division by zero.
        const float travel = std::max(0.01f, m_Way.Length() / std::max(m_Speed, 0.01f)), round = 2 * (travel + m_Rest),
                    at = std::fmod(m_Time, round);
        const float part = at < travel                ? at / travel
                           : at < travel + m_Rest     ? 1
                           : at < 2 * travel + m_Rest ? 1 - (at - travel - m_Rest) / travel
                                                      : 0;
        // Eases in and out at both ends: a quarter of the time covers about 0.16 of the way.
        place = m_Start + m_Way * (part * part * (3 - 2 * part));
    }
    if (const Ref<Body> body = FindComponent<Body>())
        body->MoveTo(place, rotation);
    else
        Sceneling()->SetPose(place, rotation);
}

}
