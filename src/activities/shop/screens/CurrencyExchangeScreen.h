#pragma once
#include "foundation/gui/IPauseKeyTaker.h"
#include "foundation/gui/PanelType.h"
#include "foundation/save/wallet/CurrencyExchangeManager.h"
#include "world/gui/BaseController.h"

namespace App {

class CurrencyExchangeMoneyControl;
class QuantityControl;
class SavePropertyBase;

class CurrencyExchangeScreenView final : public BaseView, public IPauseKeyTaker {
    ENGINE_TYPE(CurrencyExchangeScreenView)
public:
    PanelType GetViewType() const override { return PanelType::CurrencyExchange; }
    bool IsGameplayView() const override { return true; }
    bool TakePauseKey() override;

    engine::Ref<QuantityControl> quantityControl;
    engine::Ref<engine::Button> buyButton, cancelButton, switchButton;
    engine::Ref<engine::Text> exchangeText, exchangeRateText, costsText;

private:
    void OnShow(bool resume) override;
};

/// Turns game money into a casino's chips, and back.
class CurrencyExchangeScreenViewController final
    : public BaseController<CurrencyExchangeScreenView, CurrencyExchangeDataContext> {
    ENGINE_TYPE(CurrencyExchangeScreenViewController)
public:
    bool IsRevertToGameMoney() const { return isRevertToGameMoney; }
    void SetIsRevertToGameMoney(bool value) { isRevertToGameMoney = value; }

private:
    void OnShow(bool resume) override;
    void OnHide(bool suspend) override;
    void OnRefresh(bool force) override;
    void OnBuy();
    void OnSwitch();
    void OnCancel();
    void InitializeQuantity();
    int MaxQuantity() const; ///< that the player can pay for
    int Rate() const;        ///< chips for one unit of game money

    engine::Ref<CurrencyExchangeManager> exchange;
    engine::Ref<CurrencyExchangeMoneyControl> m_Chips; ///< the table's, where it shows them beside this screen
    std::shared_ptr<CurrencyExchangeDataContext> m_SceneContext; ///< for a screen that was opened without one
    bool isRevertToGameMoney = false; ///< chips are sold; the quantity then counts game money
    ListenerScope m_Buttons{this};
};

}
