#pragma once
#include "agents/AgentComponent.h"
#include "engine/math/Vector.h"

namespace App {

/// The hero's speed over the last moments.
class DynamicPlayerStats {
public:
    engine::Vector3 PlayerVelocity() const;    ///< m/s
};

/// Moves the hero as the player wants.
class PlayerController final : public UpdatablePlayerAgentComponent {
    ENGINE_TYPE(PlayerController)
public:
    bool controlled = true;                    ///< obeys the player
    const App::DynamicPlayerStats& DynamicPlayerStats() const { return m_DynamicPlayerStats; }

    bool IsAimingShooting() const;
    void TryActivateAimingShooting(bool useWeapon);
    void TryDeactivateAimingShooting();
    void DeactiveAimingShooting();
    bool CanActivateAimingShooting() const;

private:
    App::DynamicPlayerStats m_DynamicPlayerStats;
};

}
