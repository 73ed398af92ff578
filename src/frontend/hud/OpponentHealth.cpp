#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/controls/ProgressBar.h"
#include "world/characters/damage/Health.h"

namespace App {

/// The health of whom the hero fights with his fists, above the man's head.
class OpponentHealth final : public engine::Component {
    ENGINE_TYPE(OpponentHealth)
private:
    void OnObjectCreated() override { m_Group->SetAlpha(0); }
    void OnObjectEnabled() override {
        ServiceLocator::SubscribeMessage(MessageID::Player::MeeleAttackDone, this, &OpponentHealth::OnBlow);
    }
    void OnObjectDisabled() override {
        ServiceLocator::UnsubscribeMessage(MessageID::Player::MeeleAttackDone, this, &OpponentHealth::OnBlow);
    }
    void OnBlow(const engine::Payload&, const engine::Payload& victim) {
        m_Opponent = victim.As<Health>();
        m_SinceBlow = 0;
    }

    void OnLateFrame(float deltaTime) override {
        constexpr float Lasts = 4, AfterDeath = 0.6f; // seconds
        constexpr float Height = 0.95f;               // metres above his chest
        m_SinceBlow += deltaTime;
        const auto camera = ServiceLocator::GetCamera();
        const bool isShown = m_Opponent && m_Opponent->Sceneling()->IsActive() && camera &&
                             engine::Time::Scale() > 0.5f && m_SinceBlow < (m_Opponent->Dead() ? AfterDeath : Lasts);
        if (!isShown) return m_Group->SetAlpha(0);
        const auto chest = m_Opponent->GetTargetBone();
        const engine::Vector3 point =
            camera->WorldToScreen((chest ? chest : m_Opponent->Sceneling())->Position() + engine::Vector3::Up * Height);
        m_Group->SetAlpha(point.z > 0 ? 1 : 0);
        Sceneling()->SetPosition({point.x, point.y, 0});
        m_Bar->SetProgress(m_Opponent->GetCurrentHealth());
    }

    engine::Ref<engine::CanvasGroup> m_Group;
    engine::Ref<ProgressBar> m_Bar;
    engine::Ref<Health> m_Opponent;
    float m_SinceBlow = 0; ///< seconds
};

}

ENGINE_DESCRIBE(App::OpponentHealth) {
    ENGINE_FIELD(m_Group);
    ENGINE_FIELD(m_Bar);
}
