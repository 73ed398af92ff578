/*
 * Works out what a rewarded offer can do right now and keeps the record that later answers depend
 * on. UpdateAdvertisimentResult combines the settings of the offer, its saved stamps and the
 * readiness of an advert into a state and a wait; UpdateControls turns that into the look of a
 * button. After an advert or a free reward SaveData computes the state again, stamps the matching
 * time and saves. A single instance is kept across scenes, and Initialize has to give it the game
 * data before a record is read.
 */
#include "foundation/services/ads/AdvertisimentManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/services/ads/AdvertisementProvider.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AdsInGameSettings.h"
#include "foundation/util/text/TextHelper.h"
#include "foundation/util/time/DateTimeService.h"

ENGINE_DESCRIBE(App::AdvertisimentManager) {
    ENGINE_FIELD(m_FontText);
    ENGINE_FIELD(m_FontNumeric);
}

namespace App {

using engine::Ref;

namespace {

constexpr int WatchTextID = 4015, FreeRewardTextID = 16109, NoAdvertTextID = 4159;

/// A stamp of 0 lies in year 1, so a wait that never began has ended.
int64_t TicksLeft(int64_t stamp, const DurationSettings& wait) {
    return TimeLeft({stamp}, {wait.Ticks()}, DateTimeService::Now()).ticks;
}

/// The adverts that it counts were watched on another day: an earlier one, or a later one by a clock that was wrong.
bool IsDayOver(const AdsInGameSaveDataItem& record) {
    // Without the test for 0, a record that counts no advert would look like one from another day.
    return record.DailyRequest() != 0 &&
           engine::DateTime{record.DailyRequest()}.Date() != DateTimeService::Now().Date();
}

/// Ticks that the restriction makes the player wait; nothing when it does not.
std::optional<int64_t> RestrictionWait(const AdInGameData& data, const AdsInGameSaveDataItem& record) {
    int64_t left = 0;
    if (data.AdsRestrictionType() == AdsRestrictionType::DelayRestrictions) {
        left = TicksLeft(record.Request(), data.Delay());
    } else if (data.AdsRestrictionType() == AdsRestrictionType::DayLimitRestrictions) {
        const engine::DateTime now = DateTimeService::Now();
        // With a limit of 5, a fifth advert watched at 20:00 makes the player wait at 22:00 for
        // the rest of that day, about two hours. Once the day is over the full counter no longer
        // blocks, even before RestartDailyAds has cleared it.
        if (record.DailyCount() >= data.DailyLimitCount() && !IsDayOver(record)) return (GetEndOfDay(now) - now).ticks;
        // Below the limit the pause between two adverts still counts: a pause of ten minutes begun
        // at 12:00 leaves six at 12:04.
        if (data.HasDailyLimitDelayBetweenAds()) left = TicksLeft(record.DailyRequest(), data.DailyLimitDelay());
    }
    return left > 0 ? std::optional(left) : std::nullopt;
}

void ShowElement(const Ref<engine::Sceneling>& element, bool isShown) {
    if (element) element->SetActive(isShown);
}

}

Ref<AdvertisimentManager> AdvertisimentManager::m_Instance;

void AdvertisimentManager::OnObjectCreated() {
    // A second copy destroys itself and leaves m_Instance with the first.
    if (m_Instance) return Sceneling()->Destroy();
    m_Instance = this;
    Sceneling()->SetParent({});
    DontDestroyOnLoadManager::DontDestroyOnLoad(this);
}

void AdvertisimentManager::Initialize(const Ref<IDataProvider>& dataProvider) {
    m_GameData = dataProvider->Data();
    m_AdvertisementProvider = ServiceLocator::Get<App::AdvertisementProvider>();
    if (m_GameData->Saves()) RestartDailyAds(); // the start scene has no saves yet
}

AdsInGameSaveEntity& AdvertisimentManager::SaveEntity() const { return m_GameData->Saves()->adsInGameSaveEntity; }

void AdvertisimentManager::UpdateAdvertisimentResult(const Item& settingsItem, AdvertisimentResult& result) {
    const auto set = [&](AdItemState state, int64_t waitingTick = 0) {
        result.AdItemState = state;
        result.WaitingTick = waitingTick;
        // A free reward overrides the stamp chosen from the restriction, so SaveData moves only
        // FreeRequest.
        if (state == AdItemState::Reward) result.AdSaveState = AdSaveState::FreeReward;
    };
    result.AdSaveState = AdSaveState::NotSet;
    const AdItemState advertState = IsAdReady() ? AdItemState::Ready : AdItemState::NotAvaiableAd;
    if (!settingsItem) {
        engine::Log::Error("RewardedAdsInGameSettingsItem nebyl nalezen.");
        return set(AdItemState::Disabled);
    }
    const AdInGameData& data = settingsItem->Data();
    const FreeRewardData& free = data.FreeRewardData();
    const AdsRestrictionType restriction = data.AdsRestrictionType();
    // NotSet takes 0 in AdSaveState, so each restriction sits one higher there: a restriction of
    // value 2 becomes DailyReward, 3. The two enums must keep the same order.
    result.AdSaveState = AdSaveState(int(restriction) + 1);

    const auto record = SaveEntity().Data().FindSaveData(settingsItem->ID());
    // Without a record there is no stamp or count to measure a restriction against.
    if (!record)
        return set(data.IsEnableFreeRewards() && free.IsRewardFreeOnStart() ? AdItemState::Reward : advertState);
    const bool isFreeLater = data.IsEnableFreeRewards() && free.IsRewardFreeAfterDelay();
    const int64_t untilFree = TicksLeft(record->FreeRequest(), free.RewardFreeDelay());
    // A FreeRequest of 0 counts as long past, so a record that holds only watched adverts is
    // offered the free reward at once.
    if (isFreeLater && untilFree == 0) return set(AdItemState::Reward);
    if (restriction == AdsRestrictionType::NoneRestrictions) return set(advertState);

    // The restriction decides that the offer waits, but the time reported is that of the free
    // reward when there is one: ten minutes of delay and two hours to the free reward report two
    // hours. The state can still turn Ready after the ten minutes.
    if (const auto wait = RestrictionWait(data, *record))
        return set(AdItemState::Waiting, isFreeLater ? untilFree : *wait);
    const bool isPlainDayLimit =
        restriction == AdsRestrictionType::DayLimitRestrictions && !data.HasDailyLimitDelayBetweenAds();
    // No restriction holds the offer back here. It still waits for the free reward when no advert
    // is ready, and under a day limit without a pause between adverts even when one is.
    if (isFreeLater && (isPlainDayLimit || advertState == AdItemState::NotAvaiableAd))
        return set(AdItemState::Waiting, untilFree);
    set(advertState);
}

void AdvertisimentManager::UpdateControls(const Item& settingsItem, AdvertisimentResult& result,
                                          const Ref<engine::Button>& buyButton, const Ref<engine::Text>& text,
                                          const Element& descriptionControl, const Element& textAdsNotAvaiable,
                                          const Ref<engine::Image>& imageWatchAd,
                                          PropertiesSetType imagePropertiesSetType, const Element& adControl,
                                          bool canHideBuyButton) {
    UpdateAdvertisimentResult(settingsItem, result);
    const AdItemState state = result.AdItemState;
    const AdItemOnStateSettingsItem* look = settingsItem ? settingsItem->Data().Find(state) : nullptr;
    ShowElement(adControl, !look || look->IsVisibleAdControl());
    if (state == AdItemState::Disabled || state == AdItemState::DisabledByAppType) return;

    const bool hasNoAdvert = state == AdItemState::NotAvaiableAd, isWaiting = state == AdItemState::Waiting;
    const int defaultTextID = hasNoAdvert                   ? NoAdvertTextID
                              : isWaiting                   ? 0
                              : state == AdItemState::Ready ? WatchTextID
                                                            : FreeRewardTextID;
    // Waiting has no default text, so its ID is 0 and the countdown goes along as the argument. A
    // TextID of 0 in the look also falls back to the default.
    TextHelper::SetText(text, look && look->TextID() ? look->TextID() : defaultTextID, look && look->IsTextUpperCase(),
                        isWaiting ? TickProvider::GetFormatText(result.WaitingTick) : "");
    if (text && m_FontText) text->SetFont(m_FontText);
    // Without an advert the button keeps its present visibility unless canHideBuyButton allows
    // hiding it; in the other states that get this far it is switched on.
    if (!hasNoAdvert || canHideBuyButton) buyButton->Sceneling()->SetActive(!hasNoAdvert);
    buyButton->SetInteractable(!hasNoAdvert && !isWaiting);
    ShowElement(descriptionControl, !hasNoAdvert || (look && look->IsVisibleAdControl()));
    ShowElement(textAdsNotAvaiable, hasNoAdvert);
    if (!imageWatchAd) return;
    if (imagePropertiesSetType == PropertiesSetType::SetEnabled) imageWatchAd->SetEnabled(true);
    if (imagePropertiesSetType == PropertiesSetType::SetActive) imageWatchAd->Sceneling()->SetActive(true);
}

void AdvertisimentManager::SaveData(const std::string& adInGameSettingsItemID) {
    AdvertisimentResult result(adInGameSettingsItemID);
    SaveData(result);
}

void AdvertisimentManager::SaveData(AdvertisimentResult& result) {
    const Item settingsItem = SettingsManager::AdsInGameSettings()->FindItem(result.ID);
    // Computed again because the stamp follows the state at this moment, not the one the button
    // was last dressed with.
    UpdateAdvertisimentResult(settingsItem, result);
    if (!settingsItem) return;
    auto record = SaveEntity().Data().FindSaveData(result.ID);
    if (!record) SaveEntity().Data().Add(record = std::make_shared<AdsInGameSaveDataItem>());
    const int64_t now = DateTimeService::Now().ticks;
    const bool isDaily = result.AdSaveState == AdSaveState::DailyReward;
    if (isDaily) RestartDailyAds(); // first, or today would count yesterday's adverts
    const bool isFree = result.AdSaveState == AdSaveState::FreeReward;
    // One stamp moves per recording: a daily advert sets DailyRequest and raises the count by one,
    // a free reward sets FreeRequest, and the rest set Request.
    record->Initialize(result.ID, isDaily || isFree ? record->Request() : now, isDaily ? now : record->DailyRequest(),
                       record->DailyCount() + isDaily, isFree ? now : record->FreeRequest());
    SaveEntity().Save();
}

void AdvertisimentManager::RestartDailyAds() {
    for (const RewardedAdsInGameSettingsItem& item : SettingsManager::AdsInGameSettings()->RewardedAds()) {
        if (item.Data().AdsRestrictionType() != AdsRestrictionType::DayLimitRestrictions) continue;
        const auto record = SaveEntity().Data().FindSaveData(item.ID());
        // Request and FreeRequest are carried over, because the free reward's delay runs on across
        // midnight.
        if (record && IsDayOver(*record)) record->Initialize(item.ID(), record->Request(), 0, 0, record->FreeRequest());
    }
    SaveEntity().Save();
}

bool AdvertisimentManager::IsAdsAvailable(const AdvertisimentResult* result) {
    if (!m_Instance || !m_Instance->m_AdvertisementProvider) return false;
    if (!result) {
        engine::Log::Error("Result je null.");
        return false;
    }
    // Reads the stored state without computing it, so UpdateAdvertisimentResult has to have run
    // before.
    return result->AdItemState == AdItemState::Waiting || result->AdItemState == AdItemState::Ready ||
           result->AdItemState == AdItemState::Reward;
}

bool AdvertisimentManager::IsAdReady() const {
    // Testing the provider also covers m_GameData, which Initialize sets first.
    return m_AdvertisementProvider && m_AdvertisementProvider->CanShowRewardedVideoAd(m_GameData->Saves());
}

std::string AdvertisimentManager::GetRewardText(const Item& settingsItem) {
    const AdsRewardType type = settingsItem ? settingsItem->Data().AdsRewardType() : AdsRewardType::None;
    if (type == AdsRewardType::Time) return settingsItem->Data().RewardTime().GetFormattedText();
    if (type == AdsRewardType::Currency) return settingsItem->Data().RewardCurrency().Amount().GetFormatWithoutSymbol();
    return "Neni definovan popis.";
}

std::string AdvertisimentManager::GetRewardText(const std::string& adInGameSettingsItemID) {
    return GetRewardText(SettingsManager::AdsInGameSettings()->FindItem(adInGameSettingsItemID));
}

}
