#pragma once
#include "engine/core/Payload.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/AgentComponent.h"
#include "world/interaction/ILockpicker.h"

namespace App {

class LockpickingSceneManager;
class LockpickingTrigger;
enum class LockAppereance : int32_t;

/// Kneels the hero at a lock, opens the lockpicking scene and pays or punishes him afterwards.
class PlayerLockpicker final : public UpdatablePlayerAgentComponent, public ILockpicker {
    ENGINE_TYPE(PlayerLockpicker)
public:
    static constexpr float START_LOCKPICK_DURATION = 1.2f; ///< seconds of kneeling before the game

    void StartLockpicking(const engine::Ref<LockpickingTrigger>& trigger);
    void StartLockpicking(LockDifficulty difficulty, engine::Vector3 lockPosition, std::function<void(bool)> onComplete,
                          int moneyReward) override;
    /// Whoever fails is heard, unless he has not touched the lock.
    void EndLockpicking(bool success, bool hasTried = true);
    /// From the next visit to the city on, every lock can be cracked again.
    void ResetLocks();

private:
    void OnInitialize(const engine::Ref<Agent>&) override;
    void OnUpdate(float deltaTime) override;
    void OnDied(const engine::Ref<engine::Sceneling>&, DamageTypes) override;
    bool Prepare();
    /// His first locks are easy ones, whatever they are on.
    bool IsBeginner() const;
    void Start();
    void OnShow(const engine::Payload&, const engine::Payload&);
    /// How many he has to set: of a cheap car few.
    int PinsLeft() const;
    /// With what his skills add; 0 for a car.
    int Money() const;
    void Reward();

    engine::Ref<LockpickingSceneManager> lockpickingSceneManager;
    engine::Ref<LockpickingTrigger> currentTrigger; ///< empty for a car
    std::function<void(bool)> lockpickingDoneAction;
    DurationTimer startLockpickTimer;
    bool m_IsPicking = false;
    int m_curMoneyForLockpicking = 0;
    LockDifficulty m_curLockDifficulty{};
    LockAppereance m_curLockAppearance{};
    engine::Vector3 m_targetLockPosition;
};

}
