/*
 * Declares a view that offers an advert's reward, and the controller that handles its showing.
 * ShowPanelManager takes the placement and a callback for the advert's result, and
 * HidePanelManager is its counterpart.
 */
#pragma once
#include "foundation/gui/PanelType.h"
#include "foundation/services/ads/AdsShowResultType.h"
#include "world/gui/BaseController.h"

namespace App {

class RewardedAdsOfferControl;

/// Offers a reward for an advert: as a screen, or as a panel of another dialog.
class NoIAPOffersView final : public BaseView {
    ENGINE_TYPE(NoIAPOffersView)
public:
    PanelType GetViewType() const override { return PanelType::NoIAPOffers; }
    bool IsGameplayView() const override { return false; }

    void ShowPanelManager(std::function<void(AdsShowResultType)> onCompleted, const std::string& adPlacementID);
    void HidePanelManager();

    std::function<void()> CloseAction;

private:
    void OnShow(bool resume) override;
    // Hiding the view always takes the panel down too, whatever the flag says, so code that hides
    // the view needs no call of its own to HidePanelManager.
    void OnHide(bool) override { HidePanelManager(); }
    void OnRegisterInputs() override;

    engine::Ref<engine::Button> closeButton;
    engine::Ref<RewardedAdsOfferControl> rewardedAdsOfferControl; ///< may be missing
};

class NoIAPOffersController final : public BaseController<NoIAPOffersView> {
    ENGINE_TYPE(NoIAPOffersController)
private:
    void OnShow(bool resume) override;
};

}
