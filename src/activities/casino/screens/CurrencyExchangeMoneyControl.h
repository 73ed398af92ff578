#pragma once
#include "engine/scene/Component.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class Button;
class Image;
class Text;
}

namespace App {

class CurrencyExchangeDataContext;

/// Shows how much of one currency the player owns and leads to the exchange. With none it offers to change some money
/// once, or opens the exchange.
class CurrencyExchangeMoneyControl final : public engine::Component {
    ENGINE_TYPE(CurrencyExchangeMoneyControl)
public:
    void Initialize(CurrencyType currencyType);
    void Show();
    /// With false nothing is offered or opened yet: something else has the player's attention. What he has laid on a
    /// table is not shown.
    void Refresh(bool mayOffer = true, int laid = 0);
    void Hide();
    bool HasGameMoney() const { return Quantity() > 0; }

private:
    int Quantity() const;
    void Offer();
    void OpenExchange(bool isIgnorePostponed);

    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Text> currencyValue;
    engine::Ref<engine::Button> currencyExchangeButton;

    std::shared_ptr<CurrencyExchangeDataContext> dataContext;
    int m_FirstChips = 0; ///< that it offers; only where the way out changes them back
    bool isCheckCompleted = false;
    DurationTimer timerCheck;
};

}
