#pragma once
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavPath.h"
#include "world/ai/machines/creatures/CreatureAIController.h"

namespace App {

/// The machine of an animal or a dog. The two differ in how they idle and what they follow.
class CreatureAIStateMachine : public AIStateMachine {
public:
    explicit CreatureAIStateMachine(CreatureAIController& entity) : AIStateMachine(entity) {}

    AIState* DefaultState() const override { return defaultState; }
    AIState* FollowState() const { return followState; }

protected:
    template <class State, class Controller>
    AIState* Add(StateList& states, Controller& controller) {
        return states.emplace_back(std::make_unique<State>(controller, *this)).get();
    }

    AIState* defaultState = nullptr;
    AIState* followState = nullptr;
};

class CreatureAIState : public AIState {
public:
    CreatureAIState(CreatureAIController& entity, const CreatureAIStateMachine& machine)
        : AIState(entity), m_Creature(entity), m_Machine(machine) {}

protected:
    /// What comes before all else: Dead, a valid Attack, a valid GoToAttackRange; otherwise null.
    AIState* UrgentState() const;
    engine::NavAgent& NavMeshAgent() const;
    engine::Ref<engine::Sceneling> Target() const;
    bool IsDead() const { return AIEntity.Health() == 0; }
    bool IsAttacking() const { return m_Creature.Blackboard()->IsAttacking; }
    /// Does nothing beside the navigation mesh.
    void SetStopped(bool isStopped) const;

    CreatureAIController& m_Creature;
    const CreatureAIStateMachine& m_Machine;
};

/// Walks a path of its own, which it renews four times a second when the destination has moved.
class CreatureMoveState : public CreatureAIState {
public:
    static constexpr float MinDistanceToRepath = 0.25f; ///< metres

    CreatureMoveState(CreatureAIController& entity, const CreatureAIStateMachine& machine);

protected:
    void BeginMove(float speed);
    void EndMove(float speed);
    /// Remembers the destination when it has moved far enough for a new path.
    bool NeedsPath(engine::Vector3 destination);
    /// The state stays valid only with a complete path.
    void WalkTo(engine::Vector3 destination);

    bool isValid = true;

private:
    engine::Vector3 lastDestination;
    engine::NavPath path;
};

class CreatureAIStateGoToAttackRange final : public CreatureMoveState {
public:
    using CreatureMoveState::CreatureMoveState;
    AIState* GetNextState() override;

private:
    bool OnIsValid() override;
    void OnEnter() override;
    void OnUpdate(float) override;
    void OnTimerTick() override;
    void OnExit() override;

    static constexpr float MaxLead = 4; ///< metres between two ticks; farther is a teleport

    engine::Avoidance m_Avoidance{};  ///< outside of chases
    DurationTimer barkTimer;          ///< one bark for each chase
    engine::Vector3 m_TargetPosition; ///< at the last tick
};

class CreatureAIStateAttack final : public CreatureAIState {
public:
    CreatureAIStateAttack(CreatureAIController& entity, const CreatureAIStateMachine& machine);
    AIState* GetNextState() override;

private:
    bool OnIsValid() override;
    void OnEnter() override;
    void OnUpdate(float) override;
    void OnTimerTick() override;
    void OnExit() override;

    engine::Ref<engine::Sceneling> target; ///< only while it is faced
};

class CreatureAIStateDead final : public CreatureAIState {
public:
    using CreatureAIState::CreatureAIState;
    AIState* GetNextState() override { return IsValid() ? this : m_Machine.DefaultState(); }

private:
    bool OnIsValid() override { return IsDead(); }
    void OnEnter() override;
    void OnExit() override;
};

}
