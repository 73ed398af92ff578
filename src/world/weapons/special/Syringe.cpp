/*
 * Drives two weapons that inflate the heads of their victims through one shared helper. Syringe
 * handles reload, cooldown and shot itself in OnUpdate, and also sets an explosion effect on cars.
 * HeadCracker fires a ray and reacts to what it reports, throwing riders off their vehicles first.
 * Both calm the victim even when the head effect is not started again.
 */
#include "world/weapons/special/Syringe.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/projectiles/explosions/CarExplosion.h"
#include "world/projectiles/explosions/HeadExplosion.h"
#include "world/vehicles/cars/CarController.h"
#include "world/weapons/PathTrailRenderer.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::Syringe) {
    ENGINE_FIELD(watchYourHeadClip);
    ENGINE_FIELD(fireClip);
    ENGINE_FIELD(hitUpPower);
    ENGINE_FIELD(headExplosionBlueprint);
    ENGINE_FIELD(carExplosionBlueprint);
    ENGINE_FIELD(trailBlueprint);
    ENGINE_FIELD(bulletOut);
}
ENGINE_DESCRIBE(App::HeadCracker) {
    ENGINE_FIELD(m_HeadExplosionBlueprint);
    ENGINE_FIELD(m_TrailBlueprint);
}

namespace App {

using engine::Ref, engine::Vector3;

namespace {

constexpr float RemarkChance = 0.25f;

/// Does not start a second time on somebody who is already in a scripted reaction.
void InflateHead(const Ref<Agent>& victim, const Ref<WeaponBase>& weapon,
                 const engine::Held<engine::Blueprint>& effect) {
    constexpr int HeadInflationChoke = 201;
    // A choke value of 0 means that no reaction is running. Setting 201 marks the victim as taken,
    // so a second hit in the meantime spawns no second effect.
    if (const auto animator = victim->GetAgentComponent<PlayerAnimatorHandler>(); animator && animator->Choke() == 0) {
        animator->SetChoke(HeadInflationChoke);
        if (const auto head = GetComponentSafe<HeadExplosion>(SpawnTimed(effect, victim->Position(), {}, 0)))
            head->SetTarget(victim->Sceneling(), weapon, 0, true);
    }
    Pacify(victim);
}

}

void Syringe::OnUpdate(float) {
    if (UpdateReload({.charge = 1, .infiniteCharge = 10000, .reloadDuration = 2})) PlaySound(reloadClip);
    // blockedFor is a point in time, not a duration: a shot at second 10 blocks the next until
    // second 12.
    if (engine::Time::PhysicsNow() >= blockedFor && Shooting()) Shot();
}

void Syringe::Shot() {
    const engine::RayHit hit = VirtualTarget()->Hit();
    // Returns before ammo and cooldown are touched, so aiming at nothing or too far away costs
    // nothing. A hit on a wall within range does use up the shot.
    if (!hit || Distance(hit.point, bulletOut->Position()) > maxDistance) return;
    if (const Struck struck = Unseat(Identify(hit.collider)); struck.agent)
        ApplyDamageToEnemy(struck.agent);
    else if (struck.vehicle)
        ApplyDamageToVehicle(struck.vehicle);
    RenderTrail(hit.point);
    PlayRandom(m_AudioSource, fireClip);
    blockedFor = engine::Time::PhysicsNow() + 2;
    // Stops at 0, so a remainder of 0.5 becomes 0 and not a negative charge.
    ammo = std::max(0.0f, ammo - 1);
}

void Syringe::ApplyDamageToEnemy(const Ref<Agent>& agent) {
    if (engine::Random::Value() < RemarkChance) PlayRandom(m_AudioSource, watchYourHeadClip);
    InflateHead(agent, this, headExplosionBlueprint);
}

void Syringe::ApplyDamageToVehicle(const Ref<VehicleComponents>& vehicle) const {
    const auto health = vehicle->Health();
    // Vehicles without a CarController and wrecks are left alone, though the shot still draws its
    // trail and uses ammo.
    if (!vehicle->FindComponent<CarController>() || !health || health->Dead()) return;
    Hop(vehicle, hitUpPower);
    if (const auto effect =
            GetComponentSafe<CarExplosion>(SpawnTimed(carExplosionBlueprint, vehicle->Position(), {}, 0)))
        effect->SetTarget(vehicle->Sceneling());
}

void Syringe::RenderTrail(Vector3 to) const {
    // Read before the owner turns, so the trail begins where the muzzle was when the shot was
    // made.
    const Vector3 from = bulletOut->Position();
    // Only the level part of the direction is used, which keeps the owner upright when the target
    // is higher or lower.
    if (Owner()) Owner()->SetForward((to - Owner()->Position()).Flat());
    PathTrailRenderer::Draw(trailBlueprint, from, to);
}

void HeadCracker::OnShoot(const Ref<engine::Sceneling>& outer) {
    PathTrailRenderer::Draw(m_TrailBlueprint, outer->Position(), FireRay(outer));
}

void HeadCracker::HitZoneHit(const Ref<VehicleComponents>& vehicle, const Ref<HitZone>&, const HitData&) {
    // The vehicle itself is not damaged here; without a rider the hit has no further effect.
    if (const auto rider = ThrowOffRider(vehicle)) ApplyDamageToAgent(rider);
}

void HeadCracker::ApplyDamageToAgent(const Ref<Agent>& agent) {
    InflateHead(agent, this, m_HeadExplosionBlueprint);
    // Drawn for each victim, so about one hit in four brings a remark, even if the head was
    // already inflating.
    if (engine::Random::Value() < RemarkChance) PlayRandomAdditionalAttackSound();
}

}
