/*
 * Shows one deposit in either of two states: open, with its ore, crew and assignment button, or
 * regenerating, with a countdown and possibly an advert. The remaining cooldown decides between
 * them, and the view redraws when a message reports a collapse, a revival, mined ore or an ended
 * contract. The controller's OnShow stores the deposit in depositSave, which the view's OnShow
 * dereferences, so it has to run first. Going to the hire screen or closing drops the pending
 * miner assignment through OnLeave; going to the upgrade screen does not.
 */
#include "activities/mining/BoringUtils.h"
#include "activities/mining/saves/BoringGameSaveEntity.h"
#include "activities/mining/screens/MiningView.h"
#include "activities/mining/world/DepositManager.h"
#include "activities/quests/tutorials/TutorialIDs.h"
#include "engine/core/Describe.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/contexts/ResultWithRewardAdsViewContext.h"
#include "foundation/input/InputActions.h"
#include "foundation/services/ads/RewardedAdOffer.h"
#include "foundation/settings/catalogues/AdsInGameSettings.h"

namespace App {

using engine::Payload;

/// One deposit and the miners who can work it; while it regenerates, its cooldown and an advert that shortens it.
class BoringDepositView final : public MinerAssignmentView {
    ENGINE_TYPE(BoringDepositView)
public:
    PanelType GetViewType() const override { return PanelType::BoringDeposit; }
    int HireDepositId() const override { return depositSave->DepositId; }
    // Derived from the cooldown at each call, so there is no flag to keep in step with it; a
    // remainder of exactly 0 counts as open.
    bool IsRegenerating() const { return depositSave->CooldownRemaining() > 0; }
    void RefreshSelection() override {
        activeMinersText->SetText(MiningTexts::Count(Deposits()->GetMinerCount(depositSave->DepositId),
                                                     BoringGameSettings::MaxMinersPerDeposit));
        MinerAssignmentView::RefreshSelection();
    }

    DepositSavePtr depositSave;
    Action Upgrade, WatchAd;
    Button watchAdButton;
    Label watchAdText;

private:
    int SelectedDepositId() const override { return depositSave->DepositId; }
    bool CanAssign() const override { return !IsRegenerating(); }

    void OnInitialize() override {
        MinerAssignmentView::OnInitialize();
        // Collapse and Revive arrive for whichever deposit changed; comparing addresses lets only
        // the one on screen redraw.
        const auto onChange = [this](const Payload& sender) {
            if (sender.As<DepositSaveEntity>().Get() == depositSave.get()) ToggleRegenerationState();
        };
        WhileShown(MessageID::BoringGame::Collapse, onChange);
        WhileShown(MessageID::BoringGame::Revive, onChange);
        // Needs no look at the sender: it rewrites this deposit's own amount, which does no harm
        // when another was mined.
        WhileShown(MessageID::BoringGame::Mine, [this](const Payload&) { RefreshRemainingOre(); });
        WhileShown(MessageID::BoringGame::ContractEnd, [this](const Payload& sender) {
            // The miner must still carry his deposit when this message arrives, or the comparison
            // fails.
            if (sender.As<MinerSaveEntity>()->DepositId == depositSave->DepositId) OnContractEnd();
        });
    }
    void OnShow(bool resume) override {
        MinerAssignmentView::OnShow(resume);
        // Brought up to date first, since the choice between the two states below rests on the
        // cooldown.
        depositSave->RefreshCoolDownRemaining();
        RefreshDepositSpecifics();
        ToggleRegenerationState();
    }
    void OnRegisterInputs() override {
        MinerAssignmentView::OnRegisterInputs();
        Bind(upgradeButton, m_input->AltGUI, Upgrade);
        inputs.OnClick(m_input->AltGUI2, Hire);
        inputs.OnClick(watchAdButton, WatchAd);
    }
    void OnRefresh(bool force) override {
        MinerAssignmentView::OnRefresh(force);
        if (IsRegenerating())
            cooldownTimeText->SetText(BoringContract(depositSave->CooldownRemaining()).remainingTimeText());
    }
    void RefreshDepositSpecifics() const {
        mineralIcon->SetSprite(depositSave->MineralType()->Icon());
        // Levels count from 0 but are shown from 1, so Level 0 reads as 1.
        levelText->SetText(
            engine::Format("{0} {1}", LocalizationManager::GetLocalizedText(levelPrefix), depositSave->Level + 1));
        mineralNameText->SetText(MiningTexts::DepositName(*depositSave) + " " +
                                 LocalizationManager::GetLocalizedText(nameSuffix));
    }
    void RefreshRemainingOre() const {
        remainingOreText->SetText(MineralType::FormatDepositAmounts(depositSave->RemainingAmount));
    }
    // Sets the controls from IsRegenerating rather than flipping them, so a repeated call gives
    // the same picture; it does clear the miner selection each time.
    void ToggleRegenerationState() {
        for (const Label& text : {cooldownTimeText, regenerationMessageText}) text->SetEnabled(IsRegenerating());
        // Here the parent is switched, so whatever shares it with the label disappears too.
        for (const Label& text : {remainingOreText, activeMinersText})
            text->Sceneling()->Parent()->SetActive(!IsRegenerating());
        assignButton->SetInteractable(!IsRegenerating());
        ClearAndRefreshMinerSelection();
        RefreshRemainingOre();
    }

    engine::Ref<engine::Image> mineralIcon;
    int nameSuffix = 11202, levelPrefix = 16103; ///< texts
    Label mineralNameText, levelText, remainingOreText, activeMinersText, regenerationMessageText, cooldownTimeText;
    Button upgradeButton;
};

// Connects the view to the DepositManager, which assigns the selected miners, and runs the advert
// offer.
class BoringDepositViewController final : public BaseController<BoringDepositView, DepositSaveEntity> {
    ENGINE_TYPE(BoringDepositViewController)
private:
    void OnInitialize() override {
        BaseController::OnInitialize();
        m_DepositManager = ServiceLocator::Get<DepositManager>();
        view->Assign = [this] { m_DepositManager->AssignSelectedMiners(); };
        view->Upgrade = [this] { viewsManager->ShowNestedView(PanelType::BoringDepositUpgrade, view->depositSave); };
        view->WatchAd = [this] { OnWatchAd(); };
        // The hire screen gets the deposit as its context, so a miner hired there joins it; the
        // assignment begun here is dropped.
        view->Hire = [this] {
            viewsManager->ShowNestedView(PanelType::BoringHire, view->depositSave);
            OnLeave();
        };
        view->Close = [this] {
            viewsManager->BackNestedView();
            OnLeave();
        };
    }
    void OnShow(bool) override {
        m_Offer.Bind(m_ReduceTimeAdInGameID);
        view->depositSave = context->shared_from_this();
        m_DepositManager->SelectDeposit(context->DepositId);
        const BoringGameSaveEntity& save = BoringUtils::Save();
        // The page on hiring appears only between the two steps: once Blasted is recorded and
        // until Hired is.
        if (save.HasTutorialStep(TutorialState::Blasted) && !save.HasTutorialStep(TutorialState::Hired))
            ServiceLocator::SendMessage(MessageID::Tutorials::ShowTutorialView, this, TutorialIDs::Boring::HIRE_MINER5);
    }
    void OnRefresh(bool) override {
        const auto button = view->watchAdButton->Sceneling();
        // An advert is worth offering only during a cooldown; hiding the button also keeps
        // OnWatchAd from being reached without an offer.
        if (!m_Offer || !view->IsRegenerating()) return button->SetActive(false);
        m_Offer.UpdateControls(view->watchAdButton, view->watchAdText, nullptr, nullptr, nullptr,
                               PropertiesSetType::None, button);
    }
    void OnLeave() {
        m_DepositManager->ClearAssignmentHashSets();
        ServiceLocator::SendMessage(MessageID::Tutorials::CloseTutorialView, this);
    }
    void OnWatchAd() {
        constexpr int TitleTextID = 11241, LabelTextID = 4084, RewardTextID = 11240, CloseTextID = 4179;
        const auto offer = std::make_shared<ResultWithRewardAdsViewContext>();
        offer->TitleText = LocalizationManager::GetLocalizedText(TitleTextID);
        offer->RewardLabelText = LocalizationManager::GetLocalizedText(LabelTextID);
        offer->RewardText = engine::Format(LocalizationManager::GetLocalizedText(RewardTextID),
                                           m_Offer.Item->Data().RewardTime().GetFormattedText());
        offer->CloseButtonText = LocalizationManager::GetLocalizedText(CloseTextID);
        offer->IsRewardWithoutAd = false;
        offer->AdInGameID = m_ReduceTimeAdInGameID;
        // The reward is given in this callback, not when the offer opens, because the advert may
        // not be watched to its end.
        offer->OnAdCompleted = {this, &BoringDepositViewController::OnAdCompleted};
        viewsManager->ShowNestedView(PanelType::ResultWithRewardAds, offer);
    }
    void OnAdCompleted(AdsShowResultType result) {
        if (result != AdsShowResultType::Completed) return;
        view->depositSave->MiningCooldownAdReward();
        // Saved straight away, so the shortened cooldown does not depend on a later save.
        m_DepositManager->SaveDeposits();
    }

    std::string m_ReduceTimeAdInGameID;
    engine::Ref<DepositManager> m_DepositManager;
    RewardedAdOffer m_Offer;
};

}

// depositSave and the callbacks are left out; the controller fills them when it initializes and
// when it is shown.
ENGINE_DESCRIBE(App::BoringDepositView) {
    ENGINE_FIELD(mineralIcon);
    ENGINE_FIELD(nameSuffix);
    ENGINE_FIELD(levelPrefix);
    ENGINE_FIELD(mineralNameText);
    ENGINE_FIELD(levelText);
    ENGINE_FIELD(remainingOreText);
    ENGINE_FIELD(activeMinersText);
    ENGINE_FIELD(regenerationMessageText);
    ENGINE_FIELD(cooldownTimeText);
    ENGINE_FIELD(watchAdText);
    ENGINE_FIELD(upgradeButton);
    ENGINE_FIELD(watchAdButton);
}
// Nothing in the class assigns the advert's id, so it has to arrive through this entry.
ENGINE_DESCRIBE(App::BoringDepositViewController) { ENGINE_FIELD(m_ReduceTimeAdInGameID); }
