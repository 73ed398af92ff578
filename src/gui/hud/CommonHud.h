/*
 * Declares the texts for collected ammo and grenades as static functions without state.
 */
#pragma once

namespace App {

struct CommonHud {
    /// "+30 ammo Pistol"
    static std::string GetCollectAmmoText(int amount, std::string_view weaponName);
    /// "+2 Grenade"
    static std::string GetCollectGrenadeTypeText(int amount, std::string_view weaponName);
};

}
