/*
 * Launches a ball at the point under the crosshair and decides what becomes of it on contact. A
 * shot spawns the ball, then calls Initialize and Activate in that order, because Activate uses
 * the collider and body that Initialize looks up. From then on contacts and the flight timer
 * compete to end the flight, and both finish in Explode. The flag isExploded makes whichever comes
 * later do nothing.
 */
#include "world/weapons/launchers/FrogGun.h"
#include "engine/core/Describe.h"
#include "engine/effects/Line.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "foundation/app/Layers.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/abilities/effects/Frog.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/HitZone.h"
#include "world/hits/Hits.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::FrogGun) { ENGINE_FIELD(frogBulletBlueprint); }
ENGINE_DESCRIBE(App::FrogGunBullet) {
    ENGINE_FIELD(frogClip);
    ENGINE_FIELD(trailRenderer);
    ENGINE_FIELD(frogBlueprint);
    ENGINE_FIELD(explosionBlueprint);
    ENGINE_FIELD(speed);
    ENGINE_FIELD(angularSpeed);
    ENGINE_FIELD(explosionLifeTime);
    ENGINE_FIELD(explodeTime);
}

namespace App {

using engine::Ref, engine::Vector3;

void FrogGun::OnShoot(const Ref<engine::Sceneling>& outer) {
    const engine::RayHit& hit = VirtualTarget()->Hit();
    // Without a hit there is no point to aim at, so no ball is spawned.
    if (!hit) return;
    const Vector3 start = outer->Position();
    const auto ball = GetComponentSafe<FrogGunBullet>(SpawnTimed(frogBulletBlueprint, start, outer->Rotation(), 0));
    if (!ball) return;
    ball->Initialize(AgentOwner(), this);
    // The lift is added after normalising, so the ball leaves slightly above the aim. A level shot
    // at speed 30 gets 1.5 metres per second upwards on top of its 30 forwards.
    ball->Activate(start, (hit.point - start).Unit() + Vector3::Up * 0.05f);
}

void FrogGunBullet::Initialize(const Ref<Agent>& shooter, const Ref<WeaponBase>& weapon) {
    owner = shooter;
    weaponSettingsItem = weapon->Settings();
    bulletCollider = FindComponent<engine::Collider>();
    body = FindComponent<engine::Body>();
}

void FrogGunBullet::Activate(Vector3 position, Vector3 direction) {
    iniDirection = direction;
    Sceneling()->SetParent({});
    Sceneling()->SetPosition(position);
    elapsedTime = 0;
    isExploded = false;
    bulletCollider->SetEnabled(true);
    // Explode leaves the collider off and the body kinematic, so both are restored here, before
    // the velocities are set.
    body->SetKinematic(false);
    body->SetVelocity(direction * speed);
    body->SetAngularVelocity(Sceneling()->DirectionToWorld(angularSpeed));
    if (trailRenderer) trailRenderer->Clear();
    PlayOneShotSafe(FindComponent<engine::AudioSource>(), frogClip);
}

void FrogGunBullet::OnFrame(float deltaTime) {
    if (isExploded) return;
    elapsedTime += deltaTime;
    if (elapsedTime >= explodeTime) Explode();
}

void FrogGunBullet::OnContactEnter(const engine::Contact& contact) {
    if (!isExploded && contact.object->Layer() != Layers::Player &&
        !contact.object->IsChildOf(SparedBy(ObjectOf(owner))))
        TargetDetection(contact.collider);
}

// The layer is tested first: a climbable surface bursts the ball without a frog, while the ground
// yields one at the nearest point of its surface. When Burst takes the collider, or nothing with
// an identity was struck, the ball flies on until another contact or the timer.
void FrogGunBullet::TargetDetection(const Ref<engine::Collider>& collider) {
    const Vector3 position = Sceneling()->Position();
    const int layer = collider->Sceneling()->Layer();
    if (layer == Layers::Climbable) return Explode();
    if (layer == Layers::Ground) return ExplodeToFrog(collider->ClosestPoint(position));

    const Struck struck = Identify(collider);
    if (Burst(collider, position) || !struck) return;
    const auto damage = [this](const Ref<Health>& health) {
        WeaponDamageHelper::ApplyDamage(health, weaponSettingsItem, ObjectOf(owner));
    };
    damage(struck.health);
    Provoke(struck.agent, owner, DamageTypes::Shot);
    // The driver takes the weapon's damage as well as the vehicle.
    if (const auto driver = struck.vehicle ? struck.vehicle->GetCurrentDriver() : nullptr)
        damage(driver->Owner()->Health());
    Explode();
}

void FrogGunBullet::ExplodeToFrog(Vector3 point) {
    // The launch direction is flattened so that the frog stands level, whatever the slope of the
    // shot.
    if (const auto frog =
            GetComponentSafe<Frog>(SpawnTimed(frogBlueprint, point, engine::Quaternion::Look(iniDirection.Flat()), 0)))
        frog->Initialize(owner);
    Explode();
}

void FrogGunBullet::Explode() {
    // Set first, so that contacts and frames which still arrive find the ball spent.
    isExploded = true;
    bulletCollider->SetEnabled(false);
    body->SetKinematic(true);
    SpawnTimed(explosionBlueprint, Sceneling()->Position(), {}, explosionLifeTime);
    ReturnOrDestroy(Sceneling());
}

}
