#pragma once
#include "activities/loot/DoubledRewardManager.h"
#include "foundation/gui/PanelType.h"
#include "foundation/services/ads/RewardedAdOffer.h"
#include "world/gui/BaseController.h"

namespace App {

/// Money and experience with the offer to double them. Also works embedded in another screen's pop-up.
class DoubledRewardView final : public BaseView {
    ENGINE_TYPE(DoubledRewardView)
public:
    PanelType GetViewType() const override { return PanelType::DoubledRewardView; }
    bool IsGameplayView() const override { return false; }
    bool IgnoreEventSystem() const override { return true; }

    // For a host that shows it outside the views manager
    void OnShow() { OnShow(false); }
    void ForceRefresh() { OnRefresh(true); }

    IntVar rewardMoney{0}, rewardExperience{0};
    StringVar Message{""};
    std::function<void()> Close, WatchAd;

private:
    friend class DoubledRewardViewController;
    void OnShow(bool resume) override { BaseView::OnShow(resume); }
    void OnRefresh(bool force) override;
    void OnRegisterInputs() override;

    engine::Ref<engine::Button> buttonClose, buttonWatchAd;
    engine::Ref<engine::Text> text, textReward, textWatchAd, textAdsUnavailable;
    engine::Ref<engine::Sceneling> adsControl; ///< groups the offer
};

class DoubledRewardViewController final : public BaseController<DoubledRewardView, IDoubledRewardContext> {
    ENGINE_TYPE(DoubledRewardViewController)
public:
    engine::Event<engine::Ref<DoubledRewardViewController>> Closed;

    /// Binds the dialog to the scene's doubled-reward manager, whatever it was shown with.
    void SetupRewards();
    void ForceInitialize() { OnInitialize(); }
    void ForceRefresh() { OnRefresh(true); }

private:
    void OnObjectEnabled() override;
    void OnInitialize() override;
    void OnShow(bool) override { SetupRewards(); }
    void OnRefresh(bool) override;
    void Finish(bool showAd);

    RewardedAdOffer m_Offer;
};

}
