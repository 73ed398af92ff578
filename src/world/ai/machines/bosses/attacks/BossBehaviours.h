#pragma once
#include "world/ai/machines/TimedStateBehaviour.h"
#include "world/ai/machines/bosses/attacks/AttackConditions.h"

namespace engine {
class Blueprint;
}

namespace App {

enum class DamageTypes : int32_t;
class BossAreaDamage;

enum class MagicType : int32_t { Projectiles = 0, Ability = 1, AcidCannon = 2, TailAttack = 3 };
enum class BossAbilityActivationPosition : int32_t { Target = 0, Self = 1, ClosestNavmeshPoint = 2 };

/// The strength of a blow.
struct HitType {
    ENGINE_RECORD(HitType)
    float GetDamage() const;
    /// Null: no area damage.
    engine::Ref<BossAreaDamage> AreaDamage() const;

    DamageTypes damageType{};
    bool RagdollNPCs = false, SetOnFire = false;
    engine::Held<engine::Blueprint> areaDamage; ///< its root's `BossAreaDamage` holds the settings
    float DamageMin = 50, DamageMax = 150;
};

/// The callbacks of a boss's behaviours pass their id, which is unique within its kind.
using BossCallback = StateCallback<int>;

class BossAttackBehaviour final : public TimedStateBehaviour {
    ENGINE_TYPE(BossAttackBehaviour)
public:
    int id = 0;
    float attackTime = 0.11f; ///< seconds
    HitType hitType;
    BossCallback Enter, Exit, Attack;

private:
    float EventTime() const override { return attackTime; }
    void RaiseEnter() override { Enter(id); }
    void RaiseEvent() override { Attack(id); }
    void RaiseExit() override { Exit(id); }
};

class BossRoarBehaviour final : public TimedStateBehaviour {
    ENGINE_TYPE(BossRoarBehaviour)
public:
    int Id = 0;
    float roarTime = 2.4f; ///< seconds
    BossCallback Enter, Exit, Roar;

private:
    float EventTime() const override { return roarTime; }
    void RaiseEnter() override { Enter(Id); }
    void RaiseEvent() override { Roar(Id); }
    void RaiseExit() override { Exit(Id); }
};

/// The wind-up of a special attack.
class BossMagicCastingBehaviour final : public TimedStateBehaviour {
    ENGINE_TYPE(BossMagicCastingBehaviour)
public:
    int Id = 0;
    float CastingTime = 0; ///< seconds
    BossCallback Enter, CastingDone, Exit;

private:
    float EventTime() const override { return CastingTime; }
    void RaiseEnter() override { Enter(Id); }
    void RaiseEvent() override { CastingDone(Id); }
    void RaiseExit() override { Exit(Id); }
};

/// The state of a special attack, with the rules by which the boss chooses it.
class BossConditableBaseBehaviour : public engine::StateBehaviour {
    ENGINE_TYPE(BossConditableBaseBehaviour)
public:
    void OnStateEnter(engine::Animator&, const engine::StateInfo&, int) override { Enter(Id); }
    void OnStateExit(engine::Animator&, const engine::StateInfo&, int) override { Exit(Id); }

    int Id = 0;
    std::unique_ptr<And> AttackConditions, ForceCheckWhen; ///< either may be missing
    int ForceCheckPriority = 0;
    float WaitAfterDelay = 0; ///< seconds
    BossCallback Enter, Exit;
};

class BossChargeBehaviuor final : public BossConditableBaseBehaviour {
    ENGINE_TYPE(BossChargeBehaviuor)
public:
    void OnStateEnter(engine::Animator& animator, const engine::StateInfo& state, int layer) override;
    void OnStateUpdate(engine::Animator&, const engine::StateInfo&, int) override;
    void OnStateExit(engine::Animator& animator, const engine::StateInfo& state, int layer) override;

    float MaxChargeTime = 3; ///< seconds
    HitType ChargeHitType;
    float ChargeHitFrequency = 0.1f;                      ///< seconds between blows
    float ChargeVelocityForce = 80, ChargeYvelocity = 20; ///< m/s forward and up
    bool ContinuousTurningTowards = false;
    BossCallback ChargeEnd, ChargeUpdate;

private:
    DurationTimer timer, hitTimer;
};

class BossTailsAttackBehaviour final : public BossConditableBaseBehaviour {
    ENGINE_TYPE(BossTailsAttackBehaviour)
public:
    HitType SnapHitType;
};

/// Casts `CastCount` + 1 times, then reports its end until the state is left. After 8 s it begins again.
class BossMagicBehaviour final : public BossConditableBaseBehaviour {
    ENGINE_TYPE(BossMagicBehaviour)
public:
    void OnStateEnter(engine::Animator& animator, const engine::StateInfo& state, int layer) override;
    void OnStateUpdate(engine::Animator&, const engine::StateInfo&, int) override;
    void OnStateExit(engine::Animator& animator, const engine::StateInfo& state, int layer) override;

    App::MagicType MagicType = App::MagicType::Projectiles;
    bool PredictTargetPosition = true;
    int ProjectileID = 0;
    std::string AbilityId;
    BossAbilityActivationPosition AbilityActivationPosition = BossAbilityActivationPosition::Target;
    bool ParentAbilityToTarget = false;
    int CastCount = 1; ///< also how many instances of an ability are made
    int ProjectilesPerCast = 6;
    float FireRate = 0.21f;  ///< seconds between casts
    float Spread = 6;        ///< metres that abilities scatter
    float MagicTime = 0.11f; ///< seconds before the first cast
    BossCallback Magic, MagicEnded;

private:
    void StartCycle();

    DurationTimer timer, fireTimer;
    int currentCastCount = 0;
    double stateStartedTime = 0; ///< game time
};

/// Keeps the boss's `BossAcidCannon` spraying while its state plays.
class BossAcidCannonBehaviour final : public engine::StateBehaviour {
    ENGINE_TYPE(BossAcidCannonBehaviour)
public:
    void OnStateEnter(engine::Animator& animator, const engine::StateInfo&, int) override;
    void OnStateExit(engine::Animator& animator, const engine::StateInfo&, int) override;
};

}
