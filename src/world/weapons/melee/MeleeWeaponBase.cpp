/*
 * Turns a blade's contact with a collider into damage, breakage and reactions. `OnTrigger`
 * identifies what was touched, breaks or bursts it, and sends creatures and riders through
 * `ApplyDamageToEnemy`, where the controller turns away repeated hits before any health is taken.
 * The heavier variants wrap this sequence: dents come before it and a cut limb after it.
 */
#include "world/weapons/melee/MeleeWeaponBase.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "world/characters/damage/Health.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"

ENGINE_DESCRIBE(App::MeleeWeaponBase) { ENGINE_FIELD(hitReductionDriver); }
ENGINE_DESCRIBE(App::Knife) {}
ENGINE_DESCRIBE(App::DoubleKnives) {
    ENGINE_FIELD(doImpactDeform);
    ENGINE_FIELD(weaponModelRightHand);
}
ENGINE_DESCRIBE(App::WolwerineClaws) { ENGINE_FIELD(chanceToCut); }

namespace App {

using engine::Random;

MeleeWeaponBase::MeleeWeaponBase() {
    animationCountBaseAttack = 5;
    animationCountExtraAttack = 3;
    weaponRigidBodyForce = 35;
}

void MeleeWeaponBase::OnTrigger(const ColliderRef& other, const ColliderRef& weapon) {
    const Struck struck = Identify(other);
    Break(other, AwayFrom(Position(), other) * 0.5f);
    if (Burst(other, Position())) playRandomSound(nonHumanHitSounds);
    if (struck.IsCreature()) ApplyDamageToEnemy(struck.object, weapon, 1);
    // The rider is a target of his own beside the vehicle. With the default divisor of 5, damage
    // of 10 reaches him as 2.
    if (const auto health = HealthOfRideable(struck.vehicle))
        ApplyDamageToEnemy(health->Sceneling(), weapon, hitReductionDriver);
    if (struck.vehicle) ApplyDamageToVehicle(struck.object, weapon);
}

void MeleeWeaponBase::ApplyDamageToEnemy(const SceneRef& target, const ColliderRef& collider, float reduction) {
    constexpr float CrawlBelowHealth = 0.4f, CrawlChance = 0.5f;
    const auto controller = meleeWeaponController;
    const auto health = target->FindComponent<Health>();
    if (!health || !controller->IsNewHit(target, collider)) return;
    if (!health->Dead()) {
        controller->TryDoScream(health);
        ApplyDamage(health, GetDamage(health) / reduction);
    }
    controller->DoHitBaseEffect(target, collider, m_AudioSource, humanHitSounds, true);
    // Tested again because the damage above may have killed. A body still gets the hit effect, but
    // neither crawls nor is knocked out.
    if (health->Dead()) return;
    // A failed crawl roll falls through to the knockout roll. At health 0.3 and a knockout chance
    // of 0.5, about half of the hits make the victim crawl and a quarter try a knockout; from 0.4
    // upwards the knockout roll alone counts.
    if (health->GetCurrentHealth() < CrawlBelowHealth && Random::Value() < CrawlChance)
        controller->CrawlTarget(target, Owner());
    else if (Random::Value() < m_KnockOutChance)
        controller->TryDoKOFall(target->FindComponent<PlayerAnimatorHandler>());
}

DoubleKnives::DoubleKnives() {
    animationCountBaseAttack = animationCountExtraAttack = 1;
    weaponRigidBodyForce = 20;
    m_KnockOutChance = 0.25f;
}

void DoubleKnives::OnTrigger(const ColliderRef& other, const ColliderRef& weapon) {
    if (doImpactDeform) Dent(other, AwayFrom(Position(), other));
    MeleeWeaponBase::OnTrigger(other, weapon);
}

void WolwerineClaws::OnTrigger(const ColliderRef& other, const ColliderRef& weapon) {
    DoubleKnives::OnTrigger(other, weapon);
    if (chanceToCut > Random::Value()) CutLimb(other, Owner());
}

}
