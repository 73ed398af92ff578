#include "activities/quests/GameplayObjective.h"
#include "activities/quests/objectives/ObjectiveDecorators.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/scene/Scene.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/Speech.h"
#include "world/player/PlayerController.h"

namespace App {

/// The giver has a word for the hero when the objective begins, as soon as the hero can listen.
class GiverRemarkObjectiveDecorator final : public BaseGameplayObjectiveDecorator {
    ENGINE_TYPE(GiverRemarkObjectiveDecorator)
private:
    void OnActivated() override {
        m_IsWaiting = !m_IsSaid;
        m_Begin = engine::Time::Now();
    }
    void OnDeactivated() override { m_IsWaiting = false; }

    void OnFrame(float) override {
        constexpr double Pause = 0.3; // seconds, in which a shot of the place may begin
        const auto hero = m_IsWaiting && engine::Time::Now() > m_Begin + Pause ? _objective->Player() : nullptr;
        if (!hero || engine::Time::Scale() <= 0 || !hero->PlayerController()->controlled) return;
        m_IsWaiting = false;
        m_IsSaid = true; // not in a second try
        Speech::SayToTheEnd(engine::Scenes::FindByName(m_Giver), m_TextID);
    }

    std::string m_Giver; ///< his object's name
    int m_TextID = 0;
    double m_Begin = 0; ///< game time
    bool m_IsWaiting = false, m_IsSaid = false;
};

}

ENGINE_DESCRIBE(App::GiverRemarkObjectiveDecorator) {
    ENGINE_FIELD(m_Giver);
    ENGINE_FIELD(m_TextID);
}
