/*
 * Maps a weapon or a vehicle to the challenge that counts its use or purchase. Each method is a
 * plain lookup without state, and whatever has no case ends as UndefinedChallenge, so a new gun
 * counts for nothing until it gets a line here.
 */
#include "foundation/records/ChallengeTypeExt.h"
#include "foundation/records/GunType.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"

namespace App {

// The flag matters only for the frog and kitty guns, whose hits count as destroyed cars when the
// target is not human. For the other guns listed the result is the same either way.
ChallengeType ChallengeTypeExt::ToPeopleChallengeType(GunType gunType, bool isHuman) {
    using enum ChallengeType;
    switch (gunType) {
    case GunType::ParasiteGun: return KillPeopleWithParasiteGun;
    case GunType::HeadCracker: return KillPeopleWithHeadCracker;
    case GunType::BeeGun: return KillPeopleWithBeeGun;
    case GunType::Chainsaw: return KillPeopleWithChainsaw;
    case GunType::RiotGun: return GasPeopleWithRiotGun;
    case GunType::FrogGun: return isHuman ? KillPeopleWithFrogGun : DestroyCarsWithFrogGun;
    // Both variants feed the same challenge.
    case GunType::KittyGun:
    case GunType::KittyGunAuto: return isHuman ? KillPeopleWithKittyGun : DestroyCarsWithKittyGun;
    case GunType::BubbleGun: return KillPeopleWithBubbleGun;
    case GunType::PigGun: return KillPeopleWithPigGun;
    case GunType::WolwerineClaws: return KillPeopleWithClaws;
    default: return UndefinedChallenge;
    }
}

// Covers only what is counted by use; Grenade and Molotov yield UndefinedChallenge here although
// buying them counts.
ChallengeType ChallengeTypeExt::ToGrenadeChallengeType(GunType gunType) {
    using enum ChallengeType;
    switch (gunType) {
    case GunType::ProximityMine: return SetupProximityMines;
    case GunType::BearTrap: return UseBearTraps;
    case GunType::Shuriken: return ThrowShuriken;
    default: return UndefinedChallenge;
    }
}

ChallengeType ChallengeTypeExt::ToBuyChallengeType(const VehicleSettingsItem& vehicle) {
    using enum ChallengeType;
    // The type decides first: a bike counts whatever its category, and only cars reach the switch
    // below.
    if (vehicle.Type() != VehicleType::Car) return vehicle.Type() == VehicleType::Bike ? BuyBikes : UndefinedChallenge;
    switch (vehicle.Category()) {
    case VehicleCategory::SportCar: return BuySportsCars;
    case VehicleCategory::Funny: return BuyFunnyCars;
    case VehicleCategory::Futuristic: return BuyFuturisticCars;
    default: return UndefinedChallenge;
    }
}

// Counts purchases, so ProximityMine gives BuyProxyMine here but SetupProximityMines when it is
// used.
ChallengeType ChallengeTypeExt::ToBuyChallengeType(GunType gunType) {
    using enum ChallengeType;
    switch (gunType) {
    case GunType::Grenade: return BuyGrenade;
    case GunType::Molotov: return BuyMolotov;
    case GunType::StickyRocket: return BuyStickyRocket;
    case GunType::GravityGrenade: return BuyGravityGrenade;
    case GunType::ProximityMine: return BuyProxyMine;
    case GunType::Shuriken: return BuyShuriken;
    default: return UndefinedChallenge;
    }
}

}
