/*
 * Runs a tentacle's strike from the attack button to the dropping of the bodies it has impaled.
 * The attack manager picks a tentacle that neither strikes nor holds; its Attack() aims and starts
 * the animation, whose callbacks open and close the strike, while OnUpdate() ends the hitting
 * phase by time. Contacts come in through the manager's OnTriggerEnter(), which passes them to the
 * tentacle that struck last. Impaled bodies go into m_Holders, follow the spike in the fixed step,
 * and keep the tentacle out of use until they are let go.
 */
#include "world/abilities/exoskeletons/ExoskeletonTentacle.h"
#include "engine/animation/BoneChain.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/abilities/exoskeletons/ExoskeletonTentacles.h"
#include "world/ai/machines/bosses/Boss.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/vehicles/AnimationBehaviour.h"
#include "world/vehicles/Drivers.h"

// The numbers repeat those the enum gets by counting up from None, so both must change together.
ENGINE_DESCRIBE_ENUM(App::TentacleID) {
    type.values = {{"None", 0}, {"LowerLeft", 1}, {"LowerRight", 2}, {"UpperLeft", 3}, {"UpperRight", 4}};
}
ENGINE_DESCRIBE(App::ExoskeletonTentacle) {
    ENGINE_FIELD(m_TentacleID);
    ENGINE_FIELD(m_Spike);
    ENGINE_FIELD(m_AudioSourceAttack);
    ENGINE_FIELD(m_AudioSourceImpact);
    ENGINE_FIELD(m_EffectiveAttackTime);
    ENGINE_FIELD(m_BoxRaycastHalfSize);
}

namespace App {

using engine::Ref;
using engine::Sceneling;
using engine::Vector3;

constexpr float SearchDistance = 3; ///< metres ahead of the hero
constexpr float Overshoot = 2;      ///< metres beyond the victim at which the spike aims
constexpr float IKRate = 7;         ///< weight for each whole strike animation
constexpr float StabPush = 100;     ///< newton seconds

/// A victim on one tentacle is no target for the next.
static bool IsCarriedCorpse(const Ref<Agent>& agent) {
    // False without an agent, so plain objects stay candidates; a held victim who still lives can
    // be struck by another tentacle.
    return agent && !agent->IsAlive() && BodyHold::IsHeld(agent->Sceneling());
}

// m_Spike must be assigned, as it is used without a check. The closing Restart() switches the
// trigger and the chain off, whatever state the scene had them in.
void ExoskeletonTentacle::Initialize(const Ref<ExoskeletonTentacles>& exoskeletonTentacles) {
    m_ExoskeletonTentacles = exoskeletonTentacles;
    m_SpikeBoxCollider = m_Spike->FindComponent<engine::BoxCollider>();
    m_Chainer = FindInChildren<engine::BoneChain>(true);
    m_IKTarget = m_Chainer ? m_Chainer->Target() : nullptr;
    Restart();
}

// Leaves m_Holders alone; Release() empties it first.
void ExoskeletonTentacle::Restart() {
    SetIsRunningAttack(false);
    EndEffectiveAttack();
    DisableIK();
    SetEnabledChainer(false);
    if (m_IKTarget) m_IKTarget->SetParent(Sceneling()); // it is left in the world during a strike
}

// Passes on a change only: if tentacle 1 lets go while tentacle 2 strikes, its own flag is already
// false and the shared one stays true.
void ExoskeletonTentacle::SetIsRunningAttack(bool isRunning) {
    // A tentacle that drops an old victim must not clear the flag of another one's strike.
    if (std::exchange(m_IsRunningAttack, isRunning) != isRunning) m_ExoskeletonTentacles->IsRunningAttack = isRunning;
}

// --- The strike

bool ExoskeletonTentacle::Attack() {
    const auto& animator = m_ExoskeletonTentacles->TentaclesAnimatorHandler();
    // The target comes before the animation, because StartAttack() reads the m_CanActivateChainer
    // that is decided here.
    SetIKTarget();
    animator->SetAttackTentacleID(int(m_TentacleID));
    PlayOneShotSafe(m_AudioSourceAttack, GetRandomElement(m_ExoskeletonTentacles->AttackAudioClips()));
    // The behaviour is looked up by the id as text: UpperLeft gives "3".
    if (const auto behaviour = animator->FindAnimationBehaviourByID(std::to_string(int(m_TentacleID)))) {
        behaviour->OnEnter = WhileAlive(this, &ExoskeletonTentacle::StartAttack);
        behaviour->OnExit = WhileAlive(this, &ExoskeletonTentacle::EndAttack);
        behaviour->OnNotify().AddUnique(this, &ExoskeletonTentacle::AttackAnimation_OnNotify);
    }
    // The clock runs from here and not from StartAttack(), so a slow transition into the animation
    // shortens the time in which the spike hits.
    m_AttackTime = 0;
    // Set before the animation enters, so that IsUse() and the manager refuse a second strike at
    // once.
    SetIsRunningAttack(true);
    return true;
}

/// The trigger is switched on only now: what it already overlaps then counts as a new contact in the effective phase.
void ExoskeletonTentacle::StartAttack() {
    SetIsRunningAttack(true);
    m_IsEffectiveAttack = m_CanIncreaseIK = true;
    // Without a victim the chain stays off and the tentacle moves just as animated.
    SetEnabledChainer(m_CanActivateChainer);
    SetEnabledCollider(true);
}

// Gives the tentacle back to the animation part-way. The trigger is left as it is, so the spike
// can go on hitting until the effective time is over.
void ExoskeletonTentacle::AttackAnimation_OnNotify() {
    SetEnabledChainer(false);
    DisableIK();
}

// Victims stay on the spike: IsUse() remains true through m_Holders, and the next strike goes to
// another tentacle.
void ExoskeletonTentacle::EndAttack() {
    SetIsRunningAttack(false);
    EndEffectiveAttack();
    SetIKTargetToDefaultPosition();
    DisableIK();
}

// Runs again in every frame of a strike past m_EffectiveAttackTime, so it must stay harmless when
// repeated. Without m_TempAttackTarget the IK target stops following the victim and rests where it
// was.
void ExoskeletonTentacle::EndEffectiveAttack() {
    m_TempAttackTarget = {};
    m_IsEffectiveAttack = false;
    SetEnabledCollider(false);
}

void ExoskeletonTentacle::OnUpdate(float deltaTime) {
    if (m_IsRunningAttack) {
        m_AttackTime += deltaTime;
        if (m_AttackTime > m_EffectiveAttackTime) EndEffectiveAttack();
        if (m_CanIncreaseIK) SetIKBlendByAnimationProgress();
        if (m_IsEffectiveAttack && m_TempAttackTarget) SetIKTargetPosition();
    }
    m_Holders.remove_if([](const Holder& holder) { return !holder.Enemy; });
    // One clock serves all victims of this spike. If one of two is lost after 4 of 10 seconds, the
    // other still falls at 10; only an empty list sets it back.
    m_CurrentHoldDuration = m_Holders.empty() ? 0 : m_CurrentHoldDuration + deltaTime;
    if (m_CurrentHoldDuration > m_ExoskeletonTentacles->HoldEnemyTimeDuration()) Release();
}

void ExoskeletonTentacle::SetEnabledCollider(bool isEnabled) {
    if (m_SpikeBoxCollider) m_SpikeBoxCollider->SetEnabled(isEnabled);
}

// Bosses count as human here, vehicles and climbable surfaces do not.
void ExoskeletonTentacle::PlayImpactAudioClip(bool isHuman) {
    const auto& clips =
        isHuman ? m_ExoskeletonTentacles->HumanImpactAudioClips() : m_ExoskeletonTentacles->NonHumanImpactAudioClips();
    PlayOneShotSafe(m_AudioSourceImpact, GetRandomElement(clips));
}

// --- Aiming

Ref<Sceneling> ExoskeletonTentacle::GetEnemyTarget() {
    // The sweep starts at the hero, not at the tentacle, so all tentacles search the same space.
    // With a half size of 1 m it reaches about 4 m ahead: 3 m of travel and 1 m of box.
    const auto hero = m_ExoskeletonTentacles->PlayerAgent()->Sceneling();
    // Shared by all tentacles and overwritten by the next search, so no reference into it may be
    // kept.
    static std::array<engine::RayHit, 128> hits;
    const int count =
        engine::Physics::CastBox(hits, hero->Position(), m_BoxRaycastHalfSize, {}, hero->Forward(), SearchDistance,
                                 {.layers = LayerMasks::Of({Layers::Enemy, Layers::Impact}), .without = hero});
    for (const engine::RayHit& hit : std::span(hits).first(size_t(count))) { // nearest first
        const Struck struck = Identify(hit.collider);
        if (IsCarriedCorpse(struck.agent)) continue;
        // On a street vehicle or motorbike the spike aims at the driver, if there is one. A hit
        // without hips is passed over and the next nearest gets its turn.
        const bool canHaveRider = struck.vehicle && struck.vehicle->IsStreetVehicleOrMotorbike();
        const auto rider = canHaveRider ? struck.vehicle->GetCurrentDriver() : nullptr;
        if (const auto hips = HipsOf(rider ? rider->Sceneling() : struck.object)) return hips;
    }
    return {};
}

void ExoskeletonTentacle::SetIKTarget() {
    // Cleared first, so that both early returns leave the chain off for this strike.
    m_CanActivateChainer = false;
    if (!m_IKTarget) return;
    m_TempAttackTarget = GetEnemyTarget();
    // Detached, the target no longer moves with the tentacle's own object. This happens even
    // without a victim; EndAttack() or Restart() attaches it again.
    m_IKTarget->SetParent({});
    if (!m_TempAttackTarget) return;
    SetIKTargetPosition();
    m_CanActivateChainer = true;
}

void ExoskeletonTentacle::SetIKTargetPosition() {
    const Vector3 victim = m_TempAttackTarget->Position();
    // The offset is level, so the aim keeps the height of the hips: a tentacle at (0, 2, 0) and
    // hips at (0, 1, 3) give (0, 1, 5). The spike thus runs through the body and does not stop at
    // it.
    m_IKTarget->SetPosition(victim + (victim - Sceneling()->Position()).Flat().Unit() * Overshoot);
}

void ExoskeletonTentacle::SetIKTargetToDefaultPosition() {
    const auto player = m_ExoskeletonTentacles->PlayerAgent();
    if (!m_IKTarget || !player) return;
    m_IKTarget->SetPosition(player->Position() + player->Sceneling()->Forward() * 3 + Vector3::Up * 2);
    m_IKTarget->SetParent(Sceneling());
}

// The weight follows the strike's progress: 0.7 at a tenth of the animation, 1 at about a seventh.
// The clip's name is tested because, before the strike's own clip plays, the state's time belongs
// to another animation.
void ExoskeletonTentacle::SetIKBlendByAnimationProgress() {
    const auto& animator = m_ExoskeletonTentacles->TentaclesAnimatorHandler()->Animator();
    const auto clips = animator->PlayingClips(0);
    if (m_Chainer && !clips.IsEmpty() && clips[0]->Name().find("MechanicalTentacles_Attack") != std::string::npos)
        m_Chainer->SetWeight(IKRate * animator->CurrentState(0).time);
}

void ExoskeletonTentacle::DisableIK() {
    // Without this the next OnUpdate() would raise the weight again.
    m_CanIncreaseIK = false;
    if (m_Chainer) m_Chainer->SetWeight(0);
}

void ExoskeletonTentacle::SetEnabledChainer(bool isEnabled) {
    if (m_Chainer) m_Chainer->SetEnabled(isEnabled);
}

// --- Victims

void ExoskeletonTentacle::TryApplyDamageEnemy(const Ref<Agent>& victim, const std::function<void()>& onKillEnemy) {
    if (const auto enemy = victim.As<EnemyAgent>()) {
        const auto hips = HipsOf(enemy);
        const auto object = enemy->Sceneling();
        // One step reports several limbs of one body: it is impaled and counted once.
        if (!hips || IsCarriedCorpse(enemy) ||
            std::ranges::any_of(m_Holders, [&](const Holder& holder) { return holder.Enemy.Target() == object; }))
            return;
        PlayImpactAudioClip(true);
        const auto health = enemy->Health();
        // A corpse that nobody holds takes no damage, but is impaled and reported to onKillEnemy
        // like a fresh kill.
        if (health && health->GetCurrentHealthNumeric() > 0) {
            PlaySafe(enemy->Audio());
            health->ApplyDamageFromPlayer(m_ExoskeletonTentacles->IsEnemyInstantKill()
                                              ? health->MaxHealth()
                                              : m_ExoskeletonTentacles->EnemyDamage(),
                                          DamageTypes::Shot);
        }
        // Survivors are impaled, too: without instant kill, 100 damage against 150 health leaves a
        // living enemy on the spike and reports no kill.
        RagdollHelper::TryDoRagdoll(object, false);
        AddHoldEnemy(object, hips->FindComponent<engine::Body>());
        if (onKillEnemy && health && health->GetCurrentHealth() <= 0) onKillEnemy();
    }
    // This branch neither holds the boss nor reports his death, and it leaves the trigger on.
    if (victim.Is<Boss>()) {
        PlayImpactAudioClip(true);
        victim->Health()->ApplyDamageFromPlayer(m_ExoskeletonTentacles->BossDamage(), DamageTypes::Shot);
    }
}

void ExoskeletonTentacle::TryApplyDamageToVehicle(const Ref<engine::Sceneling>& target) {
    const auto health = target->FindComponent<Health>();
    if (!health) return;
    PlayImpactAudioClip(false);
    // The push points from the spike to the vehicle. As an impulse it depends on the mass: 100
    // newton seconds give a body of 1000 kg 0.1 m/s.
    health->ApplyDamage(m_ExoskeletonTentacles->VehicleDamage(), DamageTypes::Shot, {}, {}, 0);
    if (const auto body = target->FindComponent<engine::Body>())
        body->AddForce((target->Position() - m_Spike->Position()).Unit() * StabPush, engine::Push::Impulse);
}

void ExoskeletonTentacle::AddHoldEnemy(const Ref<engine::Sceneling>& enemy, const Ref<engine::Body>& hipsRigidBody) {
    // Ends the stabbing, but contacts of the same step may still arrive while m_IsEffectiveAttack
    // is set; hence a list of victims and not just one.
    SetEnabledCollider(false);
    // Worked out once, from the pose at impact. Taken anew from the current rotation in each step,
    // it would keep the body turning.
    const auto slumped = hipsRigidBody->Rotation() * engine::Quaternion::Euler(55, 0, 0);
    m_Holders.push_back({BodyHold(enemy), hipsRigidBody, slumped});
    // The hold lasts as long as its element in m_Holders; erasing that lets the body go.
    m_Holders.back().Enemy.SetKinematic(hipsRigidBody, true).BlockDespawn().BlockStandUp();
}

void ExoskeletonTentacle::UpdateHolderPositions() {
    constexpr float LongestMove = 0.5f; // metres in a step: the limbs are dragged along at that speed
    // Hips 1.2 m from a resting spike arrive in three steps: 0.5, 0.5 and 0.2 m. The turn covers a
    // tenth of what remains each time, so of 55 degrees 49.5 are left after the first step.
    for (const Holder& holder : m_Holders) {
        const auto& hips = holder.HipsRigidBody;
        if (holder.Enemy && hips)
            hips->MoveTo(MoveTowards(hips->Position(), m_Spike->Position(), LongestMove),
                         Slerp(hips->Rotation(), holder.Slumped, 0.1f));
    }
}

// Also cancels a strike that this tentacle is in.
void ExoskeletonTentacle::Release() {
    m_Holders.clear();
    m_CurrentHoldDuration = 0;
    Restart();
}

// --- The attack manager

TentaclesAttackManager::TentaclesAttackManager(const Ref<ExoskeletonTentacles>& exoskeleton)
    : m_TentaclesExoskeleton(exoskeleton), m_Input(ServiceLocator::GetInput()) {}

void TentaclesAttackManager::OnUpdate(float deltaTime) {
    const auto& animator = m_TentaclesExoskeleton->TentaclesAnimatorHandler();
    // During a strike the animator keeps the values that Attack() gave it, and a press is dropped,
    // not queued.
    if (IsRunningAttack()) return;
    // A gamepad's accelerator is its attack button, too.
    const bool isPressed = m_Input->Attack.GetButtonDown() && !m_TentaclesExoskeleton->PlayerAgent()->GetVehicle();
    animator->AttackBlendTree->Update(deltaTime);
    animator->SetAttack(isPressed);
    // Also before a strike: with no tentacle free, the last one's id must not replay its animation.
    animator->SetAttackTentacleID(0);
    m_TentaclesExoskeleton->PlayerAnimatorHandler()->SetTentacleID(0);
    // Comes last, since Attack() replaces the ids just cleared.
    if (isPressed) Attack();
}

void TentaclesAttackManager::Attack() {
    // Tested again because ExoskeletonTentacles::Attack() comes here without passing through
    // OnUpdate().
    if (IsRunningAttack()) return;
    // Must precede the tentacle's Attack(), whose search runs along the hero's forward direction.
    m_TentaclesExoskeleton->SetPlayerRotation();
    const auto tentacle = FindFreeTentacle();
    if (!tentacle) return;
    m_AttackTentacle = tentacle;
    tentacle->Attack();
    m_TentaclesExoskeleton->TentaclesAnimatorHandler()->SetAttack(true);
    m_TentaclesExoskeleton->PlayerAnimatorHandler()->SetTentacleID(int(tentacle->ID()));
}

// Takes the first free one in list order. While all of them hold bodies there is none, and the
// press has no strike.
Ref<ExoskeletonTentacle> TentaclesAttackManager::FindFreeTentacle() const {
    const auto* found = m_TentaclesExoskeleton->Tentacles().Find(
        [](const Ref<ExoskeletonTentacle>& tentacle) { return !tentacle->IsUse(); });
    return found ? *found : nullptr;
}

void TentaclesAttackManager::OnFixedUpdate() {
    for (const auto& tentacle : m_TentaclesExoskeleton->Tentacles()) tentacle->UpdateHolderPositions();
}

void TentaclesAttackManager::Stop() {
    for (const auto& tentacle : m_TentaclesExoskeleton->Tentacles())
        if (tentacle) tentacle->Release();
    if (const auto hero = m_TentaclesExoskeleton->PlayerAnimatorHandler()) hero->SetTentacleID(0);
}

void TentaclesAttackManager::OnTriggerEnter(const Ref<engine::Collider>& other) {
    constexpr engine::LayerMask Allowed = LayerMasks::Of({Layers::Enemy, Layers::Impact, Layers::Climbable});
    const auto object = other->Sceneling();
    // The contact does not say which spike it belongs to. It is put down to the last striker,
    // which works because a spike's trigger is switched on only by its own strike.
    if (!IsHittable(other, Allowed, {}) || !m_AttackTentacle || !m_AttackTentacle->IsEffectiveAttack()) return;
    if (object->Layer() == Layers::Climbable) return m_AttackTentacle->PlayImpactAudioClip(false);

    const Struck struck = Identify(other);
    Break(other, AwayFrom(m_AttackTentacle->Spike()->Position(), other) * 0.5f);
    Burst(other, m_AttackTentacle->Sceneling()->Position());
    // A rider who is thrown off takes the stab in place of the struck agent; the vehicle is
    // damaged besides.
    const auto rider = ThrowOffRider(struck.vehicle);
    m_AttackTentacle->TryApplyDamageEnemy(rider ? rider : struck.agent,
                                          [this] { m_TentaclesExoskeleton->OnKillEnemy(); });
    if (struck.vehicle) m_AttackTentacle->TryApplyDamageToVehicle(struck.object);
}

}
