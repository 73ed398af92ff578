/*
 * Decides by health and chance whether a blow cuts off a limb or brings the victim down. Both
 * methods read the victim's current health, so the result depends on which side of the damage the
 * caller puts them. Each tries its cases in a fixed order and stops at the first that passes, so
 * one call has at most one effect.
 */
#include "world/weapons/melee/KatanaCuts.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "world/characters/damage/Health.h"
#include "world/combat/melee/LimbController.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/player/PlayerAnimatorHandler.h"

ENGINE_DESCRIBE(App::KatanaCuts) {
    ENGINE_FIELD(chanceToCutHead);
    ENGINE_FIELD(cutHeadUnderDamageMultiplier);
    ENGINE_FIELD(chanceToCutHand);
    ENGINE_FIELD(cutHandUnderDamageMultiplier);
    ENGINE_FIELD(chanceToCutLeg);
    ENGINE_FIELD(cutLegUnderDamageMultiplier);
    ENGINE_FIELD(chanceToCrawl);
    ENGINE_FIELD(crawlUnderDamageMultiplier);
    ENGINE_FIELD(chanceToKOFall);
    ENGINE_FIELD(KOFallUnderDamageMultiplier);
}

namespace App {

using engine::HumanBone;
using engine::Random;

void KatanaCuts::TryCutLimb(Health& victim, float damage, const engine::Ref<engine::Sceneling>& aggressor,
                            bool rollsEachLimb) const {
    const auto limbs = victim.FindComponent<LimbController>();
    if (!limbs) return;
    const float roll = Random::Value();
    const auto passes = [&](float multiplier, float chance) {
        return victim.GetCurrentHealthNumeric() < damage * multiplier &&
               (rollsEachLimb ? Random::Value() : roll) < chance;
    };
    const auto cut = [&](HumanBone bone) { limbs->CutBonePart(bone, aggressor, DamageTypes::Punch, false, true); };
    // Example with one shared roll of 0.3, health 50 and damage 30: the head has 50 < 60, but 0.3
    // is not under 0.25; the arm has 50 < 90 and 0.3 < 0.33, and 0.3 > 0.165 makes it the left
    // one.
    if (passes(cutHeadUnderDamageMultiplier, chanceToCutHead))
        cut(HumanBone::Head);
    else if (passes(cutHandUnderDamageMultiplier, chanceToCutHand))
        cut(roll > chanceToCutHand * 0.5f ? HumanBone::LeftLowerArm : HumanBone::RightLowerArm);
    else if (passes(cutLegUnderDamageMultiplier, chanceToCutLeg))
        cut(roll > chanceToCutLeg * 0.5f ? HumanBone::LeftLowerLeg : HumanBone::RightLowerLeg);
}

void KatanaCuts::TryFell(Health& victim, float damage, const MeleeWeaponController& controller) const {
    if (victim.Dead()) return;
    const auto passes = [&](float multiplier, float chance) {
        return victim.GetCurrentHealthNumeric() < damage * multiplier && Random::Value() < chance;
    };
    // The second case rolls anew: with damage 40 and health under 120, crawling has a chance of
    // 0.5 and the knockout 0.5 * 0.15 = 0.075.
    if (passes(crawlUnderDamageMultiplier, chanceToCrawl))
        controller.CrawlTarget(victim.Sceneling(), controller.Sceneling());
    else if (passes(KOFallUnderDamageMultiplier, chanceToKOFall))
        controller.TryDoKOFall(victim.FindComponent<PlayerAnimatorHandler>());
}

}
