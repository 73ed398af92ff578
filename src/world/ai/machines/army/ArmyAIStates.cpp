/*
 * Decides what an AI tank or mech does next. Idle is the hub: it attacks a visible target in
 * range, approaches one that it can't see or reach, and otherwise waits. Approach falls back to
 * idle when it has arrived or lost its goal, and attack returns to approach when sight is lost.
 * Death is checked first in these three states and is final. States hold no links to each other
 * but ask for their follower by type.
 */
#include "world/ai/machines/army/ArmyAIStates.h"
#include "engine/math/Random.h"
#include "engine/navigation/NavAgent.h"
#include "world/ai/AIUtils.h"
#include "world/ai/ITargetManager.h"
#include "world/characters/damage/Health.h"
#include "world/vehicles/heavy/Mech.h"

namespace App {

using engine::Ref, engine::Vector3;

namespace {

class ArmyAIState : public AIState {
public:
    using AIState::AIState;

protected:
    Ref<engine::Sceneling> Target() const { return AIEntity.TargetManager()->GetTarget(); }
    Ref<engine::Sceneling> VisibleTarget() const { return AIEntity.TargetManager()->GetVisibleTargetInRange(); }
    bool IsDead() const { return AIEntity.Health() <= 0; }
    void SetStopped(bool isStopped) const { AIEntity.NavMeshAgent()->SetStopped(isStopped); }
};

// Keeps the agent stopped from entry to exit, for the states that don't drive.
class ArmyAIStateStanding : public ArmyAIState {
public:
    using ArmyAIState::ArmyAIState;

private:
    void OnEnter() override { SetStopped(true); }
    void OnExit() override { SetStopped(false); }
};

class ArmyAIStateDead final : public ArmyAIStateStanding {
public:
    using ArmyAIStateStanding::ArmyAIStateStanding;
    AIState* GetNextState() override { return this; }
};

class ArmyAIStateIdle final : public ArmyAIStateStanding {
public:
    using ArmyAIStateStanding::ArmyAIStateStanding;
    AIState* GetNextState() override;
};

/// Fires on the way.
class ArmyAIStateGoToWeaponRange final : public ArmyAIState {
public:
    using ArmyAIState::ArmyAIState;
    AIState* GetNextState() override {
        if (IsDead()) return GetFollower<ArmyAIStateDead>();
        return isMoving ? static_cast<AIState*>(this) : GetFollower<ArmyAIStateIdle>();
    }

private:
    static constexpr float maxDistance = 5; ///< metres

    // Guards entry from idle: a firing position within 5 metres isn't worth the drive, and idle
    // would otherwise start an approach that ends at once.
    bool OnIsValid() override {
        const auto goal = GetTargetPosition();
        return goal && Distance(*goal, Position()) > maxDistance;
    }

    void OnEnter() override {
        SetStopped(false);
        // Varies the stopping distance for each approach: a weapon range of 20 gives 15 to 20
        // metres, so vehicles don't all halt on the same ring.
        goToRange = AIEntity.GetWeaponRange() * engine::Random::Range(0.75f, 1.0f);
        // Set before the first update, since GetNextState would otherwise go straight back to
        // idle.
        isMoving = true;
    }

    void OnUpdate(float) override {
        const auto goal = GetTargetPosition();
        isMoving = bool(goal);
        if (!goal) return;
        const auto visible = VisibleTarget();
        if (visible) AIEntity.Attack(visible);
        const auto agent = AIEntity.NavMeshAgent();
        // Asks for a new path only when there is none or the goal has shifted by more than 25
        // centimetres, which spares a search in each frame.
        if (!agent->HasPath() || Distance(agent->Destination(), *goal) > 0.25f) agent->SetDestination(*goal);
        AIEntity.Move(agent->Velocity());
        // Without line of sight it closes in; else it would stop and start each frame, and never arrive.
        isMoving = Distance(Position(), *goal) > (visible ? goToRange : maxDistance);
    }

    void OnExit() override { SetStopped(true); }

    /// The reachable point nearest to the target, or below him when he is on a roof.
    std::optional<Vector3> GetTargetPosition() const {
        const auto target = Target();
        if (!target) return {};
        Vector3 wanted = target->Position(), found;
        // With the vehicle at height 0, a player at 12 is sought at height 0, while one at 4 keeps
        // his own height. A target below is never changed.
        if (wanted.y - Position().y > maxDistance) wanted.y = Position().y;
        const auto agent = AIEntity.NavMeshAgent();
        if (!AIUtils::GetSafeNavmeshPosition(Position(), wanted, int(agent->Areas()), agent->AgentType(), found,
                                             maxDistance))
            return {};
        return found;
    }

    bool isMoving = false;
    float goToRange = 0; ///< metres from the firing position at which it stops
};

class ArmyAIStateAttack final : public ArmyAIStateStanding {
public:
    using ArmyAIStateStanding::ArmyAIStateStanding;
    AIState* GetNextState() override {
        if (IsDead()) return GetFollower<ArmyAIStateDead>();
        const auto visible = VisibleTarget();
        // Sight is lost but the player can still be hunted, so it skips idle and drives at once.
        // If he is dead or hidden, Target is null as well and idle follows.
        if (!visible && Target()) return GetFollower<ArmyAIStateGoToWeaponRange>();
        const auto health = visible ? visible->FindComponent<Health>() : nullptr;
        return health && !health->Dead() ? static_cast<AIState*>(this) : GetFollower<ArmyAIStateIdle>();
    }

private:
    void OnUpdate(float) override {
        const auto target = VisibleTarget();
        if (!target) return;
        AIEntity.RotateTo(target->Position());
        AIEntity.Attack(target);
    }
};

AIState* ArmyAIStateIdle::GetNextState() {
    if (IsDead()) return GetFollower<ArmyAIStateDead>();
    if (VisibleTarget()) return GetFollower<ArmyAIStateAttack>();
    AIState* const approach = GetFollower<ArmyAIStateGoToWeaponRange>();
    // Both tests are needed: without a target or a worthwhile goal it stays idle and asks again
    // next time.
    return Target() && approach->IsValid() ? approach : this;
}

/// Falls until it has landed.
class MechAIStateDeploy final : public ArmyAIState {
public:
    explicit MechAIStateDeploy(IAIEntity& entity)
        : ArmyAIState(entity), controller(entity.Owner()->FindComponent<MechController>()) {}
    // Death isn't tested here, so a mech killed in the air still lands first, and idle then passes
    // it on to the dead state.
    AIState* GetNextState() override { return isLanded ? GetFollower<ArmyAIStateIdle>() : static_cast<AIState*>(this); }

private:
    void OnEnter() override {
        isLanded = false;
        SetFalling(true);
    }
    // Latches: once landed, TryLand isn't called again.
    void OnUpdate(float) override { isLanded = isLanded || controller->TryLand(); }
    void OnExit() override { SetFalling(false); }

    // Physics moves the body during the fall and the agent afterwards, so one is switched off
    // whenever the other is on. The agent is enabled before the warp.
    void SetFalling(bool isFalling) const {
        controller->Rigidbody->SetKinematic(!isFalling);
        AIEntity.NavMeshAgent()->SetEnabled(!isFalling);
        if (!isFalling) AIEntity.NavMeshAgent()->Warp(Position()); // it counts as landed up to a metre above the ground
        controller->SetActiveFallingEffect(isFalling);
    }

    Ref<MechController> controller;
    bool isLanded = false;
};

}

void ArmyAIStateMachine::GenerateStates(StateList& states) {
    if (isAirborne) states.push_back(std::make_unique<MechAIStateDeploy>(AIEntity));
    states.push_back(std::make_unique<ArmyAIStateIdle>(AIEntity));
    states.push_back(std::make_unique<ArmyAIStateGoToWeaponRange>(AIEntity));
    states.push_back(std::make_unique<ArmyAIStateAttack>(AIEntity));
    states.push_back(std::make_unique<ArmyAIStateDead>(AIEntity));
    // The first state added is the starting one: deploy for an airborne mech, idle for the others.
    // The pointer stays valid because the list owns the states through unique_ptr.
    defaultState = states.front().get();
}

}
