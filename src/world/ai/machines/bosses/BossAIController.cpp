/*
 * Runs a boss from spawn to despawn: each update it may pick a random special attack, lets the
 * states move the boss and order blows, and then writes the outcome to the animator. The
 * animator's state behaviours answer through the callbacks bound in SetAnimationCallbacks. The
 * blackboard is shared by the states, the special attacks, the tails and the writing of the
 * parameters. OnInitialize has to come first, since spawning, updating and the damage handler all
 * use what it finds and builds. From a despawn to the next spawn the state machine is not running,
 * and updates do nothing.
 */
#include "world/ai/machines/bosses/BossAIController.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/Tags.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/ai/machines/Pursuit.h"
#include "world/ai/machines/bosses/Boss.h"
#include "world/ai/machines/bosses/BossAIStates.h"
#include "world/ai/machines/bosses/BossSpawning.h"
#include "world/ai/machines/bosses/BossTargetManager.h"
#include "world/ai/machines/bosses/attacks/BossAbilityManager.h"
#include "world/ai/machines/bosses/attacks/BossBehaviours.h"
#include "world/ai/machines/bosses/attacks/BossSpecialAttacksManager.h"
#include "world/ai/machines/bosses/attacks/BossTailsManager.h"
#include "world/ai/machines/bosses/hazards/BossAreaDamage.h"
#include "world/characters/damage/Health.h"
#include "world/population/SmartPooler.h"
#include "world/weapons/ProjectileWeapon.h"

// Only set-up fields are described; what OnInitialize finds or builds is left out.
ENGINE_DESCRIBE(App::BossAIController) {
    ENGINE_FIELD(impactEffect);
    ENGINE_FIELD(areaDamagePoint);
    ENGINE_FIELD(chargeAreaDamagePoint);
    ENGINE_FIELD(weapon);
    ENGINE_FIELD(castingEffectsParent);
    ENGINE_FIELD(chargeEffectsParent);
    ENGINE_FIELD(selfAbilityPosition);
    ENGINE_FIELD(rigidbodyProjectileForceMultiplier);
    ENGINE_FIELD(targetVelocityAimingMultiplier);
}

namespace App {

using engine::List, engine::Ref, engine::Vector3;

namespace {

/// Of two behaviours with one id the later is kept.
template <class Behaviour, class Base, class Bind>
void BindBehaviours(const engine::Animator& animator, engine::Map<int, Ref<Behaviour>>& byId, int Base::* id,
                    Bind bind) {
    List<Ref<Behaviour>> behaviours;
    animator.FindBehaviours(behaviours);
    // Binding is repeated at each spawn, so entries of the previous round must go first.
    byId.Clear();
    for (const auto& behaviour : behaviours) {
        byId.Set((*behaviour).*id, behaviour);
        // Runs for each behaviour found, even one whose id a later one takes over in the map, so
        // both go on calling back.
        bind(*behaviour);
    }
}

// Turns each bound behaviour into a record that the attack choice can read. The conditions are
// borrowed from the behaviour, which must therefore outlive the record.
template <class Attack, class Behaviour>
void AddAttackRecords(const engine::Map<int, Ref<Behaviour>>& behaviours, List<std::unique_ptr<Attack>>& records,
                      List<ISpecialAttackType*>& all) {
    for (const auto& [id, behaviour] : behaviours) {
        // Held by unique_ptr, so the address put into the common list stays good when the list of
        // records grows.
        Attack& attack = *records.Add(std::make_unique<Attack>());
        attack.animationID = id;
        attack.attackConditions = behaviour->AttackConditions.get();
        attack.forceCheckWhen = behaviour->ForceCheckWhen.get();
        attack.forceCheckPriority = behaviour->ForceCheckPriority;
        attack.WaitAfterDelay = behaviour->WaitAfterDelay;
        // Only charges carry this flag; RotateTo reads it to decide whether the boss may turn in
        // mid-charge.
        if constexpr (std::is_same_v<Attack, ChargeAttackType>)
            attack.ContinuousTurningTowards = behaviour->ContinuousTurningTowards;
        all.Add(&attack);
    }
}

}

// Defaulted here because the header only declares the managers that the unique_ptr members have to
// destroy.
BossAIController::BossAIController() = default;
BossAIController::~BossAIController() = default;

ITargetManager* BossAIController::TargetManager() { return targetManager.get(); }
Ref<engine::Sceneling> BossAIController::CurrentTarget() const { return targetManager->Target(); }
float BossAIController::Health() const { return m_Boss->Health()->GetCurrentHealth(); }
float BossAIController::GetWeaponRange() const { return m_Boss->Settings()->AttackRange(); }
// Only the target changes; the blow is left to the states, which order it on their own timer.
void BossAIController::AttackOneTime(const Ref<engine::Sceneling>& target) { targetManager->SetTarget(target); }
void BossAIController::AttackPlayer() { targetManager->SetTarget(m_Boss->PlayerObject()); }

// --- Set-up

void BossAIController::OnInitialize() {
    // The boss comes first: the managers below take it in their constructors, and settings and
    // health are read through it.
    m_Boss = FindComponent<App::Boss>();
    navMeshAgent = FindComponent<engine::NavAgent>();
    animator = FindInChildren<engine::Animator>();
    abilityManager = FindComponent<BossAbilityManager>();
    tailsManager = FindComponent<BossTailsManager>();
    targetManager = std::make_unique<BossTargetManager>(m_Boss);
    specialAttacksManager =
        std::make_unique<BossSpecialAttacksManager>(m_Boss, *targetManager, blackboard, *this, tailsManager);
    // Built after the target manager, because the chase state hands Targets() to its position
    // finder when it is constructed.
    stateMachine = std::make_unique<BossAIStateMachine>(*this);
    smartPooler = ServiceLocator::Get<SmartPooler>();
    bossSpawnPoint = ServiceLocator::Get<BossSpawnPoint>();
    stateMachine->Initialize();
    navMeshAgent->SetSpeed(m_Boss->Settings()->WalkSpeed());
    specialAttackTimer.Run(RandomSpecialAttackDelay());
    m_Boss->Health()->OnDamage().Add(this, &BossAIController::BossHealth_OnDamage);
    m_Boss->Health()->IsBoss = true;

    if (tailsManager) {
        tailsManager->Initialize(m_Boss, blackboard);
        tailsManager->OnAttackStart.Add(this, &BossAIController::OnTailAttackStart);
        tailsManager->OnEating.Add(this, &BossAIController::OnTailAttackEating);
        tailsManager->OnAttackEnd.Add(this, &BossAIController::OnTailAttackEnd);
    }
    // Loaded and stopped at once, so that no effect runs before a casting or a charge begins.
    castingEffects = LoadEffects(castingEffectsParent);
    chargeEffects = LoadEffects(chargeEffectsParent);
    StopEffects(castingEffects);
    StopEffects(chargeEffects);
    // Must precede LoadSpecialAttacks, which builds its records from the maps filled here.
    SetAnimationCallbacks();
    LoadSpecialAttacks();
    if (weapon) {
        weapon->Initialize(SettingsManager::WeaponSettings()->Find(weapon->SelfDefinedWeaponID()),
                           m_Boss->GameplayDirector(), {});
        weapon->AssignWeapon(m_Boss);
        weapon->Arm();
    }
}

// Finds the animator's behaviours again and points their callbacks at this controller. It is
// called at set-up and at each spawn, so whatever it fills is cleared first.
void BossAIController::SetAnimationCallbacks() {
    using Self = BossAIController;
    BindBehaviours(*animator, attacks, &BossAttackBehaviour::id, [this](BossAttackBehaviour& attack) {
        attack.Enter = {this, &Self::OnAttackEnter};
        attack.Exit = {this, &Self::OnAttackExit};
        attack.Attack = {this, &Self::OnAttackHit};
    });
    m_Boss->Abilities.Clear();
    BindBehaviours(*animator, magics, &BossMagicBehaviour::Id, [this](BossMagicBehaviour& magic) {
        magic.Enter = {this, &Self::OnMagicEnter};
        magic.Exit = {this, &Self::OnMagicExit};
        magic.Magic = {this, &Self::OnMagicHit};
        magic.MagicEnded = {this, &Self::OnMagicEnded};
        // Magics of this type also publish their spread and cast count on the boss, under the
        // ability's id.
        if (magic.MagicType == MagicType::Ability)
            m_Boss->Abilities.Set(magic.AbilityId, {magic.AbilityId, magic.Spread, magic.CastCount});
    });
    BindBehaviours(*animator, roars, &BossRoarBehaviour::Id, [this](BossRoarBehaviour& roar) {
        roar.Enter = {this, &Self::OnRoarEnter};
        roar.Exit = {this, &Self::OnRoarExit};
        roar.Roar = {this, &Self::OnRoarHit};
    });
    BindBehaviours(*animator, charges, &BossChargeBehaviuor::Id, [this](BossChargeBehaviuor& charge) {
        charge.Enter = {this, &Self::OnChargeEnter};
        charge.Exit = {this, &Self::OnChargeExit};
        charge.ChargeUpdate = {this, &Self::OnChargeUpdate};
        charge.ChargeEnd = {this, &Self::OnChargeEnded};
    });
    BindBehaviours(*animator, magicCastings, &BossMagicCastingBehaviour::Id,
                   [this](BossMagicCastingBehaviour& casting) {
                       casting.Enter = {this, &Self::OnCastingEnter};
                       // Exit leads to the same handler as CastingDone, so a casting that is cut
                       // short is ended too.
                       casting.Exit = {this, &Self::OnCastingExit};
                       casting.CastingDone = {this, &Self::OnCastingDone};
                   });
    BindBehaviours(*animator, tailAttacks, &BossTailsAttackBehaviour::Id, [this](BossTailsAttackBehaviour& tails) {
        tails.Enter = {this, &Self::OnTailAttackEnter};
        // Leaving the animator state ends the attack just as the tails' own OnAttackEnd does.
        // Either one clears the active attack and restarts the wait.
        tails.Exit = {this, &Self::OnTailAttackEnd};
    });
}

// To be called once: the records and the common list are only added to, so a second call would
// enter each attack twice.
void BossAIController::LoadSpecialAttacks() {
    List<ISpecialAttackType*>& all = m_Boss->SpecialAttacks;
    AddAttackRecords(charges, m_Boss->ChargeAttacks, all);
    AddAttackRecords(magics, m_Boss->MagicAttacks, all);
    AddAttackRecords(tailAttacks, m_Boss->TailAttacks, all);
    // Stable, so attacks of equal priority keep the order charges, magics, tails.
    std::ranges::stable_sort(all.Span(), {}, &ISpecialAttackType::forceCheckPriority);
    // The last one has the highest priority after the sort. Priorities 2, -1, 0, 2 become -1, 0,
    // 2, 2 and give 2.
    m_Boss->MaxOrderPriorityNumber = all.IsEmpty() ? 0 : all.Last()->forceCheckPriority;
    m_Boss->OrderedSpecialAttacks.Clear();
    // Groups the attacks by priority. In the example above group 0 gets one attack and group 2
    // gets two; the negative one stays in SpecialAttacks but joins no group.
    for (ISpecialAttackType* attack : all)
        if (attack->forceCheckPriority >= 0) m_Boss->OrderedSpecialAttacks[attack->forceCheckPriority].Add(attack);
}

// --- Life

void BossAIController::OnSpawn(Vector3 position) {
    Spawn_Internal(position);
    specialAttacksManager->InitializeSpecialAttacks();
}

// The part common to spawn and respawn. The special attacks are not initialized here, because a
// respawn has no matching DeinitializeSpecialAttacks before it.
void BossAIController::Spawn_Internal(Vector3 position) {
    navMeshAgent->SetEnabled(true);
    navMeshAgent->Warp(position);
    stateMachine->IsRunning = true;
    blackboard.ResetToDefault();
    targetManager->ListenToBoss();
    SetAnimationCallbacks();
    // Set after the blackboard's reset, which would otherwise undo it. The boss thus opens with a
    // roar, the default state is valid, and no random special attack is picked meanwhile.
    isRoar = blackboard.IsRoaring = true;
}

void BossAIController::OnDespawn() {
    targetManager->Clean();
    stateMachine->IsRunning = false;
    specialAttacksManager->DeinitializeSpecialAttacks();
}

void BossAIController::OnRespawn() {
    targetManager->Clean();
    // A respawn happens on the spot, at the boss's current position.
    Spawn_Internal(Position());
}

// --- Each frame

void BossAIController::OnUpdate() {
    if (!stateMachine->IsRunning) return;
    const bool isAlive = m_Boss->IsAlive(); // a corpse must not grab with its tails
    // A random special attack needs a finished wait, no other one active, and an animator that is
    // out of its roar, magic or charge.
    if (isAlive && specialAttackTimer.Done() && !m_Boss->SpecialAttacks.IsEmpty() && !blackboard.IsSpecialAttack() &&
        !IsPlayingSpecialAnimation())
        specialAttacksManager->RandomPickSpecialAttack();
    // The states run before the parameters are written, so a blow they order reaches the animator
    // in the same update.
    UpdateStateMachine();
    UpdateAnimState();
    targetManager->ValidateTarget();
    if (isAlive) specialAttacksManager->Update();
    WriteAnimatorParameters();
    // An order lasts for one write; kept longer, it would start the attack animation again.
    isAttack = false;
}

void BossAIController::UpdateStateMachine() { stateMachine->Update(); }

// Speed is a share of the run speed: moving at 3 with a run speed of 6 gives 0.5. A run speed of 0
// gives 0 instead of a division by zero.
void BossAIController::UpdateAnimState() {
    static const engine::Name speedParamID("Speed");
    const float runSpeed = m_Boss->Settings()->RunSpeed();
    animator->SetFloat(speedParamID, runSpeed > 0 ? navMeshAgent->Velocity().Length() / runSpeed : 0);
}

void BossAIController::WriteAnimatorParameters() {
    static const engine::Name animParamID("AnimID"), attackParamID("Attack"), roarParamID("Roar"),
        magicParamID("Magic"), chargeParamID("Charge"), magicCastingParamID("MagicCasting"), deadParamID("IsDead"),
        tailAttackParamID("TailAttack");
    // Melee and special attacks share this parameter. While a special attack is active its id
    // wins, even if a blow was ordered in this update.
    animator->SetInteger(animParamID,
                         isAttack && !blackboard.IsSpecialAttack() ? m_MeleeAnimationID : blackboard.AnimationID);
    animator->SetBool(attackParamID, isAttack);
    animator->SetBool(roarParamID, blackboard.IsRoaring);
    animator->SetBool(magicParamID, blackboard.IsMagic());
    animator->SetBool(chargeParamID, blackboard.IsCharging());
    animator->SetBool(magicCastingParamID, isCasting);
    animator->SetBool(deadParamID, !m_Boss->IsAlive());
    if (tailsManager) animator->SetBool(tailAttackParamID, blackboard.IsTailAttack());
}

// Turns the boss unless the active special attack is a charge that must keep its direction. With
// no active attack the cast gives null and the boss turns.
void BossAIController::RotateTo(Vector3 position) {
    const auto* charge = dynamic_cast<const ChargeAttackType*>(blackboard.ActiveSpecialAttack());
    if (!charge || charge->ContinuousTurningTowards) Pursuit::RotateTo(*Sceneling(), position);
}

void BossAIController::Attack(const Ref<engine::Sceneling>&) {
    // The states order blows on a timer without looking at the animation, so orders that come at a
    // bad time are dropped here.
    if (blackboard.CannotInterruptAnimation()) return;
    isAttack = true;
    PickRandomAnimation();
    m_Boss->PlayAttackSound();
}

// Draws from the number of melee attacks, not from their ids, so the ids have to count up from 0
// without gaps.
void BossAIController::PickRandomAnimation() { m_MeleeAnimationID = engine::Random::Range(0, attacks.Count()); }

float BossAIController::RandomSpecialAttackDelay() const {
    return engine::Random::Range(m_Boss->SpecialAttackFrequency_Min, m_Boss->SpecialAttackFrequency_Max);
}

void BossAIController::ResetSpecialAttackTimer() {
    blackboard.SetActiveSpecialAttack(nullptr);
    // Without a valid path the boss can't walk to its target, so the wait is cut to a third: 12
    // seconds become 4.
    const bool hasNoWay = navMeshAgent->PathStatus() == engine::NavStatus::Invalid;
    specialAttackTimer.Run(RandomSpecialAttackDelay() / (hasNoWay ? 3 : 1));
}

// Gives back part of the damage done by vehicles; hits by others, or without an aggressor, count
// in full. At a percentage of 100 nothing is given back, at 0 the whole hit is. A boss already at
// zero is reset to the refund as a fraction of its maximum: 50 of 1000 is 0.05.
void BossAIController::BossHealth_OnDamage(float damage, DamageTypes, const Ref<engine::Sceneling>& aggressor) {
    if (!aggressor || aggressor->Tag() != Tags::Vehicle) return;
    const float refund = damage * (1 - m_Boss->TankDamageReductionPercentage / 100);
    if (refund == 0) return;
    // Death is decided after this. Hit points of exactly 0 count as dead already, and would block the healing.
    if (const auto health = m_Boss->Health(); health->Dead())
        health->ResetHealth(refund / health->MaxHealth());
    else
        m_Boss->Heal(refund);
}

}
