/*
 * Moves a spring in physics steps and lets the displayed position follow per frame.
 */
#include "foundation/records/UI_Spring.h"

namespace App {

using engine::Vector2;

void UI_Spring::AddForce(Vector2 force) {
    m_Velocity += force;
    m_Position = (m_Position + m_Velocity) * Scale;
}

void UI_Spring::AddDistributedForce(Vector2 force, int distribution) {
    // Keeps the divisor between 1 and the queue's length of 100.
    const int steps = std::clamp(distribution, 1, int(m_DistributedForce.size()));
    const Vector2 share = force / float(steps);
    AddForce(share);
    // The first share has been applied above: a force of 8 over 4 steps gives 2 now and 2 in each
    // of the first three slots.
    for (int i = 0; i < steps - 1; ++i) m_DistributedForce[i] += share;
}

void UI_Spring::PhysicsStep() {
    if (m_DistributedForce[0].LengthSquared() >= 1e-10f) {
        AddForce(m_DistributedForce[0]);
        std::shift_left(m_DistributedForce.begin(), m_DistributedForce.end(), 1);
        m_DistributedForce.back() = {};
    }
    // From position 1 with rest 0, stiffness 0.1 and damping 0.25, the velocity becomes -0.075 and
    // the position 0.925 at Scale 1.
    m_Velocity = (m_Velocity + (m_RestPosition - m_Position) * m_Data.Stiffness) * (Vector2{1, 1} - m_Data.Damping);
    m_Position = (m_Position + m_Velocity) * Scale;
}

void UI_Spring::FrameStep(float deltaTime) {
    // The clamp keeps a long frame from overshooting.
    m_LerpedPosition += (m_Position - m_LerpedPosition) * (LerpSpeed > 0 ? engine::Clamp01(deltaTime * LerpSpeed) : 1);
}

void UI_Spring::Reset() {
    m_Position = m_Velocity = {};
    m_DistributedForce.fill({});
}

}
