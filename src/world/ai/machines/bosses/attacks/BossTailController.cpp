/*
 * Runs the tail's grab as a chain of phases that OnFrame advances. Triggers and a box search fill
 * the list of possible targets, and TryUse takes a victim from it. A person goes through WindUp,
 * Snap, MoveToMouth and Eating; anything else goes through Snap and Swing. m_Hold keeps the
 * changes made to the victim's body during the grab, and it must be released before he is thrown.
 * Finished and broken grabs alike end in ResetGrab, which returns the tail to rest and raises
 * OnEnd.
 */
#include "world/ai/machines/bosses/attacks/BossTailController.h"
#include "engine/animation/Animator.h"
#include "engine/animation/BoneChain.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "engine/math/Random.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/WhoIs.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/ai/machines/bosses/Boss.h"
#include "world/ai/machines/bosses/BossAIController.h"
#include "world/ai/machines/bosses/attacks/BossSpecialAttacksManager.h"
#include "world/ai/machines/bosses/hazards/BossAreaDamage.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/hits/Hits.h"
#include "world/vehicles/damage/WreckDestroyer.h"

ENGINE_DESCRIBE(App::BossTailController) {
    ENGINE_FIELD(SnapTargetDuration);
    ENGINE_FIELD(MoveToMouthDuration);
    ENGINE_FIELD(EatingDuration);
    ENGINE_FIELD(HealAmount);
    ENGINE_FIELD(DamageAmount);
    ENGINE_FIELD(SpitOutForce);
    ENGINE_FIELD(VehicleThrowForce);
    ENGINE_FIELD(DistanceThrowMultiplier);
    ENGINE_FIELD(AnimatorLayerIndex);
    ENGINE_FIELD(SnapAudio);
    ENGINE_FIELD(IkTarget);
    ENGINE_FIELD(MouthPosition);
    ENGINE_FIELD(SnappedBonePosition);
    ENGINE_FIELD(ReachZone);
}

namespace App {

using engine::Collider, engine::Ref, engine::Vector3;

void BossTailController::OnObjectCreated() {
    m_Boss = FindInParents<Boss>();
    m_Controller = FindInParents<BossAIController>();
    m_ClipPlayer = FindComponent<engine::ClipPlayer>();
    m_Chain = FindInChildren<engine::BoneChain>();
    // IkTarget must be assigned and carry this component: it is used here and in CompleteSnap
    // without a check.
    m_AreaDamage = IkTarget->FindComponent<BossAreaDamage>();
    // Taken before a grab can move the target, because ResetGrab puts it back here.
    m_IkRestPosition = IkTarget->LocalPosition();
}

// --- Who is in reach

bool BossTailController::IsPrey(const Ref<Health>& health) const {
    return health && health != m_Boss->Health() && !health->Dead() && !health->FindComponent<WreckDestroyer>();
}

void BossTailController::AddPossibleTarget(const Ref<Health>& health) {
    // Revalidate clears the list but leaves the subscriptions, so a target found again may be
    // subscribed already. AddUnique on the event keeps it to one.
    if (IsPrey(health) && possibleTargets.AddUnique(health))
        health->OnDie().AddUnique(this, &BossTailController::RemoveDeadTargets);
}

void BossTailController::ForceRemovePossibleTarget(const Ref<Health>& health) {
    // ResetGrab may pass an empty reference, and a listed target may have been destroyed, hence
    // the second test before the event is touched.
    if (possibleTargets.Remove(health) && health) health->OnDie().RemoveAll(this);
}

void BossTailController::RemoveDeadTargets() {
    // Touches the list and not m_Victim, so a person killed in StartEating stays held until he is
    // spat out.
    possibleTargets.RemoveAll([](const Ref<Health>& health) { return !health || health->Dead(); });
}

void BossTailController::OnTriggerEnter(const Ref<Collider>& collider) {
    constexpr int MostByTrigger = 4;
    // Beyond four, newcomers are ignored here; the search in Revalidate can still find them.
    if (possibleTargets.Count() < MostByTrigger) AddPossibleTarget(Identify(collider).health);
}

/// A car is out when its body is, and not with a door. Whoever was knocked down leaves with his limbs: the collider on
/// his root is off meanwhile.
void BossTailController::OnTriggerExit(const Ref<Collider>& collider) {
    const Struck struck = Identify(collider);
    if (struck.IsCreature() || (struck && collider->Sceneling() == struck.object))
        ForceRemovePossibleTarget(struck.health);
}

void BossTailController::Revalidate() {
    constexpr int MostBySearch = 8;
    possibleTargets.Clear();
    const engine::Bounds reach = ReachZone->WorldBounds();
    std::array<Ref<Collider>, 64> colliders;
    // The search takes half sizes: a zone 4 m wide gives 2. At most 64 colliders come back, and a
    // target with several of them is listed once.
    const int count = engine::Physics::FindInBox(colliders, reach.Center(), reach.Size() / 2);
    for (const auto& collider : std::span(colliders).first(count))
        if (possibleTargets.Count() < MostBySearch) AddPossibleTarget(Identify(collider).health);
}

// --- The grab

bool BossTailController::TryUse() {
    Revalidate();
    if (possibleTargets.IsEmpty() || IsUsed()) return false;
    // Takes one end of the list or the other; with a single target both are the same.
    m_Victim = engine::Random::Value() > 0.5f ? possibleTargets.First() : possibleTargets.Last();
    const auto victim = m_Victim->Sceneling();
    m_Hold = BodyHold(victim, [this] { ResetGrab(); });
    m_Chain->SetWeight(1);
    // Start of the tip's move towards a victim that isn't human. CompleteSnap sets it anew for the
    // way to the mouth.
    m_MoveStart = IkTarget->Position();
    m_IsHuman = victim->Tag() == Tags::Enemy || victim->Tag() == Tags::Player;
    if (m_IsHuman)
        PlayClip(Phase::WindUp);
    else
        StartSnap();
    OnStart.Raise(this, victim);
    return true;
}

void BossTailController::Begin(Phase phase, float seconds) {
    m_Phase = phase;
    m_PhaseTimer.Run(seconds);
}

void BossTailController::PlayClip(Phase phase) {
    m_ClipPlayer->Play();
    Begin(phase, 0); // over when the clip is
}

void BossTailController::StartSnap() {
    Revalidate();
    // The victim may have walked away or died during the wind-up, so the grab goes on only if the
    // fresh search finds him again.
    if (!possibleTargets.Contains(m_Victim)) return ResetGrab();
    Begin(Phase::Snap, SnapTargetDuration);
    PlayOneShotSafe(FindComponent<engine::AudioSource>(), SnapAudio);
}

void BossTailController::OnFrame(float deltaTime) {
    // A victim destroyed in mid-grab leaves an empty reference. The reset makes the phase Idle,
    // which is why IsUsed is asked again below.
    if (IsUsed() && !m_Victim) ResetGrab();
    if (IsUsed()) {
        // Timed phases run with the clip stopped and clip phases with a timer of 0, so one test
        // serves both: whichever is in use decides.
        if (m_PhaseTimer.Done() && !m_ClipPlayer->IsPlaying())
            FinishPhase();
        else
            UpdatePhase();
    }
    if (m_Boss) Fade(IsUsed() ? 1 : 0, deltaTime);
}

void BossTailController::UpdatePhase() {
    if (m_Phase == Phase::Snap) {
        // For a person the target jumps straight to him, less the offset of the holding point, so
        // that this point and not the tip meets him.
        if (m_IsHuman)
            IkTarget->SetPosition(m_Victim->Position() - SnappedBonePosition->LocalPosition());
        else
            MoveTipTowards(m_Victim->Position(), SnapTargetDuration);
    }
    if (m_Phase == Phase::MoveToMouth) MoveTipTowards(MouthPosition->Position(), MoveToMouthDuration);
    // Set by CompleteSnap, so the body hangs from the holding point during MoveToMouth and Eating.
    if (m_Pelvis) m_Pelvis->Sceneling()->SetPosition(SnappedBonePosition->Position());
}

/// The progress is divided by the duration once more: a short move arrives early and waits there.
void BossTailController::MoveTipTowards(Vector3 goal, float duration) {
    // With 0.5 s the share is 1 at progress 0.5, after 0.25 s; with 0.2 s it is 1 after 0.04 s. A
    // move of 2 s would get half way, and the next phase then puts the tip on the goal. A duration
    // of 0 goes there at once.
    IkTarget->SetPosition(engine::Lerp(m_MoveStart, goal, duration > 0 ? m_PhaseTimer.GetProgress() / duration : 1));
}

void BossTailController::FinishPhase() {
    m_ClipPlayer->Stop(); // an ended clip would go on holding the IK target
    switch (m_Phase) {
    case Phase::Idle: return;
    case Phase::WindUp: return StartSnap();
    case Phase::Snap: return m_IsHuman ? CompleteSnap() : StartSwing();
    case Phase::MoveToMouth: return StartEating();
    case Phase::Eating: return FinishEating();
    case Phase::Swing: return Hurl();
    }
}

void BossTailController::CompleteSnap() {
    // The blow may kill or remove the victim, so he is looked up only afterwards.
    m_AreaDamage->HitNow(m_Boss->Sceneling());
    const auto ragdoll = m_Victim ? m_Victim->FindComponent<RagdollHelper>() : nullptr;
    if (!ragdoll || ragdoll->BodyParts().IsEmpty()) return ResetGrab();
    m_MoveStart = IkTarget->Position();
    if (!ragdoll->VeryRagdolled()) ragdoll->SetRagdolled(true);
    if (!ragdoll->VeryRagdolled()) return ResetGrab(); // he is getting up and cannot fall yet
    // The first body part is taken as the pelvis, so the order of BodyParts matters. It is made
    // kinematic so that physics doesn't pull against the position set in UpdatePhase.
    m_Pelvis = ragdoll->BodyParts().First().rigidbody;
    m_Hold.BlockDespawn().BlockStandUp().SetKinematic(m_Pelvis, true);
    Begin(Phase::MoveToMouth, MoveToMouthDuration);
}

void BossTailController::StartEating() {
    IkTarget->SetPosition(MouthPosition->Position());
    Begin(Phase::Eating, EatingDuration);
    m_Boss->PlayAttackSound();
    if (m_Victim->Sceneling() == m_Boss->PlayerObject())
        m_Victim->ApplyDamage(DamageAmount, DamageTypes::None, {}, {}, 0);
    else
        m_Victim->Kill({}, DamageTypes::None, 0);
    OnEating.Raise(this);
}

void BossTailController::FinishEating() {
    constexpr float StandUpDelay = 2; // seconds
    if (HealAmount != 0) m_Boss->Heal(HealAmount);
    // Released before the push, since a kinematic body doesn't take a velocity.
    m_Hold.Release();
    // With a force of 10 this adds 10 m/s forward and 5 m/s up, about 11.2 m/s in all, to the
    // speed he has.
    if (m_Pelvis)
        m_Pelvis->SetVelocity(m_Pelvis->Velocity() + (m_Boss->Sceneling()->Forward() + Vector3::Up / 2) * SpitOutForce);
    if (const auto interactor = m_Victim->FindComponent<RagdollInteractor>()) interactor->SetStandUpTimer(StandUpDelay);
    OnSpitting.Raise(this);
    ResetGrab();
}

void BossTailController::StartSwing() {
    // The tip is put on the victim before he becomes its child, so the clip then swings him along.
    // His own physics and navigation are switched off below, or they would work against it.
    IkTarget->SetPosition(m_Victim->Position());
    PlayClip(Phase::Swing);
    m_Hold.BlockDespawn().SetParent(IkTarget);
    if (const auto body = m_Victim->FindComponent<engine::Body>()) m_Hold.SetKinematic(body, true);
    if (const auto walker = m_Victim->FindComponent<engine::NavAgent>()) m_Hold.SetEnabled(walker, false);
}

void BossTailController::Hurl() {
    // Must come before the throw: a kinematic body ignores forces.
    m_Hold.Release();
    // Falls back on the player. With neither, the victim is simply let go.
    const auto aim = m_Controller->CurrentTarget() ? m_Controller->CurrentTarget() : m_Boss->PlayerObject();
    if (aim) {
        // With a clear ray the throw goes at the aim, raised a little; otherwise it goes away from
        // the boss and more steeply upwards.
        const Vector3 direction = m_Controller->SpecialAttacksManager()->SHARED_RaycastCondition
                                      ? aim->Position() - Position() + Vector3::Up
                                      : Position() - m_Boss->Position() + Vector3::Up * 2;
        // The direction is cut to length 1, so the distance alone sets the speed: an aim 10 m away
        // gives 10 * 2 * 20 = 400 m/s with the defaults.
        const Vector3 velocity =
            direction.Unit() * (Distance(Position(), aim->Position()) * DistanceThrowMultiplier * VehicleThrowForce);
        // An animal's own body belongs to its navigation agent again: it flies as a ragdoll.
        if (const auto ragdoll = m_Victim->FindComponent<RagdollHelper>()) {
            ragdoll->SetRagdolled(true);
            ragdoll->SetRagdollVelocity(velocity);
        } else if (const auto body = m_Victim->FindComponent<engine::Body>()) {
            // An impulse is divided by the mass, so multiplying by it gives light and heavy bodies
            // the same speed.
            body->AddForce(velocity * body->Mass(), engine::Push::Impulse);
        }
    }
    ResetGrab();
}

void BossTailController::ResetGrab() {
    m_Hold.Release();
    // m_Victim is emptied first and the old value then leaves the list with its subscription. This
    // also works when the victim is gone already.
    ForceRemovePossibleTarget(std::exchange(m_Victim, {}));
    m_Pelvis = {};
    m_Phase = Phase::Idle;
    m_PhaseTimer.Stop();
    m_ClipPlayer->Stop();
    m_Chain->SetWeight(0);
    IkTarget->SetLocalPosition(m_IkRestPosition);
    // Raised last, when the tail is idle again, so a listener may start a new grab.
    OnEnd.Raise(this);
}

void BossTailController::Fade(float weight, float deltaTime) {
    // At 60 frames a second the share is about 0.067, so the weights close some 7% of the
    // remaining gap per frame: fast at first, then slower. TryUse and ResetGrab set the chain's
    // weight outright, so the fade shows mainly in the boss's animator layer.
    const float share = deltaTime * 4;
    m_Chain->SetWeight(engine::Lerp(m_Chain->Weight(), weight, share));
    if (const auto& animator = m_Boss->Animator())
        animator->SetLayerWeight(AnimatorLayerIndex,
                                 engine::Lerp(animator->LayerWeight(AnimatorLayerIndex), weight, share));
}

}
