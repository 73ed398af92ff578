#include "world/characters/Speech.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"

namespace App {

void Speech::Say(const engine::Ref<engine::Sceneling>& speaker, int textID) {
    if (speaker && textID != 0)
        ServiceLocator::SendMessage(Said, speaker, LocalizationManager::GetLocalizedText(textID));
}

void Speech::SayToTheEnd(const engine::Ref<engine::Sceneling>& speaker, int textID) {
    if (speaker && textID != 0)
        ServiceLocator::SendMessage(SaidToTheEnd, speaker, LocalizationManager::GetLocalizedText(textID));
}

bool Speech::SayRarely(const engine::Ref<engine::Sceneling>& speaker, int textID) {
    constexpr double LongWhile = 3600; // seconds of game time
    static std::map<int, double> s_Said;
    const double now = engine::Time::Now();
    if (const auto said = s_Said.find(textID);
        !speaker || (said != s_Said.end() && now >= said->second && now - said->second < LongWhile))
        return false;
    s_Said[textID] = now;
    Say(speaker, textID);
    return true;
}

/// Has a word for the hero whenever he comes, one after the other; first of all, once, about a quest that he finished.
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
        if (TakeNews()) return Speech::Say(Sceneling(), m_NewsTextID);
        Speech::Say(Sceneling(), m_FirstTextID + m_Next);
        m_Next = (m_Next + 1) % m_Count;
    }

    bool TakeNews() const {
        const auto director = m_NewsTextID != 0 ? ServiceLocator::Get<GameplayDirector>() : nullptr;
        if (!director || !director->Saves()) return false;
        PlayerSaveEntity& save = director->Saves()->playerSave;
        const std::string id = std::to_string(m_NewsTextID);
        if (!save.FinishedQuests.Contains(m_NewsQuestID) || save.HeardDialogues.Contains(id)) return false;
        save.HeardDialogues.Add(id);
        save.HeardDialogues.Save();
        return true;
    }

    int m_FirstTextID = 0, m_Count = 1;
    std::string m_NewsQuestID;
    int m_NewsTextID = 0; ///< none if 0
    int m_Next = 0;
    float m_Wait = 0; ///< seconds
};

}

ENGINE_DESCRIBE(App::Greeter) {
    ENGINE_FIELD(m_FirstTextID);
    ENGINE_FIELD(m_Count);
    ENGINE_FIELD(m_NewsQuestID);
    ENGINE_FIELD(m_NewsTextID);
}
