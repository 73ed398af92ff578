#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/scene/Component.h"

namespace App {
namespace {

/// Turns and bobs a pickup. Belongs on a child, so that the collider stays in place.
class PickupMotion final : public engine::Component {
    ENGINE_TYPE(PickupMotion)

    void OnObjectCreated() override { m_Middle = Sceneling()->LocalPosition(); }
    void OnFrame(float deltaTime) override {
        m_Time += deltaTime;
        Sceneling()->SetLocalPosition(
            m_Middle + engine::Vector3{0, m_Height * std::sin(m_Time * 2 * std::numbers::pi_v<float> / m_Period), 0});
        Sceneling()->Rotate({0, m_TurnSpeed * deltaTime, 0}, false);
    }

    float m_TurnSpeed = 100; ///< degrees a second
    float m_Height = 0.08f;  ///< metres up and down
    float m_Period = 2;      ///< seconds
    float m_Time = 0;
    engine::Vector3 m_Middle;
};

}
}

ENGINE_DESCRIBE(App::PickupMotion) {
    ENGINE_FIELD(m_TurnSpeed);
    ENGINE_FIELD(m_Height);
    ENGINE_FIELD(m_Period);
}
