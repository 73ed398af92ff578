#include "world/weapons/melee/KnockDownWeapons.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/math/Math.h"
#include "engine/render/Material.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/projectiles/BlastHelpers.h"
#include "world/props/DestroyableVegetation.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/Victims.h"
#include "world/weapons/melee/MeleeContact.h"

ENGINE_DESCRIBE(App::KnockDownWeapon) {}
ENGINE_DESCRIBE(App::BatWeapon) {}
ENGINE_DESCRIBE(App::ChainsawWeapon) {
    ENGINE_FIELD(idlingSounds);
    ENGINE_FIELD(chainMaterial);
}

namespace App {

using engine::Ref;

void KnockDownWeapon::Smash(const ColliderRef& other, const ColliderRef& weapon, const PropForces& forces) {
    constexpr float SplinterForce = 6, SplinterRadius = 4; // an impulse, and metres from the wielder
    HitProps(other, Position(), forces);
    if (const auto thing = FindPlant(other)) { // crates, barrels and fences go to pieces; plants stand
        playRandomSound(nonHumanHitSounds);
        return thing->Explode(SplinterForce, Owner()->Position(), SplinterRadius, 0, false);
    }
    if (BurstFragments(other, Position())) playRandomSound(nonHumanHitSounds);
    if (const SceneRef victim = LivingVictimOf(other, WhoIs::Masks().AllHumans())) ApplyDamageToEnemy(victim, weapon);

    const VehicleContact vehicle = VehicleOfContact(other);
    if (!vehicle) return;
    BurstVehiclePart(other, Position());
    if (vehicle.isStreetVehicle && vehicle.hub) vehicle.hub->KickOffCurrentDriver(true, false);
    ApplyDamageToVehicle(vehicle.object, weapon);
}

void KnockDownWeapon::ApplyDamageToEnemy(const SceneRef& target, const ColliderRef& collider) {
    const auto controller = meleeWeaponController;
    const auto health = target->FindComponent<Health>();
    if (!health || !controller->IsNewHit(target, collider)) return;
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
    Smash(other, weapon, {.dent = 0.5f, .breaking = 0.5f});
}

void BatWeapon::Scream(const Ref<Health>& victim) const { MeleeWeaponController::TryDoScream(victim); }

ChainsawWeapon::ChainsawWeapon() { maxDistance = 3; }
ChainsawWeapon::~ChainsawWeapon() = default;

void ChainsawWeapon::OnTrigger(const ColliderRef& other, const ColliderRef& weapon) {
    CutTouchedLimb(other, Owner());
    Smash(other, weapon, {.dent = 1.0f / 3, .breaking = 1});
}

void ChainsawWeapon::OnUpdate(float deltaTime) {
    static const engine::Name chainOffsetProperty = "_MainTex_ST";
    if (m_AudioSource && !m_AudioSource->IsPlaying() && !idlingSounds.IsEmpty()) {
        m_AudioSource->SetClip(idlingSounds.First());
        m_AudioSource->Play();
    }
    if (!chainMaterial) return;
    chainOffset = engine::Repeat(chainOffset + deltaTime, 1);
    chainMaterial->Values().SetVector(chainOffsetProperty, {1, 1, 0, chainOffset});
}

void ChainsawWeapon::OnSwing() {
    if (!m_AudioSource || swingSounds.IsEmpty() ||
        (m_AudioSource->Clip() == swingSounds.First() && m_AudioSource->IsPlaying()))
        return;
    m_AudioSource->Stop();
    m_AudioSource->SetClip(swingSounds.First());
    m_AudioSource->Play();
}

}
