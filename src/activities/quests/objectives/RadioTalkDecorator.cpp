#include "activities/quests/GameplayObjective.h"
#include "activities/quests/objectives/ObjectiveDecorators.h"
#include "engine/core/Describe.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/Speech.h"

namespace App {

/// What comes from the radio of his vehicle while the objective runs: texts that follow each other, at even intervals.
class RadioTalkObjectiveDecorator final : public BaseGameplayObjectiveDecorator {
    ENGINE_TYPE(RadioTalkObjectiveDecorator)
private:
    void OnActivated() override {
        m_Said = 0;
        m_Wait = m_Interval / 2;
    }

    void OnFrame(float deltaTime) override {
        const auto player = _objective ? _objective->Player() : nullptr;
        if (m_Said >= m_Count || !player || !player->GetVehicle() || (m_Wait -= deltaTime) > 0) return;
        m_Wait = m_Interval;
        Speech::SayToTheEnd(player->Sceneling(), m_FirstTextID + m_Said++);
    }

    int m_FirstTextID = 0, m_Count = 0;
    float m_Interval = 11; ///< seconds
    int m_Said = 0;
    float m_Wait = 0; ///< seconds
};

}

ENGINE_DESCRIBE(App::RadioTalkObjectiveDecorator) {
    ENGINE_FIELD(m_FirstTextID);
    ENGINE_FIELD(m_Count);
    ENGINE_FIELD(m_Interval);
}
