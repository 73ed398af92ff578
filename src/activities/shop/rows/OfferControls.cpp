/*
 * Runs buttons that can be pressed by pointer or by a named input action, both ending in the same
 * OnClick. The advert offer is bound to a placement by Initialize, made visible by OnShowView if
 * it is available, and then refreshed each frame. OnHideView clears both flags, so Initialize has
 * to come again before the next showing.
 */
#include "activities/shop/rows/OfferControls.h"

#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/records/PortalData.h"

ENGINE_DESCRIBE(App::OfferControlBase) {
    ENGINE_FIELD(button);
    ENGINE_FIELD(InputAxis);
}
ENGINE_DESCRIBE(App::RewardedAdsOfferControl) { ENGINE_FIELD(textRewardedButtonText); }
ENGINE_DESCRIBE(App::LootsRoomOfferControl) {}

namespace App {

void OfferControlBase::OnFirstFrame() {
    button->Clicked().Add(this, &OfferControlBase::OnClick);
    if (!InputAxis.empty()) m_Action = ServiceLocator::GetInput()->GetButtonAction(InputAxis);
}

void OfferControlBase::OnObjectEnabled() { m_ShownInFrame = engine::Time::Frame(); }

/// Polled: a screen that closes removes every listener of the interface's keys.
void OfferControlBase::OnLateFrame(float) {
    // An offer shown in frame 120 ignores a press in frame 120 and accepts one from frame 121 on.
    if (m_Action && m_Action->GetClick() && engine::Time::Frame() != m_ShownInFrame) OnClick();
}

void RewardedAdsOfferControl::Initialize(std::function<void(AdsShowResultType)> onAdsComplteted,
                                         const std::string& adInGameID) {
    m_OnAdsComplteted = std::move(onAdsComplteted);
    // If binding fails, IsAdsAvailable stays false, so OnShowView hides the offer and OnClick does
    // nothing.
    m_IsInitialize = m_Offer.Bind(adInGameID);
    if (m_IsInitialize) CheckRewardedAdControl();
}

void RewardedAdsOfferControl::CheckRewardedAdControl() { m_Offer.UpdateControls(button, textRewardedButtonText); }

// Waiting counts as available, so the offer can stay visible during a countdown; OnClick asks
// CanWatch as well before it starts an advert.
bool RewardedAdsOfferControl::IsAdsAvailable() const {
    const AdItemState state = m_Offer.Result.AdItemState;
    return m_IsInitialize && m_IsShowing &&
           (state == AdItemState::Waiting || state == AdItemState::Ready || state == AdItemState::Reward);
}

void RewardedAdsOfferControl::OnShowView() {
    // Set first, because IsAdsAvailable reads this flag.
    m_IsShowing = true;
    Sceneling()->SetActive(IsAdsAvailable());
}

void RewardedAdsOfferControl::OnFrame(float) {
    if (m_IsInitialize && m_IsShowing) CheckRewardedAdControl(); // a countdown runs on
}

void RewardedAdsOfferControl::OnClick() {
    if (IsAdsAvailable() && m_OnAdsComplteted && m_Offer.CanWatch())
        m_Offer.Watch(this, [this](AdsShowResultType result) { OnAddCompleted(result); });
}

void RewardedAdsOfferControl::OnAddCompleted(AdsShowResultType result) {
    // The callback is taken out of the member before it runs. A second result then finds nothing
    // to call, and a callback that calls Initialize again keeps its new one.
    if (const auto callback = std::exchange(m_OnAdsComplteted, {})) callback(result);
}

void LootsRoomOfferControl::OnClick() {
    ServiceLocator::Get<ViewsManager>()->BackNestedView();
    ServiceLocator::Get<SceneLoadManager>()->LoadScene(
        DefaultReturnPortalData(*ServiceLocator::Get<GameplayDirectorBase>()), false);
}

}
