/*
 * Throws the hero upwards, eases gravity in the air and hits what is around the landing point. The
 * ability changes the hero's velocity, while GreatLeapController, detached for the flight, watches
 * for the ground, sets off the impact and parks itself after a delay. A decelerationStart above
 * zero marks a flight in progress; landing or aborting sets it back to zero. The impact strikes
 * only if the leap got high enough to set jumpEffectArmed.
 */
#include "world/abilities/waves/AbilityGreatLeap.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/effects/Line.h"
#include "engine/physics/Physics.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/projectiles/effects/SpawnTimed.h"

ENGINE_DESCRIBE(App::AbilityGreatLeap) {
    ENGINE_FIELD(power);
    ENGINE_FIELD(radius);
    ENGINE_FIELD(effectBlueprint);
    ENGINE_FIELD(leapController);
}

ENGINE_DESCRIBE(App::GreatLeapController) {}

namespace App {

using engine::AudioSource, engine::Physics, engine::Ref, engine::Runlet, engine::Seconds, engine::Time, engine::Vector3;

namespace {
constexpr float LaunchSpeed = 18.599998f; // metres a second
constexpr float Buoyancy = 14;            // metres a second squared, against the hero's gravity
constexpr float ArmingHeight = 8;         // metres above the ground
constexpr float ShortestFlight = 1.5f;    // seconds
}

void AbilityGreatLeap::OnActivated(Vector3 position) {
    Ability::OnActivated(position);
    Jump();
    leapController->Activate(this);
}

void AbilityGreatLeap::Jump() {
    // Set before the stance is checked: a hero who crouches or is not standing gets no launch
    // speed, yet the buoyancy and the wait for the ground run as in a full leap.
    decelerationStart = Time::PhysicsNow();
    jumpEffectArmed = false;
    const auto animator = HumanOwner()->PlayerAnimatorHandler();
    animator->SetGroundHit(true);
    const auto melee = AgentOwner()->GetAgentComponent<MeleeWeaponController>();
    const bool isStanding =
        animator->GroundedState().Running() || (melee && (melee->IsInIdleState() || melee->IsInAttackState()));
    if (!isStanding || animator->Crouch()) return;
    const auto& body = AgentOwner()->Rigidbody();
    body->SetVelocity(body->Velocity().Flat() + Vector3::Up * LaunchSpeed);
}

void AbilityGreatLeap::OnUpdate(float deltaTime) {
    const auto& body = AgentOwner()->Rigidbody();
    // Only in flight: afterwards it would lift a hero who swims, climbs or has just landed.
    if (decelerationStart > 0) body->SetVelocity(body->Velocity() + Vector3::Up * (Buoyancy * deltaTime));
    SetEffectArmed();
}

// Once set, the flag outlasts the descent until the next Jump or an abort, so it tells that the
// height was reached, not that the hero is still up there.
void AbilityGreatLeap::SetEffectArmed() {
    if (std::abs(GetGroundPositionByHero().y - Owner()->Position().y) > ArmingHeight) jumpEffectArmed = true;
}

// The ray starts 10 m above the hero, so that ground level with the feet is still hit, and ends 90
// m below: from a height of 50 it covers 60 down to -40. IsOnGround takes a zero point to mean
// that no ground was found.
Vector3 AbilityGreatLeap::GetGroundPositionByHero() const {
    return Physics::CastRay(Owner()->Position() + Vector3::Up * 10, Vector3::Down, 100,
                            {.layers = LayerMasks::Of({Layers::Ground})})
        .point;
}

// The call that returns true also ends the flight and spawns the effect, so a leap gets that
// answer once. For a start at 100 s, calls up to 101.5 s return false, which keeps the ground at
// take-off from counting as a landing. After that, a vertical speed of exactly zero is enough even
// if the animator reports no ground.
bool AbilityGreatLeap::IsOnGround() {
    if (decelerationStart <= 0 || Time::PhysicsNow() - decelerationStart <= ShortestFlight) return false;
    if (!HumanOwner()->PlayerAnimatorHandler()->OnGround() && AgentOwner()->Rigidbody()->Velocity().y != 0)
        return false;
    decelerationStart = 0;
    if (const Vector3 ground = GetGroundPositionByHero(); ground != Vector3::Zero)
        SpawnTimed(effectBlueprint, ground + Vector3::Up * 0.005f, {}, 3);
    return true;
}

void AbilityGreatLeap::Collision(Vector3 position) {
    // The search has to come before the lifting and denting, which work on the targets it finds. A
    // low leap skips all three, but the ground hit is cleared either way.
    if (jumpEffectArmed && GetTargetsInRadius(position, GetImpactRadius())) {
        LiftTargets(true);
        for (const auto& target : Targets()) DentVehicle(*target);
    }
    HumanOwner()->PlayerAnimatorHandler()->SetGroundHit(false);
}

void AbilityGreatLeap::OnCollisionHit(GravityTarget& target) {
    HurtByImpact(target, GetFinalDamage() * GetDamageMultiplier(target), DamageTypes::Explosion);
}

void AbilityGreatLeap::OnDeactivated() {
    // In the air the object stays shown, so that the targets of the landing are still ticked.
    if (!HumanOwner() || HumanOwner()->PlayerAnimatorHandler()->OnGround()) AbilityWaveBase::OnDeactivated();
}

void AbilityGreatLeap::AbortLeap() {
    decelerationStart = 0;
    jumpEffectArmed = false;
    if (HumanOwner()) HumanOwner()->PlayerAnimatorHandler()->SetGroundHit(false);
    if (leapController) leapController->Park();
}

void AbilityGreatLeap::OnOwnerDied() {
    Ability::OnOwnerDied();
    AbortLeap();
}

void AbilityGreatLeap::OnDisabled() {
    AbortLeap();
    Ability::OnDisabled();
}

void AbilityGreatLeap::OnObjectDestroyed() {
    if (decelerationStart > 0 && HumanOwner()) HumanOwner()->PlayerAnimatorHandler()->SetGroundHit(false);
    // The controller has no parent during a leap, so it would outlive the ability if it were not
    // destroyed here.
    if (leapController) leapController->Sceneling()->Destroy();
}

/// Only upwards: it would hide the head of a hero who falls, and be a blot behind one who stands.
static void UpdateTrail(const AbilityGreatLeap& leap) {
    if (const auto trail = leap.FindInChildren<engine::Trail>(true))
        trail->m_IsDrawing = leap.AgentOwner()->Rigidbody()->Velocity().y > 1;
}

void GreatLeapController::Activate(const Ref<AbilityGreatLeap>& ability) {
    StopAllRunlets(); // the end of the last leap would reparent it during this one
    abilityGreatLeap = ability;
    flyDuration = 0;
    SetEnabled(true);
    Sceneling()->SetParent({});
    Sceneling()->SetActive(true);
}

void GreatLeapController::OnFrame(float deltaTime) {
    if (!abilityGreatLeap || !abilityGreatLeap->Owner()) return;
    flyDuration += deltaTime;
    UpdateTrail(*abilityGreatLeap);
    if (abilityGreatLeap->IsOnGround()) {
        if (IsCorrectGroundHit()) abilityGreatLeap->Collision(abilityGreatLeap->Owner()->Position());
        SetEnabled(false);
        StartRunlet(Deactivate());
    }
    abilityGreatLeap->SetEffectArmed();
}

// The sound comes 0.75 s after the landing and OnLanded 2.75 s after it. A new Activate in between
// stops this runlet, and OnLanded is then not called from here for the earlier leap.
Runlet GreatLeapController::Deactivate() {
    co_await Seconds(0.75);
    if (const auto audio = FindComponent<AudioSource>(); audio && IsCorrectGroundHit()) audio->Play();
    co_await Seconds(2);
    if (abilityGreatLeap) abilityGreatLeap->OnLanded();
    Park();
}

void GreatLeapController::Park() {
    // Before the first Activate there is no ability to return to, so an abort without a leap
    // leaves the controller where it is.
    if (!abilityGreatLeap) return;
    abilityGreatLeap->SetWeponVisibility(true);
    Sceneling()->SetActive(false);
    Sceneling()->SetParent(abilityGreatLeap->Sceneling());
}

}
