#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/scene/Component.h"
#include "engine/scene/Sceneling.h"

namespace App {

using engine::Ref, engine::Vector3;

/// Beats a bird's wings while it moves, and folds them when it sits. They spread to its sides.
class BirdWings final : public engine::Component {
    ENGINE_TYPE(BirdWings)
private:
    void OnObjectEnabled() override { m_LastPosition = Sceneling()->Position(); }
    void OnFrame(float deltaTime) override {
        constexpr float Walking = 1, Spreading = 4;                 // metres a second, a second
        constexpr float Beat = 14, Folded = 82, Up = 12, High = 38; // radians a second, degrees
        constexpr float Short = 0.45f;                              // of their length, when folded
        constexpr float Longest = 0.1f;                             // seconds, after a hitch
        if (m_IsUnscaled) deltaTime = std::min(engine::Time::UnscaledDelta(), Longest);
        if (deltaTime <= 0) return;
        const Vector3 way = Sceneling()->Position() - std::exchange(m_LastPosition, Sceneling()->Position());
        const bool isFlying = way.Length() > Walking * deltaTime;
        m_Spread = engine::MoveTowards(m_Spread, isFlying ? 1 : 0, Spreading * deltaTime);
        m_Time += deltaTime;
        // Some beats, then it glides
        const float strength = engine::Clamp01(0.6f + 1.2f * std::sin(m_Time * 1.1f));
        const float lift = m_Spread * (Up + High * strength * std::sin(m_Time * Beat));
        for (const auto& [wing, side] : {std::pair(m_Left, -1.0f), std::pair(m_Right, 1.0f)})
            if (wing) {
                wing->SetLocalEulerAngles({0, -side * Folded * (1 - m_Spread), side * lift});
                wing->SetLocalScale({engine::Lerp(Short, 1, m_Spread), 1, 1});
            }
    }

    Ref<engine::Sceneling> m_Left, m_Right;
    bool m_IsUnscaled = false; ///< beats on while the game stands still
    Vector3 m_LastPosition;
    float m_Spread = 0; ///< 0 folded, 1 spread
    float m_Time = 0;   ///< seconds
};

}

ENGINE_DESCRIBE(App::BirdWings) {
    ENGINE_FIELD(m_Left);
    ENGINE_FIELD(m_Right);
    ENGINE_FIELD(m_Spread);
    ENGINE_FIELD(m_IsUnscaled);
}
