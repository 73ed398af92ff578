#pragma once
#include "world/ai/machines/AIStateMachine.h"
#include "world/ai/machines/bosses/BossClearRangePositionFinder.h"

namespace App {

class BossAIController;
class BossBlackboard;

class BossAIStateMachine final : public AIStateMachine {
public:
    explicit BossAIStateMachine(BossAIController& controller);
    AIState* CurrentState() const { return Current; }

private:
    AIState* DefaultState() const override { return defaultState; }
    void GenerateStates(StateList& states) override;

    BossAIController& m_Controller;
    AIState* defaultState = nullptr;
};

/// The states move and turn the boss and order melee attacks. They follow special attacks but never start one.
class BossAIState : public AIState {
public:
    BossAIState(BossAIController& controller, float timerInterval);

protected:
    /// Dead when the health is 0, else the first of these that is valid, else Idle.
    template <class... States>
    AIState* FirstValid() const;
    engine::NavAgent& NavMeshAgent() const;
    engine::Ref<engine::Sceneling> Target() const;
    bool IsDead() const { return AIEntity.Health() == 0; }
    bool IsTargetInRange() const;

    engine::Ref<App::Boss> Boss;
    BossBlackboard& Blackboard;
};

/// The boss stands still, and turns to its target until it faces it.
class BossStandingState : public BossAIState {
public:
    explicit BossStandingState(BossAIController& controller) : BossAIState(controller, 1) {}
    AIState* GetNextState() override;

protected:
    void OnEnter() override;
    void OnUpdate(float) override;
    void OnExit() override;
    /// The least dot product of its forward and the direction to the target.
    virtual float FacingThreshold() const { return 0.8f; }

    engine::Ref<engine::Sceneling> target; ///< only while it is faced
};

class BossAIStateRoar final : public BossStandingState {
public:
    using BossStandingState::BossStandingState;

private:
    bool OnIsValid() override;
};

class BossAIStateMagic final : public BossStandingState {
public:
    using BossStandingState::BossStandingState;

private:
    bool OnIsValid() override;
    void OnTimerTick() override;
    float FacingThreshold() const override { return 0.1f; }
};

class BossAIStateCharge final : public BossStandingState {
public:
    using BossStandingState::BossStandingState;

private:
    bool OnIsValid() override;
    void OnEnter() override;
    void OnUpdate(float) override { target = Target(); }
};

class BossAIStateAttack final : public BossStandingState {
public:
    static constexpr float MinDistanceDifferenceToRepath = 0.25f; ///< metres
    using BossStandingState::BossStandingState;

private:
    bool OnIsValid() override;
    void OnTimerTick() override;

    engine::Vector3 lastTargetPos;
    engine::NavPath path; ///< to the player, followed once the state is left
};

/// The chase.
class BossAIStateGoToAttackRange final : public BossAIState {
public:
    static constexpr float MinDistanceDifferenceToRepath = 0.25f; ///< metres
    static constexpr float MaxDistanceForNonPlayerTarget = 6;

    explicit BossAIStateGoToAttackRange(BossAIController& controller);
    AIState* GetNextState() override;

private:
    bool OnIsValid() override;
    void OnEnter() override;
    void OnUpdate(float) override;
    void OnTimerTick() override;
    void OnExit() override;
    void SetMaxSpeed(bool running);
    void StartRoarTimer();
    void FindWayToUnreachablePlayer();
    void FindClosestPoint(engine::Vector3 position);

    engine::Vector3 lastTargetPos;
    engine::NavPath path;
    DurationTimer roarTimer;
    BossClearRangePositionFinder rangePositionFinder;
    bool isValid = true;
};

class BossAIStateIdle final : public BossAIState {
public:
    explicit BossAIStateIdle(BossAIController& controller) : BossAIState(controller, 0) {}
    AIState* GetNextState() override;

private:
    void OnEnter() override;
    void OnExit() override;
};

class BossAIStateDead final : public BossAIState {
public:
    explicit BossAIStateDead(BossAIController& controller) : BossAIState(controller, 0) {}
    AIState* GetNextState() override { return IsValid() ? this : nullptr; }

private:
    bool OnIsValid() override { return IsDead(); }
    void OnEnter() override;
    void OnExit() override;
};

}
