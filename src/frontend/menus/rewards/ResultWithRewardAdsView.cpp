/*
 * Shows a title, a reward text and a close button, with an advert offer beside them if the context
 * allows one. The controller copies the texts from its context at each refresh and lets m_Offer
 * set up the advert's controls. Both ways out, Close and WatchAd, ignore input while the delay
 * from OnShow runs. They then go through Leave, which keeps the context, and call back into that
 * kept context once the screen has been left.
 */
#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/ResultWithRewardAdsViewContext.h"
#include "foundation/gui/controls/GuiEffects.h"
#include "foundation/input/InputActions.h"
#include "foundation/services/ads/AdsUtils.h"
#include "foundation/services/ads/RewardedAdOffer.h"
#include "world/gui/BaseController.h"

namespace App {

/// Ends an activity with a reward or a wait, and offers an advert. Its opener pays, through the context's callbacks.
class ResultWithRewardAdsView final : public BaseView {
    ENGINE_TYPE(ResultWithRewardAdsView)
public:
    PanelType GetViewType() const override { return PanelType::ResultWithRewardAds; }
    bool IsGameplayView() const override { return false; }
    bool IgnoreEventSystem() const override { return true; }

    StringVar TitleText{""}, RewardText{""}, CloseButtonText{""}, RewardLabelText{""};
    std::function<void()> Close, WatchAd;

    engine::Ref<engine::Button> buttonClose, buttonWatchAd;
    engine::Ref<engine::Text> textWatchAd, text, textReward, textAdsUnavailable, textButtonClose, textRewardLabel;
    engine::Ref<engine::Sceneling> adsControl, rewardControl;
    engine::Ref<GuiParticles> m_Coins; ///< for a reward that he has already

private:
    void OnRefresh(bool) override {
        // Pairs each variable with its label, so that one loop writes just the texts that are
        // dirty.
        for (const auto& [value, label] : {std::pair(&TitleText, text),
                                           {&RewardLabelText, textRewardLabel},
                                           {&RewardText, textReward},
                                           {&CloseButtonText, textButtonClose}})
            if (VarIsDirty(*value)) label->SetText(value->Value());
    }
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        inputs.OnClick(buttonClose, Close);
        inputs.OnClick(buttonWatchAd, WatchAd);
        inputs.OnClick(m_input->No, Close);
        // Yes takes the advert while its button is both shown and clickable, and closes otherwise.
        // This is tested at the press and not at registration, since a refresh can hide the
        // advert's controls in between.
        inputs.OnClick(m_input->Yes, [this] {
            const bool isOffered = buttonWatchAd->Sceneling()->IsActive() && buttonWatchAd->IsInteractable();
            isOffered ? WatchAd() : Close();
        });
    }
};

class ResultWithRewardAdsViewController final
    : public BaseController<ResultWithRewardAdsView, ResultWithRewardAdsViewContext> {
    ENGINE_TYPE(ResultWithRewardAdsViewController)
private:
    void OnInitialize() override {
        BaseController::OnInitialize();
        view->Close = [this] { Close(); };
        view->WatchAd = [this] { WatchAd(); };
    }
    void OnShow(bool resume) override {
        if (!resume) input->SetInputDelay(0.5f); // it may open while he still clicks, or uses keys
        // Binding and showing the reward happen on a resume too, while the delay and the coins
        // belong to the first show alone.
        m_Offer.Bind(context->AdInGameID);
        view->rewardControl->SetActive(true); // an earlier offer may have hidden it
        if (!resume && context->IsRewardWithoutAd) view->m_Coins->Play();
    }
    void OnRefresh(bool) override {
        // If the reward is due even without the advert, the offer gets nullptr in place of
        // rewardControl, so that it cannot hide a reward that does not depend on it. With no
        // advert allowed, or no offer bound, the whole advert block goes.
        if (context->IsAllowedAd && m_Offer)
            m_Offer.UpdateControls(
                view->buttonWatchAd, view->textWatchAd, context->IsRewardWithoutAd ? nullptr : view->rewardControl,
                view->textAdsUnavailable->Sceneling(), nullptr, PropertiesSetType::None, view->adsControl, true);
        else
            view->adsControl->SetActive(false);
        view->TitleText.SetValue(context->TitleText);
        view->RewardLabelText.SetValue(context->RewardLabelText);
        view->RewardText.SetValue(context->RewardText);
        view->CloseButtonText.SetValue(context->CloseButtonText);
    }

    /// Returns the context, which may be replaced before its callbacks run.
    engine::Payload Leave() {
        const engine::Payload kept = GetContext();
        // If there is no nested view to go back to, the last gameplay view takes over, so that the
        // player is not left on this screen.
        if (!viewsManager->BackNestedView()) viewsManager->ShowLastGameplayView();
        return kept;
    }
    void Close() {
        if (input->IsInputDelayed()) return;
        const engine::Payload kept = Leave();
        const auto closed = kept.As<ResultWithRewardAdsViewContext>();
        // OnClose is optional. It runs before the interstitial is tried, and a context that
        // displays a time gets no interstitial at all.
        if (closed->OnClose) closed->OnClose(*closed);
        if (!closed->IsTimeDisplayed) AdsUtils::TryInterstetialAd(gameplayDirector);
    }
    void WatchAd() {
        if (input->IsInputDelayed()) return;
        // Watches a copy, so that a new Bind on m_Offer while the screen is being left does not
        // touch the offer in use.
        RewardedAdOffer offer = m_Offer;
        // Leave runs while the lambda is built, thus before Watch begins. The lambda owns the
        // payload, so the context outlives the screen until the advert reports back.
        offer.Watch(this, [kept = Leave()](AdsShowResultType result) {
            const auto closed = kept.As<ResultWithRewardAdsViewContext>();
            // No result is filtered here: whether it earns the reward is for OnAdCompleted to
            // decide.
            if (closed && closed->OnAdCompleted) closed->OnAdCompleted(result, *closed);
        });
    }

    RewardedAdOffer m_Offer;
};

}

ENGINE_DESCRIBE(App::ResultWithRewardAdsView) {
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(buttonWatchAd);
    ENGINE_FIELD(textWatchAd);
    ENGINE_FIELD(text);
    ENGINE_FIELD(textReward);
    ENGINE_FIELD(textAdsUnavailable);
    ENGINE_FIELD(textButtonClose);
    ENGINE_FIELD(textRewardLabel);
    ENGINE_FIELD(adsControl);
    ENGINE_FIELD(rewardControl);
    ENGINE_FIELD(m_Coins);
}
ENGINE_DESCRIBE(App::ResultWithRewardAdsViewController) {}
