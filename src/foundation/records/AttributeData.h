/*
 * Names the attributes that can be improved and defines the entries that improve them. Whatever
 * improves something implements IAttributeModifier and appends pointers to its entries to a list
 * it is handed; SumOf takes such a list and one attribute and yields a single number. The list
 * carries plain pointers to const data, so the entries stay with the modifier that lent them and
 * have to outlive their use. Since entries are told apart by address, two with the same attribute
 * and value both count.
 */
#pragma once
#include "engine/core/List.h"
#include "engine/core/Type.h"

namespace App {

// Each line pairs a name with a fixed number, 0 to 100 without gaps. The numbers are written out,
// so moving a line changes no value, while editing a number does. A new attribute needs a number
// of its own, because C++ accepts two enumerators with the same value and code could not tell them
// apart.
#define APP_ATTRIBUTE_TYPES(X)           \
    X(None, 0)                           \
    X(HackingTime, 1)                    \
    X(HackingReward, 2)                  \
    X(InvestmentSlots, 3)                \
    X(InvestmentReward, 4)               \
    X(JobReward, 5)                      \
    X(ClothesCost, 6)                    \
    X(WeaponsCost, 7)                    \
    X(SkatesCost, 8)                     \
    X(AirplaneCost, 9)                   \
    X(HouseholdCost, 10)                 \
    X(QuestReward, 11)                   \
    X(MaxHealth, 12)                     \
    X(MaxEnergy, 13)                     \
    X(BulletEvadeChance, 14)             \
    X(BulletDamageResist, 15)            \
    X(MeleeDamage, 16)                   \
    X(MeleeComboChance, 17)              \
    X(MeleeDamageResist, 18)             \
    X(RopeMaxRange, 19)                  \
    X(RopeMovementSpeed, 20)             \
    X(MovementSpeed, 21)                 \
    X(ClimbEnergyCost, 22)               \
    X(CrimeLossSpeed, 23)                \
    X(LaserBeamDamage, 24)               \
    X(LaserBeamRange, 25)                \
    X(LaserBeamEnergyCost, 26)           \
    X(LightningBeamDamage, 27)           \
    X(LightningBeamRange, 28)            \
    X(LightningBeamEnergyCost, 29)       \
    X(FrostBeamDamage, 30)               \
    X(FrostBeamRange, 31)                \
    X(FrostBeamEnergyCost, 32)           \
    X(TornadoDamage, 33)                 \
    X(TornadoEnergyCost, 34)             \
    X(StormDamage, 35)                   \
    X(StormEnergyCost, 36)               \
    X(BlackHoleEnergyCost, 37)           \
    X(BlackHoleProjectileEnergyCost, 38) \
    X(AntigravitationEnergyCost, 39)     \
    X(AntigravitationAOEEnergyCost, 40)  \
    X(EnergyRegeneration, 41)            \
    X(ShieldBarrierEnergyCost, 42)       \
    X(PlasmaBeamDamage, 43)              \
    X(PlasmaBeamRange, 44)               \
    X(PlasmaBeamEnergyCost, 45)          \
    X(IceArrowsDamage, 46)               \
    X(IceArrowsEnergyCost, 47)           \
    X(FrostBombDamage, 48)               \
    X(FrostBombEnergyCost, 49)           \
    X(FreezingMineEnergyCost, 50)        \
    X(GamblingWinReward, 51)             \
    X(ExperienceBonus, 52)               \
    X(SkillPointBonus, 53)               \
    X(PlasmaDamageResists, 54)           \
    X(LaserDamageResists, 55)            \
    X(AcidDamageResists, 56)             \
    X(LightingDamageResists, 57)         \
    X(FlameDamageResists, 58)            \
    X(SharkEnergyCost, 59)               \
    X(DragonDamage, 60)                  \
    X(GolemRange, 61)                    \
    X(GroundBurstRadius, 62)             \
    X(LargeMeteorRange, 63)              \
    X(StoneFallEnergyCost, 64)           \
    X(CatchAndThrowPower, 65)            \
    X(CatchAndThrowEnergyCost, 66)       \
    X(CatchAndFightMaxHits, 67)          \
    X(CatchAndFightDamagePower, 68)      \
    X(CatchAndFightDistance, 69)         \
    X(AbilityRadiusModifier, 70)         \
    X(LockpickingReward, 71)             \
    X(AirTracksReward, 72)               \
    X(CombatMovesLevel, 73)              \
    X(WormHoleTimeAction, 74)            \
    X(ThrowingAxeDamage, 75)             \
    X(HookEnergyCost, 76)                \
    X(ToxicFartPower, 77)                \
    X(ToxicFartDistance, 78)             \
    X(PortalEnergyCost, 79)              \
    X(AcidSphereEnergyCost, 80)          \
    X(WingsuitReward, 81)                \
    X(WaterBendingDamagePower, 82)       \
    X(WaterSnakeEnergyCost, 83)          \
    X(WaterSnakeDamagePower, 84)         \
    X(GroundHitRadius, 85)               \
    X(GroundHitDamagePower, 86)          \
    X(SkullDashDamagePower, 87)          \
    X(SkullDashEnergyCost, 88)           \
    X(EarthquakeDamagePower, 89)         \
    X(EarthquakeRadius, 90)              \
    X(WaterBendingEnergyCost, 91)        \
    X(VoodooHitDamagePower, 92)          \
    X(VoodooHitDamageDistance, 93)       \
    X(GreatLeapDamagePower, 94)          \
    X(GreatLeapRadius, 95)               \
    X(HealingEnergyCost, 96)             \
    X(HellGateDamagePower, 97)           \
    X(HealingPower, 98)                  \
    X(Duration, 99)                      \
    X(TentaclesEscapeRadius, 100)

/// What skills, boosters and houses improve. Settings hold the numbers.
enum class AttributeType : int32_t {
// Turns each pair of the list into an enumerator, so X(JobReward, 5) becomes JobReward = 5. The
// macro is undefined right after, which leaves its name free for the next list.
#define APP_VALUE(name, number) name = number,
    APP_ATTRIBUTE_TYPES(APP_VALUE)
#undef APP_VALUE
};

/// An entry counts by its identity: equal ones are still two.
struct AttributeData {
    ENGINE_RECORD(AttributeData)
    AttributeType Attribute{};
    // Has a meaning only together with IsPercentual: 10 is ten units when that is false and ten
    // percent when it is true.
    float Value = 0;
    // Set per entry and not per attribute, so one attribute can receive flat and percentual
    // entries at once. In a sum a percentual 10 counts as 0.1.
    bool IsPercentual = false; ///< the value is in percent: 10 is a tenth more
};

/// What improves attributes: a learned skill, a running booster, an owned house.
class IAttributeModifier {
public:
    // Virtual so that deleting an implementation through this interface runs its own destructor.
    virtual ~IAttributeModifier() = default;
    /// Adds its entries. While it is registered they must stay the same objects.
    virtual void GetModifiers(engine::List<const AttributeData*>& modifiers) const = 0;
};

/// Of the entries of one attribute, percentages as fractions.
float SumOf(const engine::List<const AttributeData*>& entries, AttributeType attribute);

}
