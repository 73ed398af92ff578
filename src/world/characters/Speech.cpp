#include "world/characters/Speech.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "engine/render/Camera.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"

namespace App {

using engine::Ref;

/// When the hero heard them, in game time.
static std::map<int, double>& HeardTexts() {
    static std::map<int, double> s_Heard;
    return s_Heard;
}

/// From the camera; far away without one.
static float DistanceTo(const Ref<engine::Sceneling>& speaker) {
    const auto camera = ServiceLocator::GetCamera();
    return speaker && camera ? Distance(camera->Sceneling()->Position(), speaker->Position())
                             : std::numeric_limits<float>::max();
}

void Speech::Say(const Ref<engine::Sceneling>& speaker, int textID) {
    if (!speaker || textID == 0) return;
    if (IsNear(speaker)) HeardTexts()[textID] = engine::Time::Now();
    ServiceLocator::SendMessage(Said, speaker, LocalizationManager::GetLocalizedText(textID));
}

double Speech::SinceHeard(int textID) {
    const auto heard = HeardTexts().find(textID);
    const double silence = heard == HeardTexts().end() ? -1 : engine::Time::Now() - heard->second;
    return silence < 0 ? std::numeric_limits<double>::max() : silence; // a new scene begins at 0
}

void Speech::SayNext(const Ref<engine::Sceneling>& speaker, std::span<const int> textIDs, double silence) {
    const size_t first = textIDs.empty() ? 0 : size_t(engine::Random::Range(0, int(textIDs.size())));
    int next = 0;
    for (size_t i = 0; i < textIDs.size(); ++i) {
        const int text = textIDs[(first + i) % textIDs.size()];
        if (SinceHeard(text) <= silence) continue;
        silence = SinceHeard(text);
        next = text;
    }
    Say(speaker, next);
}

void Speech::SayNext(const Ref<engine::Sceneling>& speaker, int firstTextID, int count, double silence) {
    std::vector<int> texts(static_cast<size_t>(count));
    std::iota(texts.begin(), texts.end(), firstTextID);
    SayNext(speaker, texts, silence);
}

bool Speech::IsNear(const Ref<engine::Sceneling>& speaker) { return DistanceTo(speaker) <= Reach; }

bool Speech::HasListener(const Ref<engine::Sceneling>& speaker) {
    constexpr float Near = 0.95f, HalfView = 45; // of the reach, degrees
    if (DistanceTo(speaker) > Near * Reach) return false;
    const auto camera = ServiceLocator::GetCamera()->Sceneling();
    return Angle(camera->Forward().Flat(), (speaker->Position() - camera->Position()).Flat()) < HalfView;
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

/// Has a word for the hero whenever he comes, the one he heard longest ago; first of all, once, about a quest that he
/// finished.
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
        Speech::Say(Sceneling(), NextText());
    }

    int NextText() const {
        int next = m_FirstTextID;
        for (int text = next + 1; text < m_FirstTextID + m_Count; ++text)
            if (Speech::SinceHeard(text) > Speech::SinceHeard(next)) next = text;
        return next;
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
    float m_Wait = 0;     ///< seconds
};

}

ENGINE_DESCRIBE(App::Greeter) {
    ENGINE_FIELD(m_FirstTextID);
    ENGINE_FIELD(m_Count);
    ENGINE_FIELD(m_NewsQuestID);
    ENGINE_FIELD(m_NewsTextID);
}
