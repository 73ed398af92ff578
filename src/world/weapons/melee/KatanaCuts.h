#pragma once
#include "engine/scene/Sceneling.h"

namespace App {

class Health;
class MeleeWeaponController;

/// What a katana does beyond damage. Each has a chance (0..1), and applies only to a victim whose hit points are below
/// the hit's damage times its multiplier.
struct KatanaCuts {
    ENGINE_RECORD(KatanaCuts)
    /// Before the damage. One roll picks the side; with `rollsEachLimb` every limb has a roll of its own for its
    /// chance, else the same roll decides that too.
    void TryCutLimb(Health& victim, float damage, const engine::Ref<engine::Sceneling>& aggressor,
                    bool rollsEachLimb) const;
    /// After the damage: makes a survivor crawl, or knocks him out.
    void TryFell(Health& victim, float damage, const MeleeWeaponController& controller) const;

    float chanceToCutHead = 0.25f, cutHeadUnderDamageMultiplier = 2;
    float chanceToCutHand = 0.33f, cutHandUnderDamageMultiplier = 3;
    float chanceToCutLeg = 0.33f, cutLegUnderDamageMultiplier = 3;
    float chanceToCrawl = 0.5f, crawlUnderDamageMultiplier = 3;
    float chanceToKOFall = 0.15f, KOFallUnderDamageMultiplier = 10;
};

}
