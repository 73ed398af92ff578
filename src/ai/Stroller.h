#pragma once
#include "agents/AgentComponent.h"
#include "engine/navigation/NavFilter.h"

namespace App {

class EnemyAgent;

/// The simplest mind: it walks about, stands for a while, runs from what frightens it and after whom it hates.
class Stroller final : public UpdatableAgentComponent {
    ENGINE_TYPE(Stroller)
private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnSpawned() override;
    void OnUpdate(float deltaTime) override;
    engine::NavFilter Goals() const { return {0, uint32_t(m_Goals), engine::NavFilter::AreasOwn}; }
    void Pursue(engine::Vector3 place, float deltaTime);
    void ComeBack(float deltaTime);
    bool Go(engine::Vector3 direction, float speed);

    float m_Reach = 30; ///< metres at most from one place to the next
    float m_Pause = 4;  ///< seconds at most between two ways
    int m_Goals = 1;    ///< bits of the areas where it stops; it may cross more
    engine::Ref<EnemyAgent> m_Agent;
    uint32_t m_Areas = 0; ///< where it walks of its own will
    bool m_IsHurried = false;
    float m_Wait = 0;    ///< seconds
    float m_Gait = 0.4f; ///< everybody has his own pace
    engine::Vector3 m_Goal;
    engine::Vector3 m_Way; ///< the last one's direction: people seldom turn back
};

}
