#pragma once
#include "engine/math/Math.h"

namespace App {

enum class LockDifficulty : int32_t;

/// Runs the lockpicking of the hero.
class ILockpicker {
public:
    virtual ~ILockpicker() = default;
    /// From when he kneels down until the lock is open or he gives up.
    virtual bool IsPicking() const = 0;
    /// For cars; `onComplete` is told whether it succeeded.
    virtual void StartLockpicking(LockDifficulty difficulty, engine::Vector3 lockPosition,
                                  std::function<void(bool)> onComplete, int moneyReward) = 0;
};

}
