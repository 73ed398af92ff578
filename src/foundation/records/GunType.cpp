#include "foundation/records/GunType.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::GunType) {
#define APP_GUN_TYPE(name) {#name, int(App::GunType::name)},
    type.values = {APP_GUN_TYPES(APP_GUN_TYPE)};
#undef APP_GUN_TYPE
}

ENGINE_DESCRIBE_ENUM(App::WeaponCategory) {
    type.values = {{"Unknown", 0},        {"Grenades", 1, 68001}, {"Melee", 2, 68002},
                   {"Pistols", 3, 68003}, {"Shotguns", 4, 68004}, {"SMGs", 5, 68005},
                   {"Rifles", 6, 68006},  {"Heavy", 7, 68007},    {"Bombs", 8, 68008}};
}

namespace App {

WeaponCategory GunTypeExt::GetCategory(GunType type) {
    switch (type) {
    case GunType::Pistol:
    case GunType::Revolver:
    case GunType::ElectricPistol:
    case GunType::M92:
    case GunType::Pulser:
    case GunType::Browning:
    case GunType::InflateBeam: return WeaponCategory::Pistols;
    case GunType::Shotgun:
    case GunType::Guardian:
    case GunType::D46Shotgun:
    case GunType::Thumper: return WeaponCategory::Shotguns;
    case GunType::Cq16:
    case GunType::Carbine:
    case GunType::Qk47:
    case GunType::ParasiteGun:
    case GunType::HeadCracker:
    case GunType::BeeGun:
    case GunType::Uzi:
    case GunType::Vector:
    case GunType::MP5:
    case GunType::SR2M:
    case GunType::AUG:
    case GunType::G36:
    case GunType::VX102:
    case GunType::Peacekeeper:
    case GunType::M98:
    case GunType::SIG:
    case GunType::Eliminator:
    case GunType::WA2000:
    case GunType::Fuser:
    case GunType::Infector:
    case GunType::BalloonGun:
    case GunType::TechnoGun:
    case GunType::HeavenGun:
    case GunType::CatGun:
    case GunType::KittyGun:
    case GunType::KittyGunAuto:
    case GunType::BubbleGun:
    case GunType::PigGun: return WeaponCategory::Rifles;
    default:
        return IsBomb(type)      ? WeaponCategory::Bombs
               : IsGrenade(type) ? WeaponCategory::Grenades
               : IsMelee(type)   ? WeaponCategory::Melee
               : IsGun(type)     ? WeaponCategory::Heavy
                                 : WeaponCategory::Unknown;
    }
}

}
