/*
 * Listens for the start and end of rests, and hangs the hero under the swing in between so that he
 * moves with it. The rider reference links both halves: the messages set and clear it, and each
 * frame widens or narrows the swing by it.
 */
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/PlayerAgent.h"
#include "world/interaction/RestPlaceInteractiveObject.h"
#include "world/interaction/RestPosition.h"

namespace App {

using engine::Payload, engine::Ref;

/// Hangs from its object's origin, and swings while the hero rests on a seat below it.
class SwingSeat final : public engine::Component {
    ENGINE_TYPE(SwingSeat)
private:
    void OnObjectCreated() override {
        ServiceLocator::SubscribeMessage(MessageID::Player::RestStarted, this, &SwingSeat::OnRestStarted);
        ServiceLocator::SubscribeMessage(MessageID::Player::RestEnded, this, &SwingSeat::OnRestEnded);
    }
    void OnRestStarted(const Payload& sender, const Payload& data) {
        const auto seat = data.As<RestPosition>();
        // Every rest sends this message, so seats that are not below this swing are ignored.
        if (!seat || !seat->Sceneling()->IsChildOf(Sceneling())) return;
        m_Rider = sender.As<RestPlaceInteractiveObject>()->GameplayDirector()->Player()->Sceneling();
        m_RidersParent = m_Rider->Parent();
        m_Rider->SetParent(Sceneling());
    }
    void OnRestEnded(const Payload&, const Payload&) {
        if (!m_Rider) return;
        m_Rider->SetParent(m_RidersParent);
        // Keeps only his heading, or he would stand tilted by the angle at which the swing was
        // left.
        m_Rider->SetEulerAngles({0, m_Rider->EulerAngles().y, 0});
        m_Rider = {};
    }
    void OnFrame(float deltaTime) override {
        // Grows by 6 degrees a second, so a width of 20 takes about 3.3 seconds, and dies down as
        // slowly.
        m_Reach = engine::MoveTowards(m_Reach, m_Rider ? m_Width : 0, deltaTime * 6);
        // Back at rest the clock restarts, so the next ride begins at sine zero without a jump.
        if (m_Reach == 0) return void(m_Time = 0);
        m_Time += deltaTime;
        Sceneling()->SetLocalEulerAngles({m_Reach * std::sin(2 * engine::Pi * m_Time / m_Period), 0, 0});
    }

    float m_Width = 20;            ///< degrees to each side
    float m_Period = 2.75f;        ///< seconds
    float m_Reach = 0, m_Time = 0; ///< degrees and seconds so far
    Ref<engine::Sceneling> m_Rider, m_RidersParent;
};

}

ENGINE_DESCRIBE(App::SwingSeat) {
    ENGINE_FIELD(m_Width);
    ENGINE_FIELD(m_Period);
}
