#pragma once
#include "activities/money/minigames/Minigame.h"

// What the screens ask of a cash machine.
namespace App {

class ATMSaveData;
struct HackingSettings;
enum class HackingMinigameType : int32_t;

class IATMContext {
public:
    virtual ~IATMContext() = default;
    /// Until the terminal has paid its largest reward since the scene began.
    virtual bool IsHackAvailable() const = 0;
    /// The player has a card to use up.
    virtual bool IsHackCreditCardAvailable() const = 0;
    virtual int ToDepositAmount() const = 0;
    virtual int ToWithdrawAmount() const = 0;
    virtual bool IsStockExchageAvailable() const = 0;
    virtual bool IsBussinessInvestmentAvailable() const = 0;
    virtual App::ATMSaveData& ATMSaveData() = 0;
    virtual const App::HackingSettings& HackingSettings() const = 0;
    /// Begins a new period first, if one is due.
    virtual bool IsHackingUnblocked(HackingMinigameType type) = 0;
    virtual void Hack() = 0;
    virtual void HackCreditCard() = 0;
    virtual void Deposit() = 0;
    virtual void Withdraw() = 0;
    virtual void StockExchange() = 0;
    virtual void BussinessInvestment() = 0;
};

class IHackingTerminalMinigameContext {
public:
    virtual ~IHackingTerminalMinigameContext() = default;
    virtual float Penalization() const = 0; ///< seconds
    virtual float TimeLimit() const = 0;    ///< seconds
    void FinishMinigame(MinigameResult result) { FinishTerminal(result); }

protected:
    virtual void FinishTerminal(MinigameResult result) = 0;
};

class IHackingCreditCardMinigameContext {
public:
    virtual ~IHackingCreditCardMinigameContext() = default;
    void FinishMinigame(MinigameResult result) { FinishCreditCard(result); }

protected:
    virtual void FinishCreditCard(MinigameResult result) = 0;
};

}
