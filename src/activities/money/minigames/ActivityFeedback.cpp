/*
 * Gives the money activities short calls for localized and colored text, money amounts, messages,
 * sounds and the advert dialog. Most of it passes straight on to the localization, messaging and
 * sound services and keeps no state. ShowBlockedOffer does more: it fills a context for the dialog
 * and leaves a callback in it that runs when the advert ends.
 */
#include "activities/money/minigames/ActivityFeedback.h"

#include "engine/audio/AudioClip.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/ResultWithRewardAdsViewContext.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AdsInGameSettings.h"
#include "foundation/sound/CameraSounds.h"

namespace App::Feedback {

const std::string& Text(int textID) { return LocalizationManager::GetLocalizedText(textID); }

std::string Colored(std::string_view text, engine::Color color) {
    return LocalizationManager::Instance().GetColoredText(text, color);
}

std::string Money(int amount) { return CurrencyTypeExt::GetFormatWithSymbol(CurrencyType::GameMoney, amount); }

void ShowText(const engine::Payload& sender, const std::string& text) {
    ServiceLocator::SendMessage(MessageID::GUI::ShowText, sender, text);
}

void Play(const engine::Held<engine::AudioClip>& clip) { CameraSounds::Play(clip); }

DurationSettings AdRewardTime(std::string_view adID) {
    return SettingsManager::AdsInGameSettings()->FindItem(adID)->Data().RewardTime();
}

// `reward` is used only for the text that the dialog shows. The time handed to `reduce` is looked
// up again from `adID`, so a caller should pass the reward of that same placement.
void ShowBlockedOffer(const engine::Ref<ViewsManager>& views, std::string title, const DurationSettings& reward,
                      const std::string& adID, std::function<void(const DurationSettings&)> reduce) {
    constexpr int LabelTextID = 4084, ShorterWaitTextID = 4149;
    const auto offer = std::make_shared<ResultWithRewardAdsViewContext>();
    offer->TitleText = std::move(title);
    offer->RewardLabelText = Text(LabelTextID);
    offer->RewardText = engine::Format(Text(ShorterWaitTextID), reward.GetFormattedText());
    offer->CloseButtonText = Text(CloseTextID);
    offer->IsRewardWithoutAd = false;
    offer->IsTimeDisplayed = true;
    offer->AdInGameID = adID;
    offer->OnAdCompleted = {views.Get(),
                            [adID, reduce](AdsShowResultType result, const ResultWithRewardAdsViewContext&) {
                                // Any other result leaves the wait as it was.
                                if (result == AdsShowResultType::Completed) reduce(AdRewardTime(adID));
                            }};
    views->ShowNestedView(PanelType::ResultWithRewardAds, offer);
}

}
