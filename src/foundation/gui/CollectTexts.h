#pragma once

namespace App {

/// What the player reads when he has been given something.
struct CollectTexts {
    /// As it is written within a line: small, but for German nouns.
    static std::string GetNoun(int textID);
    /// "+30 ammo Pistol"
    static std::string GetCollectAmmoText(int amount, std::string_view weaponName);
    /// "+3 Grenades"
    static std::string GetCollectGrenadeTypeText(int amount, std::string_view weaponName);
};

}
