/*
 * Shows the menus of a cash machine: the first one, the choice of hacking type and the choice of
 * investment. Views only bind buttons to actions, and their controllers fill those actions in
 * during OnInitialize. An action either calls the machine's context, which does the work and knows
 * what is available, or sends a message that carries the same context on to another menu. A
 * refused choice leaves the player in the menu with a sound, a text or an advert offer.
 */
#include "activities/money/atm/ATMContexts.h"
#include "activities/money/atm/screens/ATMOfferView.h"
#include "engine/ui/RectTransform.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/save/activities/BlockableActivitySaves.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/RewardsSettings.h"
#include "world/gameplay/LimitedGameModeHelper.h"

namespace App {

/// What the three menus of a cash machine share.
template <class View>
class ATMController : public BaseController<View, IATMContext> {
protected:
    // The context travels with the message, so the next menu can work on the same machine. The
    // explicit this is needed because the base class depends on a template parameter.
    void Send(engine::Name message) {
        ServiceLocator::SendMessage(message, this, this->context.template As<engine::Object>());
    }
    /// The action, after the click.
    std::function<void()> Clicking(std::function<void()> action) {
        // The click sounds before the action runs, since the action may replace this screen. The
        // result holds a pointer to this controller and must not be called after it is gone.
        return [this, action] { Feedback::Play(clickSound), action(); };
    }
    engine::Held<engine::AudioClip> clickSound, failedSound;
};

void ATMOfferView::OnRegisterInputs() {
    ActivityView::OnRegisterInputs();
    Bind(buttonDeposit, Deposit);
    Bind(buttonWithdraw, Withdraw);
    Bind(buttonHackingTypeOffer, HackingTypeOffer);
    Bind(buttonInvestmentTypesOffer, InvestmentTypesOffer);
    // Gives the focus a starting point for play without a pointer.
    SelectFirst(buttonDeposit);
}

void ATMOfferView::OnRefresh(bool) {
    // The texts are formatted again only when one of the two amounts has changed.
    if (!VarIsDirty(toDepositMoney, toWithdrawMoney)) return;
    textToDeposit->SetText(Feedback::Money(toDepositMoney.Value()));
    textToWithdraw->SetText(Feedback::Money(toWithdrawMoney.Value()));
}

engine::Ref<engine::RectTransform> ATMOfferView::WithdrawButtonRect() const {
    return buttonWithdraw->FindComponent<engine::RectTransform>();
}

class ATMOfferViewController final : public ATMController<ATMOfferView> {
    ENGINE_TYPE(ATMOfferViewController)
    void OnInitialize() override {
        BaseController::OnInitialize();
        // Closing does not go through Limited, so the tutorial cannot keep the player in the menu.
        view->Close = Clicking([this] { viewsManager->ShowLastGameplayView(); });
        view->Deposit = Limited(ATMAction::Deposit, [this] { context->Deposit(); });
        view->Withdraw = Limited(ATMAction::Withdraw, [this] { context->Withdraw(); });
        view->HackingTypeOffer = Limited(ATMAction::Hacking, [this] { Send(MessageID::ATM::HackingTypeOfferView); });
        view->InvestmentTypesOffer =
            Limited(ATMAction::Investment, [this] { Send(MessageID::ATM::InvestmentTypesOfferView); });
    }
    void OnRefresh(bool) override {
        // Without a machine the last amounts are left standing.
        if (!context) return;
        view->toDepositMoney.SetValue(context->ToDepositAmount());
        view->toWithdrawMoney.SetValue(context->ToWithdrawAmount());
    }
    /// The tutorial may forbid it.
    std::function<void()> Limited(ATMAction kind, std::function<void()> action) {
        constexpr int NotNowTextID = 4205;
        return [this, kind, allowed = Clicking(action)] {
            LimitedGameModeHelper::IsAllowedATMAction(gameplayDirector, kind)
                ? allowed()
                : Feedback::ShowRefusal(this, NotNowTextID);
        };
    }
};

class ATMHackingTypeOfferView final : public ActivityView<PanelType::ATMHackingTypeOffer> {
    ENGINE_TYPE(ATMHackingTypeOfferView)
public:
    Action HackTerminal, HackCreditCard;

private:
    void OnRegisterInputs() override {
        ActivityView::OnRegisterInputs();
        Bind(m_ButtonTerminalHacking, HackTerminal);
        Bind(m_ButtonCreditCardHacking, HackCreditCard);
        SelectFirst(m_ButtonTerminalHacking);
    }
    Button m_ButtonTerminalHacking, m_ButtonCreditCardHacking;
};

// Starts one of the two hacks, or explains why it cannot start.
class ATMHackingTypeOfferViewController final : public ATMController<ATMHackingTypeOfferView> {
    ENGINE_TYPE(ATMHackingTypeOfferViewController)
    using Kind = HackingMinigameType;

    void OnInitialize() override {
        BaseController::OnInitialize();
        // Goes back to the first menu, whereas closing that one returns to gameplay.
        view->Close = Clicking([this] { Send(MessageID::ATM::OfferView); });
        view->HackTerminal = Clicking([this] { Hack(Kind::HackingTerminal); });
        view->HackCreditCard = Clicking([this] { Hack(Kind::HackingCreditCard); });
    }
    void Hack(Kind kind) {
        constexpr int NoCardTextID = 4155;
        const bool isTerminal = kind == Kind::HackingTerminal;
        // The block is tested first, so a blocked hack leads to the advert offer even if it would
        // also be unavailable for another reason.
        if (!context->IsHackingUnblocked(kind)) return ShowBlocked(kind);
        // Each kind has its own availability test and its own start; the two must be chosen by the
        // same flag.
        if (isTerminal ? context->IsHackAvailable() : context->IsHackCreditCardAvailable())
            return isTerminal ? context->Hack() : context->HackCreditCard();
        Feedback::Play(failedSound);
        // An unavailable terminal gets the sound alone; for the card a text is shown as well.
        if (!isTerminal) Feedback::ShowRefusal(this, NoCardTextID);
    }
    // Returns a reference into the context's settings, so it should not be kept beyond them.
    const ReuseActionSetting& Period(Kind kind) const {
        const HackingSettings& rules = context->HackingSettings();
        return kind == Kind::HackingTerminal ? rules.HackingTerminalSettings().ResetDuration
                                             : rules.HackingCreditCardSettings().ResetDuration;
    }
    // The remaining time comes from the saved state of this kind, and its text format from the
    // settings of the same kind.
    std::string TimeLeft(Kind kind) const {
        const auto saves = ServiceLocator::Get<ATMSaveDataManager>();
        return TickProvider::GetFormatText(
            saves->GetRemainingTicks(context->ATMSaveData().m_ATMStateSaveData.GetData(kind)),
            Period(kind).ReuseSetting().DurationTextFormat());
    }
    // Tells how long the block still lasts and offers an advert that shortens it.
    void ShowBlocked(Kind kind) {
        constexpr int BlockedTextID = 4148;
        const bool isTerminal = kind == Kind::HackingTerminal;
        const ATMSettings& adverts = SettingsManager::RewardsSettings()->ATMSettings();
        const std::string& adID =
            isTerminal ? adverts.TerminalReduceBlockingTimeAdID() : adverts.CreditCardReduceBlockTimeAdID();
        const auto saves = ServiceLocator::Get<ATMSaveDataManager>();
        // Refers to the saved record itself, not a copy, so that the reduction reaches the
        // machine's real state.
        const engine::Ref<ATMHackingSaveData> tries = &context->ATMSaveData().m_ATMStateSaveData.GetData(kind);
        // The time left is put into the text once, as the offer opens. The callback captures its
        // two references by value because these locals are gone when it runs.
        Feedback::ShowBlockedOffer(viewsManager, engine::Format(Feedback::Text(BlockedTextID), TimeLeft(kind)),
                                   Feedback::AdRewardTime(adID), adID,
                                   [saves, tries](const DurationSettings& by) { saves->Reduce(*tries, by); });
    }
};

class InvestmentTypesOfferView final : public ActivityView<PanelType::InvestmentTypesOffer> {
    ENGINE_TYPE(InvestmentTypesOfferView)
public:
    Action StockExchange, BussinessInvestment;
    // A plain flag that is read while inputs are registered, so the controller has to set it
    // before then; a later change does not move the button.
    bool IsInvestmentAvailable = false;

private:
    void OnRegisterInputs() override {
        ActivityView::OnRegisterInputs();
        // The whole button disappears when investments are switched off, which is why the focus
        // starts on the other one.
        m_ButtonBussinessInvestment->Sceneling()->SetActive(IsInvestmentAvailable);
        Bind(m_ButtonStockExchange, StockExchange);
        Bind(m_ButtonBussinessInvestment, BussinessInvestment);
        SelectFirst(m_ButtonStockExchange);
    }
    Button m_ButtonStockExchange, m_ButtonBussinessInvestment;
};

class InvestmentTypesOfferViewController final : public ATMController<InvestmentTypesOfferView> {
    ENGINE_TYPE(InvestmentTypesOfferViewController)
    void OnInitialize() override {
        constexpr int NoDepositTextID = 4068;
        BaseController::OnInitialize();
        // Without a director the investment button stays hidden.
        view->IsInvestmentAvailable = gameplayDirector && gameplayDirector->GameConfig()->Investments().IsAvailable();
        view->Close = Clicking([this] { Send(MessageID::ATM::OfferView); });
        view->StockExchange = Clicking([this] {
            // Availability is asked at the click, so it reflects the machine at that moment. A
            // refusal here explains itself with a text.
            if (context->IsStockExchageAvailable()) return context->StockExchange();
            Feedback::Play(failedSound);
            Feedback::ShowText(this, Feedback::Text(NoDepositTextID));
        });
        view->BussinessInvestment = Clicking([this] {
            // A refusal here gives the failure sound without a text.
            context->IsBussinessInvestmentAvailable() ? context->BussinessInvestment() : Feedback::Play(failedSound);
        });
    }
};

}

ENGINE_DESCRIBE(App::ATMOfferView) {
    // The close button is not declared in this view; it comes from its base, as in the other two
    // menus.
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(buttonDeposit);
    ENGINE_FIELD(buttonWithdraw);
    ENGINE_FIELD(buttonHackingTypeOffer);
    ENGINE_FIELD(buttonInvestmentTypesOffer);
    ENGINE_FIELD(textToDeposit);
    ENGINE_FIELD(textToWithdraw);
}
// No failure sound is listed, as this controller does not play one: its refusals go through
// ShowRefusal.
ENGINE_DESCRIBE(App::ATMOfferViewController) { ENGINE_FIELD(clickSound); }
ENGINE_DESCRIBE(App::ATMHackingTypeOfferView) {
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(m_ButtonTerminalHacking);
    ENGINE_FIELD(m_ButtonCreditCardHacking);
}
ENGINE_DESCRIBE(App::ATMHackingTypeOfferViewController) {
    ENGINE_FIELD(clickSound);
    ENGINE_FIELD(failedSound);
}
ENGINE_DESCRIBE(App::InvestmentTypesOfferView) {
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(m_ButtonStockExchange);
    ENGINE_FIELD(m_ButtonBussinessInvestment);
}
ENGINE_DESCRIBE(App::InvestmentTypesOfferViewController) {
    ENGINE_FIELD(clickSound);
    ENGINE_FIELD(failedSound);
}
