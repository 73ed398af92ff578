/*
 * Runs the fight club's dialogs, from their opening to the panel that follows them. A popup fills
 * its texts, binds its buttons and, once answered, stops listening, plays its closing animation
 * and raises `dialogClosedEvent`, whose listener asks `NextPanel` where to go. Fees are paid and
 * fights set up through the shared `PrisonFightManager` before the closing starts, because the
 * panel that opens next reads its state from there. Derived popups supply texts, handlers and
 * destination, while the closing sequence stays in their base class. The popup manager itself adds
 * challenge progress on a win and tries an ad after a defeat.
 */
#include "activities/loot/screens/DoubledRewardView.h"
#include "activities/panels/AnimatedPanels.h"
#include "activities/prison/PrisonFightManager.h"
#include "activities/prison/screens/PrisonFightPopupManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/ui/PanelAnimator.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/controls/GuiEffects.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/services/ads/AdsUtils.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/settings/catalogues/MinigameSettings.h"

namespace App {

using engine::Button, engine::Ref, engine::Text;

// Progress is sent at the moment of showing and does not wait for an answer, so a second call for
// the same fight would count twice.
void PrisonFightPopupManager::ShowWinMoneyPopup() {
    ShowPopup(winMoneyPopup);
    ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this, ChallengeType::FinishFightingPitFights);
}

// The ad is tried right after the base class has been told to close, not from within `closed`.
// `closed` is moved away by then and must not be used below that call.
void PrisonFightPopupManager::ClosePopup(const Ref<engine::PanelAnimator>& popup, std::function<void()> closed) {
    PopupManager::ClosePopup(popup, std::move(closed));
    if (popup == lostPopup) AdsUtils::TryInterstetialAd(ServiceLocator::Get<GameplayDirectorBase>());
}

class PrisonFightUITransitionsManager final : public UITransitionsManager {
    ENGINE_TYPE(PrisonFightUITransitionsManager)
public:
    void ViewMenu() override { m_panelManager->OpenPanel(PanelType::PrisonFightMainMenu, false); }

private:
    // With an `MvcApp` in the scene, the panel manager is a new component on its sceneling;
    // without one, `GetPanelManager` supplies it. Either way `Init` must follow, before `ViewMenu`
    // opens a panel.
    void OnRun() override {
        viewsManager = ServiceLocator::Get<ViewsManager>();
        m_mvcApp = engine::Scenes::Find<MvcApp>(true);
        m_panelManager = m_mvcApp ? m_mvcApp->Sceneling()->AddComponent<BasePanelManager>() : GetPanelManager();
        m_panelManager->Init(this);
    }
};

/// What the club's popups share. A popup stops listening as soon as it starts to close, so that nothing is paid twice.
class PrisonFightPopupView : public BasePopupView {
    ENGINE_TYPE(PrisonFightPopupView)
public:
    // The listener calls `NextPanel` when the event is raised, not when it is added, so the answer
    // can depend on what the player did in the popup.
    void Initialize() override {
        BasePopupView::Initialize();
        fightManager = ServiceLocator::Get<PrisonFightManager>();
        dialogClosedEvent.Add(this, [this] {
            m_panelManager->UnregisterCurrentPanelInputs(); // during its outro it would open the popup again
            m_panelManager->OpenPanel(NextPanel(), true);
        });
    }
    // Drops what `Bind` and `inputs` have added. Without it, a popup shown again would hold its
    // handlers twice and one press would run them both.
    void UnregisterInputs() override {
        BasePopupView::UnregisterInputs();
        inputs.Clear();
    }

protected:
    /// Opens after the closing animation.
    virtual PanelType NextPanel() const { return PanelType::PrisonFightMainMenu; }
    // Inputs go first, through the virtual method, so that a derived popup can silence what it
    // hosts as well. The callback runs after the animation, when the popup may be gone, hence the
    // test of `self`. With `raisesEvent` false no panel is opened afterwards.
    void ClosePopup(bool raisesEvent = true) {
        UnregisterInputs();
        m_popupManager->CloseCurrentDialog([self = Ref(this), raisesEvent] {
            if (self && raisesEvent) self->dialogClosedEvent.Raise();
        });
    }
    // Gives a button on screen and an input action the same effect, so both paths pass the same
    // checks.
    void Bind(const Ref<Button>& button, ButtonAction& action, const std::function<void()>& call) {
        inputs.OnClick(button, call);
        inputs.OnClick(action, call);
    }
    // The numbers fill the placeholders of the localized text in the order given; a translation
    // has to expect that order.
    static std::string TextWith(int textID, auto... numbers) {
        return engine::Format(LocalizationManager::GetLocalizedText(textID), numbers...);
    }

    Ref<Button> closeButton;
    Ref<PrisonFightManager> fightManager;
    ListenerScope inputs{this};
};

/// A popup with prices. The second of the two quick presses that opened it pays nothing.
class PrisonFightFeePopupView : public PrisonFightPopupView {
    ENGINE_TYPE(PrisonFightFeePopupView)
protected:
    // The delay works together with `IsInputDelayed`, which the paying handlers ask before they
    // take money. The handlers that cancel do not ask.
    void OnShown() override { m_input->SetInputDelay(0.5f); }
};

// Three offers of a quick fight. An accepted one charges its fee, lets the manager set the fight
// up and leads to the pre-fight screen; the prize is merely displayed here.
class PrisonFightDifficultyPopupView final : public PrisonFightFeePopupView {
    ENGINE_TYPE(PrisonFightDifficultyPopupView)
    void RegisterInputs() override {
        BasePopupView::RegisterInputs();
        // Read at each registration, so captions and fees come from the same settings.
        const auto settings = SettingsManager::PrisonFightSettings();
        Offer(easyButton, easyButtonText, easyButtonTextId, settings->QuickFight_EasyEnterFee,
              settings->QuickFight_EasyWinMoney, &PrisonFightManager::QuickFightEasy);
        Offer(moderateButton, moderateButtonText, moderateButtonTextId, settings->QuickFight_ModerateEnterFee,
              settings->QuickFight_ModerateWinMoney, &PrisonFightManager::QuickFightModerate);
        Offer(hardButton, hardButtonText, hardButtonTextId, settings->QuickFight_HardEnterFee,
              settings->QuickFight_HardWinMoney, &PrisonFightManager::QuickFightHard);
        // Cancelling must not raise the event: `NextPanel` names the pre-fight screen here, and no
        // fight has been set up for it.
        Bind(closeButton, m_input->No, [this] { ClosePopup(false); });
        // Gamepad and keyboard need a selected button to start navigating from.
        if (InputHelperManager::IsGamepad() || InputHelperManager::IsKeyboard()) easyButton->Select();
    }
    // The caption takes the fee first and the prize second: 100 and 250 fill the first placeholder
    // with 100, the next with 250. The handler keeps its own copy of the fee, so the sum charged
    // is the one displayed.
    void Offer(const Ref<Button>& button, const Ref<Text>& caption, int textID, int fee, int prize,
               void (PrisonFightManager::*setUp)()) {
        caption->SetText(TextWith(textID, fee, prize));
        inputs.OnClick(button, [this, fee, setUp] {
            // The delay is tested first, so a press that comes too early never reaches the
            // payment. If the payment fails, the popup stays open for another choice.
            if (m_input->IsInputDelayed() || !fightManager->TryPayFee(fee, false)) return;
            ((*fightManager).*setUp)();
            // Comes after the setup, since the pre-fight screen asks the manager for its fighters
            // when it is shown.
            ClosePopup();
        });
    }
    PanelType NextPanel() const override { return PanelType::PrisonFightPreFight; }

    Ref<Button> easyButton, moderateButton, hardButton;
    Ref<Text> easyButtonText, moderateButtonText, hardButtonText;
    // These IDs are not among the described fields below, so they are changed here.
    int easyButtonTextId = 19206, moderateButtonTextId = 19207, hardButtonTextId = 19208;
};

// Sells entry to the tournament. Unlike the difficulty popup, it also closes when the payment
// fails, and `NextPanel` then leads back to the menu.
class PrisonFightTournamentFeePopup final : public PrisonFightFeePopupView {
    ENGINE_TYPE(PrisonFightTournamentFeePopup)
    void RegisterInputs() override {
        BasePopupView::RegisterInputs();
        const int fee = SettingsManager::PrisonFightSettings()->TournamentEnterFee;
        enterButtonText->SetText(TextWith(enterFeeTextId, fee));
        m_PrizeText->SetText(
            GetFormatWithSymbol(CurrencyType::GameMoney, SettingsManager::PrisonFightSettings()->TournamentWinMoney));
        // Cancelling may raise the event here, because without an entry `NextPanel` answers with
        // the main menu.
        Bind(closeButton, m_input->No, [this] { ClosePopup(); });
        Bind(enterButton, m_input->Yes, [this, fee] {
            if (m_input->IsInputDelayed()) return;
            // The definitions are loaded after a successful payment, and before closing, so the
            // bracket has its pairings when its panel opens.
            if (fightManager->TryPayFee(fee, true)) fightManager->LoadTournamentDefinitions();
            ClosePopup();
        });
    }
    // Asks the manager instead of remembering the button, so paying, failing to pay and cancelling
    // need no flag of their own.
    PanelType NextPanel() const override {
        return fightManager->EnteredTournament() ? PanelType::PrisonFightTournament : PanelType::PrisonFightMainMenu;
    }

    Ref<Button> enterButton;
    Ref<Text> enterButtonText, m_PrizeText;
    int enterFeeTextId = 19233;
};

/// Hosts the doubled-reward dialog, which pays.
class PrisonFightWinPlayerPopupView final : public PrisonFightPopupView {
    ENGINE_TYPE(PrisonFightWinPlayerPopupView)
    void Initialize() override {
        PrisonFightPopupView::Initialize();
        // The hosted dialog decides when this popup ends: its `Closed` event starts the usual
        // closing sequence, which leads to the main menu.
        doubledRewardViewController->Closed.Add(this,
                                                [this](const Ref<DoubledRewardViewController>&) { ClosePopup(); });
        doubledRewardViewController->ForceInitialize();
    }
    void OnShown() override {
        // The rewards are set up before the view is shown and refreshed, so that it has amounts to
        // draw.
        doubledRewardViewController->SetupRewards();
        doubledRewardView->OnShow();
        doubledRewardView->ForceRefresh();
        m_Coins->Play();
    }
    void RegisterInputs() override {
        BasePopupView::RegisterInputs();
        doubledRewardView->RegisterInputs();
    }
    // `ClosePopup` calls this at its start, so the hosted dialog takes no more presses during the
    // closing animation either.
    void UnregisterInputs() override {
        PrisonFightPopupView::UnregisterInputs();
        doubledRewardView->UnregisterInputs(false);
    }

    Ref<DoubledRewardView> doubledRewardView;
    Ref<GuiParticles> m_Coins;
    Ref<DoubledRewardViewController> doubledRewardViewController;
};

/// A message that any answer closes.
class PrisonFightMessagePopup : public PrisonFightPopupView {
    ENGINE_TYPE(PrisonFightMessagePopup)
    void RegisterInputs() override {
        BasePopupView::RegisterInputs();
        Bind(closeButton, m_input->No, [this] { ClosePopup(); });
        // The confirm action has no button of its own here, so it is added beside the pair that
        // `Bind` makes.
        inputs.OnClick(m_input->Yes, [this] { ClosePopup(); });
    }
};

// Two lines of text: what happened, then what it cost. A bet gives 19226 and 19225, a tournament
// 19223 and 19224, a quick fight 19223 and 19225.
class PrisonFightLostPopupView final : public PrisonFightMessagePopup {
    ENGINE_TYPE(PrisonFightLostPopupView)
    void OnShown() override {
        // Has to be read before the main menu opens, which sets the source back to `Unknow` on a
        // fresh show.
        const FightSource source = fightManager->CurrentFightSource;
        // Without this return, the choices below would report a lost fight and lost money.
        if (source == FightSource::Unknow) return messageText->SetText("Error Unknown fightSource");
        const int what = source == FightSource::Bet ? badBetTextId : lostFightTextId;
        const int cost = source == FightSource::Tournament ? tournamentLostTextId : moneyLostTextId;
        messageText->SetText(LocalizationManager::GetLocalizedText(what) + "\n" +
                             LocalizationManager::GetLocalizedText(cost));
    }

    Ref<Text> messageText;
    int lostFightTextId = 19223, tournamentLostTextId = 19224, moneyLostTextId = 19225, badBetTextId = 19226;
};

class PrisonFightTournamentContinuePopup final : public PrisonFightMessagePopup {
    ENGINE_TYPE(PrisonFightTournamentContinuePopup)
    void OnShown() override {
        // Tells how many rounds remain: with 3 rounds and a level of 1, the text receives 2.
        message->SetText(
            TextWith(messageTextId, PrisonFightManager::TournamentRounds - fightManager->LeaderboardLevel));
    }
    // Both answers lead to the bracket; giving up is done there, by its exit button.
    PanelType NextPanel() const override { return PanelType::PrisonFightTournament; }

    Ref<Text> message;
    int messageTextId = 19228;
};

}

ENGINE_DESCRIBE(App::PrisonFightPopupManager) {
    ENGINE_FIELD(quickFightDifficultyPopup);
    ENGINE_FIELD(winMoneyPopup);
    // `ClosePopup` compares against this reference to recognise a defeat.
    ENGINE_FIELD(lostPopup);
    ENGINE_FIELD(tournamentEnterPopup);
    ENGINE_FIELD(tournamentContinuePopup);
}
ENGINE_DESCRIBE(App::PrisonFightAdSkipManager) {}
ENGINE_DESCRIBE(App::PrisonFightUITransitionsManager) {}
// `closeButton` is listed here and not again in the derived popups that bind it.
ENGINE_DESCRIBE(App::PrisonFightPopupView) { ENGINE_FIELD(closeButton); }
ENGINE_DESCRIBE(App::PrisonFightFeePopupView) {}
ENGINE_DESCRIBE(App::PrisonFightDifficultyPopupView) {
    ENGINE_FIELD(easyButton);
    ENGINE_FIELD(moderateButton);
    ENGINE_FIELD(hardButton);
    ENGINE_FIELD(easyButtonText);
    ENGINE_FIELD(moderateButtonText);
    ENGINE_FIELD(hardButtonText);
}
ENGINE_DESCRIBE(App::PrisonFightTournamentFeePopup) {
    ENGINE_FIELD(enterButton);
    ENGINE_FIELD(enterButtonText);
    ENGINE_FIELD(m_PrizeText);
}
ENGINE_DESCRIBE(App::PrisonFightWinPlayerPopupView) {
    ENGINE_FIELD(doubledRewardView);
    ENGINE_FIELD(doubledRewardViewController);
    ENGINE_FIELD(m_Coins);
}
ENGINE_DESCRIBE(App::PrisonFightMessagePopup) {}
ENGINE_DESCRIBE(App::PrisonFightLostPopupView) { ENGINE_FIELD(messageText); }
ENGINE_DESCRIBE(App::PrisonFightTournamentContinuePopup) { ENGINE_FIELD(message); }
