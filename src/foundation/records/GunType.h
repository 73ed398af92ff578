#pragma once

namespace App {

#define APP_GUN_TYPES(X) \
    X(Unknown)           \
    X(Pistol)            \
    X(Cq16)              \
    X(Rpg)               \
    X(Revolver)          \
    X(Carbine)           \
    X(Qk47)              \
    X(Minigun)           \
    X(Shotgun)           \
    X(Grenade)           \
    X(Molotov)           \
    X(Flamethrower)      \
    X(AcidCannon)        \
    X(Beam)              \
    X(StickyRocket)      \
    X(SnowGun)           \
    X(BigLaser)          \
    X(ElectricGrenade)   \
    X(GravityGrenade)    \
    X(ToxicGun)          \
    X(ElectricPistol)    \
    X(PlasmaLauncher)    \
    X(SonicGun)          \
    X(GravityGun)        \
    X(ParasiteGun)       \
    X(SmartSMG)          \
    X(RocketLauncher)    \
    X(Bat)               \
    X(Knife)             \
    X(DoubleKnives)      \
    X(Spear)             \
    X(Sword)             \
    X(HeadCracker)       \
    X(BeeGun)            \
    X(Chainsaw)          \
    X(GrenadeLauncher)   \
    X(RiotGun)           \
    X(Uzi)               \
    X(Guardian)          \
    X(D46Shotgun)        \
    X(Thumper)           \
    X(M92)               \
    X(Pulser)            \
    X(Vector)            \
    X(MP5)               \
    X(Browning)          \
    X(SR2M)              \
    X(AUG)               \
    X(G36)               \
    X(VX102)             \
    X(Terminator)        \
    X(Vulcan)            \
    X(Peacekeeper)       \
    X(M98)               \
    X(SIG)               \
    X(Eliminator)        \
    X(WA2000)            \
    X(Fuser)             \
    X(Infector)          \
    X(BalloonGun)        \
    X(TechnoGun)         \
    X(InflateBeam)       \
    X(AcidGun)           \
    X(HeavenGun)         \
    X(FrogGun)           \
    X(VacuumGun)         \
    X(CatGun)            \
    X(KittyGun)          \
    X(KittyGunAuto)      \
    X(BubbleGun)         \
    X(LeperJab)          \
    X(CrazyVaccine)      \
    X(ProximityMine)     \
    X(BearTrap)          \
    X(M202)              \
    X(PigGun)            \
    X(DoubleKatana)      \
    X(SlappingSword)     \
    X(SpineHammer)       \
    X(Tentacle)          \
    X(SledgeHammer)      \
    X(WolwerineClaws)    \
    X(DeathSword)        \
    X(DevilsHammer)      \
    X(FireExtinguisher)  \
    X(Shuriken)          \
    X(Lasermatic)        \
    X(Crossbow)          \
    X(Lightning)         \
    X(Laser)             \
    X(SleightGiftEmitterWeapon)

/// Every kind of weapon. Content and stored progress hold the numbers: add at the end.
enum class GunType : int32_t {
#define APP_GUN_TYPE(name) name,
    APP_GUN_TYPES(APP_GUN_TYPE)
#undef APP_GUN_TYPE
};

/// The shelves of the weapon shop.
enum class WeaponCategory : int32_t { Unknown, Grenades, Melee, Pistols, Shotguns, SMGs, Rifles, Heavy, Bombs };

struct GunTypeDefinition {
    static constexpr std::array GunTypes{GunType::Pistol,
                                         GunType::Revolver,
                                         GunType::Cq16,
                                         GunType::Qk47,
                                         GunType::Carbine,
                                         GunType::Shotgun,
                                         GunType::Minigun,
                                         GunType::Rpg,
                                         GunType::Flamethrower,
                                         GunType::SnowGun,
                                         GunType::BigLaser,
                                         GunType::ToxicGun,
                                         GunType::ElectricPistol,
                                         GunType::PlasmaLauncher,
                                         GunType::SonicGun,
                                         GunType::GravityGun,
                                         GunType::ParasiteGun,
                                         GunType::SmartSMG,
                                         GunType::RocketLauncher,
                                         GunType::HeadCracker,
                                         GunType::BeeGun,
                                         GunType::GrenadeLauncher,
                                         GunType::RiotGun,
                                         GunType::Uzi,
                                         GunType::Guardian,
                                         GunType::D46Shotgun,
                                         GunType::Thumper,
                                         GunType::M92,
                                         GunType::Pulser,
                                         GunType::Vector,
                                         GunType::MP5,
                                         GunType::Browning,
                                         GunType::SR2M,
                                         GunType::AUG,
                                         GunType::G36,
                                         GunType::VX102,
                                         GunType::Terminator,
                                         GunType::Vulcan,
                                         GunType::Peacekeeper,
                                         GunType::M98,
                                         GunType::SIG,
                                         GunType::Eliminator,
                                         GunType::WA2000,
                                         GunType::Fuser,
                                         GunType::Infector,
                                         GunType::BalloonGun,
                                         GunType::TechnoGun,
                                         GunType::InflateBeam,
                                         GunType::AcidGun,
                                         GunType::HeavenGun,
                                         GunType::FrogGun,
                                         GunType::VacuumGun,
                                         GunType::CatGun,
                                         GunType::KittyGun,
                                         GunType::KittyGunAuto,
                                         GunType::BubbleGun,
                                         GunType::M202,
                                         GunType::PigGun,
                                         GunType::FireExtinguisher,
                                         GunType::Lasermatic,
                                         GunType::Crossbow};
    static constexpr std::array MeleeTypes{
        GunType::Bat,          GunType::Knife,          GunType::DoubleKnives, GunType::Spear,
        GunType::Sword,        GunType::Chainsaw,       GunType::LeperJab,     GunType::CrazyVaccine,
        GunType::DoubleKatana, GunType::SlappingSword,  GunType::SpineHammer,  GunType::Tentacle,
        GunType::SledgeHammer, GunType::WolwerineClaws, GunType::DeathSword,   GunType::DevilsHammer};
    static constexpr std::array GrenadeTypes{GunType::Grenade,        GunType::Molotov,       GunType::ElectricGrenade,
                                             GunType::GravityGrenade, GunType::ProximityMine, GunType::BearTrap,
                                             GunType::Shuriken,       GunType::StickyRocket};
    static constexpr std::array BombTypes{GunType::StickyRocket}; ///< a grenade as well
    /// Weapons that nobody has to buy, by their ids in the settings.
    static constexpr std::array<const char*, 1> AlawaysAvaiableIDs{"Weapon.Unarmed"};
};

inline namespace GunTypeExt {

constexpr bool IsGun(GunType type) {
    return std::ranges::find(GunTypeDefinition::GunTypes, type) != GunTypeDefinition::GunTypes.end();
}
constexpr bool IsMelee(GunType type) {
    return std::ranges::find(GunTypeDefinition::MeleeTypes, type) != GunTypeDefinition::MeleeTypes.end();
}
constexpr bool IsGrenade(GunType type) {
    return std::ranges::find(GunTypeDefinition::GrenadeTypes, type) != GunTypeDefinition::GrenadeTypes.end();
}
constexpr bool IsBomb(GunType type) {
    return std::ranges::find(GunTypeDefinition::BombTypes, type) != GunTypeDefinition::BombTypes.end();
}
WeaponCategory GetCategory(GunType type);

}
}
