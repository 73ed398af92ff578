#include "world/characters/Speech.h"
#include "engine/core/Describe.h"
#include "foundation/app/Tags.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"

namespace App {

void Speech::Say(const engine::Ref<engine::Sceneling>& speaker, int textID) {
    if (speaker && textID != 0)
        ServiceLocator::SendMessage(Said, speaker, LocalizationManager::GetLocalizedText(textID));
}

/// Has a word for the hero whenever he comes, one after the other.
class Greeter final : public engine::Component {
    ENGINE_TYPE(Greeter)
private:
    void OnFrame(float deltaTime) override {
        constexpr float Interval = 0.4f, Rest = 60; // seconds
        constexpr float Near = 6;                   // metres
        if ((m_Wait -= deltaTime) > 0) return;
        m_Wait = Interval;
        const auto hero = ServiceLocator::GetSceneling(Tags::Player, false);
        if (!hero || Distance(hero->Position(), Sceneling()->Position()) > Near) return;
        m_Wait = Rest;
        Speech::Say(Sceneling(), m_FirstTextID + m_Next);
        m_Next = (m_Next + 1) % m_Count;
    }

    int m_FirstTextID = 0, m_Count = 1;
    int m_Next = 0;
    float m_Wait = 0; ///< seconds
};

}

ENGINE_DESCRIBE(App::Greeter) {
    ENGINE_FIELD(m_FirstTextID);
    ENGINE_FIELD(m_Count);
}
