#pragma once
#include "activities/money/lockpicking/LockpickingTrigger.h"

namespace App {

class LockpickingView;
class PlayerLockpicker;
class TrigGreen;

struct CombinedLockType {
    LockAppereance lockAppereance;
    LockDifficulty lockDifficulty;
};

struct LockReference {
    ENGINE_RECORD(LockReference)
    LockAppereance lockAppereance = LockAppereance::Rusted;
    LockDifficulty lockDifficulty{};
    engine::Ref<engine::Sceneling> goReference; ///< has a `TrigGreen` on it or below
};

/// Runs one lock in the lockpicking scene: its model, the lockpicks left, and the offer of more.
class LockpickingManager final : public engine::Component {
    ENGINE_TYPE(LockpickingManager)
public:
    static constexpr int INIT_LOCKPICK_COUNT = 3;

    /// Shows the screen and the model of this lock.
    void Begin(const engine::Ref<PlayerLockpicker>& lockpicker, CombinedLockType lock);
    void EndLockpicking(bool success);
    void UnlockButtonPressed();
    void LeaveButtonPressed();
    int LockpickCount() const { return lockpickCount; }
    /// With none left the advert is offered.
    void SetLockpickCount(int count);

private:
    engine::List<LockReference> lockTypes;
    std::string m_FreeLockpickingAdInGameID;
    bool adWatched = false; ///< running out of lockpicks then ends the game without an offer

    int lockpickCount = INIT_LOCKPICK_COUNT;
    engine::Ref<TrigGreen> currentLock;
    engine::Ref<PlayerLockpicker> player;
    engine::Ref<LockpickingView> lockpickingView;
};

}
