/*
 * Gives the shops one route to localized captions, coloured pop-up lines and sounds. Texts are
 * looked up by number, pop-ups go out as messages, and clips come from the shop part of the sound
 * settings.
 */
#include "activities/shop/ShopFeedback.h"

#include "engine/core/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/SoundSettings.h"
#include "foundation/sound/CameraSounds.h"

namespace App {

namespace {

// Takes a pointer to a member rather than a clip, so the settings are reached only when a sound is
// played.
void PlayShopClip(engine::Held<engine::AudioClip> SoundSettings::Shop::* clip) {
    CameraSounds::Play(SettingsManager::SoundSettings()->ShopSettings.*clip);
}

}

const std::string& ShopFeedback::Text(int textID) { return LocalizationManager::GetLocalizedText(textID); }
// Returns a new string, so the localized text itself keeps its case.
std::string ShopFeedback::UpperText(int textID) { return engine::ToUpper(Text(textID)); }

void ShopFeedback::ShowText(const engine::Payload& sender, std::string_view text, engine::Color color) {
    ServiceLocator::SendMessage(MessageID::GUI::ShowText, sender,
                                LocalizationManager::Instance().GetColoredText(text, color));
}

void ShopFeedback::PlaySlide() { PlayShopClip(&SoundSettings::Shop::Slide); }
void ShopFeedback::PlayBuy() { PlayShopClip(&SoundSettings::Shop::Buy); }
void ShopFeedback::PlayNoMoney() { PlayShopClip(&SoundSettings::Shop::NoMoney); }

}
