/*
 * Three powers that strike the ground and fling what stands around. The ground hit waits for a
 * timer and strikes at the hero's feet; the earthquake builds on it but strikes at the aimed point
 * and ends the cast pose on a second timer. The ground burst has no timer: its strike runs when
 * the model of its effect touches something. All of them store the centre of the strike before
 * lifting, because vehicles are lifted a frame later and still measure their distance from it.
 */
#include "world/abilities/waves/GroundAbilities.h"

#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/ClimbController.h"
#include "world/projectiles/effects/FxScripts.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::AbilityGroundHit) {
    ENGINE_FIELD(effectBlueprint);
    ENGINE_FIELD(killRadius);
    ENGINE_FIELD(power);
    ENGINE_FIELD(radius);
    ENGINE_FIELD(startEffectTime);
}

ENGINE_DESCRIBE(App::AbilityEarthquake) { ENGINE_FIELD(disableAnimationTime); }

ENGINE_DESCRIBE(App::AbilityGroundBurst) {
    ENGINE_FIELD(effectBlueprint);
    ENGINE_FIELD(impactRadius);
    ENGINE_FIELD(killRadius);
}

namespace App {

using engine::Contact, engine::Quaternion, engine::Random, engine::Vector3;

void AbilityGroundHit::OnActivated(Vector3 point) {
    Ability::OnActivated(point);
    startTimer.Run(startEffectTime);
    PlayCastAnimation();
    FacePoint(point);
    position = point;
}

void AbilityGroundHit::OnUpdate(float) {
    if (!startTimer.Done()) return;
    startTimer.Stop();
    Strike();
}

void AbilityGroundHit::OnDeactivated() {
    startTimer.Stop();
    AbilityWaveBase::OnDeactivated();
}

void AbilityGroundHit::Strike() {
    // Uses the hero's position at this moment, not the point stored at activation, so the strike
    // follows him if he moves during the delay.
    ShowEffect(Owner()->Position(), 0);
    Collision(Owner()->Position());
}

void AbilityGroundHit::ShowEffect(Vector3 point, float yaw) {
    SpawnTimed(effectBlueprint, point, Quaternion::Euler(0, yaw, 0), Settings()->Duration());
}

void AbilityGroundHit::Collision(Vector3 point) {
    // Stored for the vehicle lift in the next frame, which computes its damage from it.
    collisionPosition = point;
    if (!GetTargetsInRadius(point, GetImpactRadius())) return;
    LiftTargets(false);
    for (const auto& target : GravityTargetList(Targets())) {
        // Beyond the kill radius vehicles are dented and people are left to the lift. Within it
        // people die, while vehicles take their damage when they are lifted.
        if (DistanceTo(*target, point) > killRadius)
            DentVehicle(*target);
        else if (IsHuman(*target))
            Kill(*target, DamageTypes::Explosion, Murder::Reported);
    }
}

void AbilityGroundHit::OnLiftVehicle(VehicleGravityTarget& target, float deactivateAfter, bool reportsImpact) {
    AbilityWaveBase::OnLiftVehicle(target, deactivateAfter, reportsImpact);
    // Keeps the damage finite right under it.
    const float distance = std::max(DistanceTo(target, collisionPosition), 0.1f);
    // Falls off with distance: at the kill radius it is exactly multiplier times final damage, at
    // twice that distance half of it. A target that lost its owner in the base call is infinitely
    // far away, which makes the damage 0.
    Hurt(target.Owner(), vehicleDamageMultiplier * GetFinalDamage() * killRadius / distance, DamageTypes::Explosion);
}

// Aiming at nothing is allowed, aiming at something other than ground is not.
bool AbilityEarthquake::CanActivate() { return (!AimHit() || IsAimingAtGround()) && AbilityGroundHit::CanActivate(); }

void AbilityEarthquake::OnActivated(Vector3 point) {
    // Without an aim hit the given point is replaced by the hero's own position, so the quake
    // starts under him.
    AbilityGroundHit::OnActivated(AimHit() ? point : Owner()->Position());
    disableAnimationTimer.Run(disableAnimationTime);
}

void AbilityEarthquake::OnUpdate(float deltaTime) {
    AbilityGroundHit::OnUpdate(deltaTime);
    if (!disableAnimationTimer.Done()) return;
    disableAnimationTimer.Stop();
    SetCastPose(0);
}

void AbilityEarthquake::Strike() {
    ShowEffect(position, 0);
    // The second copy is turned by at least 25 degrees against the first, counted either way
    // round, so the two do not coincide.
    ShowEffect(position, float(Random::Range(155, 335)));
    Collision(position);
}

bool AbilityGroundBurst::CanActivate() {
    // The aim hit is required because activation reads its point; the hero is tested before any of
    // his members are used.
    const auto& hero = PlayerOwner();
    return Ability::CanActivate() && AimHit() && hero && hero->IsGrounded() && !hero->IsSittingInAnyVehicle() &&
           !hero->ClimbController()->Running();
}

void AbilityGroundBurst::OnActivated(Vector3 point) {
    constexpr float Ahead = 8.5f; // metres
    Ability::OnActivated(point);
    // Set before the effect is shown, so the handler is in place when the model appears and first
    // touches something.
    FindInChildren<Jx_Zfx4_ReplaceModelOnCollision>(true)->CollisionEnter = [this](const Contact&) {
        GroundBurstCollision();
    };
    currentPosition = point;
    // Flattened after its length is set to 1, so a steep aim brings the effect closer: 60 degrees
    // downwards leaves 0.5, which places it 4.25 metres ahead instead of 8.5. The strike itself
    // stays centred on the aimed point.
    const Vector3 toAim = (AimHit().point - Owner()->Position()).Unit().Flat();
    Sceneling()->SetPose(Owner()->Position() + toAim * Ahead, Quaternion::Look(toAim));
    SetActiveSafe(effectBlueprint, true);
}

void AbilityGroundBurst::OnUpdate(float) {
    PlayCastAnimation();
    if (AnimParam() != 0) FacePoint(gameplayDirector->VirtualTarget()->Sceneling()->Position());
}

void AbilityGroundBurst::OnDeactivated() {
    HideEffect(effectBlueprint);
    AbilityWaveBase::OnDeactivated();
}

void AbilityGroundBurst::GroundBurstCollision() {
    if (!GetTargetsInRadius(currentPosition, Raised(impactRadius, AttributeType::GroundBurstRadius))) return;
    LiftTargets(true);
    // People are already lifted here, and the kill removes their impact handler. Vehicles get
    // theirs in the next frame, after the kill, so their first impact still counts.
    KillWithin(currentPosition, killRadius, DamageTypes::Explosion);
}

float AbilityGroundBurst::GetLiftForce(GravityTarget& target) {
    const float distance = DistanceTo(target, currentPosition);
    // Only the ring between the two radii gets half the force. Targets beyond `impactRadius`,
    // which a raised search radius can bring in, get the full 1 again.
    return distance > killRadius && distance <= impactRadius ? 0.5f : 1;
}

Vector3 AbilityGroundBurst::GetThrowDirection(GravityTarget& target) {
    // Points away from the hero, not from the centre of the burst. Within `impactRadius` it is
    // shortened and a full unit upwards is added, so those targets go mostly up; farther ones are
    // pushed straight away.
    const Vector3 away = AbilityWaveBase::GetThrowDirection(target);
    const float distance = DistanceTo(target, currentPosition);
    if (distance <= killRadius) return away * Random::Range(0.25f, 0.5f) + Vector3::Up;
    if (distance <= impactRadius) return away * Random::Range(0.1f, 0.33f) + Vector3::Up;
    return away;
}

}
