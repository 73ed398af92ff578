/*
 * Runs two beam guns that stay on through short timers refilled by firing, so neither needs a
 * signal that the trigger was released. BeamWeapon only switches an authored object and its
 * sounds, and StopAttack undoes what the first OnAttack began. InflateBeamWeapon draws its line
 * and delivers a hit in OnShoot, while its effects on people and vehicles are in the HitZoneHit
 * handlers. Those effects are scaled by the frame time, because the beam hits once a frame.
 */
#include "world/weapons/special/BeamWeapon.h"
#include "engine/core/Describe.h"
#include "engine/effects/Line.h"
#include "engine/loop/Time.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/damage/Health.h"
#include "world/combat/melee/LimbController.h"
#include "world/hits/Hits.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/projectiles/explosions/CarExplosion.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/cars/CarController.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::BeamWeapon) {
    ENGINE_FIELD(commonAmmoReserves);
    ENGINE_FIELD(ActivatedSound);
    ENGINE_FIELD(DeactivatedSound);
    ENGINE_FIELD(leftHandPosition);
    ENGINE_FIELD(beam);
    ENGINE_FIELD(attackPosition);
    ENGINE_FIELD(range);
    ENGINE_FIELD(ammo);
    ENGINE_FIELD(ammoReserves);
}
ENGINE_DESCRIBE(App::InflateBeamWeapon) {
    ENGINE_FIELD(lighting);
    ENGINE_FIELD(audioExplosion);
    ENGINE_FIELD(path);
    ENGINE_FIELD(audioTarget);
    ENGINE_FIELD(bloodParticleBlueprint);
    ENGINE_FIELD(carExplosionBlueprint);
    ENGINE_FIELD(loopSound);
    ENGINE_FIELD(hitUpPower);
}

namespace App {

using engine::Ref, engine::Vector3;

void BeamWeapon::OnAttack() {
    timer = 0.1f;
    m_AttackFrame = engine::Time::Frame();
    // Later attacks only refill the timer; the beam and its sounds start on the first one, when
    // the old value was false.
    if (std::exchange(isActive, true)) return;
    beam->SetActive(true);
    PlaySafe(m_AudioSource);
    PlaySound(ActivatedSound);
}

void BeamWeapon::OnUpdate(float deltaTime) {
    // Not in the frame of a shot, or a long frame would end the beam before it has done anything.
    if (timer <= 0 || m_AttackFrame == engine::Time::Frame()) return;
    // With frames of 0.04 s the 0.1 s go to 0.06, 0.02 and below zero, so the beam ends in the
    // third frame after the last attack.
    timer -= deltaTime;
    if (timer <= 0) StopAttack();
}

void BeamWeapon::OnDisarm() {
    // The test keeps an idle weapon from playing the deactivation sound when it is put away.
    if (isActive) StopAttack();
}

void BeamWeapon::StopAttack() {
    beam->SetActive(false);
    StopSafe(m_AudioSource);
    PlaySound(DeactivatedSound);
    isActive = false;
    // A caller may stop the beam with time left; zero makes Shooting false at once and keeps
    // OnUpdate from stopping it a second time.
    timer = 0;
}

void InflateBeamWeapon::OnInitialize() {
    FirearmWeapon::OnInitialize();
    SetBeamStatus(false);
}

void InflateBeamWeapon::OnDisarm() {
    FirearmWeapon::OnDisarm();
    shootingTimer = 0;
    SetBeamStatus(false);
}

// Only the sound stops here; the beam stays visible until OnUpdate has run its timer down.
void InflateBeamWeapon::OnReloadStart() { StopSafe(m_AudioSource); }

void InflateBeamWeapon::SetBeamStatus(bool isVisible) {
    SetActiveSafe(lighting, isVisible);
    SetActiveSafe(path, isVisible);
}

void InflateBeamWeapon::OnUpdate(float deltaTime) {
    FirearmWeapon::OnUpdate(deltaTime);
    if (shootingTimer == 0) return;
    // Clamping gives an exact 0, which the comparison above relies on. With frames of 0.1 s, 0.25
    // goes to 0.15, 0.05 and 0: the third frame hides the beam and ends the loop, and the fourth
    // returns early.
    shootingTimer = std::max(0.0f, shootingTimer - deltaTime);
    SetBeamStatus(shootingTimer > 0);
    if (shootingTimer > 0 || !m_AudioSource) return;
    // Cleared even during a reload, or the reload sound on the same source would repeat.
    m_AudioSource->SetLooping(false);
    if (!IsReloading()) m_AudioSource->Stop(); // the loop has already made way for the reload sound
}

void InflateBeamWeapon::OnShoot(const Ref<engine::Sceneling>& outer) {
    shootingTimer = 0.25f;
    PlayLoop(m_AudioSource, loopSound);
    const engine::RayHit hit = VirtualTarget()->Hit();
    const Vector3 start = outer->Position(), direction = outer->Forward();
    // Measured from the muzzle. With a range of 20 m, a hit 25 m away is not delivered, and the
    // line ends 20 m along the muzzle's direction.
    const bool isInRange = hit && Distance(hit.point, start) <= Range();
    if (path) path->m_Points = {start, isInRange ? hit.point : start + direction * Range()};
    if (isInRange) Deliver(hit, direction);
}

void InflateBeamWeapon::ProcessAgentTarget(const Ref<Agent>& agent) {
    if (const auto enemy = agent.As<EnemyAgent>()) {
        // Asked before Provoke, which could change the answer; an enemy already after the shooter
        // does not yell again.
        if (!enemy->TargetsManager()->HasTarget(AgentOwner())) enemy->Yell();
        Provoke(enemy, AgentOwner(), DamageTypes::Ability);
    }
    const auto limbs = agent->GetAgentComponent<LimbController>();
    // A frame of 0.02 s adds 0.01 of swelling. Sound and blood wait for the call that returns
    // true.
    if (!limbs || !limbs->InflateToDead(engine::Time::Delta() * HumanDamagePerSec, Owner())) return;
    // A burst sound that is still playing holds back the blood as well as a new sound.
    if (audioTarget && audioTarget->IsPlaying()) return;
    PlayRandom(audioTarget, audioExplosion);
    SpawnTimed(bloodParticleBlueprint, VirtualTarget()->Hit().point, {}, 4, {.scale = 2});
}

void InflateBeamWeapon::HitZoneHit(const Ref<VehicleComponents>& vehicle, const Ref<HitZone>&, const HitData&) {
    ProcessVehicleTarget(vehicle);
    vehicle->KickOffCurrentDriver(true, false);
}

void InflateBeamWeapon::ProcessVehicleTarget(const Ref<VehicleComponents>& vehicle) {
    constexpr float PushesPerSecond = 30; // the beam hits once a frame, whatever the frame rate
    // At 50 frames a second each push is 0.5 * 30 * 0.02 = 0.3 m/s, at 100 frames 0.15, so both
    // add up to 15 within a second. It comes before the checks, so wrecks are lifted too.
    Hop(vehicle, hitUpPower * PushesPerSecond * engine::Time::Delta());
    const auto health = vehicle->Health();
    if (!health || health->Dead() || !vehicle->FindComponent<CarController>()) return;
    if (const auto effect =
            GetComponentSafe<CarExplosion>(SpawnTimed(carExplosionBlueprint, vehicle->Position(), {}, 0)))
        effect->SetTarget(vehicle->Sceneling());
}

}
