/*
 * Lobs a canister that looks ahead along its own path each physics step, stops at the first
 * surface and leaves a smoke cloud there. The gun hands itself to the canister at launch, and on
 * landing the canister subscribes the gun's `TargetDetection` to the cloud's trigger. Whatever
 * enters the smoke is thus reported back to the gun, which chokes enemies and damages driven
 * vehicles. Choked enemies stay in `targets` until the gun is disarmed or deinitialized, and each
 * update clears the choke of those no longer spawned.
 */
#include "world/weapons/launchers/RiotGun.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/WhoIs.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/ChallengeTypeExt.h"
#include "foundation/records/GunType.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/abilities/effects/ChokeHelper.h"
#include "world/abilities/portal/PortalTransition.h"
#include "world/ai/IAIEntityBT.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/launchers/BlastLauncher.h"

ENGINE_DESCRIBE(App::RiotGun) {
    ENGINE_FIELD(bulletBlueprint);
    ENGINE_FIELD(bulletSpeed);
    ENGINE_FIELD(painMale);
    ENGINE_FIELD(painFemale);
    ENGINE_FIELD(weaponDissipation);
}
ENGINE_DESCRIBE(App::RiotGunProjectile) {
    ENGINE_FIELD(impactParticle);
    ENGINE_FIELD(projectileParticle);
    ENGINE_FIELD(muzzleParticle);
    ENGINE_FIELD(colliderRadius);
    ENGINE_FIELD(collideOffset);
    ENGINE_FIELD(grenadeGroundHit);
}
ENGINE_DESCRIBE(App::SmokeTrigger) {}

namespace App {

using engine::Quaternion, engine::Ref, engine::Vector3;

void RiotGun::OnDisarm() {
    FirearmWeapon::OnDisarm();
    targets.Clear();
}

void RiotGun::OnDeinitialize() {
    FirearmWeapon::OnDeinitialize();
    targets.Clear();
}

void RiotGun::OnUpdate(float deltaTime) {
    FirearmWeapon::OnUpdate(deltaTime);
    CheckTargets();
}

// Entries are not removed here, so a despawned enemy has its choke set to 0 on each update until
// the list is cleared. Enemies that are still spawned keep their choke.
void RiotGun::CheckTargets() {
    for (const auto& enemy : targets)
        if (enemy && !enemy->IsSpawned() && enemy->PlayerAnimatorHandler()) enemy->PlayerAnimatorHandler()->SetChoke(0);
}

void RiotGun::OnShoot(const Ref<engine::Sceneling>&) {
    const Vector3 start = m_AttackPosition->Position();
    const auto object = SpawnTimed(bulletBlueprint, start, Quaternion::Look(LobAimPoint(*this) - start), 5);
    const auto canister = GetComponentSafe<RiotGunProjectile>(object);
    if (!canister) return;
    // Must come before the push: it clears the velocity left from an earlier flight and marks the
    // canister as flying. With the default 750 newtons, a body of 1 kg and a step of 0.02 s, the
    // push then gives 750 * 0.02 / 1 = 15 metres per second.
    canister->Initialize(this);
    object->FindComponent<engine::Body>()->AddForce(LobDirection(object->Forward(), weaponDissipation) * bulletSpeed);
}

void RiotGun::TargetDetection(const Ref<engine::Collider>& other, const Ref<engine::Sceneling>&) {
    const auto human = WhoIs::Resolve(other, WhoIs::Masks().AllHumans()).sceneling;
    if (const auto enemy = human ? human->FindComponent<EnemyAgent>() : nullptr) {
        // An enemy that enters a second time is listed once but choked afresh.
        targets.AddUnique(enemy);
        SetChokeToEnemy(enemy);
    }
    if (const auto vehicle = WhoIs::Resolve(other, WhoIs::Masks().AllVehicles()).sceneling)
        ProcessVehicle(vehicle->FindComponent<VehicleComponents>());
}

void RiotGun::SetChokeToEnemy(const Ref<EnemyAgent>& enemy) {
    Choke(enemy);
    ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this,
                                ChallengeTypeExt::ToPeopleChallengeType(GunType::RiotGun, true));
    // An enemy without settings gets the male clips.
    const bool isFemale = enemy->Settings() && enemy->Settings()->Sex() == Sex::Female;
    enemy->Sceneling()->FindOrAdd<AudioClipsChokeContainer>()->clips = isFemale ? painFemale : painMale;
}

// A vehicle without a driver is left alone. The driver is looked up before the damage, so the
// aggression goes to whoever was driving when the gas arrived.
void RiotGun::ProcessVehicle(const Ref<VehicleComponents>& vehicle) {
    const auto driver = vehicle ? vehicle->GetCurrentDriver() : nullptr;
    if (!driver) return;
    const auto person = driver->Owner().As<IAIEntityBT>();
    ApplyDamage(vehicle->Health());
    if (person) person->TargetsManager()->SetAggression(AgentOwner(), AggressionType::Threatening, 0);
}

void RiotGunProjectile::Initialize(const Ref<RiotGun>& gun) {
    riotGun = gun;
    isExploded = false;
    const auto canister = Sceneling();
    // Kept so that `Explosion` can send it back 3 seconds after the impact; the muzzle effect has
    // its own 1.5 seconds.
    m_FlightEffect =
        SpawnTimed(projectileParticle, canister->Position(), canister->Rotation(), 0, {.parent = canister});
    SpawnTimed(muzzleParticle, canister->Position(), canister->Rotation(), 1.5f);
    const auto sphere = FindComponent<engine::SphereCollider>();
    rad = sphere ? sphere->Radius() : colliderRadius;
    rigidbody = FindComponent<engine::Body>();
    rigidbody->SetVelocity({});
}

// Sweeps a sphere over the distance of the coming step, so that a fast canister cannot skip a thin
// wall: at 15 metres per second and 0.02 s it looks 0.3 metres ahead. Gravity bends the direction
// only, not the length. The canister itself is left out of the cast, and a portal does not stop
// it.
void RiotGunProjectile::OnPhysicsStep(float step) {
    if (isExploded) return;
    const Vector3 velocity = rigidbody->Velocity();
    const Vector3 direction =
        (velocity + (rigidbody->UsesGravity() ? engine::Physics::Gravity() * step : Vector3())).Unit();
    const engine::RayHit hit =
        engine::Physics::CastSphere(rigidbody->Position(), rad, direction, velocity.Length() * step,
                                    {.hitsTriggers = false, .without = Sceneling()});
    if (hit && !hit.object->FindComponent<PortalTransition>()) Explosion(hit);
}

void RiotGunProjectile::Explosion(const engine::RayHit& hit) {
    constexpr float SmokeTime = 8, ChokingTime = 7; // seconds
    // Ends the sweeps, so one flight leaves one cloud.
    isExploded = true;
    const Vector3 position = hit.point + hit.normal * collideOffset;
    Sceneling()->SetPosition(position);
    rigidbody->SetVelocity({});

    // Leans the cloud to the surface and turns it by a random angle. On level ground the tilt is
    // zero and only the turn remains.
    const Vector3 tilt = Quaternion::FromTo(Vector3::Up, hit.normal).EulerAngles();
    const Vector3 angles = tilt + Vector3::Up * float(engine::Random::Range(0, 180));
    if (const auto smoke = SpawnTimed(impactParticle, position, Quaternion::Euler(angles), SmokeTime)) {
        PlayOneShotSafe(smoke->FindComponent<engine::AudioSource>(), grenadeGroundHit);
        // The gun may be gone by the time of landing; the cloud then shows but affects nobody.
        // Listening ends a second before the cloud does, so late entrants to the thinning smoke
        // are spared.
        if (riotGun)
            smoke->FindComponent<SmokeTrigger>()->Listen({riotGun.Get(), &RiotGun::TargetDetection}, ChokingTime);
    }
    if (m_FlightEffect) ReturnOrDestroy(m_FlightEffect.Get(), 3);
}

// The handler is taken by value because it must outlive the caller during the wait, and the same
// one is needed again for the removal.
engine::Runlet SmokeTrigger::Listen_Runlet(TriggerEnterEventHandler::Handler handler, float seconds) {
    _OnTriggerEnter.Add(handler);
    co_await engine::Seconds(seconds);
    _OnTriggerEnter.Remove(handler);
}

}
