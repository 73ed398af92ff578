#pragma once
#include "engine/math/Math.h"

namespace App {

enum class LockDifficulty : int32_t;

/// Opens the locks that the hero meets.
class ILockpicker {
public:
    virtual ~ILockpicker() = default;
    /// For cars; `onComplete` is told whether the lock gave.
    virtual void StartLockpicking(LockDifficulty difficulty, engine::Vector3 lockPosition,
                                  std::function<void(bool)> onComplete, int moneyReward) = 0;
};

}
