#include "world/characters/Speech.h"
#include "engine/core/Describe.h"
#include "engine/loop/OfRun.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "engine/render/Camera.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "world/crime/CrimePolicePursuitManager.h"

namespace App {

using engine::Ref;

/// When the hero heard which text, since the game was started.
static engine::OfRun<std::map<int, double>> s_Heard;

static void Note(int textID) { (*s_Heard)[textID] = engine::Time::Now(); }

/// From the camera; far away without one.
static float DistanceTo(const Ref<engine::Sceneling>& speaker) {
    const auto camera = ServiceLocator::GetCamera();
    return speaker && camera ? Distance(camera->Sceneling()->Position(), speaker->Position())
                             : std::numeric_limits<float>::max();
}

engine::Event<const Ref<engine::Sceneling>&, const std::string&, bool>& Speech::Said() {
    static engine::Event<const Ref<engine::Sceneling>&, const std::string&, bool> said;
    return said;
}

void Speech::Say(const Ref<engine::Sceneling>& speaker, int textID) {
    if (!speaker || textID == 0) return;
    if (IsNear(speaker)) Note(textID);
    Said().Raise(speaker, LocalizationManager::GetLocalizedText(textID), false);
}

double Speech::SinceHeard(int textID) {
    const auto heard = s_Heard->find(textID);
    return heard == s_Heard->end() ? std::numeric_limits<double>::max()
                                   : std::max(engine::Time::Now() - heard->second, 0.0); // physics has its own clock
}

static int FindNext(std::span<const int> textIDs, double silence) {
    const size_t first = textIDs.empty() ? 0 : size_t(engine::Random::Range(0, int(textIDs.size())));
    int next = 0;
    for (size_t i = 0; i < textIDs.size(); ++i) {
        const int text = textIDs[(first + i) % textIDs.size()];
        if (Speech::SinceHeard(text) <= silence) continue;
        silence = Speech::SinceHeard(text);
        next = text;
    }
    return next;
}

int Speech::TakeNext(std::span<const int> textIDs) {
    const int next = FindNext(textIDs, -1);
    if (next != 0) Note(next);
    return next;
}

void Speech::SayNext(const Ref<engine::Sceneling>& speaker, std::span<const int> textIDs, double silence) {
    constexpr double Least = 240; // seconds: a joke that comes again at once is none
    Say(speaker, FindNext(textIDs, std::max(silence, Least)));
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
    if (speaker && textID != 0) Said().Raise(speaker, LocalizationManager::GetLocalizedText(textID), true);
}

bool Speech::SayRarely(const Ref<engine::Sceneling>& speaker, int textID) {
    if (!speaker || !IsNews(textID)) return false;
    Say(speaker, textID);
    Note(textID); // also when the camera is far away
    return true;
}

/// A word about a quest that the hero has finished.
struct GreeterNews {
    ENGINE_RECORD(GreeterNews)
    std::string QuestID;
    int TextID = 0;
};

/// Has a word for the hero when he comes, unless he has heard them all a short time ago; but first of all, once each,
/// those about his quests, the last ones first.
class Greeter final : public engine::Component {
    ENGINE_TYPE(Greeter)
public:
    /// About that quest, or about any if it is empty. 0 if there are none.
    int TakeNews(const std::string& questID = {}) const {
        const auto director = ServiceLocator::Get<GameplayDirector>(false);
        if (!director || !director->Saves()) return 0;
        PlayerSaveEntity& save = director->Saves()->playerSave;
        for (int i = m_News.Count(); i-- > 0;) {
            const std::string id = std::to_string(m_News[i].TextID);
            if ((!questID.empty() && m_News[i].QuestID != questID) ||
                !save.FinishedQuests.Contains(m_News[i].QuestID) || save.HeardDialogues.Contains(id))
                continue;
            save.HeardDialogues.Add(id);
            save.HeardDialogues.Save();
            return m_News[i].TextID;
        }
        return 0;
    }

private:
    void OnFrame(float deltaTime) override {
        constexpr float Interval = 0.4f, Rest = 60; // seconds
        constexpr float Near = 6;                   // metres
        if ((m_Wait -= deltaTime) > 0) return;
        m_Wait = Interval;
        const auto hero = ServiceLocator::GetSceneling(Tags::Player, false);
        if (!hero || Distance(hero->Position(), Sceneling()->Position()) > Near) return;
        if (IsInTrouble()) {
            constexpr int First = 71364, Count = 4;
            constexpr float Shock = 12; // seconds
            m_Wait = Shock;
            return Speech::SayNext(Sceneling(), First, Count, 0);
        }
        m_Wait = Rest;
        if (const int news = TakeNews()) return Speech::Say(Sceneling(), news);
        constexpr double Memory = 600; // seconds
        std::vector<int> texts(m_More.begin(), m_More.end());
        for (int i = 0; i < m_Count; ++i) texts.push_back(m_FirstTextID + i);
        Speech::SayNext(Sceneling(), texts, Memory);
    }

    /// Nobody praises his hats in a gunfight.
    static bool IsInTrouble() {
        const auto pursuit = ServiceLocator::Get<CrimePolicePursuitManager>(false);
        return pursuit && pursuit->PlayerSeenRecently();
    }

    int m_FirstTextID = 0, m_Count = 1;
    engine::List<int> m_More;         ///< texts, beside those
    engine::List<GreeterNews> m_News; ///< in the order of the story
    float m_Wait = 0;                 ///< seconds
};

int Speech::TakeNews(const Ref<engine::Sceneling>& speaker, const std::string& questID) {
    const auto greeter = speaker->FindComponent<Greeter>();
    return greeter ? greeter->TakeNews(questID) : 0;
}

}

ENGINE_DESCRIBE(App::GreeterNews) {
    ENGINE_FIELD(QuestID);
    ENGINE_FIELD(TextID);
}
ENGINE_DESCRIBE(App::Greeter) {
    ENGINE_FIELD(m_FirstTextID);
    ENGINE_FIELD(m_Count);
    ENGINE_FIELD(m_More);
    ENGINE_FIELD(m_News);
}
