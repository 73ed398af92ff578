#include "activities/quests/GameplayObjective.h"
#include "activities/quests/objectives/ObjectiveDecorators.h"
#include "engine/core/Describe.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/ragdoll/RagdollHelper.h"

namespace App {

using engine::Ref, engine::Vector3;

/// Moves the place of the objective from point to point and back again: nobody holds it by standing still.
class WanderingPlaceObjectiveDecorator final : public BaseGameplayObjectiveDecorator {
    ENGINE_TYPE(WanderingPlaceObjectiveDecorator)
private:
    void OnInitialized() override {
        m_Route = {_objective->Position()};
        for (const auto& point : m_Points) m_Route.push_back(point->Position());
    }
    void OnActivated() override { m_IsMoving = m_Route.size() > 1; }
    void OnDeactivated() override {
        if (std::exchange(m_IsMoving, false)) GoBack();
    }

    void GoBack() {
        _objective->Sceneling()->SetPosition(m_Route[0]);
        m_Next = m_Step = 1;
    }

    /// Whoever falls finds it where it began, and it waits for him.
    bool IsWaiting() {
        constexpr float Near = 8; // metres
        const auto player = _objective->Player();
        if (!player || !player->IsAlive())
            m_IsWaiting = true;
        else if (m_IsWaiting && Distance(player->Position(), m_Route[0]) < Near)
            m_IsWaiting = false;
        return m_IsWaiting;
    }

    void OnFrame(float deltaTime) override {
        if (!m_IsMoving) return;
        if (IsWaiting()) return GoBack();
        if (const auto ragdoll = _objective->Player()->RagdollHelper(); ragdoll && ragdoll->VeryRagdolled())
            return; // until he is on his feet again
        const Vector3 place = _objective->Position(), way = m_Route[m_Next] - place;
        const float step = m_Speed * deltaTime;
        _objective->Sceneling()->SetPosition(place + way.Unit() * std::min(step, way.Length()));
        if (way.Length() > step) return;
        if (m_Next + m_Step >= m_Route.size()) m_Step = -m_Step; // wraps below the first one too
        m_Next += m_Step;
    }

    engine::List<Ref<engine::Sceneling>> m_Points;
    float m_Speed = 3; ///< metres a second

    std::vector<Vector3> m_Route; ///< begins at the objective's own place
    size_t m_Next = 0, m_Step = 1;
    bool m_IsMoving = false, m_IsWaiting = false;
};

}

ENGINE_DESCRIBE(App::WanderingPlaceObjectiveDecorator) {
    ENGINE_FIELD(m_Points);
    ENGINE_FIELD(m_Speed);
}
