/*
 * Breaks a thrown bottle and spreads its fire. A hard contact, or the timer of a reused bottle,
 * leads to Explode, which sorts what lies in the radius: people and plants are lit once, while
 * mounts and some vehicles go into a list that OnFrame damages at intervals. Initialize must come
 * first, since Explode does nothing without it. ResetStates makes the bottle whole again for its
 * next use.
 */
#include "world/weapons/thrown/Molotov.h"
#include "engine/core/Payload.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "foundation/app/WhoIs.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/hits/Hits.h"
#include "world/projectiles/effects/DyingFires.h"
#include "world/props/DestroyableVegetation.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/damage/FragmentablePart.h"

ENGINE_DESCRIBE(App::Molotov) { ENGINE_FIELD(m_UnbreakedPartices); }

ENGINE_DESCRIBE(App::MolotovExplosion) {
    ENGINE_FIELD(explosionRadius);
    ENGINE_FIELD(explosionDelay);
    ENGINE_FIELD(minimalExplosionImpulse);
    ENGINE_FIELD(damageInterval);
    ENGINE_FIELD(damageOverTime);
    ENGINE_FIELD(unbreakedObject);
    ENGINE_FIELD(explosionObject);
}

ENGINE_DESCRIBE(App::MolotovSoundBreak) {
    ENGINE_FIELD(impactsGlass);
    ENGINE_FIELD(Fire);
}

namespace App {

using engine::Collider, engine::Ref;

// The base version is not called, so the damage and pool references stay empty: Throw passes no
// owner on, and the end of life destroys the bottle instead of pooling it.
void Molotov::OnInitialize() { FindComponent<MolotovExplosion>()->Initialize(this); }

void Molotov::ShowAsPreview(bool isPreview) {
    Grenade::ShowAsPreview(isPreview);
    if (m_UnbreakedPartices) m_UnbreakedPartices->SetActive(!isPreview);
}

void MolotovExplosion::Initialize(const Ref<WeaponBase>& weapon) {
    weaponBase = weapon;
    isInitialized = true;
}

void MolotovExplosion::OnObjectEnabled() {
    BaseUnderwaterTrigger::OnObjectEnabled();
    // Before Initialize has run the timer stays off. ResetStates keeps isInitialized, so a reused
    // bottle gets its delay here.
    if (isInitialized) explosionTimer.Run(explosionDelay);
}

void MolotovExplosion::OnFrame(float deltaTime) {
    if (explosionTimer.Done()) Explode();
    if (!isExploded || IsUnderWater() || (damageTimer -= deltaTime) > 0) return;
    damageTimer = damageInterval;
    BurnTargets();
}

void MolotovExplosion::Strike(const engine::Contact& collision) {
    if (collision.impulse.Length() > minimalExplosionImpulse && collision.object != owner) Explode();
}

void MolotovExplosion::Explode() {
    if (!isInitialized || isExploded) return;
    SetBroken(true);
    explosionTimer.Stop();
    damageTimer = damageInterval;
    // The broken state is already set, so a bottle under water is spent without lighting anything
    // or showing flames.
    if (IsUnderWater()) return;

    engine::List<Ref<engine::Collider>> colliders(512);
    for (const auto& collider :
         colliders.Span().first(engine::Physics::FindInSphere(colliders, Sceneling()->Position(), explosionRadius)))
        if (collider) Ignite(collider);
    // A bottle that breaks on somebody's head burns at his feet. Flames rise, however it has landed.
    const engine::Vector3 place = Sceneling()->Position();
    const engine::RayHit ground = engine::Physics::CastRay(place, engine::Vector3::Down, 3,
                                                           {.layers = LayerMasks::Obstacles, .hitsTriggers = false});
    explosionObject->SetPose(ground ? ground.point : place, {});
    explosionObject->SetActive(true);
    engine::List<Ref<DecalInstanced>> decals;
    explosionObject->FindAllInChildren(decals);
    for (const auto& decal : decals) decal->Ignition();
}

void MolotovExplosion::Ignite(const Ref<engine::Collider>& collider) {
    Burst(collider, Sceneling()->Position(), 1);
    // A collider with a driver behind it sets him on fire and ends there; the vehicle is not
    // listed through that collider.
    if (const auto driver = DriverBehind(collider)) return SetOnFire(driver);
    const WhoIsMasks& masks = WhoIs::Masks();
    const WhoIsEntities& entities = WhoIs::Entities();
    const WhoIsResult whoIs = WhoIs::Resolve(collider, masks.MolotovExplosion());
    if (whoIs.IsEmpty()) return;
    const auto health = whoIs.sceneling->FindComponent<Health>();
    if (whoIs.Compare(masks.AllRagdollableHumans())) {
        SetOnFire(whoIs.sceneling);
    } else if (const auto vehicle = whoIs.sceneling->FindComponent<VehicleComponents>();
               vehicle && whoIs.Compare(masks.AllVehicles())) {
        // One vehicle may be found through several colliders, and AddUnique keeps it from being
        // damaged once for each. Street vehicles are left out of the lasting damage.
        if (health && !whoIs.Compare(masks.AllStreetVehicles())) targets.AddUnique(health);
    } else if (whoIs.Compare(entities.DestroyableVegetation)) {
        Burn(collider);
    } else if (health && (whoIs.Compare(entities.Mount) || whoIs.Compare(entities.RagdollableMount))) {
        targets.AddUnique(health);
    }
}

void MolotovExplosion::SetOnFire(const Ref<engine::Sceneling>& person) const {
    if (const auto fire = person ? person->FindComponent<HumanFireManager>() : nullptr)
        fire->StartFire(owner, false, {});
}

void MolotovExplosion::BurnTargets() {
    // Going backwards lets RemoveAt drop an entry without skipping the next.
    for (int i = targets.Count() - 1; i >= 0; --i) {
        const auto health = targets[i];
        // Distance is measured to the position of the health, not to the collider found earlier,
        // so a long vehicle touched at its edge can drop out in the first round. Coming back into
        // the radius does not list it again.
        const bool isThere = health && health->Sceneling()->IsActive() &&
                             Distance(health->Position(), Sceneling()->Position()) <= explosionRadius;
        if (isThere && weaponBase)
            WeaponDamageHelper::ApplyDamage(health, weaponBase->Settings(), owner);
        else if (isThere)
            health->ApplyDamage(damageOverTime, DamageTypes::Explosion, owner, {}, 0);
        // Health is tested again because the damage may have destroyed it.
        if (!isThere || !health || health->Dead()) targets.RemoveAt(i);
    }
}

void MolotovExplosion::SetBroken(bool isBroken) {
    isExploded = isBroken;
    // A broken bottle stays where it is and lets bodies pass through, so nothing pushes the fire
    // about.
    Rigidbody()->SetKinematic(isBroken);
    Collider()->SetTrigger(isBroken);
    unbreakedObject->SetActive(!isBroken);
}

void MolotovExplosion::ResetStates() {
    SetBroken(false);
    explosionObject->SetActive(false);
    owner = {};
    // Until Initialize is called again, BurnTargets falls back on damageOverTime: with the
    // defaults, 100 every 0.5 s.
    weaponBase = {};
    targets.Clear();
}

engine::Runlet MolotovSoundBreak::Play() {
    const auto audioSource = FindComponent<engine::AudioSource>();
    PlayRandom(audioSource, impactsGlass);
    co_await engine::Seconds(0.3f);
    PlayOneShotSafe(audioSource, Fire);
}

}
