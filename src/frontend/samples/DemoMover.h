#pragma once
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace engine {

/// Takes its object there and back again, for ever, with a rest at both ends. With a radius it goes round instead.
class DemoMover final : public Component {
    ENGINE_TYPE(DemoMover)
private:
    void OnObjectCreated() override;
    void OnPhysicsStep(float step) override;

    Vector3 m_Way{0, 0, 10}; ///< metres, from where it starts
    float m_Radius = 0;      ///< of a circle about the place to its right; metres
    float m_Speed = 3;       ///< metres a second
    float m_Rest = 3;        ///< seconds
    Vector3 m_Start;
    float m_Yaw = 0, m_Time = 0;
};

}
