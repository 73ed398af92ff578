#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/save/CurrencyType.h"

namespace App {

class CurrencyExchangeManager;
class CurrencyInfo;
class MiniGameService;

/// An account of chips.
class ICasinoMoneyGameProvider {
public:
    virtual ~ICasinoMoneyGameProvider() = default;
    virtual void Win(int quantity) = 0;
    /// Does not check the balance: ask `CanBet` first.
    virtual void Bet(int quantity) = 0;
    virtual bool CanBet(int quantity) = 0;
    virtual int GetQuantity() = 0;
    virtual void PlayCashSound() = 0;
    virtual void PlayFailedSound() = 0;
};

/// Takes stakes from and pays winnings into the chips that the scene plays with. Every change is saved at once.
class CurrencyMoneyGameProvider : public GameplayManager, public ICasinoMoneyGameProvider {
    ENGINE_TYPE(CurrencyMoneyGameProvider)
public:
    int CurrencyQuantity() const;
    App::CurrencyType CurrencyType() const;
    /// Before that it has no currency.
    bool GetIsInitialized() const { return IsInitialized(); }

    void Win(int quantity) override;
    void Bet(int quantity) override;
    bool CanBet(int quantity) override;
    int GetQuantity() override { return CurrencyQuantity(); }
    void PlayCashSound() override;
    void PlayFailedSound() override;

protected:
    void OnInitialize() override;

private:
    engine::Ref<CurrencyExchangeManager> currencyExchangeManager;
    engine::Ref<MiniGameService> miniGameService;
    std::shared_ptr<CurrencyInfo> currencyInfo;
};

}
