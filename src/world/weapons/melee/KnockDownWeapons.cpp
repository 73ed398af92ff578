/*
 * Handles the contacts of weapons that smash props, knock people down and damage vehicles. Each
 * subclass's OnTrigger first does its own work on the collider, then calls the shared Smash, which
 * sorts the contact and passes creatures to ApplyDamageToEnemy. The chainsaw also switches one
 * audio source between its idle and swing clips.
 */
#include "world/weapons/melee/KnockDownWeapons.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/math/Math.h"
#include "engine/render/Material.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/hits/Hits.h"
#include "world/props/DestroyableVegetation.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::KnockDownWeapon) {}
ENGINE_DESCRIBE(App::BatWeapon) {}
ENGINE_DESCRIBE(App::ChainsawWeapon) {
    ENGINE_FIELD(idlingSounds);
    ENGINE_FIELD(chainMaterial);
}

namespace App {

using engine::Ref;

void KnockDownWeapon::Smash(const ColliderRef& other, const ColliderRef& weapon) {
    constexpr float SplinterForce = 6, SplinterRadius = 4; // an impulse, and metres from the wielder
    const Struck struck = Identify(other);
    if (const auto thing = PlantOf(other)) { // crates, barrels and fences go to pieces; plants stand
        playRandomSound(nonHumanHitSounds);
        return thing->Explode(SplinterForce, Owner()->Position(), SplinterRadius, 0, false);
    }
    if (Burst(other, Position())) playRandomSound(nonHumanHitSounds);
    if (struck.IsCreature()) ApplyDamageToEnemy(struck.object, weapon);
    // The driver is thrown out before the damage below, which may blow the vehicle up.
    if (struck.vehicle && struck.vehicle->IsStreetVehicle()) ThrowOutDriver(struck.vehicle);
    if (struck.vehicle) ApplyDamageToVehicle(struck.object, weapon);
}

void KnockDownWeapon::ApplyDamageToEnemy(const SceneRef& target, const ColliderRef& collider) {
    const auto controller = meleeWeaponController;
    const auto health = target->FindComponent<Health>();
    if (!health || !controller->IsNewHit(target, collider)) return;
    // A corpse still gets the hit effect but no damage. The second Dead check also catches a
    // victim whom this very hit has killed, so only survivors fall and yell.
    if (!health->Dead()) ApplyDamage(health);
    controller->DoHitBaseEffect(target, collider, m_AudioSource, humanHitSounds, true);
    if (health->Dead()) return;
    RagdollHelper::TryDoRagdoll(target, false);
    Scream(health);
}

void KnockDownWeapon::Scream(const Ref<Health>& victim) const {
    MeleeWeaponController::TryDoLongScream(victim, m_AudioSource);
}

void BatWeapon::OnTrigger(const ColliderRef& other, const ColliderRef& weapon) {
    Batter(other, Position(), 0.5f);
    Smash(other, weapon);
}

void BatWeapon::Scream(const Ref<Health>& victim) const { MeleeWeaponController::TryDoScream(victim); }

ChainsawWeapon::ChainsawWeapon() { maxDistance = 3; }
ChainsawWeapon::~ChainsawWeapon() = default;

void ChainsawWeapon::OnTrigger(const ColliderRef& other, const ColliderRef& weapon) {
    const engine::Vector3 push = AwayFrom(Position(), other);
    // The cut is not tied to IsNewHit here, so a contact can ask for a limb even when Smash deals
    // no further damage.
    CutLimb(other, Owner());
    Dent(other, push / 3);
    Fell(other, push);
    Smash(other, weapon);
}

void ChainsawWeapon::OnUpdate(float deltaTime) {
    static const engine::Name chainOffsetProperty = "_MainTex_ST";
    // Swing and idle clips share the source, so the idle returns by itself once a swing clip has
    // run out.
    if (m_AudioSource && !m_AudioSource->IsPlaying() && !idlingSounds.IsEmpty()) {
        m_AudioSource->SetClip(idlingSounds.First());
        m_AudioSource->Play();
    }
    if (!chainMaterial) return;
    // Wraps once a second, as 0.95 + 0.1 gives 0.05, and goes in as the vertical texture offset,
    // the last component of _MainTex_ST.
    chainOffset = engine::Repeat(chainOffset + deltaTime, 1);
    chainMaterial->Values().SetVector(chainOffsetProperty, {1, 1, 0, chainOffset});
}

void ChainsawWeapon::OnSwing() {
    // A swing clip that is still playing is left alone, so quick attacks do not restart it.
    if (!m_AudioSource || swingSounds.IsEmpty() ||
        (m_AudioSource->Clip() == swingSounds.First() && m_AudioSource->IsPlaying()))
        return;
    m_AudioSource->Stop();
    m_AudioSource->SetClip(swingSounds.First());
    m_AudioSource->Play();
}

}
