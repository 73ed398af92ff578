/*
 * Sets a body's upward speed to m_Speed and keeps its level speed, so a hard fall is thrown as
 * high as a soft one.
 */
#include "frontend/samples/DemoPad.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"

ENGINE_DESCRIBE(engine::DemoPad) { ENGINE_FIELD(m_Speed); }

namespace engine {

void DemoPad::OnTriggerEnter(const Ref<Collider>& other) {
    const Ref<Body> body = other->Body();
    if (!body || body->Velocity().y > m_Speed / 2) return; // each of its colliders comes by itself
    body->SetVelocity(body->Velocity().Flat() + Vector3::Up * m_Speed);
}

}
