/*
 * Turns the boss's animator states into timed callbacks, and describes the fields of the
 * behaviours and their damage settings to the engine. The charge and magic states raise Enter
 * through their base class, restart their timers, then count time in OnStateUpdate and report
 * blows, casts and their end with their Id. What a blow or a cast does is left to the listeners.
 * The acid cannon state raises no callbacks and switches a flag on the cannon instead.
 */
#include "world/ai/machines/bosses/attacks/BossBehaviours.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/scene/Blueprint.h"
#include "foundation/records/DamageTypes.h"
#include "world/ai/machines/bosses/hazards/BossAcidCannon.h"
#include "world/ai/machines/bosses/hazards/BossAreaDamage.h"

ENGINE_DESCRIBE_ENUM(App::MagicType) {
    type.values = {{"Projectiles", 0}, {"Ability", 1}, {"AcidCannon", 2}, {"TailAttack", 3}};
}
ENGINE_DESCRIBE_ENUM(App::BossAbilityActivationPosition) {
    type.values = {{"Target", 0}, {"Self", 1}, {"ClosestNavmeshPoint", 2}};
}
ENGINE_DESCRIBE(App::HitType) {
    ENGINE_FIELD(damageType);
    ENGINE_FIELD(RagdollNPCs);
    ENGINE_FIELD(SetOnFire);
    ENGINE_FIELD(areaDamage);
    ENGINE_FIELD(DamageMin);
    ENGINE_FIELD(DamageMax);
}
ENGINE_DESCRIBE(App::BossAttackBehaviour) {
    ENGINE_FIELD(id);
    ENGINE_FIELD(attackTime);
    ENGINE_FIELD(hitType);
}
ENGINE_DESCRIBE(App::BossRoarBehaviour) {
    ENGINE_FIELD(Id);
    ENGINE_FIELD(roarTime);
}
ENGINE_DESCRIBE(App::BossMagicCastingBehaviour) {
    ENGINE_FIELD(Id);
    ENGINE_FIELD(CastingTime);
}
ENGINE_DESCRIBE(App::BossConditableBaseBehaviour) {
    ENGINE_FIELD(Id);
    ENGINE_FIELD(AttackConditions);
    ENGINE_FIELD(ForceCheckWhen);
    ENGINE_FIELD(ForceCheckPriority);
    ENGINE_FIELD(WaitAfterDelay);
}
ENGINE_DESCRIBE(App::BossChargeBehaviuor) {
    ENGINE_FIELD(MaxChargeTime);
    ENGINE_FIELD(ChargeHitType);
    ENGINE_FIELD(ChargeHitFrequency);
    ENGINE_FIELD(ChargeVelocityForce);
    ENGINE_FIELD(ChargeYvelocity);
    ENGINE_FIELD(ContinuousTurningTowards);
}
ENGINE_DESCRIBE(App::BossTailsAttackBehaviour) { ENGINE_FIELD(SnapHitType); }
ENGINE_DESCRIBE(App::BossMagicBehaviour) {
    ENGINE_FIELD(MagicType);
    ENGINE_FIELD(PredictTargetPosition);
    ENGINE_FIELD(ProjectileID);
    ENGINE_FIELD(AbilityId);
    ENGINE_FIELD(AbilityActivationPosition);
    ENGINE_FIELD(ParentAbilityToTarget);
    ENGINE_FIELD(CastCount);
    ENGINE_FIELD(ProjectilesPerCast);
    ENGINE_FIELD(FireRate);
    ENGINE_FIELD(Spread);
    ENGINE_FIELD(MagicTime);
}
ENGINE_DESCRIBE(App::BossAcidCannonBehaviour) {}

namespace App {

using engine::Animator, engine::StateInfo;

// Draws anew at each call, between 50 and 150 with the defaults, so a caller that needs one figure
// for a blow must keep the result.
float HitType::GetDamage() const { return engine::Random::Range(DamageMin, DamageMax); }

engine::Ref<BossAreaDamage> HitType::AreaDamage() const {
    return areaDamage ? areaDamage->Root()->FindComponent<BossAreaDamage>() : nullptr;
}

// --- Charge

void BossChargeBehaviuor::OnStateEnter(Animator& animator, const StateInfo& state, int layer) {
    BossConditableBaseBehaviour::OnStateEnter(animator, state, layer);
    timer.Run(MaxChargeTime);
    hitTimer.Run(ChargeHitFrequency);
}

void BossChargeBehaviuor::OnStateUpdate(Animator&, const StateInfo&, int) {
    // Checked before the end of the charge and rerun from the current frame: a long frame gives
    // one blow, and missed intervals are not made up. Blows go on after ChargeEnd until the state
    // is left.
    if (hitTimer.Done()) {
        ChargeUpdate(Id);
        hitTimer.Run(ChargeHitFrequency);
    }
    if (!timer.Done()) return;
    // Stopped so that later frames of the same state don't report the end again.
    timer.Stop();
    ChargeEnd(Id);
}

void BossChargeBehaviuor::OnStateExit(Animator& animator, const StateInfo& state, int layer) {
    timer.Stop();
    BossConditableBaseBehaviour::OnStateExit(animator, state, layer);
}

// --- Magic

void BossMagicBehaviour::OnStateEnter(Animator& animator, const StateInfo& state, int layer) {
    BossConditableBaseBehaviour::OnStateEnter(animator, state, layer);
    StartCycle();
}

void BossMagicBehaviour::StartCycle() {
    currentCastCount = 0;
    // The wait between casts counts as over already, so the first cast waits for MagicTime alone.
    fireTimer.FakeDone(FireRate);
    timer.Run(MagicTime);
    stateStartedTime = engine::Time::Now();
}

void BossMagicBehaviour::OnStateUpdate(Animator&, const StateInfo&, int) {
    constexpr double LongestCycle = 8; // seconds
    // fireTimer is rerun below even when no cast is left, so the end is reported about once per
    // FireRate and not in every frame.
    if (currentCastCount >= CastCount && fireTimer.Done()) MagicEnded(Id);
    if (timer.Done() && fireTimer.Done()) {
        fireTimer.Run(FireRate);
        // With CastCount 1 the counts 0 and 1 pass and 2 does not, which makes two casts.
        if (currentCastCount <= CastCount) {
            Magic(Id);
            ++currentCastCount;
        }
    }
    // fireTimer restarts above in the frame in which it runs out, so a cycle normally ends by its
    // age. StartCycle then resets the count and the clock, and casting begins again after
    // MagicTime.
    if (engine::Time::Now() - stateStartedTime <= LongestCycle && (timer.Running() || fireTimer.Running())) return;
    MagicEnded(Id);
    StartCycle();
}

void BossMagicBehaviour::OnStateExit(Animator& animator, const StateInfo& state, int layer) {
    timer.Stop();
    BossConditableBaseBehaviour::OnStateExit(animator, state, layer);
}

// --- Acid cannon

void BossAcidCannonBehaviour::OnStateEnter(Animator& animator, const StateInfo&, int) {
    if (const auto cannon = animator.FindInChildren<BossAcidCannon>()) cannon->IsShooting = true;
}

void BossAcidCannonBehaviour::OnStateExit(Animator& animator, const StateInfo&, int) {
    if (const auto cannon = animator.FindInChildren<BossAcidCannon>()) cannon->IsShooting = false;
}

}
