/*
 * Shows a money and experience reward with an advert offer to double it, and tells the reward's
 * context which way the player chose. The controller looks up the manager whenever the dialog is
 * shown or enabled, binds the offer to it and copies the amounts into the view's variables, which
 * the view turns into text. Both ways out end in Finish.
 */
#include "activities/loot/screens/DoubledRewardView.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/save/CurrencyType.h"

ENGINE_DESCRIBE(App::DoubledRewardView) {
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(buttonWatchAd);
    ENGINE_FIELD(text);
    ENGINE_FIELD(textReward);
    ENGINE_FIELD(textWatchAd);
    ENGINE_FIELD(textAdsUnavailable);
    ENGINE_FIELD(adsControl);
}
ENGINE_DESCRIBE(App::DoubledRewardViewController) {}

namespace App {

void DoubledRewardView::OnRefresh(bool) {
    text->SetText(Message.Value());
    textReward->SetText(engine::Format("{0}\n{1} XP", GetFormatWithSymbol(CurrencyType::GameMoney, rewardMoney.Value()),
                                       rewardExperience.Value()));
}

void DoubledRewardView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    inputs.OnClick(buttonClose, Close);
    inputs.OnClick(buttonWatchAd, WatchAd);
    inputs.OnClick(m_input->No, Close);
    // Stands for the advert button only while that is visible and can be pressed; otherwise it
    // closes the dialog like No.
    inputs.OnClick(m_input->Yes, [this] {
        const bool isOffered = buttonWatchAd->Sceneling()->IsActive() && buttonWatchAd->IsInteractable();
        isOffered ? WatchAd() : Close();
    });
}

void DoubledRewardViewController::OnInitialize() {
    BaseController::OnInitialize();
    view->Close = [this] { Finish(false); };
    view->WatchAd = [this] { Finish(true); };
}

void DoubledRewardViewController::OnObjectEnabled() {
    // Without a view there is nothing to fill yet; OnShow does the same set-up later.
    if (view) SetupRewards();
}

void DoubledRewardViewController::SetupRewards() {
    context = ServiceLocator::Get<DoubledRewardManager>();
    if (!context) return;
    // Bound before the caption is chosen, since the caption depends on the state of this offer.
    m_Offer.Bind(context->AdInGameID());
    const int textID = m_Offer.Result.AdItemState == AdItemState::Reward ? 16109 : 23444;
    view->textWatchAd->SetText(LocalizationManager::GetLocalizedText(textID));
    ForceRefresh();
}

void DoubledRewardViewController::OnRefresh(bool) {
    if (!context) return;
    view->rewardMoney.SetValue(context->RewardMoneyAmount());
    view->rewardExperience.SetValue(context->RewardXPAmount());
    view->Message.SetValue(context->Message());
    // The whole group is hidden when there is no money to double, even if experience was earned.
    if (context->RewardMoneyAmount() == 0 || !m_Offer) return view->adsControl->SetActive(false);
    // The button keeps its own caption, so the offer gets no text to write.
    m_Offer.UpdateControls(view->buttonWatchAd, nullptr, nullptr, view->textAdsUnavailable->Sceneling(), nullptr,
                           PropertiesSetType::None, view->adsControl, false);
}

void DoubledRewardViewController::Finish(bool showAd) {
    // Copied first, so that the choice goes to the reward that was on display even if the view
    // change or a Closed listener replaces the context.
    const engine::Ref<IDoubledRewardContext> reward = context;
    viewsManager->ShowLastGameplayView();
    Closed.Raise(this);
    if (reward) reward->Finish(showAd);
}

}
