#pragma once
#include "engine/core/Ref.h"
#include "engine/math/Vector.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class NavAgent;
class Sceneling;
}

namespace App {

class AIStateMachine;
class IBlackboard;
class ITargetManager;

/// The interface of the AI that its states use.
class IAIEntity {
public:
    virtual ~IAIEntity() = default;
    virtual engine::Ref<engine::Sceneling> Owner() const = 0;
    virtual ITargetManager* TargetManager() = 0;
    virtual engine::Ref<engine::NavAgent> NavMeshAgent() const = 0;
    /// A fraction of the maximum; 0 is dead.
    virtual float Health() const = 0;
    /// May be null.
    virtual IBlackboard* Blackboard() = 0;
    virtual void Move(engine::Vector3 direction) = 0;
    virtual void RotateTo(engine::Vector3 position) = 0;
    virtual void Attack(const engine::Ref<engine::Sceneling>& target) = 0;
    /// Metres.
    virtual float GetWeaponRange() const = 0;
};

/// There is no transition table: each state returns the next one.
class AIState {
public:
    explicit AIState(IAIEntity& entity) : AIEntity(entity) {}
    virtual ~AIState() = default;

    /// By convention itself while it is valid, else its first valid follower. Null means the default state.
    virtual AIState* GetNextState() = 0;
    bool IsValid() { return OnIsValid(); }
    void Enter();
    void Update(float deltaTime);
    void Exit();

protected:
    virtual void OnEnter() {}
    virtual void OnUpdate(float /*deltaTime*/) {}
    /// In the first update after entering, then every `TimerInterval`.
    virtual void OnTimerTick() {}
    virtual void OnExit() {}
    virtual bool OnIsValid() { return true; }

    /// Null when the machine has no state of exactly that class.
    template <class T>
    T* GetFollower() const {
        return static_cast<T*>(GetState(typeid(T)));
    }
    engine::Vector3 Position() const;

    IAIEntity& AIEntity;
    float TimerInterval = 0; ///< seconds; 0 ticks in every update

private:
    friend class AIStateMachine;
    AIState* GetState(const std::type_info& type) const;

    const AIStateMachine* machine = nullptr;
    DurationTimer timer;
};

/// The states of one `AIController`. Stopping it does not leave the current state: it resumes there.
class AIStateMachine {
public:
    using StateList = std::vector<std::unique_ptr<AIState>>;

    explicit AIStateMachine(IAIEntity& entity) : AIEntity(entity) {}
    virtual ~AIStateMachine() = default;

    void Initialize();
    /// Once a frame. A state that is entered is updated in the same step.
    void Update();
    /// A state of a derived class does not match.
    AIState* GetState(const std::type_info& type) const;

    bool IsRunning = false;
    AIState* Current = nullptr; ///< null until the first update

protected:
    /// One of those that `GenerateStates` made.
    virtual AIState* DefaultState() const = 0;
    virtual void GenerateStates(StateList& states) = 0;
    virtual void OnInitialize() {}

    IAIEntity& AIEntity;

private:
    StateList States;
};

}
