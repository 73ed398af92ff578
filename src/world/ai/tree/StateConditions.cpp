// Conditions on the NPC's blackboard, its body and where its target is.
#include "world/ai/tree/AITask.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/FearData.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/AttackZone.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/jobs/MissionManager.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/traffic/CarPursuit.h"

AI_CONDITION(CanUseWeapons) { return Read<bool>(Key::CanUseWeapons); }
AI_CONDITION(IsForceIdle) { return Read<bool>(Key::ForceIdle); }
AI_CONDITION(IsPassenger) { return Read<bool>(Key::IsPassenger); }
AI_CONDITION(IsRetreat) { return Read<bool>(Key::IsRetreat); }
AI_CONDITION(IsWaitingForPickup) { return Read<bool>(Key::IsWaitingForPickup); }

AI_CONDITION(IsAlive) { return EnemyOwner->IsAlive(); }
AI_CONDITION(IsScared) { return EnemyOwner->IsScared(); }
AI_CONDITION(WasShot) { return EnemyOwner->Health()->WasShot; }
// Holds for a passenger as well as for the one at the wheel; `DrivingVehicle` rides on until this
// same field is empty.
AI_CONDITION(IsDrivingVehicle) { return bool(Controller().RunningDriver); }
// Stays true after the ragdoll itself has ended, until the controller reports recovery, so a
// branch guarded by it does not resume in between.
AI_CONDITION(IsRagdolled) { return AgentExtensions::IsRagdolled(EnemyOwner) || !Controller().IsRecoveredFromRagdoll; }

// Without a guard duty he counts as in range: a range of 0 or less, or an unset post, passes. With
// a range of 20, standing 19 away passes and exactly 20 fails.
AI_CONDITION(IsInGuardRange) {
    const float range = Read<float>(Key::GuardRange);
    const Vector3 post = Read<Vector3>(Key::GuardPosition);
    return range <= 0 || !IsSet(post) || Distance(Position(), post) < range;
}

// Defaults the other way round from `IsInGuardRange`: an unset post or a missing target fails, and
// so does a range of 0, since no distance is below it.
AI_CONDITION(IsTargetInGuardRange) {
    const Vector3 post = Read<Vector3>(Key::GuardPosition);
    const auto target = IsSet(post) ? Target() : nullptr;
    return target && Distance(target->TargetPosition()->Position(), post) < Read<float>(Key::GuardRange);
}

/// Tests the player, not the current target.
AI_CONDITION(IsTargetInAgressiveRange) {
    const float range = Read<float>(Key::AggressionRange);
    // A range of 0 or less skips the lookup, so an NPC without an aggression range fails even
    // right beside the player.
    const auto player = range > 0 ? Player() : nullptr;
    return player && player->IsAlive() && Distance(player->Position(), Position()) <= range;
}

AI_CONDITION(IsTargetInAttackZone) {
    const auto target = Target();
    const auto& zone = EnemyOwner->AttackZone();
    // Somebody being in the zone is not enough: the health it has registered must be that of the
    // current target.
    return target && zone && zone->IsIn() && zone->TargetHealth() == target->Health();
}

AI_CONDITION(IsTargetInOpenableVehicle) {
    const auto human = Target().As<HumanAgent>();
    const auto vehicle = human ? human->GetVehicle() : nullptr;
    return vehicle && vehicle->IsOpenable() && vehicle->OpenableVelocity();
}

/// Whoever stands or hovers near by is fought on foot.
AI_CONDITION(IsTargetDrivingOff) {
    const auto human = Target().As<HumanAgent>();
    const auto vehicle = human ? human->GetVehicle() : nullptr;
    // Either reason suffices: a vehicle standing still but too far off passes, and so does a near
    // one above the speed limit. Without a rigidbody the distance alone decides. A target on foot
    // fails.
    return vehicle && (Distance(vehicle->Position(), Position()) > CarPursuit::LettingOutDistance ||
                       (vehicle->Rigidbody() &&
                        vehicle->Rigidbody()->Velocity().Length() > CarPursuit::TARGET_VEHICLE_MAGNITUDE_TO_STOP));
}

AI_CONDITION(IsTargetInValidState) {
    const auto target = Target();
    return target && target->IsSpawned();
}

// Ends with the ragdoll itself; unlike `IsRagdolled`, it does not include the recovery afterwards.
AI_CONDITION(IsTargetRagdolled) {
    const auto agent = Target().As<Agent>();
    return agent && agent->IsSpawned() && AgentExtensions::IsRagdolled(agent);
}

namespace App::Tasks {

// The numbers of both enums are repeated by hand in `ENGINE_DESCRIBE_ENUM` below, so inserting or
// reordering an enumerator needs a change in both places.
enum class LogicOperator : int32_t { Or, And };
enum class ECheckType : int32_t { Full, Above, Below };

/// Ignores whether the fright is over; an NPC that never had one reads as `ForceFear`.
class HasFearType final : public AIEntityCondition {
    ENGINE_TYPE(HasFearType)
    bool OnCheck() override { return Read<FearData>(Key::FearData).FearType == FearType; }

    App::FearType FearType{};
};

class IsActiveMissionJob final : public AIEntityCondition {
    ENGINE_TYPE(IsActiveMissionJob)
    void OnInitialize() override {
        AIEntityCondition::OnInitialize();
        m_MissionManager = GameplayDirector->GetManager<MissionManager>();
    }
    bool OnCheck() override {
        // The job type alone would also match NPCs of another mission of that type, so the NPC's
        // own mission ID has to agree too. Without a manager the check fails.
        return m_MissionManager && m_MissionManager->Mission().Type == JobType &&
               m_MissionManager->CompareMission(Read<int>(Key::MissionID));
    }

    MissionJobType JobType{};
    Ref<MissionManager> m_MissionManager;
};

class IsHealth final : public AIEntityCondition {
    ENGINE_TYPE(IsHealth)
    bool OnCheck() override {
        const float health = EnemyOwner->Health()->GetCurrentHealth();
        // `Full` is an exact comparison, so 0.99 is not full. `Above` and `Below` both include the
        // threshold: with 0.5, a health of exactly 0.5 passes either of them.
        return CheckType == ECheckType::Full    ? health == 1
               : CheckType == ECheckType::Above ? health >= Threshold
                                                : health <= Threshold;
    }

    ECheckType CheckType{};
    float Threshold = 0; ///< fraction of maximum health
};

class IsInRange final : public AIEntityCondition {
    ENGINE_TYPE(IsInRange)
    bool OnCheck() override { return Distance(Get(TargetPosition), Position()) <= Get(Range); }

    TreeVariable<Vector3> TargetPosition;
    TreeVariable<float> Range; ///< metres
};

class IsRotatedTo final : public AIEntityCondition {
    ENGINE_TYPE(IsRotatedTo)
    bool OnCheck() override {
        // Both directions are flattened first, so a difference in height does not count as being
        // turned away. With the default tolerance, 59 degrees off passes and 60 fails.
        return engine::Angle((Get(TargetPosition) - Position()).Flat(), Transform->Forward().Flat()) <
               Get(AngleTolerance);
    }

    TreeVariable<Vector3> TargetPosition;
    TreeVariable<float> AngleTolerance{60}; ///< degrees
};

class IsTargetInRange final : public AIEntityCondition {
    ENGINE_TYPE(IsTargetInRange)
    bool OnCheck() override {
        const auto target = Target();
        return target && Distance(GetTargetRagdollWisePosition(target), Position()) <= Get(Range);
    }

    TreeVariable<float> Range; ///< metres
};

// The distance is taken from the NPC, not from the vehicle, and the vehicle must also be slow
// enough to open. `ExitVehicle` resets the destination of a passenger, after which this fails
// until a new one is set.
class IsTransportDestinationReached final : public AIEntityCondition {
    ENGINE_TYPE(IsTransportDestinationReached)
    bool OnCheck() override {
        const auto vehicle = Get(Vehicle);
        const auto destination = Read<Ref<engine::Sceneling>>(Key::TransportDestination);
        return vehicle && destination && Distance(Position(), destination->Position()) <= 10 &&
               vehicle->OpenableVelocity();
    }

    TreeVariable<Ref<VehicleComponents>> Vehicle;
};

class IsVehicleAssigned final : public AIEntityCondition {
    ENGINE_TYPE(IsVehicleAssigned)
    bool OnCheck() override {
        const auto vehicle = Get(AssignedVehicle);
        return vehicle && (!Get(CarsOnly) || vehicle->type == VehicleType::Car);
    }

    TreeVariable<Ref<VehicleComponents>> AssignedVehicle;
    TreeVariable<bool> CarsOnly;
};

class IsVictimToInspect final : public AIEntityCondition {
    ENGINE_TYPE(IsVictimToInspect)
    bool OnCheck() override {
        const auto victim = Get(Victim);
        if (!victim || !victim->IsActive()) return false;
        const auto agent = victim->FindComponent<Agent>();
        // An active object without an `Agent` counts as a victim; one that has an agent counts
        // only when that agent is dead.
        return !agent || !agent->IsAlive();
    }

    TreeVariable<Ref<engine::Sceneling>> Victim;
};

/// Combines the ticked checks with `Operator`. One that does not apply to the agent's kind is skipped.
class IsAgentInState : public AIEntityCondition {
    ENGINE_TYPE(IsAgentInState)
    virtual Ref<Agent> GetAgentToCheck() const = 0;

    bool OnCheck() override {
        const auto agent = GetAgentToCheck();
        // Comes before the operator is looked at, so a missing or unspawned agent fails even under
        // `And` with nothing ticked.
        if (!agent || !agent->IsSpawned()) return false;
        const bool needsAll = Operator == LogicOperator::And;
        // Starts from the neutral value: true for `And`, false for `Or`. With nothing ticked,
        // `And` therefore passes and `Or` fails. Example: `Or` with dead and ragdolled ticked, on
        // a living ragdoll, goes false, false, true.
        bool result = needsAll;
        const auto fold = [&](bool value) { result = needsAll ? result && value : result || value; };
        if (CheckIsDead) fold(!agent->IsAlive());
        if (CheckIsRagdolled) fold(AgentExtensions::IsRagdolled(agent));
        // An agent without the animator handler is folded in as false here, not skipped, so under
        // `And` it fails the whole condition.
        if (CheckIsChoking) {
            const auto animator = agent->GetAgentComponent<PlayerAnimatorHandler>();
            fold(animator && animator->Choke() > 0);
        }
        // The condition groups as (burning or acid) ? cast : null, so the cast happens only when
        // one of the two is ticked. An agent that is not human leaves `result` as it was; a human
        // without a fire manager counts as not burning.
        if (const auto human = CheckIsBurning || CheckIsAcidBurnig ? agent.As<HumanAgent>() : nullptr) {
            const auto& fire = human->HumanFireManager();
            if (CheckIsBurning) fold(fire && fire->IsBurning());
            if (CheckIsAcidBurnig) fold(fire && fire->IsBurningByAcid());
        }
        // An agent without a behaviour tree has no such key and leaves `result` untouched.
        if (const auto npc = CheckIsCrawling ? agent.As<IAIEntityBT>() : nullptr)
            fold(npc->Blackboard()->GetValue<bool>(Key::IsCrawling));
        return result;
    }

    LogicOperator Operator{};
    bool CheckIsDead = false, CheckIsRagdolled = false, CheckIsChoking = false;
    bool CheckIsBurning = false, CheckIsAcidBurnig = false, CheckIsCrawling = false;
};

class IsOwnerInState final : public IsAgentInState {
    ENGINE_TYPE(IsOwnerInState)
    Ref<Agent> GetAgentToCheck() const override { return EnemyOwner; }
};

// A target that is not an `Agent` becomes null in the cast, and `OnCheck` then fails.
class IsTargetInState final : public IsAgentInState {
    ENGINE_TYPE(IsTargetInState)
    Ref<Agent> GetAgentToCheck() const override { return Target().As<Agent>(); }
};

}

ENGINE_DESCRIBE_ENUM(App::Tasks::LogicOperator) { type.values = {{"Or", 0}, {"And", 1}}; }
ENGINE_DESCRIBE_ENUM(App::Tasks::ECheckType) { type.values = {{"Full", 0}, {"Above", 1}, {"Below", 2}}; }
ENGINE_DESCRIBE_ENUM(App::FearType) {
    type.values = {{"ForceFear", 0},  {"GunFire", 1},         {"Explosion", 2},
                   {"CrimeScene", 3}, {"CripplingDamage", 4}, {"HitByVehicle", 5}};
}
ENGINE_DESCRIBE(App::Tasks::HasFearType) { ENGINE_FIELD(FearType); }
ENGINE_DESCRIBE(App::Tasks::IsActiveMissionJob) { ENGINE_FIELD(JobType); }
ENGINE_DESCRIBE(App::Tasks::IsHealth) {
    ENGINE_FIELD(CheckType);
    ENGINE_FIELD(Threshold);
}
ENGINE_DESCRIBE(App::Tasks::IsInRange) {
    ENGINE_FIELD(TargetPosition);
    ENGINE_FIELD(Range);
}
ENGINE_DESCRIBE(App::Tasks::IsRotatedTo) {
    ENGINE_FIELD(TargetPosition);
    ENGINE_FIELD(AngleTolerance);
}
ENGINE_DESCRIBE(App::Tasks::IsTargetInRange) { ENGINE_FIELD(Range); }
ENGINE_DESCRIBE(App::Tasks::IsTransportDestinationReached) { ENGINE_FIELD(Vehicle); }
ENGINE_DESCRIBE(App::Tasks::IsVehicleAssigned) {
    ENGINE_FIELD(AssignedVehicle);
    ENGINE_FIELD(CarsOnly);
}
ENGINE_DESCRIBE(App::Tasks::IsVictimToInspect) { ENGINE_FIELD(Victim); }
ENGINE_DESCRIBE(App::Tasks::IsAgentInState) {
    ENGINE_FIELD(Operator);
    ENGINE_FIELD(CheckIsDead);
    ENGINE_FIELD(CheckIsRagdolled);
    ENGINE_FIELD(CheckIsChoking);
    ENGINE_FIELD(CheckIsBurning);
    ENGINE_FIELD(CheckIsAcidBurnig);
    ENGINE_FIELD(CheckIsCrawling);
}
ENGINE_DESCRIBE(App::Tasks::IsOwnerInState) {}
ENGINE_DESCRIBE(App::Tasks::IsTargetInState) {}
