/*
 * Spawns a blob at the gun's muzzle and flies it by physics steps until its rays meet a collider
 * or its time runs out. OnShoot has to call Initialize before Activate, since the step works from
 * the owner and settings stored there and no longer asks the gun. The first contact ends the
 * flight and goes to TargetDetection, which sorts the target into vehicle, person or anything
 * else. Blobs are reused, so a launch has to reset the flight state.
 */
#include "world/weapons/special/AcidGun.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "foundation/app/WhoIs.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HitZone.h"
#include "world/combat/melee/LimbController.h"
#include "world/hits/Hits.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::AcidGun) { ENGINE_FIELD(bulletBlueprint); }
ENGINE_DESCRIBE(App::AcidBullet) {
    ENGINE_FIELD(bloodParticleBlueprint);
    ENGINE_FIELD(forwardSpeed);
    ENGINE_FIELD(lifeTime);
    ENGINE_FIELD(raysCount);
    ENGINE_FIELD(raycastDistanceFactor);
    ENGINE_FIELD(left);
    ENGINE_FIELD(right);
}

namespace App {

using engine::Collider, engine::Ref, engine::Vector3;

void AcidGun::OnShoot(const Ref<engine::Sceneling>&) {
    const auto blob = GetComponentSafe<AcidBullet>(SpawnTimed(bulletBlueprint, m_AttackPosition->Position(), {}, 0));
    if (!blob) return;
    blob->Initialize(AgentOwner(), this);
    blob->Activate(this);
}

void AcidBullet::Initialize(const Ref<Agent>& shooter, const Ref<WeaponBase>& weapon) {
    // A shot without an agent is credited to the weapon's own owner.
    owner = shooter ? shooter->Sceneling() : weapon->Owner();
    weaponSettingsItem = weapon->Settings();
}

void AcidBullet::Activate(const Ref<AcidGun>& acidGun) {
    const auto muzzle = acidGun->AttackPosition();
    fireVector = acidGun->VirtualTarget()->DirectionFrom(muzzle->Position(), muzzle->Forward());
    Sceneling()->SetParent({});
    // Raycast looks along the blob's forward axis while the movement follows fireVector, so this
    // rotation has to keep the two aligned. It also turns the fan's ends.
    Sceneling()->SetPose(muzzle->Position(), engine::Quaternion::Look(fireVector));
    Sceneling()->SetActive(true);
    elapsedTime = 0;
    isExploded = false;
}

void AcidBullet::OnPhysicsStep(float step) {
    if (isExploded) return;
    elapsedTime += step;
    const float distance = step * forwardSpeed;
    // The cast comes before the move, so a collider is found before the blob passes it. At 25 m/s
    // and a step of 0.02 s both are 0.5 m with a factor of 1; a smaller factor would leave gaps
    // between the casts.
    if (const auto collider = Raycast(distance * raycastDistanceFactor)) {
        isExploded = true;
        ReturnOrDestroy(Sceneling(), 3);
        if (TargetDetection(collider)) Die();
        if (const auto audio = FindComponent<engine::AudioSource>(); audio && !audio->IsPlaying()) audio->Play();
    } else {
        Sceneling()->Translate(fireVector * distance, false);
    }
    // Die does not stop the blob: it flies on, and can still hit, during the wait in ReturnToPool.
    if (elapsedTime >= lifeTime) Die();
}

Ref<Collider> AcidBullet::Raycast(float distance) const {
    const auto blob = Sceneling();
    const Vector3 from = blob->PointToWorld(left), to = blob->PointToWorld(right);
    for (int ray = raysCount; ray-- > 0;) {
        // Eight rays start at 7/7, which is `right`, and end at 0/7, which is `left`. A single ray
        // starts midway, which also avoids dividing by zero. The first hit in this order wins, not
        // the nearest.
        const Vector3 origin = engine::Lerp(from, to, raysCount > 1 ? float(ray) / float(raysCount - 1) : 0.5f);
        if (const auto hit = engine::Physics::CastRay(origin, blob->Forward(), distance,
                                                      {.hitsTriggers = false, .without = SparedBy(owner)}))
            return hit.collider;
    }
    return {};
}

bool AcidBullet::TargetDetection(const Ref<Collider>& other) {
    const Vector3 position = Sceneling()->Position();
    const WhoIsMasks& masks = WhoIs::Masks();
    const WhoIsResult found = WhoIs::Resolve(other, masks.Weapon());
    Burst(other, position);

    if (found.Compare(masks.AllVehicles())) {
        WeaponDamageHelper::ApplyDamage(found.sceneling->FindComponent<Health>(), weaponSettingsItem, owner);
        const auto vehicle = found.sceneling->FindInParents<VehicleComponents>();
        const auto driver = ThrowOutDriver(vehicle);
        // Dissolve acts as well as tests, so it must stay last: it may only run for a driver who
        // came out of a street vehicle or motorbike.
        if (driver && vehicle->IsStreetVehicleOrMotorbike() && Dissolve(driver->Sceneling()))
            SpawnTimed(bloodParticleBlueprint, position, {}, 4, {.scale = 2});
        return true;
    }
    if (found.Compare(masks.AllRagdollableHumans())) {
        Dissolve(found.sceneling);
        return true;
    }
    return Burn(other);
}

bool AcidBullet::Dissolve(const Ref<engine::Sceneling>& person) {
    const auto limbs = person->FindComponent<LimbController>();
    if (limbs)
        limbs->ExplosionDead(owner, DamageTypes::Acid);
    else
        WeaponDamageHelper::ApplyDamage(person->FindComponent<Health>(), weaponSettingsItem, owner);
    return bool(limbs);
}

void AcidBullet::Die() {
    // Calls can repeat, from a hit and from each step past the lifetime; the handle keeps a
    // pending return from being started again.
    if (!m_Return) m_Return = StartRunlet(ReturnToPool());
}

engine::Runlet AcidBullet::ReturnToPool() {
    co_await engine::Seconds(0.75);
    ReturnOrDestroy(Sceneling());
}

}
