#pragma once
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace engine {

class Body;

/// A multicopter's flight controller for the `Body` beside it: the inputs ask for velocities, and without input it
/// holds its position. It leans into its movement and levels itself after a collision.
class DroneFlight final : public Component {
    ENGINE_TYPE(DroneFlight)
public:
    /// Each -1..1: right, forward, clockwise, up. They last for one physics step.
    void SetInputs(float strafe, float drive, float turn, float lift);

private:
    void OnObjectCreated() override;
    void OnPhysicsStep(float step) override;

    float m_Speed = 14;       ///< m/s
    float m_ClimbSpeed = 6;   ///< m/s
    float m_TurnSpeed = 90;   ///< degrees per second
    float m_Response = 2.5f;  ///< 1/s: how fast the velocity approaches the one asked for
    float m_MaxTilt = 18;     ///< degrees
    float m_TiltResponse = 7; ///< 1/s

    Ref<Body> m_Body;
    Vector3 m_Move; ///< strafe, lift, drive
    float m_Turn = 0;
};

}
