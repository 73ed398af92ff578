/*
 * Describes attribute types and their entries to the engine and adds up the entries of one type.
 * The list of types comes from a macro; a text number is then given to those whose name has a
 * known ending, and the first fitting ending in the table wins. SumOf works apart from this, on
 * entries that it only reads.
 */
#include "foundation/records/AttributeData.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::AttributeType) {
// Turns one item of the list into its name as text and its number, so the endings below are
// compared with names spelled just as in the list.
#define APP_VALUE(name, number) {#name, number},
    // The table below holds longer endings before the shorter ones that they contain, such as
    // MeleeDamage before Damage. A new ending that finishes like another has to come before it, or
    // the shorter one takes its names.
    type.values = {APP_ATTRIBUTE_TYPES(APP_VALUE)};
#undef APP_VALUE
    // A skill that improves one thing only is enough of a heading, so the end of the name says the rest. Before it
    // stand those that share a heading with others.
    constexpr std::pair<std::string_view, int> TextsByEnding[] = {{"HackingTime", 95130},
                                                                  {"HackingReward", 95131},
                                                                  {"InvestmentSlots", 95132},
                                                                  {"InvestmentReward", 95133},
                                                                  {"JobReward", 95134},
                                                                  {"ClothesCost", 95135},
                                                                  {"WeaponsCost", 95136},
                                                                  {"SkatesCost", 95137},
                                                                  {"AirplaneCost", 95138},
                                                                  {"HouseholdCost", 95139},
                                                                  {"QuestReward", 95140},
                                                                  {"MeleeDamage", 95141},
                                                                  {"MeleeComboChance", 95142},
                                                                  {"RopeMaxRange", 95143},
                                                                  {"RopeMovementSpeed", 95144},
                                                                  {"MovementSpeed", 95145},
                                                                  {"ClimbEnergyCost", 95146},
                                                                  {"CombatMovesLevel", 95147},
                                                                  {"Duration", 95148},
                                                                  {"LaserDamageResists", 95149},
                                                                  {"AcidDamageResists", 95150},
                                                                  {"LightingDamageResists", 95151},
                                                                  {"FlameDamageResists", 95152},
                                                                  {"MeleeDamageResist", 95153},
                                                                  {"BulletDamageResist", 95154},
                                                                  {"LockpickingReward", 95155},
                                                                  {"AirTracksReward", 95156},
                                                                  {"GamblingWinReward", 95157},
                                                                  {"ExperienceBonus", 95158},
                                                                  {"SkillPointBonus", 95159},
                                                                  {"Damage", 64110},
                                                                  {"DamagePower", 64110},
                                                                  {"Power", 64111},
                                                                  {"EnergyCost", 64112},
                                                                  {"Range", 64113},
                                                                  {"Radius", 64113},
                                                                  {"RadiusModifier", 64113},
                                                                  {"Distance", 64113},
                                                                  {"TimeAction", 64114},
                                                                  {"MaxHealth", 64115},
                                                                  {"MaxEnergy", 64116},
                                                                  {"EnergyRegeneration", 64117},
                                                                  {"Resists", 64118},
                                                                  {"MaxHits", 64119}};
    // A name ending in DamagePower gets 64110 and keeps it when Power comes up later, since its
    // number is no longer 0. One ending in ClimbEnergyCost gets 95146 and not the 64112 of
    // EnergyCost. Upper and lower case have to match, and a name without a known ending stays as
    // it was. The values are taken by reference, so that the number lands in the list itself.
    for (auto& value : type.values)
        for (const auto& [ending, textId] : TextsByEnding)
            if (!value.textId && std::string_view(value.name).ends_with(ending)) value.textId = textId;
}
ENGINE_DESCRIBE(App::AttributeData) {
    ENGINE_FIELD(Attribute);
    ENGINE_FIELD(Value);
    // When set, SumOf reads a Value of 15 as 0.15.
    ENGINE_FIELD(IsPercentual);
}

namespace App {

// Percentages become fractions and flat values are added as they are: 15 and 10 percent give 0.25,
// while a flat 2 beside 15 percent gives 2.15. An empty list, or one without this attribute, gives
// 0. An entry listed twice counts twice, and the pointers must not be null.
float SumOf(const engine::List<const AttributeData*>& entries, AttributeType attribute) {
    float sum = 0;
    for (const AttributeData* entry : entries)
        if (entry->Attribute == attribute) sum += entry->IsPercentual ? entry->Value / 100 : entry->Value;
    return sum;
}

}
