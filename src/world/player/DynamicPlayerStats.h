#pragma once
#include "engine/core/Ref.h"
#include "engine/math/Vector.h"

namespace App {

class GameplayDirector;
class PlayerAgent;

/// The hero's recent speed, from which traffic derives its distances.
class DynamicPlayerStats {
public:
    /// Call it after each teleport, to ignore that jump.
    void Initialize(const engine::Ref<GameplayDirector>& gameplayDirector, const engine::Ref<PlayerAgent>& playerAgent);
    /// After all else has moved.
    void LateUpdate(float deltaTime) { Set(deltaTime); }

    engine::Vector3 PlayerVelocity() const { return m_PlayerVelocity; } ///< m/s

private:
    void Set(float deltaTime);

    engine::Vector3 m_PlayerVelocity;
    float m_Interval = 0.1f; ///< seconds between two readings
    float m_Elapsed = 0;
    engine::Vector3 m_DistanceVector, m_LastPosition;
    engine::Ref<GameplayDirector> m_GameplayDirector;
    engine::Ref<PlayerAgent> m_PlayerAgent;
};

}
