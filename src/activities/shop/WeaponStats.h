#pragma once
#include <string>
#include <string_view>

namespace App {

class WeaponSettingsItem;

/// What a buyer compares: damage, shots or swings a minute and range, without those that say nothing about the weapon.
/// Of an odd one it says in words what it does.
std::string WeaponStats(const WeaponSettingsItem& weapon, std::string_view separator, bool hasRange = true);
/// What an odd thing does, by the text of its name; empty for most.
const std::string& GoodsNote(int nameTextID);

}
