/*
 * Turns a weapon's settings into the short text that a shop row shows. A written note, when the
 * weapon has one, replaces all figures; otherwise the figures that apply are appended one after
 * another to one string, and the weapon's category decides where that ends.
 */
#include "activities/shop/WeaponStats.h"

#include "activities/shop/ShopFeedback.h"
#include "engine/core/Text.h"
#include "foundation/settings/catalogues/WeaponSettings.h"

namespace App {

std::string WeaponStats(const WeaponSettingsItem& weapon, std::string_view separator, bool hasRange) {
    constexpr int DamageTextID = 64110, RangeTextID = 64113, RateTextID = 76055, SpeedTextID = 79029;
    if (const std::string& note = GoodsNote(weapon.m_NameID); !note.empty()) return note;
    std::string stats;
    // Rounds before it tests, so 0.4 disappears while 0.5 shows as 1. The separator goes in front
    // of a figure only when another stands before it.
    const auto add = [&](int textID, float value, std::string_view unit) {
        const int shown = int(std::lround(value));
        if (shown < 1) return;
        if (!stats.empty()) stats += separator;
        stats += engine::Format("{0}\u00A0{1:N0}{2}", ShopFeedback::Text(textID), shown, unit);
    };
    const WeaponDamageSettings& damage = weapon.m_WeaponDamage;
    // Counts all attacks of one use: 12 damage with 8 attacks shows 96.
    if (damage.m_HumanDamage.m_DamageType != DamageTypes::Ability) // its effect counts
        add(DamageTextID, damage.m_HumanDamage.m_Damage * float(weapon.m_NumberOfAttacks),
            damage.m_IsDamagePerSecond ? "/s" : "");
    const bool isMelee = weapon.m_WeaponCategory == WeaponCategory::Melee;
    // Seconds between swings become swings a minute, so 0.5 gives 120; the test keeps zero out of
    // the division.
    if (isMelee && weapon.m_AttackSpeed > 0) add(SpeedTextID, 60 / weapon.m_AttackSpeed, "");
    if (isMelee || weapon.m_WeaponCategory == WeaponCategory::Grenades) return stats;
    if (weapon.m_AttackSpeed > 0) add(RateTextID, 60 / weapon.m_AttackSpeed, "");
    if (hasRange) add(RangeTextID, weapon.m_Range, "\u00A0m"); // no line ends within it
    return stats;
}

const std::string& GoodsNote(int nameTextID) {
    constexpr int AfterName = 500; // from the text of a name to that of its note
    return ShopFeedback::Text(nameTextID + AfterName);
}

}
