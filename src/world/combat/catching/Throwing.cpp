/*
 * Lets go of whatever the hero holds, as a throw or a drop. ThrowObject starts the runlet
 * ThrowDelayed, which winds up, hands a person to LetGoOfPerson or a thing to HurlObject, and ends
 * with CleanUp and, a frame later, Finish. ThrowDisabled does the release within one call, for
 * when there is no time to wait. Damage after landing and the dissolving of clubs are runlets of
 * their own, which keep their own references and outlast the hold.
 */
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Material.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/util/time/Runlets.h"
#include "world/abilities/Ability.h"
#include "world/abilities/effects/DeformationHit.h"
#include "world/abilities/gravity/AbilityGravityBase.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/combat/catching/ThrowFightController.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/VirtualTarget.h"

namespace App {

using engine::Random, engine::Ref, engine::Time, engine::Vector3;

// Seconds
constexpr float PersonWindUp = 0.25f, ObjectWindUp = 0.15f;
constexpr float PersonFlightTime = 3.5f, ObjectFlightTime = 3;
constexpr float LatestPersonDamage = 4;

namespace {

/// Hurts what was thrown once it has had time to land; a person when he is up again. Takes all it needs by value:
/// the hero may catch the next one meanwhile.
engine::Runlet ApplyThrowDamage(Ref<engine::Sceneling> victim, float share, Ref<engine::Sceneling> hero) {
    const BodyHold sameLife(victim);
    // Counted from the start, so the random delay below is part of the 4 seconds. Someone who is
    // still limp by then is hurt all the same.
    const double latest = Time::PhysicsNow() + LatestPersonDamage;
    const float longest = Random::Range(0.6f, 1.0f);
    // The two draws together give 0.54 to 1 second.
    co_await engine::Seconds(Random::Range(0.9f * longest, longest));
    // Things have no ragdoll, skip the loop and are hurt right after the delay.
    const auto ragdoll = sameLife ? victim->FindComponent<RagdollHelper>() : nullptr;
    while (sameLife && ragdoll && ragdoll->Ragdolled() && Time::PhysicsNow() <= latest) co_await engine::NextFrame();
    if (const auto health = sameLife ? victim->FindComponent<Health>() : nullptr; health && !health->Dead())
        ApplyShareOfHealth(victim, share, hero);
}

/// A used-up club burns away, or just vanishes.
engine::Runlet DisappearObject(Ref<engine::Sceneling> club, std::string shader, engine::Color edge) {
    constexpr float Delay = 0.25f, Rate = 0.2f; // seconds; dissolved share per second
    const auto grip = club->FindComponent<Grip>();
    // Read before the wait, as the club may be gone after it. A club without a Grip dissolves too.
    const bool dissolves = !grip || grip->canUseDestroyEffect;
    co_await engine::Seconds(Delay);
    if (club && dissolves) {
        // A material of its own, because its values change every frame and must not show on other
        // objects.
        const engine::Held<engine::Material> material(new engine::Material(engine::Shader::Find(shader)));
        material->Values().SetColor("_EdgeColor", edge);
        material->Values().SetFloat("_VertexColor", 1);
        material->Values().SetFloat("_NoiseScale", 3);
        MaterialOverride look;
        look.Apply(club, material);
        // From 0.5 to 1 at 0.2 a second takes 2.5 seconds; with the delay the club lasts about
        // 2.75. It is tested again after each frame, since something else may destroy it
        // meanwhile.
        for (float amount = 0.5f; club && amount < 1; amount += Rate * Time::Delta()) {
            material->Values().SetFloat("_Cutoff", amount);
            co_await engine::NextFrame();
        }
    }
    if (club) club->Destroy();
}

}

void ThrowFightController::ThrowObject(bool bOnlyDropDown, float forceMultiplierByPlayerLevel) {
    // Without this, a second call would stop the running throw halfway.
    if (m_IsLettingGo) return;
    // Cancels the delayed steps of a swing too; otherwise ObjectHoldPhase could set Hold again in
    // the middle of the throw.
    StopSequences();
    if (bOnlyDropDown && grip_tmp == GripType::BothHands && m_ObjectInHands)
        Runlets::Start(DisappearObject(m_ObjectInHands, dissolveShader, dissolveColor));
    // A drop needs an aim as well: OnFrame turns the hero towards aimPosition during the throw,
    // and the caller has not set it.
    if (bOnlyDropDown) aimPosition = player->GameplayDirector()->VirtualTarget()->Sceneling()->Position();
    m_IsLettingGo = true;
    SetPhase(Phase::Throw);
    // On the shared runner: a drop goes on after the power is hidden.
    m_Sequence = Runlets::Start(ThrowDelayed(bOnlyDropDown, forceMultiplierByPlayerLevel));
}

engine::Runlet ThrowFightController::ThrowDelayed(bool bOnlyDropDown, float force) {
    SynchronizeRootHipsPosition();
    // Fixed before the wind-up, so later changes of the aim do not bend the throw. The line before
    // has put a person's root at his hips, from where it is measured.
    const Vector3 direction =
        (aimPosition - (m_ObjectInHands ? m_ObjectInHands->Position() : player->Position())).Unit();
    if (IsHoldingPerson()) {
        co_await LetGoOfPerson(bOnlyDropDown, force, direction);
    } else if (m_ObjectInHands) {
        // Things are freed 0.15 seconds before the push; a person stays attached until his wind-up
        // is over.
        SwitchPhysicsOn();
        co_await engine::Seconds(ObjectWindUp);
        if (!bOnlyDropDown && m_ObjectInHands) HurlObject(force, direction);
    }
    // For one frame ObjectInHands is already empty while ThrowPhaseInProgress still holds; Finish
    // ends that.
    CleanUp();
    co_await engine::NextFrame();
    Finish();
}

engine::Runlet ThrowFightController::LetGoOfPerson(bool bOnlyDropDown, float force, Vector3 direction) {
    animatorHandler->SetRightHandThrow(true);
    co_await engine::Seconds(PersonWindUp);
    co_await engine::NextFrame();
    // Read only after the wait, since the person may have vanished during the wind-up.
    const Ref<engine::Sceneling> person = m_ObjectInHands;
    if (!person) co_return;
    SwitchPhysicsOn();
    const auto health = person->FindComponent<Health>();
    const bool isAlive = health && !health->Dead();
    // A drop gets no target and so no push; the person just falls from the hand.
    if (const auto target = bOnlyDropDown ? nullptr : gravityTargetManager.AddHumanTarget(person)) {
        if (isAlive) PlayRandomSound(target->KillSounds());
        person->SetPosition(person->Position() + direction * 0.5f);
        // The swinging arm has given him a velocity that would deflect him.
        if (ragdollTargetHelper) ragdollTargetHelper->SetRagdollVelocity({});
        target->Lift(0.1f);
        // With the default multiplier of 0.6, a force of 10 throws him at 6.
        target->Throw(direction, force * forceUpMultiplierHuman);
        if (hipsTarget) DeformationHit::AddFor(hipsTarget);
    }
    SetAggression(person);
    // The dead, and people without a ragdoll helper, take no damage and do not get up; their root
    // is moved to the hips once, at the end.
    if (!ragdollTargetHelper || !isAlive) {
        co_await engine::Seconds(PersonFlightTime);
        co_return SynchronizeRootHipsPosition();
    }

    // A force of 2 costs 0.4 of his health; a drop with force 0 costs nothing.
    Runlets::Start(ApplyThrowDamage(person, force / 5, player->Sceneling()));
    // He stays in m_ObjectInHands all this time, because the synchronizing works on that field;
    // CleanUp must not come before the end.
    for (const double end = Time::PhysicsNow() + PersonFlightTime; Time::PhysicsNow() < end;) {
        co_await engine::Seconds(0.1);
        SynchronizeRootHipsPosition();
    }
    if (!person || health->Dead()) co_return;
    // On the ground means an obstacle within 2 metres below the pelvis.
    const bool isOnGround = bool(engine::Physics::CastRay(ragdollTargetHelper->pelvis->Position(), Vector3::Down, 2,
                                                          {.layers = LayerMasks::Obstacles, .hitsTriggers = false}));
    person->FindComponent<RagdollInteractor>()->SetStandUpTimer(isOnGround ? 3.5f : 1.5f);
}

void ThrowFightController::HurlObject(float force, Vector3 direction) {
    constexpr float Clearance = 3; // metres that it is raised, to pass over the hero
    const Ref<engine::Sceneling> object = m_ObjectInHands;
    object->SetPosition(object->Position() + Vector3::Up * Clearance + player->Sceneling()->Forward());
    // A club is only set down ahead of the hero; flight, impact and damage are for what was held
    // over the head.
    if (grip_tmp != GripType::OverHead) return;
    const GravityTargetPtr target = GravityTarget::Create(TargetType::Vehicle, object, sounds);
    target->Fall(ObjectFlightTime); // only an active target reports its impact
    target->Hold().RestoreBodies(); // it flies with its own drag
    target->Throw(direction, forceUpMultiplierObject * force);
    target->CollisionHit = {this, &ThrowFightController::OnCollisionHit};
    // The thrown object itself loses this share: a force of 4 takes half of its health.
    Runlets::Start(ApplyThrowDamage(object, force * 0.125f, player->Sceneling()));
    DeformationHit::AddFor(object);
}

/// Detaches it from the hand, and restores its looks and colliders. It is dynamic from now on.
void ThrowFightController::SwitchPhysicsOn() {
    m_Glass.Restore();
    m_Hold.RestoreParent();
    m_Hold.RestoreColliders();
    m_Hold.RestoreBodies();
    // The restored bodies are enough for a person; only things are made dynamic by hand below. The
    // callers here make sure that something is held.
    if (IsHoldingPerson()) return SynchronizeRootHipsPosition();
    if (const auto body = m_ObjectInHands->FindComponent<engine::Body>()) {
        body->SetKinematic(false);
        body->SetUsesGravity(true);
    }
}

void ThrowFightController::ThrowDisabled() {
    StopSequences();
    const Ref<engine::Sceneling> object = m_ObjectInHands;
    // Must be worked out before the hold is released. An object already being thrown does not
    // count and is spared below.
    const bool isStillHeld = object && m_Hold && !m_IsLettingGo;
    if (object && m_Hold) SwitchPhysicsOn();
    if (IsHoldingPerson() && m_Hold) {
        SetAggression(object);
        const auto health = object->FindComponent<Health>();
        // He gets no flight time, so the ragdoll is ended here at once.
        if (ragdollTargetHelper && health && !health->Dead()) ragdollTargetHelper->SetRagdolled(false);
    }
    CleanUp();
    if (isStillHeld && !object->FindComponent<Agent>() && !object->FindComponent<VehicleComponents>())
        object->Destroy();
    Finish();
}

// Reaches only the catch or throw and the scheduled calls; damage and dissolving runlets have no
// handle here and run on.
void ThrowFightController::StopSequences() {
    m_Sequence.Stop();
    for (engine::CallHandle& call : m_Calls) call.Cancel();
    m_Calls.Clear();
}

void ThrowFightController::CleanUp() {
    m_Glass.Restore();
    // The object hangs below the holder, so it is released before the holder is destroyed. Phase
    // and grip stay as they are for Finish to compare.
    m_Hold.Release();
    if (objectHolder) objectHolder->Destroy();
    m_ObjectInHands = hipsTarget = {};
    ragdollTargetHelper = {};
}

void ThrowFightController::Finish() {
    // Another catch power may already own the animator.
    const bool ownsPose = animatorHandler && animatorHandler->ObjectGripType() == int(grip_tmp);
    phase_tmp = Phase::None;
    grip_tmp = GripType::None;
    m_IsLettingGo = false;
    if (!ownsPose) return;
    SetPhase(Phase::None);
    SetGrip(GripType::None);
    animatorHandler->SetRightHandThrow(false);
    ability->SetWeponVisibility(true);
}

void ThrowFightController::SetAggression(const Ref<engine::Sceneling>& target) const {
    Provoke(target, player, DamageTypes::Ability);
}

/// The root follows the ragdoll, upright, so that others find the person there.
void ThrowFightController::SynchronizeRootHipsPosition() const {
    if (!m_ObjectInHands || !hipsTarget) return;
    // Moving the root would carry the hips along, so their pose is saved first and put back
    // afterwards.
    const Vector3 position = hipsTarget->Position();
    const engine::Quaternion rotation = hipsTarget->Rotation();
    m_ObjectInHands->SetPose(position, engine::Quaternion::Euler(0, m_ObjectInHands->EulerAngles().y, 0));
    hipsTarget->SetPose(position, rotation);
}

}
