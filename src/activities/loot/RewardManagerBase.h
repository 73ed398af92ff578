#pragma once
#include "engine/core/Payload.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/services/ads/AdsShowResultType.h"
#include "foundation/services/ads/SingleHandlerEvent.h"

namespace App {

class IAdvertisementProvider;
class SaveEntities;
class ViewsManager;
struct RewardBaseData;

class IRewardedAdsContext {
public:
    virtual ~IRewardedAdsContext() = default;
    /// Shows a rewarded advert; its outcome goes to `OnAdCompleted`.
    virtual void ShowAd() = 0;
    /// The default reward when none is given.
    virtual void AssignReward(const RewardBaseData* reward = nullptr) = 0;
    virtual SingleHandlerEvent<AdsShowResultType>& OnAdCompleted() = 0;
    virtual bool CanShowRewardedVideoAd() const = 0;
};

/// What all reward managers share: the advert provider, plain money rewards and the notice of missing funds.
class RewardManagerBase : public GameplayManager, public IRewardedAdsContext {
    ENGINE_TYPE(RewardManagerBase)
public:
    void ShowAd() override;
    void AssignReward(const RewardBaseData* reward = nullptr) override;
    SingleHandlerEvent<AdsShowResultType>& OnAdCompleted() override { return onAdCompleted; }
    bool CanShowRewardedVideoAd() const override { return GetLoadedAdsCount() > 0; }

    int GetLoadedAdsCount() const;
    bool IsInitAdverts() const { return bool(m_AdvertisementProvider); }
    bool CanShowInterestialAd() const { return IsInitAdverts(); }
    void ShowInterstitialAd();
    const engine::Ref<IAdvertisementProvider>& AdvertisementProvider() const { return m_AdvertisementProvider; }

protected:
    void OnInitialized() override;
    void OnDeinitialize() override;
    /// False when no advert could be started.
    virtual bool ShowRewardedAd();
    virtual void OnAdResult(AdsShowResultType result);
    virtual void OnAssignReward(const RewardBaseData& reward);
    void AddGameMoney(int amount);

    int adRewardMoney = 1000; ///< of the default reward
    engine::Ref<SaveEntities> m_SaveEntities;
    engine::Ref<ViewsManager> m_ViewsManager;
    engine::Ref<IAdvertisementProvider> m_AdvertisementProvider; ///< may be missing

private:
    void OnInsufficientFunds(const engine::Payload&, const engine::Payload&);

    SingleHandlerEvent<AdsShowResultType> onAdCompleted;
};

}
