/*
 * Drops something heavy on a point and lets its first collision do the damage. Activation hooks
 * the collision callback, stores the point, poses the effect and shows it; nothing is hurt until
 * the callback runs RockCollision. From there Strike kills in the inner radius and lifts what it
 * found in the outer one, and the meteor adds an explosion on top. The steps after activation all
 * work from currentPosition, so it has to be set before the effect is placed or shown.
 */
#include "world/abilities/waves/SkyfallAbilities.h"

#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/records/AttributeData.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/damage/HitData.h"
#include "world/projectiles/effects/FxScripts.h"
#include "world/projectiles/explosions/Explosion.h"

ENGINE_DESCRIBE(App::AbilitySkyfallBase) {
    ENGINE_FIELD(effectBlueprint);
    ENGINE_FIELD(impactRadius);
    ENGINE_FIELD(killRadius);
}

ENGINE_DESCRIBE(App::AbilityLargeMeteor) { ENGINE_FIELD(maxRange); }

ENGINE_DESCRIBE(App::AbilityLargeMeteorAI) { ENGINE_FIELD(upOffset); }

ENGINE_DESCRIBE(App::AbilityStoneFall) { ENGINE_FIELD(tiltAngleSpawnZone); }

namespace App {

using engine::Contact, engine::Quaternion, engine::Random, engine::Vector3;

// The callback is in place before the effect is switched on, so an early collision cannot be
// missed. PlaceEffect reads currentPosition and therefore follows its assignment.
void AbilitySkyfallBase::OnActivated(Vector3 point) {
    Ability::OnActivated(point);
    FindInChildren<Jx_Zfx4_ReplaceModelOnCollision>(true)->CollisionEnter = [this](const Contact&) { RockCollision(); };
    currentPosition = point;
    PlaceEffect();
    SetActiveSafe(effectBlueprint, true);
}

void AbilitySkyfallBase::OnDeactivated() {
    HideEffect(effectBlueprint);
    AbilityWaveBase::OnDeactivated();
}

// With nobody inside impactRadius both later steps are skipped. With the default radii of 10 and 5
// metres, a target 8 metres away is only lifted, while one at 4 metres is also within reach of the
// kill.
void AbilitySkyfallBase::Strike(DamageTypes killingType) {
    if (!GetTargetsInRadius(currentPosition, impactRadius)) return;
    KillWithin(currentPosition, killRadius, killingType);
    LiftTargets(true);
}

// The sum is not normalised, so the random factors change its length as well as its angle: a
// direction of (1, 0, 0) with draws of 1.2 and 0.05 gives (1.2, 0.05, 0).
Vector3 AbilitySkyfallBase::Scatter(const GravityTarget& target, float leastUp, float mostUp) const {
    return DirectionFrom(currentPosition, target) * Random::Range(1.0f, 1.5f) +
           Vector3::Up * Random::Range(leastUp, mostUp);
}

float AbilityLargeMeteor::GetFinalRange() { return Raised(maxRange, AttributeType::GolemRange); }

// A player needs a crosshair hit within the final range of the owner: at 40 metres, a hit 45
// metres away is refused.
bool AbilityLargeMeteor::CanActivate() {
    // A boss does not aim with the hero's crosshair.
    return Ability::CanActivate() &&
           (!PlayerOwner() || (AimHit() && Distance(AimHit().point, Owner()->Position()) <= GetFinalRange()));
}

void AbilityLargeMeteor::PlaceEffect() {
    // Turned so that it comes in from the far side, where its caster sees it.
    Sceneling()->SetPose(currentPosition, Quaternion::Look((currentPosition - Owner()->Position()).Flat()));
}

// The explosion follows even when Strike found no targets, because the early return leaves only
// Strike.
void AbilityLargeMeteor::RockCollision() {
    Strike(DamageTypes::None);
    const HitData explosionData{.WeaponSettings =
                                    SettingsManager::WeaponSettings()->Find("Explosions.VehicleExplosion"),
                                .Position = currentPosition,
                                .AgentDamageType = DamageTypes::Explosion,
                                .VehicleDamageType = DamageTypes::Explosion};
    FindComponent<Explosion>()->Explode(explosionData, LayerMasks::TargetsOfEnemyProjectiles);
}

// People are scattered almost flat along the ground; vehicles keep the direction of the base
// class.
Vector3 AbilityLargeMeteor::GetThrowDirection(GravityTarget& target) {
    return IsHuman(target) ? Scatter(target, 0.01f, 0.1f) : AbilityWaveBase::GetThrowDirection(target);
}

float AbilityStoneFall::GetEnergyConsumationModifier() { return Percentual(AttributeType::StoneFallEnergyCost); }

// Pitch comes from the tilt, heading from the camera and roll from the effect itself, so a camera
// heading of 90 gives (-45, 90, roll) with the default tilt.
void AbilityStoneFall::PlaceEffect() {
    const float heading = gameplayDirector->Camera()->Sceneling()->EulerAngles().y;
    effectBlueprint->SetPose(currentPosition,
                             Quaternion::Euler(tiltAngleSpawnZone, heading, effectBlueprint->EulerAngles().z));
}

void AbilityStoneFall::OnCollisionHit(GravityTarget& target) {
    HurtByImpact(target, MaxHealthOf(target) * GetDamageMultiplier(target), DamageTypes::Explosion);
}

}
