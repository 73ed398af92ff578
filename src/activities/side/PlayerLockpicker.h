#pragma once
#include "agents/AgentComponent.h"

namespace App {

enum class LockDifficulty : int32_t;

/// Opens locks.
class PlayerLockpicker final : public UpdatablePlayerAgentComponent {
    ENGINE_TYPE(PlayerLockpicker)
public:
    /// Opens the lockpicking game; `onComplete` is told whether the lock gave.
    void StartLockpicking(LockDifficulty difficulty, engine::Vector3 lockPosition, std::function<void(bool)> onComplete,
                          int moneyReward);
};

}
