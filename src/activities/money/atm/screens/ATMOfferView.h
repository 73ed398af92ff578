#pragma once
#include "activities/money/screens/ActivityScreen.h"
#include "foundation/gui/PanelType.h"

namespace App {

/// The first menu of a cash machine.
class ATMOfferView final : public ActivityView<PanelType::ATMOffer> {
    ENGINE_TYPE(ATMOfferView)
public:
    /// For the tutorial to point at.
    engine::Ref<engine::RectTransform> WithdrawButtonRect() const;

    Action Deposit, Withdraw, HackingTypeOffer, InvestmentTypesOffer;
    IntVar toDepositMoney{0}, toWithdrawMoney{0};

private:
    void OnRegisterInputs() override;
    void OnRefresh(bool) override;

    Button buttonDeposit, buttonWithdraw, buttonHackingTypeOffer, buttonInvestmentTypesOffer;
    Label textToDeposit, textToWithdraw;
};

}
