/*
 * Builds the pickup messages; the ammo text puts a localized word, in lower case, between amount
 * and weapon name, which the grenade text does without.
 */
#include "gui/hud/CommonHud.h"
#include "app/localization/LocalizationManager.h"
#include "engine/core/Text.h"

namespace App {

std::string CommonHud::GetCollectAmmoText(int amount, std::string_view weaponName) {
    return engine::Format("+{0:N0} {1} {2}", amount, engine::ToLower(LocalizationManager::GetLocalizedText(4122)), weaponName);
}

std::string CommonHud::GetCollectGrenadeTypeText(int amount, std::string_view weaponName) { return engine::Format("+{0:N0} {1}", amount, weaponName); }

}
