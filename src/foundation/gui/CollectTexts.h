#pragma once

namespace App {

/// What the player reads when he has been given ammunition.
struct CollectTexts {
    /// "+30 ammo Pistol"
    static std::string GetCollectAmmoText(int amount, std::string_view weaponName);
    /// "+3 Grenades"
    static std::string GetCollectGrenadeTypeText(int amount, std::string_view weaponName);
};

}
