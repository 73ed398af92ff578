/*
 * Each hit message starts a countdown, and OnFrame turns the time left into the alpha and size of
 * one image. The subscription lasts as long as the object is enabled.
 */
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/ui/Image.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HitByHero.h"

namespace App {

/// Ticks around the aim for a shot that has hit somebody, which nobody sees from afar: white, and red for the last one.
class HitTick final : public engine::Component {
    ENGINE_TYPE(HitTick)
    void OnObjectCreated() override { m_Image->SetAlpha(0); }
    void OnObjectEnabled() override { ServiceLocator::SubscribeMessage(HitByHero, this, &HitTick::OnHit); }
    void OnObjectDisabled() override { ServiceLocator::UnsubscribeMessage(HitByHero, this, &HitTick::OnHit); }
    void OnHit(const engine::Payload& victim, const engine::Payload&) {
        const auto health = victim.As<Health>();
        const bool isLast = health && health->Dead();
        // A red tick that is still running is not cut short by a white one; another last hit
        // restarts it.
        if (m_IsLast && !isLast && m_Left > 0) return;
        m_IsLast = isLast;
        m_Left = isLast ? LongestLast : Longest;
        m_Image->SetColor(isLast ? engine::Color{1, 0.25f, 0.2f, 1} : engine::Color{1, 1, 1, 1});
    }
    void OnFrame(float) override {
        if (m_Left <= 0) return;
        m_Left -= engine::Time::UnscaledDelta();
        // Divided by the shorter time for both kinds: a red tick stays at full alpha and size for
        // 0.23 seconds, then fades over 0.22 like a white one. The clamp makes the final frame
        // leave the alpha at 0.
        const float share = engine::Clamp01(m_Left / Longest);
        m_Image->SetAlpha(share);
        const float size = (m_IsLast ? 1.25f : 1) * engine::Lerp(0.85f, 1.15f, share);
        Sceneling()->SetLocalScale({size, size, 1});
    }

    static constexpr float Longest = 0.22f, LongestLast = 0.45f; ///< seconds
    engine::Ref<engine::Image> m_Image;
    float m_Left = 0; ///< seconds
    bool m_IsLast = false;
};

}

ENGINE_DESCRIBE(App::HitTick) { ENGINE_FIELD(m_Image); }
