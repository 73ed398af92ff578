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

/// Shows how much of one currency the player owns and leads to the exchange. With none it opens the exchange once by
/// itself.
class CurrencyExchangeMoneyControl final : public engine::Component {
    ENGINE_TYPE(CurrencyExchangeMoneyControl)
public:
    void Initialize(CurrencyType currencyType);
    void Show();
    /// With false the exchange does not open by itself yet: something else has the player's attention.
    void Refresh(bool mayOffer = true);
    void Hide();
    bool HasGameMoney() const { return Quantity() > 0; }

private:
    int Quantity() const;
    void OpenExchange(bool isIgnorePostponed);

    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Text> currencyValue;
    engine::Ref<engine::Button> currencyExchangeButton;

    std::shared_ptr<CurrencyExchangeDataContext> dataContext;
    bool isCheckCompleted = false;
    DurationTimer timerCheck;
};

}
