/*
 * Carries a freezing shot from its contact with a vehicle to the effects on what its blast
 * reaches. `OnFirstFrame` hands the bullet's settings to the explosion and registers
 * `OnExplosionHit` as its callback. A trigger contact leads to `Explode`, which halts the bullet
 * and sets the explosion off; the callback then ices enemies, spares the player, and covers and
 * paralyzes other objects. The overlays are collected in `m_Effects`, so that they can be hidden
 * when the bullet is destroyed.
 */
#include "world/weapons/mounted/FreezingBullet.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/WhoIs.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/abilities/AbilityEffect.h"
#include "world/abilities/gravity/AbilityGravityBase.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/IParalyzable.h"
#include "world/hits/Hits.h"
#include "world/projectiles/EffectsManager.h"
#include "world/projectiles/explosions/ProgressiveExplosion.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/ProjectileImpactScheme.h"
#include "world/weapons/WeaponPartBase.h"

ENGINE_DESCRIBE(App::FreezingBullet) {
    ENGINE_FIELD(frozenEffect);
    ENGINE_FIELD(effectBlueprint);
    ENGINE_FIELD(explosion);
    ENGINE_FIELD(m_FlightEffect);
    ENGINE_FIELD(m_ExplosionAudioClip);
    ENGINE_FIELD(m_Radius);
    ENGINE_FIELD(m_ParalyzeDuration);
    ENGINE_FIELD(m_IsAllowedDetectFragmentablePart);
    ENGINE_FIELD(m_FragmentPartExplosionForce);
    ENGINE_FIELD(m_FragmentPartExplosionRadius);
    ENGINE_FIELD(m_IsAllowedDetectVegetation);
    ENGINE_FIELD(m_VegetationExplostionForce);
    ENGINE_FIELD(m_VegetationRadius);
    ENGINE_FIELD(m_IsAllowedDetectProjectilImpact);
    ENGINE_FIELD(m_ImpactScheme);
}

namespace App {

using engine::Ref;

// Keeps the shot from colliding with the one who fires it.
void FreezingBullet::OnInitialize() { IgnoreCollisions(Sceneling(), Owner()); }

void FreezingBullet::OnFirstFrame() {
    m_EffectsManager = ServiceLocator::Get<EffectsManager>();
    // Without an explosion the bullet still bursts and plays its sound, but it freezes nothing, as
    // the callback is its one way to a target.
    if (!explosion) return;
    explosion->Radius = m_Radius;
    explosion->TargetHit = {this, &FreezingBullet::OnExplosionHit};
    explosion->Owner = Sceneling();
    explosion->IsAllowedDetectFragmentablePart = m_IsAllowedDetectFragmentablePart;
    explosion->FragmentPartExplosionForce = m_FragmentPartExplosionForce;
    explosion->FragmentPartExplosionRadius = m_FragmentPartExplosionRadius;
    explosion->IsAllowedDetectVegetation = m_IsAllowedDetectVegetation;
    explosion->VegetationExplostionForce = m_VegetationExplostionForce;
    explosion->VegetationRadius = m_VegetationRadius;
    explosion->IsAllowedDetectProjectilImpact = m_IsAllowedDetectProjectilImpact;
    explosion->ImpactScheme = m_ImpactScheme;
}

void FreezingBullet::OnObjectDestroyed() {
    // An overlay may be gone before the bullet is, for instance together with the object that it
    // covered, hence the test.
    for (const auto& overlay : m_Effects)
        if (overlay) overlay->SetVisible(false);
}

void FreezingBullet::OnTriggerEnter(const Ref<engine::Collider>& other) {
    // Contacts with anything but a street vehicle are ignored here, so the bullet does not burst
    // on them.
    const auto vehicle = WhoIs::Resolve(other, WhoIs::Masks().AllStreetVehicles()).sceneling;
    if (vehicle && DoDamageCheck(vehicle)) Explode();
}

void FreezingBullet::Explode() {
    // The flag is set and its old value read in one step: the first call gets false and goes on,
    // later ones return. A vehicle with several colliders can raise several contacts.
    if (std::exchange(m_IsActivated, true)) return;
    if (const auto mover = FindComponent<WeaponPartBase>()) mover->SetEnabled(false);
    // What is left of it stays where it burst, and is in nobody's way.
    if (const auto body = FindComponent<engine::Body>()) body->SetKinematic(true);
    if (const auto collider = FindComponent<engine::Collider>()) collider->SetEnabled(false);
    if (m_FlightEffect) m_FlightEffect->Destroy();
    if (explosion) {
        // The explosion's object is switched on before it is fired, so it may stay inactive while
        // the bullet flies.
        explosion->Sceneling()->SetActive(true);
        explosion->Explode(Sceneling()->Position(), Sceneling());
    }
    PlayOneShotSafe(FindComponent<engine::AudioSource>(), m_ExplosionAudioClip);
}

void FreezingBullet::OnExplosionHit(const Ref<Health>& target) {
    const auto object = target->Sceneling();
    // Enemies are frozen through an effect of their own and leave here, so the overlay and
    // `Paralyze` are not applied to them.
    if (object->Tag() == Tags::Enemy) return FreezeHuman(object);
    if (object->Tag() == Tags::Player) return;
    ThrowRiderClear(object->FindComponent<VehicleComponents>(), Owner()); // he goes on ahead of his frozen ride
    AddMaterialOnHitEffect::Cover(m_EffectsManager, effectBlueprint, object, m_Effects);
    Paralyze(object);
}

void FreezingBullet::FreezeHuman(const Ref<engine::Sceneling>& human) const {
    // If no effect can be had, the enemy stays as he was.
    const auto ice = m_EffectsManager->GetEffect(frozenEffect);
    if (!ice) return;
    ice->Activate(human->Position());
    ice->FindComponent<AbilityEffect>()->Activate(Sceneling(), human, {});
}

void FreezingBullet::Paralyze(const Ref<engine::Sceneling>& object) const {
    engine::List<Ref<IParalyzable>> paralyzables;
    // One object may carry several parts that can be paralyzed, and each gets the same duration.
    // With none the loop does nothing.
    object->FindAll(paralyzables);
    for (const auto& paralyzable : paralyzables) paralyzable->Paralyze(m_ParalyzeDuration);
}

}
