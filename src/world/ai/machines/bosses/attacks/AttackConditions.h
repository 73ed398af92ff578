#pragma once
#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "engine/core/Type.h"
#include "engine/navigation/NavPath.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class Sceneling;
}

namespace App {

class Boss;
class BossSpecialAttacksManager;
class BossTargetManager;
class ISpecialAttackType;

/// One rule of when a boss may use a special attack. Trees of them are authored inside the boss's animator, so every
/// boss has copies of its own, with their own timers.
class AttackConditionBase : public engine::Object {
    ENGINE_TYPE(AttackConditionBase)
public:
    using Target = const engine::Ref<engine::Sceneling>&;

    /// With a special manager, the costly tests read its shared results. Attack and managers may be null.
    virtual void Initialize(const engine::Ref<Boss>& owner, ISpecialAttackType* relatedAttack,
                            BossTargetManager* targetManager, BossSpecialAttacksManager* specialManager);
    virtual void Deinitialize() { Initialized = false; }
    bool Validate(Target target) { return ValidateInner(target) != Not; }
    virtual bool ValidateInner(Target target) { return bool(target); }
    /// The attack that holds it has become the active one.
    virtual void OnConditionAccepted() {}
    virtual std::string ToString() const { return TypeName(); }
    std::string TypeName() const;

    std::string name; ///< of a whole tree, for the debug overlay
    bool Not = false;
    bool Initialized = false;

protected:
    bool IsPlayer(Target target) const;

    engine::Ref<Boss> Owner;
    BossSpecialAttacksManager* SpecialManager = nullptr; ///< these three live as long as the boss
    BossTargetManager* TargetManager = nullptr;
    ISpecialAttackType* RelatedAttack = nullptr;
};

using AttackConditionList = engine::List<std::unique_ptr<AttackConditionBase>>;

class ILogicOperator {
public:
    virtual ~ILogicOperator() = default;
    virtual const AttackConditionList& GetConditions() const = 0;
    virtual void SetConditons(AttackConditionList children) = 0;
};

class LogicOperatorBase : public AttackConditionBase, public ILogicOperator {
    ENGINE_TYPE(LogicOperatorBase)
public:
    const AttackConditionList& GetConditions() const override { return conditions; }
    void SetConditons(AttackConditionList children) override { conditions = std::move(children); }
    void Initialize(const engine::Ref<Boss>& owner, ISpecialAttackType* relatedAttack, BossTargetManager* targetManager,
                    BossSpecialAttacksManager* specialManager) override;
    void OnConditionAccepted() override;
    /// Restarts every cooldown below it, when it belongs to that attack.
    void ResetCooldowns(const ISpecialAttackType* attack);
    std::string ToString() const override;

protected:
    AttackConditionList conditions;
};

class And final : public LogicOperatorBase {
    ENGINE_TYPE(And)
public:
    bool ValidateInner(Target target) override;
};

class Or final : public LogicOperatorBase {
    ENGINE_TYPE(Or)
public:
    bool ValidateInner(Target target) override;
};

/// The target is the player.
class AbilityActiveCondition final : public AttackConditionBase {
    ENGINE_TYPE(AbilityActiveCondition)
public:
    bool ValidateInner(Target target) override { return IsPlayer(target); }
};

class BeingAttackedCondition final : public AttackConditionBase {
    ENGINE_TYPE(BeingAttackedCondition)
public:
    void Initialize(const engine::Ref<Boss>& owner, ISpecialAttackType* relatedAttack, BossTargetManager* targetManager,
                    BossSpecialAttacksManager* specialManager) override;
    void Deinitialize() override;
    bool ValidateInner(Target target) override;

    float AcceptableTimeSinceDamage = 2; ///< seconds

private:
    void OnDamage();

    double lastDamageTime = -std::numeric_limits<double>::infinity(); ///< game time
};

class BossLowHealthCondition final : public AttackConditionBase {
    ENGINE_TYPE(BossLowHealthCondition)
public:
    bool ValidateInner(Target target) override;

    float LowHealthPercentage = 30; ///< low at or below it; inside an attack's tree the default counts
};

/// False until it has been reset and its time has passed.
class CooldownCondition final : public AttackConditionBase {
    ENGINE_TYPE(CooldownCondition)
public:
    bool ValidateInner(Target) override { return timer.Done(); }
    void ResetCooldown() { timer.Run(CooldownTime); }
    float GetRemainingTime() const { return timer.InProgress() ? timer.GetRemainingTime() : 0; }

    float CooldownTime = 10; ///< seconds

private:
    DurationTimer timer;
};

enum class DistanceComparsion : int32_t { LesserOrEqual = 0, HigherOrEqual = 1 };

class DistanceConditionBase : public AttackConditionBase {
    ENGINE_TYPE(DistanceConditionBase)
public:
    DistanceComparsion mode = DistanceComparsion::LesserOrEqual;
    float Distance = 0; ///< metres

protected:
    bool Accepts(float distance) const {
        return mode == DistanceComparsion::LesserOrEqual ? distance <= Distance : distance >= Distance;
    }
};

class DistanceCondition final : public DistanceConditionBase {
    ENGINE_TYPE(DistanceCondition)
public:
    bool ValidateInner(Target target) override;
};

/// The length of the path to the target; false without a complete one.
class NavmeshDistanceCondition final : public DistanceConditionBase {
    ENGINE_TYPE(NavmeshDistanceCondition)
public:
    bool ValidateInner(Target target) override;
    float GetPathLength() const;

private:
    engine::NavPath testPath;
};

/// A complete path leads to the target.
class NavmeshableCondition final : public AttackConditionBase {
    ENGINE_TYPE(NavmeshableCondition)
public:
    bool ValidateInner(Target target) override;

private:
    engine::NavPath testPath;
};

class OnlyPlayerCondition final : public AttackConditionBase {
    ENGINE_TYPE(OnlyPlayerCondition)
public:
    bool ValidateInner(Target target) override;
};

/// The target is the player, who climbs, hangs on a rope or is in the air.
class PlayerClimbingCondition final : public AttackConditionBase {
    ENGINE_TYPE(PlayerClimbingCondition)
public:
    bool ValidateInner(Target target) override;
};

/// A wide sphere cast reaches the target.
class RaycastCondition final : public AttackConditionBase {
    ENGINE_TYPE(RaycastCondition)
public:
    static constexpr float RAYCAST_RADIUS = 2; ///< metres

    bool ValidateInner(Target target) override;
    bool DoRaycast(Target target, engine::Vector3 start) const;
};

class TailsSpecialAttackCondition final : public AttackConditionBase {
    ENGINE_TYPE(TailsSpecialAttackCondition)
public:
    bool ValidateInner(Target target) override;
};

class TargetInMilitaryVehicleCondition final : public AttackConditionBase {
    ENGINE_TYPE(TargetInMilitaryVehicleCondition)
public:
    bool ValidateInner(Target target) override;
};

}
