#pragma once

namespace App {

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

/// The shelves of the weapon shop.
enum class WeaponCategory : int32_t { Unknown, Grenades, Melee, Pistols, Shotguns, SMGs, Rifles, Heavy, Bombs };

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

constexpr WeaponCategory GetCategory(GunType type) {
    return size_t(type) < WeaponCategories.size() ? WeaponCategories[size_t(type)] : WeaponCategory::Unknown;
}
constexpr bool IsBomb(GunType type) { return GetCategory(type) == WeaponCategory::Bombs; }
constexpr bool IsGrenade(GunType type) { return GetCategory(type) == WeaponCategory::Grenades || IsBomb(type); }
constexpr bool IsMelee(GunType type) { return GetCategory(type) == WeaponCategory::Melee; }
constexpr bool IsGun(GunType type) {
    return GetCategory(type) != WeaponCategory::Unknown && !IsMelee(type) && !IsGrenade(type);
}

/// The types of some categories, category by category.
template <WeaponCategory... categories>
constexpr auto GunTypesOf() {
    std::array<GunType, (std::ranges::count(WeaponCategories, categories) + ...)> types{};
    size_t count = 0;
    for (const WeaponCategory category : {categories...})
        for (size_t type = 0; type < WeaponCategories.size(); ++type)
            if (WeaponCategories[type] == category) types[count++] = GunType(type);
    return types;
}

}

struct GunTypeDefinition {
    static constexpr std::array GunTypes =
        GunTypesOf<WeaponCategory::Pistols, WeaponCategory::Shotguns, WeaponCategory::SMGs, WeaponCategory::Rifles,
                   WeaponCategory::Heavy>();
    static constexpr std::array MeleeTypes = GunTypesOf<WeaponCategory::Melee>();
    static constexpr std::array GrenadeTypes = GunTypesOf<WeaponCategory::Grenades, WeaponCategory::Bombs>();
    static constexpr std::array BombTypes = GunTypesOf<WeaponCategory::Bombs>(); ///< grenades as well
    /// Weapons that nobody has to buy, by their ids in the settings.
    static constexpr std::array<const char*, 1> AlawaysAvaiableIDs{"Weapon.Unarmed"};
};

}
