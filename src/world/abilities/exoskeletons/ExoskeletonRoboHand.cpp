/*
 * Runs one hand's punch and applies its hits. Attack starts the clock and the animation; the
 * animation state's enter callback opens the phase in which the fist does damage, and its exit
 * callback or the time limit ends the punch. During that phase each physics step sweeps a box from
 * the fist along the hero's forward direction. Every collider found may be broken or dented, while
 * people and vehicles are hurt and pushed. Two lists remember what was struck, so that later steps
 * of the same punch skip it.
 */
#include "world/abilities/exoskeletons/ExoskeletonRoboHand.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Layers.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/abilities/exoskeletons/ExoskeletonRoboHands.h"
#include "world/ai/machines/bosses/Boss.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/hits/Hits.h"
#include "world/props/BreakableItem.h"
#include "world/props/DormantProp.h"
#include "world/vehicles/AnimationBehaviour.h"
#include "world/vehicles/Drivers.h"

ENGINE_DESCRIBE_ENUM(App::RoboHandID) { type.values = {{"Left", 3}, {"Right", 4}}; }
ENGINE_DESCRIBE(App::ExoskeletonRoboHand) {
    ENGINE_FIELD(m_Fist);
    ENGINE_FIELD(m_RoboHandID);
    ENGINE_FIELD(m_AudioSource);
    ENGINE_FIELD(m_EffectiveAttackTime);
    ENGINE_FIELD(m_BoxRaycastHalfSize);
}

namespace App {

using engine::Ref;
using engine::Vector3;

// With the default m_EffectiveAttackTime of 0.5 the fist stops hurting after half a second, while
// the hand stays busy until the animation exits or this limit passes.
constexpr float LongestPunch = 2.25f; ///< seconds; then it is cut off, whatever the animation does
constexpr float Reach = 1;            ///< metres ahead of the fist
// Impulses in newton seconds
constexpr float HumanPush = 1000, LightVehiclePush = 500, VehiclePush = 50000;
constexpr float TreeForce = 600, PropForce = 125;

// The back reference must be set before Restart, which writes the attack flag through it.
void ExoskeletonRoboHand::Initialize(const Ref<ExoskeletonRoboHands>& exoskeletonRoboHands) {
    m_ExoskeletonRoboHands = exoskeletonRoboHands;
    Restart();
}

// Writes the hand's own flag and the one shared by the whole exoskeleton. The shared flag holds
// whatever the last hand wrote, which works because the attack manager starts no punch while a
// hand is busy.
void ExoskeletonRoboHand::SetIsRunningAttack(bool isRunning) {
    m_IsRunningAttack = m_ExoskeletonRoboHands->IsRunningAttack = isRunning;
}

bool ExoskeletonRoboHand::Attack() {
    const auto& animator = m_ExoskeletonRoboHands->RoboHandsAnimatorHandler();
    animator->SetAttackHandID(int(m_RoboHandID));
    PlayOneShotSafe(m_AudioSource, GetRandomElement(m_ExoskeletonRoboHands->AttackAudioClips()));
    // The animation state is looked up by the hand's number as text, "3" for Left and "4" for
    // Right, so the ids in the animator must match the enum. If no state is found, the damaging
    // phase never opens, and the punch ends by LongestPunch.
    if (const auto behaviour = animator->FindAnimationBehaviourByID(std::to_string(int(m_RoboHandID)))) {
        // Assigned anew at each punch, replacing the earlier callbacks. WhileAlive ties them to
        // this hand, as the animator's state may call them later.
        behaviour->OnEnter = WhileAlive(this, &ExoskeletonRoboHand::StartAttack);
        behaviour->OnExit = WhileAlive(this, &ExoskeletonRoboHand::EndAttack);
    }
    m_RunningAttackTime = 0;
    SetIsRunningAttack(true);
    return true;
}

// Does not reset the clock: the damaging time is counted from Attack, so a slow transition into
// the state shortens it.
void ExoskeletonRoboHand::StartAttack() {
    SetIsRunningAttack(true);
    m_IsEffectiveAttack = true;
}

void ExoskeletonRoboHand::EndAttack() {
    SetIsRunningAttack(false);
    m_RunningAttackTime = 0;
    EndEffectiveAttack();
}

// Clearing both lists lets the next punch hit the same targets again. Calling it repeatedly is
// harmless, which OnUpdate relies on once the damaging time has passed.
void ExoskeletonRoboHand::EndEffectiveAttack() {
    m_IsEffectiveAttack = false;
    m_TempTargets.Clear();
    m_TempTargetColliders.Clear();
}

void ExoskeletonRoboHand::OnUpdate(float deltaTime) {
    if (!m_IsRunningAttack) return;
    m_RunningAttackTime += deltaTime;
    if (m_RunningAttackTime > m_EffectiveAttackTime) EndEffectiveAttack();
    // Frees the hand if the exit callback does not come; otherwise IsUse would stay true and block
    // further punches.
    if (m_RunningAttackTime > LongestPunch) EndAttack();
}

void ExoskeletonRoboHand::OnFixedUpdate() {
    if (m_IsRunningAttack && m_IsEffectiveAttack) TryApplyDamage();
}

void ExoskeletonRoboHand::TryApplyDamage() {
    const auto hero = m_ExoskeletonRoboHands->PlayerAgent()->Sceneling();
    // Static, so the 128 entries are not built on the stack at each physics step. Both hands share
    // the buffer and each sweep overwrites it, so only the first `count` entries belong to this
    // one.
    static std::array<engine::RayHit, 128> hits;
    const int count = engine::Physics::CastBox(
        hits, m_Fist->Position(), m_BoxRaycastHalfSize, {}, hero->Forward(), Reach,
        {.layers = LayerMasks::Of({Layers::Enemy, Layers::Impact}), .hitsTriggers = false, .without = hero});
    for (const engine::RayHit& hit : std::span(hits).first(size_t(count))) {
        if (!hit.collider) continue;
        const Struck struck = Identify(hit.collider);
        // Runs before the target test because it keeps its own list by collider: a second collider
        // of a vehicle already hurt can still be dented, while the vehicle takes damage once.
        TryDeformableDamage(hit.collider);
        if (!struck || !m_TempTargets.AddUnique(struck.object)) continue;
        if (struck.vehicle) TryApplyDamageToVehicle(struck.vehicle);
        if (struck.agent) TryApplyDamageEnemy(struck.agent);
    }
}

Vector3 ExoskeletonRoboHand::AwayFromHero(const Ref<engine::Sceneling>& target) const {
    return (target->Position() - m_ExoskeletonRoboHands->PlayerAgent()->Position()).Unit();
}

void ExoskeletonRoboHand::TryDeformableDamage(const Ref<engine::Collider>& collider) {
    const auto object = collider->Sceneling();
    // An inactive object is skipped before its collider is recorded, so it can still be struck
    // later in the punch if it becomes active.
    if (!object->IsActive() || !m_TempTargetColliders.AddUnique(collider)) return;
    const auto dormant = collider->FindComponent<DormantProp>();
    // A dormant prop does not carry the tree component itself, so its Falling part is asked
    // instead. Trees get 600 along the direction away from the hero, other props 125.
    const bool isTree =
        dormant ? dormant->Falling().Is<BreakableTree>() : bool(collider->FindComponent<BreakableTree>());
    Break(collider, AwayFromHero(object) * (isTree ? TreeForce : PropForce));
    Burst(collider, m_Fist->Position());
    Dent(collider, AwayFrom(Sceneling()->Position(), collider) / 3);
}

// A vehicle without health is left alone entirely: no sound, no thrown rider and no push.
void ExoskeletonRoboHand::TryApplyDamageToVehicle(const Ref<VehicleComponents>& vehicleComponents) {
    const auto health = vehicleComponents->Health();
    if (!health) return;
    PlayImpactAudioClip(false);
    const bool isLight = vehicleComponents->IsStreetVehicleOrMotorbike();
    if (const auto rider = ThrowOffRider(vehicleComponents)) {
        // The rider is recorded as struck, so his own collider in this or a later sweep does not
        // hurt him a second time.
        m_TempTargets.AddUnique(rider->Sceneling());
        Fell(rider);
    }
    health->ApplyDamage(m_ExoskeletonRoboHands->VehicleDamage(), DamageTypes::Shot, {}, {}, 0);
    if (const auto body = vehicleComponents->Rigidbody())
        body->AddForce(AwayFromHero(vehicleComponents->Sceneling()) * (isLight ? LightVehiclePush : VehiclePush),
                       engine::Push::Impulse);
}

// A boss takes damage but is neither made a ragdoll nor pushed. Others go through Fell, and the
// impact sound plays only if it succeeded.
void ExoskeletonRoboHand::TryApplyDamageEnemy(const Ref<Agent>& victim) {
    if (victim.Is<Boss>())
        victim->Health()->ApplyDamageFromPlayer(m_ExoskeletonRoboHands->BossDamage(), DamageTypes::Shot);
    else if (!Fell(victim))
        return;
    PlayImpactAudioClip(true);
}

// Needs an EnemyAgent with hips, as the push is applied to the hips' body. A dead enemy takes no
// more damage but is still turned into a ragdoll and thrown.
bool ExoskeletonRoboHand::Fell(const Ref<Agent>& victim) {
    const auto hips = victim.Is<EnemyAgent>() ? HipsOf(victim) : nullptr;
    if (!hips) return false;
    if (const auto health = victim->Health(); health && !health->Dead())
        health->ApplyDamageFromPlayer(m_ExoskeletonRoboHands->EnemyDamage(), DamageTypes::Shot);
    RagdollHelper::TryDoRagdoll(victim->Sceneling(), false);
    // The ragdoll is started first, so that the impulse goes to a body that physics already moves.
    hips->FindComponent<engine::Body>()->AddForce(AwayFromHero(victim->Sceneling()) * HumanPush, engine::Push::Impulse);
    return true;
}

void ExoskeletonRoboHand::PlayImpactAudioClip(bool isHuman) {
    const auto& clips =
        isHuman ? m_ExoskeletonRoboHands->HumanImpactAudioClips() : m_ExoskeletonRoboHands->NonHumanImpactAudioClips();
    PlayOneShotSafe(m_AudioSource, GetRandomElement(clips));
}

}
