#include "foundation/gui/CollectTexts.h"
#include "engine/core/Text.h"
#include "foundation/app/localization/LocalizationManager.h"

namespace App {

std::string CollectTexts::GetCollectAmmoText(int amount, std::string_view weaponName) {
    const std::string& ammo = LocalizationManager::GetLocalizedText(4122);
    const bool writesNounsLarge = LocalizationManager::Instance().CurrentLanguage() == "de";
    return engine::Format("+{0:N0} {1} {2}", amount, writesNounsLarge ? ammo : engine::ToLower(ammo), weaponName);
}

std::string CollectTexts::GetCollectGrenadeTypeText(int amount, std::string_view weaponName) {
    return engine::Format("+{0:N0} {1}", amount, weaponName);
}

}
