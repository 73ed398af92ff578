/*
 * Passes the outcome of a rewarded advert on to its listener and books money rewards on the
 * player's save. ShowAd hooks OnAdResult to the provider, and OnAdResult unhooks it and raises
 * onAdCompleted, so a result arrives the same way whether an advert ran or none could start.
 * Rewards take a separate path, from AssignReward through the overridable OnAssignReward to
 * CurrencyManager. OnInitialized has to come first: the save is used without a check, whereas the
 * provider may be absent.
 */
#include "activities/loot/RewardManagerBase.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/TextColors.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/records/RewardBaseData.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/services/ads/IAdvertisementProvider.h"

ENGINE_DESCRIBE(App::RewardManagerBase) { ENGINE_FIELD(adRewardMoney); }

namespace App {

void RewardManagerBase::OnInitialized() {
    m_SaveEntities = m_GameplayDirector->Saves();
    m_ViewsManager = ServiceLocator::Get<ViewsManager>();
    m_AdvertisementProvider = m_GameplayDirector->GetGameService<IAdvertisementProvider>();
    ServiceLocator::SubscribeMessage(MessageID::Shop::InsufficientFunds, this, &RewardManagerBase::OnInsufficientFunds);
}

void RewardManagerBase::OnDeinitialize() {
    ServiceLocator::UnsubscribeMessage(MessageID::Shop::InsufficientFunds, this,
                                       &RewardManagerBase::OnInsufficientFunds);
}

int RewardManagerBase::GetLoadedAdsCount() const {
    return m_AdvertisementProvider ? m_AdvertisementProvider->GetLoadedVideoRewardsCount() : 0;
}

void RewardManagerBase::ShowInterstitialAd() {
    if (m_AdvertisementProvider) m_AdvertisementProvider->Reklam(true, true);
}

void RewardManagerBase::ShowAd() {
    // Registered before the advert starts, so a result that arrives at once still finds its
    // handler.
    if (m_AdvertisementProvider) m_AdvertisementProvider->Result().Add(this, &RewardManagerBase::OnAdResult);
    if (!ShowRewardedAd()) OnAdResult(AdsShowResultType::Error); // or the caller would wait for ever
}

bool RewardManagerBase::ShowRewardedAd() { return m_AdvertisementProvider && m_AdvertisementProvider->Reward(); }

void RewardManagerBase::OnAdResult(AdsShowResultType result) {
    // Unhooks before raising: a listener that answers by calling ShowAd again registers a new
    // handler, which a later removal would wipe out.
    if (m_AdvertisementProvider) m_AdvertisementProvider->Result().Remove();
    onAdCompleted.Raise(result);
}

void RewardManagerBase::AssignReward(const RewardBaseData* reward) {
    // Null stands for the default: with adRewardMoney at 1000, the player gets 1000 of game money.
    OnAssignReward(reward ? *reward : RewardBaseData(adRewardMoney, CurrencyType::GameMoney));
}

void RewardManagerBase::OnAssignReward(const RewardBaseData& reward) {
    CurrencyManager::Add(m_SaveEntities->playerSave, reward.Money(), reward.CurrencyType());
    // Other currencies are booked without a text from here.
    if (reward.CurrencyType() == CurrencyType::GameDepositMoney)
        ServiceLocator::SendMessage(MessageID::GUI::ShowText, this,
                                    GetPlusFormat(reward.CurrencyType(), reward.Money()));
}

void RewardManagerBase::AddGameMoney(int amount) {
    CurrencyManager::Add(m_SaveEntities->playerSave, amount, CurrencyType::GameMoney);
}

void RewardManagerBase::OnInsufficientFunds(const engine::Payload&, const engine::Payload&) {
    constexpr int NotEnoughMoneyTextID = 11115;
    if (m_GameplayDirector->GetManager<RewardManagerBase>().Get() != this) return; // a scene has several; one says it
    ServiceLocator::SendMessage(
        MessageID::GUI::ShowText, this,
        LocalizationManager::Instance().GetColoredText(NotEnoughMoneyTextID, TextColors::Refusal));
}

}
