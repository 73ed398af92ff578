/*
 * Provides the rows of the two stock tables: a header and a data row for the market, and the same
 * pair for the purchases. A data row receives its item in OnInitialize, copies the item's values
 * into its labels in OnRefresh, and on a click sends the item in a message. The message type is
 * what separates buying from selling.
 */
#include "activities/money/screens/ActivityScreen.h"
#include "activities/money/stocks/StockExchangeManager.h"
#include "activities/money/stocks/screens/StockColors.h"

namespace App {

// Adds background painting to any row base. A row without an image ignores the colour.
template <class Base>
class PaintedRow : public Base {
protected:
    void OnSetBackgroudColor(engine::Color color) override {
        if (const auto image = this->template FindComponent<engine::Image>()) image->SetColor(color);
    }
};

// Headers carry fixed content, so taking an item and refreshing are both empty.
class StockMarketHeaderRowHolder : public PaintedRow<RowViewHolderBase> {
    ENGINE_TYPE(StockMarketHeaderRowHolder)
    bool IsHeader() const override { return true; }
    void OnInitialize(const engine::Ref<IDataHolder>&) override {}
    void OnRefresh() override {}
};

// Behaves like the market header, but is a type of its own for the table of purchases.
class StockTransactionHeaderRowHolder final : public StockMarketHeaderRowHolder {
    ENGINE_TYPE(StockTransactionHeaderRowHolder)
};

/// A click sends its item.
template <class Item>
class StockRow : public PaintedRow<RowViewHolder<Item>> {
protected:
    using Label = engine::Ref<engine::Text>;
    virtual engine::Name Message() const = 0;
    // The base must take the item first. Listeners are cleared before adding one, since a row
    // initialised twice would otherwise send two messages for one click.
    void OnInitialize(const engine::Ref<IDataHolder>& item) override {
        RowViewHolder<Item>::OnInitialize(item);
        const auto button = this->template FindComponent<engine::Button>();
        button->Clicked().Clear();
        button->Clicked().Add(this, [this] {
            Feedback::Play(clickSound);
            // The item is looked up at the moment of the click, so the message carries what the
            // row holds then.
            ServiceLocator::SendMessage(Message(), this, this->HolderItem());
        });
    }

    Label name, quantity;
    engine::Held<ColorTypes> colorTypes;
    engine::Held<engine::AudioClip> clickSound;
};

class StockMarketViewDataRowHolder final : public StockRow<StockExchangeMarketData> {
    ENGINE_TYPE(StockMarketViewDataRowHolder)
    engine::Name Message() const override { return MessageID::Investments::BuyTransaction; }
    // A row without an item keeps its labels unchanged.
    void OnRefresh() override {
        const auto& stock = HolderItem();
        if (!stock) return;
        name->SetText(stock->StockName());
        currentPrice->SetText(std::to_string(stock->MarketPrice()));
        quantity->SetText(std::to_string(stock->Quantity));
        // A change of -4 appears as "-4" in the negative colour, and 0 in the neutral one.
        ShowSigned(*growthPrice, stock->ChangePrice(), *colorTypes);
    }
    Label currentPrice, growthPrice;
};

class StockTransactionDataRowHolder final : public StockRow<StockExchangeOwnedTransactionData> {
    ENGINE_TYPE(StockTransactionDataRowHolder)
    engine::Name Message() const override { return MessageID::Investments::SellTransaction; }
    void OnRefresh() override {
        const auto& purchase = HolderItem();
        if (!purchase) return;
        name->SetText(purchase->Name());
        quantity->SetText(std::to_string(purchase->Quantity()));
        netCostsPerUnit->SetText(std::to_string(purchase->NetCostsPerUnit()));
        netCosts->SetText(std::to_string(purchase->NetCosts()));
        // Market price and gain are read as stored values of the purchase, so they are as recent
        // as its last update.
        marketPrice->SetText(std::to_string(purchase->MarketPrice));
        ShowSigned(*gainLoss, purchase->GainLoss, *colorTypes);
    }
    Label netCostsPerUnit, netCosts, marketPrice, gainLoss;
};

}

ENGINE_DESCRIBE(App::StockMarketHeaderRowHolder) {}
ENGINE_DESCRIBE(App::StockTransactionHeaderRowHolder) {}
ENGINE_DESCRIBE(App::StockMarketViewDataRowHolder) {
    ENGINE_FIELD(name);
    ENGINE_FIELD(quantity);
    ENGINE_FIELD(colorTypes);
    ENGINE_FIELD(clickSound);
    ENGINE_FIELD(currentPrice);
    ENGINE_FIELD(growthPrice);
}
// The first four fields come from the StockRow template and are therefore repeated for each
// concrete row.
ENGINE_DESCRIBE(App::StockTransactionDataRowHolder) {
    ENGINE_FIELD(name);
    ENGINE_FIELD(quantity);
    ENGINE_FIELD(colorTypes);
    ENGINE_FIELD(clickSound);
    ENGINE_FIELD(netCostsPerUnit);
    ENGINE_FIELD(netCosts);
    ENGINE_FIELD(marketPrice);
    ENGINE_FIELD(gainLoss);
}
