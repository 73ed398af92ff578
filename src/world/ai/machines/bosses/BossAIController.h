#pragma once
#include "engine/assets/Assets.h"
#include "engine/core/Map.h"
#include "world/ai/machines/AIStateMachine.h"
#include "world/ai/machines/VehicleAI.h"
#include "world/ai/machines/bosses/BossBlackboard.h"
#include "world/ai/machines/bosses/BossSpecialEffect.h"

namespace engine {
class Animator;
class Blueprint;
}

namespace App {

enum class DamageTypes : int32_t;
class Boss;
class BossAbilityManager;
class BossAreaDamage;
class BossAttackBehaviour;
class BossChargeBehaviuor;
class BossMagicBehaviour;
class BossMagicCastingBehaviour;
class BossRoarBehaviour;
class BossSpawnPoint;
class BossSpecialAttacksManager;
class BossTailController;
class BossTailsAttackBehaviour;
class BossTailsManager;
class BossTargetManager;
class ProjectileWeapon;
class SmartPooler;

/// The AI of a boss. It decides and writes the animator's parameters; the animator's state behaviours call back when
/// a blow lands, a spell is cast or a charge begins. Those handlers are in BossAttackExecution.cpp.
class BossAIController final : public AIController, public IAIEntity {
    ENGINE_TYPE(BossAIController)
public:
    using Effects = engine::List<BossSpecialEffect>;

    BossAIController();
    ~BossAIController() override;

    const engine::Ref<App::Boss>& Boss() const { return m_Boss; }
    BossSpecialAttacksManager* SpecialAttacksManager() const { return specialAttacksManager.get(); }
    BossTargetManager* Targets() const { return targetManager.get(); }
    engine::Ref<engine::Sceneling> CurrentTarget() const;
    AIState* CurrentState() const { return stateMachine->Current; }
    bool CannotInterrupAnimation() const { return blackboard.CannotInterruptAnimation(); }
    /// The animator is in a roar, a magic or a charge.
    bool IsPlayingSpecialAnimation() const { return isMagic || isRoar || isCharge; }

    void AttackOneTime(const engine::Ref<engine::Sceneling>& target);
    void AttackPlayer();
    /// Ends the active special attack and starts the wait for the next random one.
    void ResetSpecialAttackTimer();

    engine::Ref<engine::Sceneling> Owner() const override { return Sceneling(); }
    ITargetManager* TargetManager() override;
    engine::Ref<engine::NavAgent> NavMeshAgent() const override { return navMeshAgent; }
    float Health() const override;
    BossBlackboard* Blackboard() override { return &blackboard; }
    void Move(engine::Vector3) override {}
    void RotateTo(engine::Vector3 position) override;
    /// Orders a melee attack.
    void Attack(const engine::Ref<engine::Sceneling>& target) override;
    float GetWeaponRange() const override;

    /// The destination's radius becomes its own scale.
    static void CopyAreaDamageSettings(const BossAreaDamage& source, BossAreaDamage& destination, float damage);
    static Effects LoadEffects(const engine::Ref<engine::Sceneling>& parent);
    static void StartEffects(const Effects& effects);
    static void StopEffects(const Effects& effects);

private:
    template <class Behaviour>
    using ById = engine::Map<int, engine::Ref<Behaviour>>;

    void OnInitialize() override;
    void OnSpawn(engine::Vector3 position) override;
    void OnDespawn() override;
    void OnRespawn() override;
    void OnUpdate() override;
    void OnContactEnter(const engine::Contact& contact) override;

    void Spawn_Internal(engine::Vector3 position);
    void SetAnimationCallbacks();
    void LoadSpecialAttacks();
    void UpdateStateMachine();
    void UpdateAnimState();
    void WriteAnimatorParameters();
    void PickRandomAnimation();
    float RandomSpecialAttackDelay() const;
    void BossHealth_OnDamage(float damage, DamageTypes type, const engine::Ref<engine::Sceneling>& aggressor);

    void Attack(int id);
    void Magic(int id);
    void Charge(int id);
    void Roar(int id);
    engine::Vector3 FindClosestPointOnNavmesh(engine::Vector3 position) const;
    engine::Ref<engine::Sceneling> TargetOrPlayer() const;

    // Called by the animator's behaviours and the tails
    void OnAttackEnter() { blackboard.IsAttacking = true; }
    void OnAttackExit() { blackboard.IsAttacking = isAttack = false; }
    void OnAttackHit(int id) { Attack(id); }
    void OnMagicEnter(int id);
    void OnMagicExit();
    void OnMagicHit(int id) { Magic(id); }
    void OnMagicEnded() { ResetSpecialAttackTimer(); }
    void OnRoarEnter() { isRoar = blackboard.IsRoaring = true; }
    void OnRoarExit();
    void OnRoarHit(int id) { Roar(id); }
    void OnChargeEnter(int id);
    void OnChargeExit();
    void OnChargeUpdate();
    void OnChargeEnded() { ResetSpecialAttackTimer(); }
    void OnCastingEnter();
    void OnCastingDone();
    void OnCastingExit() { OnCastingDone(); }
    void OnTailAttackEnter(int id);
    void OnTailAttackStart(const engine::Ref<BossTailController>& tail, const engine::Ref<engine::Sceneling>& victim);
    void OnTailAttackEating();
    void OnTailAttackEnd() { ResetSpecialAttackTimer(); }

    engine::Held<engine::Blueprint> impactEffect;                       ///< of a melee blow; may be missing
    engine::Ref<BossAreaDamage> areaDamagePoint, chargeAreaDamagePoint; ///< their scale is their radius
    engine::Ref<ProjectileWeapon> weapon;                               ///< may be missing
    engine::Ref<engine::Sceneling> castingEffectsParent, chargeEffectsParent;
    engine::Ref<engine::Sceneling> selfAbilityPosition;
    float rigidbodyProjectileForceMultiplier = 17;
    float targetVelocityAimingMultiplier = 0.75f; ///< seconds that a predicting magic aims ahead

    engine::Ref<App::Boss> m_Boss;
    engine::Ref<engine::NavAgent> navMeshAgent;
    engine::Ref<engine::Animator> animator;
    engine::Ref<BossAbilityManager> abilityManager; ///< may be missing, like the next
    engine::Ref<BossTailsManager> tailsManager;
    engine::Ref<SmartPooler> smartPooler;
    engine::Ref<BossSpawnPoint> bossSpawnPoint;
    BossBlackboard blackboard;
    std::unique_ptr<BossTargetManager> targetManager;
    std::unique_ptr<BossSpecialAttacksManager> specialAttacksManager;
    std::unique_ptr<AIStateMachine> stateMachine;
    bool isAttack = false; ///< a melee attack was ordered in this update
    bool isRoar = false, isMagic = false, isCharge = false, isCasting = false;
    int m_MeleeAnimationID = 0; ///< of the attack that was ordered last
    ById<BossAttackBehaviour> attacks;
    ById<BossMagicBehaviour> magics;
    ById<BossMagicCastingBehaviour> magicCastings;
    ById<BossRoarBehaviour> roars;
    ById<BossChargeBehaviuor> charges;
    ById<BossTailsAttackBehaviour> tailAttacks;
    DurationTimer specialAttackTimer;
    Effects castingEffects, chargeEffects;
};

}
