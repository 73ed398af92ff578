/*
 * Defines the weapons, sorts them into categories and builds the ordered lists of them, all at
 * compile time. One macro list yields both the GunType enum and the WeaponCategories table, so a
 * gun's number is also its index there. GetCategory reads that table, the Is... predicates rest on
 * it, and AllGunTypes collects the guns that satisfy one of them. BeginningWith then moves chosen
 * guns to the front, which gives GunTypeDefinition its orders.
 */
#pragma once

namespace App {

// Each line holds a gun and its category. The numbers come from the position, starting with
// Unknown at 0, so a line inserted or removed in the middle would renumber all guns after it.
#define APP_GUN_TYPES(X)         \
    X(Unknown, Unknown)          \
    X(Pistol, Pistols)           \
    X(Cq16, Rifles)              \
    X(Rpg, Heavy)                \
    X(Revolver, Pistols)         \
    X(Carbine, Rifles)           \
    X(Qk47, Rifles)              \
    X(Minigun, Heavy)            \
    X(Shotgun, Shotguns)         \
    X(Grenade, Grenades)         \
    X(Molotov, Grenades)         \
    X(Flamethrower, Heavy)       \
    X(AcidCannon, Unknown)       \
    X(Beam, Unknown)             \
    X(StickyRocket, Bombs)       \
    X(SnowGun, Heavy)            \
    X(BigLaser, Heavy)           \
    X(ElectricGrenade, Grenades) \
    X(GravityGrenade, Grenades)  \
    X(ToxicGun, Heavy)           \
    X(ElectricPistol, Pistols)   \
    X(PlasmaLauncher, Heavy)     \
    X(SonicGun, Heavy)           \
    X(GravityGun, Heavy)         \
    X(ParasiteGun, Rifles)       \
    X(SmartSMG, Heavy)           \
    X(RocketLauncher, Heavy)     \
    X(Bat, Melee)                \
    X(Knife, Melee)              \
    X(DoubleKnives, Melee)       \
    X(Spear, Melee)              \
    X(Sword, Melee)              \
    X(HeadCracker, Rifles)       \
    X(BeeGun, Rifles)            \
    X(Chainsaw, Melee)           \
    X(GrenadeLauncher, Heavy)    \
    X(RiotGun, Heavy)            \
    X(Uzi, Rifles)               \
    X(Guardian, Shotguns)        \
    X(D46Shotgun, Shotguns)      \
    X(Thumper, Shotguns)         \
    X(M92, Pistols)              \
    X(Pulser, Pistols)           \
    X(Vector, Rifles)            \
    X(MP5, Rifles)               \
    X(Browning, Pistols)         \
    X(SR2M, Rifles)              \
    X(AUG, Rifles)               \
    X(G36, Rifles)               \
    X(VX102, Rifles)             \
    X(Terminator, Heavy)         \
    X(Vulcan, Heavy)             \
    X(Peacekeeper, Rifles)       \
    X(M98, Rifles)               \
    X(SIG, Rifles)               \
    X(Eliminator, Rifles)        \
    X(WA2000, Rifles)            \
    X(Fuser, Rifles)             \
    X(Infector, Rifles)          \
    X(BalloonGun, Rifles)        \
    X(TechnoGun, Rifles)         \
    X(InflateBeam, Pistols)      \
    X(AcidGun, Heavy)            \
    X(HeavenGun, Rifles)         \
    X(FrogGun, Heavy)            \
    X(VacuumGun, Heavy)          \
    X(CatGun, Rifles)            \
    X(KittyGun, Rifles)          \
    X(KittyGunAuto, Rifles)      \
    X(BubbleGun, Rifles)         \
    X(LeperJab, Melee)           \
    X(CrazyVaccine, Melee)       \
    X(ProximityMine, Grenades)   \
    X(BearTrap, Grenades)        \
    X(M202, Heavy)               \
    X(PigGun, Rifles)            \
    X(DoubleKatana, Melee)       \
    X(SlappingSword, Melee)      \
    X(SpineHammer, Melee)        \
    X(Tentacle, Melee)           \
    X(SledgeHammer, Melee)       \
    X(WolwerineClaws, Melee)     \
    X(DeathSword, Melee)         \
    X(DevilsHammer, Melee)       \
    X(FireExtinguisher, Heavy)   \
    X(Shuriken, Grenades)        \
    X(Lasermatic, Heavy)         \
    X(Crossbow, Heavy)           \
    X(Lightning, Unknown)        \
    X(Laser, Unknown)            \
    X(SleightGiftEmitterWeapon, Unknown)

/// The groups of the weapon wheel, and the ids of their names. Add at the end: content holds the numbers.
#define APP_WEAPON_CATEGORIES(X) \
    X(Unknown, 68009)            \
    X(Grenades, 68001)           \
    X(Melee, 68002)              \
    X(Pistols, 68003)            \
    X(Shotguns, 68004)           \
    X(SMGs, 68005)               \
    X(Rifles, 68006)             \
    X(Heavy, 68007)              \
    X(Bombs, 68008)

// The numbers follow the order of the list, Unknown 0 and Grenades 1; the text ids play no part in
// them.
enum class WeaponCategory : int32_t {
#define APP_WEAPON_CATEGORY(name, text) name,
    APP_WEAPON_CATEGORIES(APP_WEAPON_CATEGORY)
#undef APP_WEAPON_CATEGORY
};

/// Every kind of weapon. Content and stored progress hold the numbers: add at the end.
enum class GunType : int32_t {
#define APP_GUN_TYPE(name, category) name,
    APP_GUN_TYPES(APP_GUN_TYPE)
#undef APP_GUN_TYPE
};

inline namespace GunTypeExt {

/// By the number of a `GunType`.
constexpr std::array WeaponCategories{
#define APP_GUN_TYPE(name, category) WeaponCategory::category,
    APP_GUN_TYPES(APP_GUN_TYPE)
#undef APP_GUN_TYPE
};

// A negative number becomes a huge one as size_t, so this single comparison catches values on both
// sides of the table and answers Unknown for them.
constexpr WeaponCategory GetCategory(GunType type) {
    return size_t(type) < WeaponCategories.size() ? WeaponCategories[size_t(type)] : WeaponCategory::Unknown;
}
constexpr bool IsBomb(GunType type) { return GetCategory(type) == WeaponCategory::Bombs; }
// Bombs are a category of their own but count as grenades too, so StickyRocket satisfies both
// predicates.
constexpr bool IsGrenade(GunType type) { return GetCategory(type) == WeaponCategory::Grenades || IsBomb(type); }
constexpr bool IsMelee(GunType type) { return GetCategory(type) == WeaponCategory::Melee; }
// What is left once melee weapons, grenades and bombs are taken out. Types of the Unknown
// category, such as Beam or Laser, are no guns either.
constexpr bool IsGun(GunType type) {
    return GetCategory(type) != WeaponCategory::Unknown && !IsMelee(type) && !IsGrenade(type);
}

/// By their numbers.
template <bool (*isOfKind)(GunType)>
constexpr auto AllGunTypes() {
    // The size of an array has to be a constant, so a first pass counts the matches and a second
    // one fills them in. The predicate is a template parameter because a function argument could
    // not be used in this constant.
    constexpr auto count = [] {
        size_t found = 0;
        for (size_t type = 0; type < WeaponCategories.size(); ++type) found += isOfKind(GunType(type));
        return found;
    }();
    std::array<GunType, count> types{};
    // Both passes apply the same predicate to the same numbers, so place ends exactly at count and
    // no element stays unset.
    for (size_t type = 0, place = 0; type < WeaponCategories.size(); ++type)
        if (isOfKind(GunType(type))) types[place++] = GunType(type);
    return types;
}

// Puts the types of first at the front in the order given and keeps the rest in their previous
// order. Each of them must occur in types and be named only once, as the result of the search is
// used without a check.
constexpr auto BeginningWith(std::initializer_list<GunType> first, auto types) {
    auto place = types.begin();
    for (const GunType type : first) {
        // Searches only behind the types already placed, so those are not moved again.
        const auto found = std::find(place, types.end(), type);
        // Moves the found type to place and shifts those between by one. From Pistol, Cq16, Rpg,
        // Revolver, the step for Revolver makes Pistol, Revolver, Cq16, Rpg.
        std::rotate(place++, found, found + 1);
    }
    return types;
}

}

/// The order in which weapons stand and are cycled.
struct GunTypeDefinition {
    // Guns that are not named here follow by their numbers, so a new gun appears at the end
    // without a change to this list.
    static constexpr std::array GunTypes =
        BeginningWith({GunType::Pistol, GunType::Revolver, GunType::Cq16, GunType::Qk47, GunType::Carbine,
                       GunType::Shotgun, GunType::Minigun, GunType::Rpg},
                      AllGunTypes<IsGun>());
    static constexpr std::array MeleeTypes = AllGunTypes<IsMelee>();
    // Names every type of the Grenades category, which leaves StickyRocket, the only bomb, in last
    // place.
    static constexpr std::array GrenadeTypes =
        BeginningWith({GunType::Grenade, GunType::Molotov, GunType::ElectricGrenade, GunType::GravityGrenade,
                       GunType::ProximityMine, GunType::BearTrap, GunType::Shuriken},
                      AllGunTypes<IsGrenade>());
    static constexpr std::array BombTypes = AllGunTypes<IsBomb>(); ///< grenades as well
    /// Weapons that nobody has to buy, by their ids in the settings.
    static constexpr std::array<const char*, 1> AlawaysAvaiableIDs{"Weapon.Unarmed"};
};

}
