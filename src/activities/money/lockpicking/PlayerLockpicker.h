#pragma once
#include "engine/audio/AudioClip.h"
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
    static constexpr float START_LOCKPICK_DURATION = 3.5f; ///< seconds of kneeling before the game

    bool IsPicking() const override { return m_IsPicking; }
    void StartLockpicking(const engine::Ref<LockpickingTrigger>& trigger);
    void StartLockpicking(LockDifficulty difficulty, engine::Vector3 lockPosition, std::function<void(bool)> onComplete,
                          int moneyReward) override;
    /// Failure is a crime.
    void EndLockpicking(bool success);
    /// From the next visit to the city on, every lock can be cracked again.
    void ResetLocks();

private:
    void OnInitialize(const engine::Ref<Agent>&) override;
    void OnUpdate(float deltaTime) override;
    void OnDied(const engine::Ref<engine::Sceneling>&, DamageTypes) override;
    bool Prepare();
    void Start();
    void OnShow(const engine::Payload&, const engine::Payload&);
    void Reward();

    engine::Ref<LockpickingSceneManager> lockpickingSceneManager;
    engine::Ref<LockpickingTrigger> currentTrigger; ///< empty for a car
    std::function<void(bool)> lockpickingDoneAction;
    DurationTimer startLockpickTimer;
    engine::Held<engine::AudioClip> m_SearchSound; ///< each second that he kneels
    int m_SecondsHeard = 0;
    bool m_IsPicking = false;
    int m_curMoneyForLockpicking = 0;
    LockDifficulty m_curLockDifficulty{};
    LockAppereance m_curLockAppearance{};
    engine::Vector3 m_targetLockPosition;
};

}
