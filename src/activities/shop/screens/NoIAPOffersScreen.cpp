/*
 * Shows a single offer, a rewarded ad, for which the caller supplies the callback and placement.
 * The view passes its showing and hiding on to the offer's control, which may be absent, and the
 * controller supplies the way to close.
 */
#include "activities/shop/screens/NoIAPOffersScreen.h"

#include "activities/shop/rows/OfferControls.h"
#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"

ENGINE_DESCRIBE(App::NoIAPOffersView) {
    ENGINE_FIELD(closeButton);
    ENGINE_FIELD(rewardedAdsOfferControl);
}
ENGINE_DESCRIBE(App::NoIAPOffersController) {}

namespace App {

void NoIAPOffersView::ShowPanelManager(std::function<void(AdsShowResultType)> onCompleted,
                                       const std::string& adPlacementID) {
    if (!rewardedAdsOfferControl) return;
    // The control gets its callback and placement before it is told that it is shown.
    rewardedAdsOfferControl->Initialize(std::move(onCompleted), adPlacementID);
    rewardedAdsOfferControl->OnShowView();
}

void NoIAPOffersView::HidePanelManager() {
    if (rewardedAdsOfferControl) rewardedAdsOfferControl->OnHideView();
}

void NoIAPOffersView::OnShow(bool resume) {
    BaseView::OnShow(resume);
    if (rewardedAdsOfferControl) rewardedAdsOfferControl->OnShowView();
}

void NoIAPOffersView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    inputs.OnClick(closeButton, [this] { CloseAction(); });
    inputs.OnClick(m_input->No, [this] { CloseAction(); });
}

void NoIAPOffersController::OnShow(bool) {
    // Both close inputs look up CloseAction when pressed, so it may be set after they are
    // registered.
    view->CloseAction = [this] { viewsManager->BackNestedView(); };
}

}
