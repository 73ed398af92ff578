/*
 * Averages the hero's velocity over spans of at least m_Interval, and calls on the dynamic quality
 * scheme, if there is one, in each update. Initialize must run first, as Set reads the agent
 * stored there.
 */
#include "world/player/DynamicPlayerStats.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/PlayerAgent.h"
#include "world/gameplay/QualitySchemeManager.h"

namespace App {

void DynamicPlayerStats::Initialize(const engine::Ref<GameplayDirector>& gameplayDirector,
                                    const engine::Ref<PlayerAgent>& playerAgent) {
    m_GameplayDirector = gameplayDirector;
    m_PlayerAgent = playerAgent;
    m_LastPosition = playerAgent->Position();
    m_DistanceVector = m_PlayerVelocity = {};
    Set(0);
}

void DynamicPlayerStats::Set(float deltaTime) {
    const engine::Vector3 position = m_PlayerAgent->Position();
    m_DistanceVector += position - std::exchange(m_LastPosition, position);
    m_Elapsed += deltaTime;
    // With frames of 0.04 seconds the third one brings 0.12, and the distance is divided by that
    // 0.12, not by m_Interval.
    if (m_Elapsed >= m_Interval) {
        m_PlayerVelocity = m_DistanceVector / std::exchange(m_Elapsed, 0.0f);
        m_DistanceVector = {};
    }
    if (m_GameplayDirector && m_GameplayDirector->QualityScheme())
        m_GameplayDirector->QualityScheme()->DynamicScheme().Set();
}

}
