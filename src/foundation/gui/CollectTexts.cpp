/*
 * Puts together the lines for received things; the ammo line fetches its noun through GetNoun,
 * while the grenade line needs none, as the passed name already says what was received.
 */
#include "foundation/gui/CollectTexts.h"
#include "engine/core/Text.h"
#include "foundation/app/localization/LocalizationManager.h"

namespace App {

std::string CollectTexts::GetNoun(int textID) {
    const std::string& noun = LocalizationManager::GetLocalizedText(textID);
    // The language is asked at each call, so a switch shows in the next text.
    return LocalizationManager::Instance().CurrentLanguage() == "de" ? noun : engine::ToLower(noun);
}

std::string CollectTexts::GetCollectAmmoText(int amount, std::string_view weaponName) {
    return engine::Format("+{0:N0} {1} {2}", amount, GetNoun(4122), weaponName);
}

std::string CollectTexts::GetCollectGrenadeTypeText(int amount, std::string_view weaponName) {
    return engine::Format("+{0:N0} {1}", amount, weaponName);
}

}
