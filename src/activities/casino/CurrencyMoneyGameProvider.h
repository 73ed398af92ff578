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
///
/// While there are stakes on the table, each game reports their value if the player leaves now. That is kept in
/// the store for the next visit, so neither leaving nor a phone that ends the game costs anything.
class CurrencyMoneyGameProvider : public GameplayManager, public ICasinoMoneyGameProvider {
    ENGINE_TYPE(CurrencyMoneyGameProvider)
public:
    int CurrencyQuantity() const;
    App::CurrencyType CurrencyType() const;
    /// Until then it has no currency.
    bool GetIsInitialized() const { return IsInitialized(); }

    void Win(int quantity) override;
    void Bet(int quantity) override;
    bool CanBet(int quantity) override;
    int GetQuantity() override { return CurrencyQuantity(); }
    /// All chips into money: no other table takes them.
    void ChangeBack();
    void PlayCashSound() override;
    void PlayFailedSound() override;
    void SetOnTable(int quantity);
    /// Chips on the table that are still his: the round has not begun. The balance is shown without them.
    void SetLaid(int quantity) { m_Laid = quantity; }
    int Laid() const { return m_Laid; }

protected:
    void OnInitialize() override;

private:
    std::string OnTableKey() const;

    engine::Ref<CurrencyExchangeManager> currencyExchangeManager;
    engine::Ref<MiniGameService> miniGameService;
    std::shared_ptr<CurrencyInfo> currencyInfo;
    int m_OnTable = 0, m_Laid = 0;
};

}
