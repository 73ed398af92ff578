/*
 * Shows the beams object while the day and night provider reports night, and spins it about its
 * vertical axis. Without a provider the beams stay off.
 */
#include "engine/core/Describe.h"
#include "engine/scene/Component.h"
#include "engine/scene/Sceneling.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/gameplay/DayNightProvider.h"

namespace App {

/// A lighthouse's lamp: its beams are there by night, and go round.
class RotatingBeacon final : public engine::Component {
    ENGINE_TYPE(RotatingBeacon)
private:
    void OnFirstFrame() override { m_DayNight = ServiceLocator::Get<DayNightProvider>(false); }
    void OnFrame(float deltaTime) override {
        const bool isLit = m_DayNight && m_DayNight->IsNight();
        if (!m_Beams) return;
        m_Beams->SetActive(isLit);
        // The yaw advances by day too, and wraps to stay small: 350 plus half a second at 36
        // degrees a second is 368, kept as 8.
        m_Yaw = std::fmod(m_Yaw + m_Speed * deltaTime, 360.0f);
        if (isLit) m_Beams->SetLocalEulerAngles({0, m_Yaw, 0});
    }

    engine::Ref<engine::Sceneling> m_Beams;
    float m_Speed = 36; ///< degrees a second
    float m_Yaw = 0;
    engine::Ref<DayNightProvider> m_DayNight;
};

}

ENGINE_DESCRIBE(App::RotatingBeacon) {
    ENGINE_FIELD(m_Beams);
    ENGINE_FIELD(m_Speed);
}
