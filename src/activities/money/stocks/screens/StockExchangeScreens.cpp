/*
 * Runs the stock exchange screens: the market, the player's purchases, buying and selling. Each
 * screen pairs a view, which holds the widgets and binds inputs to actions, with a controller,
 * which fills in those actions and works on the shared StockExchangeManager. Controllers fetch the
 * exchange in OnShow, so their refreshes and trades rely on the screen having been shown. The two
 * trade controllers also need a context, the stock or purchase in question, and skip their refresh
 * without it. Market days come from a timer on the market screen, which a watched advert can
 * shorten.
 */
#include "activities/loot/screens/RewardAdControls.h"
#include "activities/money/screens/ActivityScreen.h"
#include "activities/money/stocks/StockExchangeManager.h"
#include "activities/money/stocks/screens/StockColors.h"
#include "engine/input/Input.h"
#include "engine/ui/InputField.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/controls/UIEffects.h"
#include "foundation/input/touch/JoystickNumericValueControl.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/services/ads/RewardedAdOffer.h"
#include "foundation/settings/catalogues/AdsInGameSettings.h"

namespace App {

using engine::Format, engine::Held, engine::Ref;

// Common base of the four controllers. Context is the item a screen is opened for; the market and
// the list of purchases keep the default, as they work on whole tables.
template <class View, class Context = engine::Payload>
class StockController : public BaseController<View, Context> {
protected:
    // Derived controllers call this first in their own OnShow, because their next lines already
    // use exchange.
    void OnShow(bool) override {
        exchange = ServiceLocator::Get<StockExchangeManager>();
        exchange->InitializeData();
    }
    // The returned action keeps a pointer to this controller, so it must not outlive it.
    std::function<void()> Opens(PanelType screen) {
        return [this, screen] { Feedback::Play(clickSound), this->viewsManager->ShowView(screen); };
    }
    const StockExchangeCalculationProvider& Prices() const { return exchange->CalculationProvider(); }
    // Gives the table references to the row objects the exchange holds, not copies, so changes
    // made to those objects can appear at the next refresh. The data is set before the table is
    // shown.
    template <class T>
    static void ShowRows(RowsContainerView& table, const StockExchangeManager::Rows<T>& rows) {
        engine::List<Ref<T>> items;
        for (const auto& row : rows) items.Add(row.get());
        table.SetData(items);
        table.OnShow();
    }

    Ref<StockExchangeManager> exchange;
    Held<engine::AudioClip> clickSound, failedSound, cashSound, rewardSound;
};

template <PanelType Type>
class StockView : public ActivityView<Type> {
protected:
    // The shared part may be missing, in which case the screen simply opens without the score
    // snippet.
    void OnShow(bool resume) override {
        ActivityView<Type>::OnShow(resume);
        if (this->shared) this->shared->scoreSnippet.SetActive(true);
    }
};

// --- The market

class StockExchangeMarketScreenView final : public StockView<PanelType::StockExchangeMarket> {
    ENGINE_TYPE(StockExchangeMarketScreenView)
public:
    Action ReduceTime, ShowOwnedTransactions;
    Label textDay, textDeposit, textValue, textGain, textCountdown;
    Ref<ReuseRewardAdsButton> buttonReduceTime;
    Button buttonOwned;
    Ref<RowsContainerView> rows;
    Ref<UIEffectBase> transactionEffect;

private:
    // The base registers its inputs first; then the two market buttons get their own actions, and
    // the focus starts on a button inside the table.
    void OnRegisterInputs() override {
        StockView::OnRegisterInputs();
        Bind(buttonOwned, ShowOwnedTransactions, &InputActions::AltGUI);
        Bind(buttonReduceTime->Button(), ReduceTime, &InputActions::AltGUI2);
        SelectFirst(rows->Sceneling()->FindInChildren<engine::Button>());
    }
};

// Fills the market table and turns elapsed real time into market days. The timer's state lives in
// the exchange's save data, so each change to it here is followed by SaveReuseTime.
class StockExchangeMarketScreenViewController final : public StockController<StockExchangeMarketScreenView> {
    ENGINE_TYPE(StockExchangeMarketScreenViewController)
    void OnInitialize() override {
        view->Close = [this] { Feedback::Play(clickSound), viewsManager->ShowLastGameplayView(); };
        view->ShowOwnedTransactions = Opens(PanelType::StockExchageOwnedTransactions);
        // The inner ReduceTime() is the controller's method, not the view's action of the same
        // name. An advert that was not completed shortens nothing.
        view->ReduceTime = [this] {
            m_Advert.Watch(this, [this](AdsShowResultType result) {
                if (result == AdsShowResultType::Completed) ReduceTime();
            });
        };
        // One completion can stand for several days: a count of 3 generates three days, and a
        // count of 250000 is cut to 100000. The countdown restarts only after the days exist, and
        // the restarted time is saved last.
        m_Timer.ReuseCompleted.Add(this, [this](const ReuseActionResult& result) {
            exchange->GenerateNextDay(std::min(result.TargetReceivedCount, MostDays));
            m_Timer.RestartData(exchange->ReuseActionSaveData(), result);
            exchange->SaveReuseTime();
        });
    }
    void OnShow(bool resume) override {
        StockController::OnShow(resume);
        // Binding comes before the button is initialised, because the button takes the advert's
        // Result and Item.
        m_Advert.Bind(m_AdInGameSettingsItem);
        view->buttonReduceTime->Initialize(AdvertisimentManager::Instance(), m_Advert.Result, m_Advert.Item);
        m_Timer.Initialize(exchange->ReuseActionSaveData(), m_ReuseDurationSettings);
        exchange->SaveReuseTime();
        ShowRows(*view->rows, exchange->MarketData());
        // The effect marks that the player owns something. It is decided on showing the screen,
        // not on each refresh.
        exchange->OwnedTransactionData().IsEmpty() ? view->transactionEffect->Deactivate()
                                                   : view->transactionEffect->Activate(0, false, 0);
    }
    // Checking the timer comes first, so that the day, deposit and totals below are read after it.
    // The helper joins a translated label and an amount, for example 250 becomes "label: 250₡".
    void OnRefresh(bool) override {
        const int64_t left = m_Timer.Check().TargetReceivedInTicks;
        const auto line = [](int textID, int amount) { return Format("{0}: {1}₡", Feedback::Text(textID), amount); };
        view->textDay->SetText(std::to_string(exchange->CurrentDayID()));
        view->textDeposit->SetText(line(4101, exchange->BankDeposit()));
        view->textValue->SetText(line(4063, Prices().GetTotalMarketPrice()));
        view->textGain->SetText(line(4064, Prices().GetTotalGainLoss()));
        view->textCountdown->SetText(Format("{0}: {1}", Feedback::Text(4078),
                                            TickProvider::GetFormatText(left, TickFormatType::HoursMinutesSeconds)));
        view->buttonReduceTime->UpdateState();
        view->rows->Refresh();
    }
    // Runs after a completed advert. The reward time is copied once, so the amount taken off the
    // timer is the same one the message names.
    void ReduceTime() {
        constexpr int ShortenedTextID = 4091;
        const DurationSettings by = m_Advert.Item->Data().RewardTime();
        m_Timer.Reduce(&by);
        exchange->SaveReuseTime();
        Feedback::Play(rewardSound);
        Feedback::ShowText(
            this, Feedback::Colored(Format(Feedback::Text(ShortenedTextID), by.GetFormattedText()), Feedback::Green));
    }

    static constexpr int MostDays = 100'000; ///< caught up at once: a wrong clock must not hang the game
    std::string m_AdInGameSettingsItem;
    DurationSettings m_ReuseDurationSettings; ///< one market day
    // Counts in UTC, so a new time zone or the switch to summer time does not shift the countdown.
    ReuseActionController m_Timer{DateTimeType::Utc};
    RewardedAdOffer m_Advert;
};

// --- The holdings

class StockExchangeOwnedTransactionsScreenView final : public StockView<PanelType::StockExchageOwnedTransactions> {
    ENGINE_TYPE(StockExchangeOwnedTransactionsScreenView)
public:
    Ref<RowsContainerView> rows;

private:
    void OnRegisterInputs() override {
        StockView::OnRegisterInputs();
        SelectFirst(rows->Sceneling()->FindInChildren<engine::Button>());
    }
    void OnRefresh(bool) override { rows->Refresh(); }
};

// Lists the purchases. Closing leads back to the market, not out of the exchange.
class StockExchangeOwnedTransactionsScreenViewController final
    : public StockController<StockExchangeOwnedTransactionsScreenView> {
    ENGINE_TYPE(StockExchangeOwnedTransactionsScreenViewController)
    void OnInitialize() override { view->Close = Opens(PanelType::StockExchangeMarket); }
    void OnShow(bool resume) override {
        StockController::OnShow(resume);
        ShowRows(*view->rows, exchange->OwnedTransactionData());
    }
    // Moves the market on by one day directly, without going through the market screen's timer.
    void NextDay() { exchange->GenerateNextDay(1); }
};

// --- Buying and selling

/// One stock, and a quantity that is typed or set with the stick.
template <PanelType Type>
class TradeView : public StockView<Type> {
public:
    // Text that is no number counts as 0, and the rest is held between 0 and 32767: "-5" gives 0
    // and "40000" gives 32767. The upper bound is the largest int16_t, the type in which a
    // purchase takes its quantity.
    int Quantity() const { return std::clamp(engine::ReadNumber<int>(quantityValue->GetText()).value_or(0), 0, 32767); }
    // Starts with 1 when at least one unit can be traded. Otherwise the field is emptied, which
    // Quantity() reads as 0.
    void SetMaxQuantity(int most) {
        constexpr int MaxTextID = 4072;
        MaxQuantity = most;
        textMax->SetText(Format("({0}.: {1})", Feedback::Text(MaxTextID), most));
        quantityValue->SetText(most > 0 ? "1" : "");
    }

    std::function<void()> Confirm;
    Ref<engine::Button> buttonConfirm;
    Ref<engine::Text> textName, textPrice, textTotal;
    // Upper limit for the stick, set anew by SetMaxQuantity whenever a controller shows the screen
    // with a context.
    int MaxQuantity = 0;

protected:
    /// The confirm action has one meaning here, wherever the focus is.
    bool IgnoreEventSystem() const override { return true; }
    void OnRegisterInputs() override {
        StockView<Type>::OnRegisterInputs();
        this->Bind(buttonConfirm, Confirm, &InputActions::Yes);
    }
    // First tidies the field, then applies the stick. For example "007" becomes "7", and an empty
    // field becomes "0".
    void OnRefresh(bool) override {
        // What counts, also while he types; the same text again would move the caret.
        if (const std::string amount = std::to_string(Quantity()); amount != quantityValue->GetText())
            quantityValue->SetText(amount);
        const bool isGamepad = engine::Input::LastDevice() == engine::InputDevice::Gamepad;
        // While somebody types, the stick must not change the number under his hands. If the
        // gamepad was the last device used, the stick works even though a field still has the
        // focus.
        if (!this->m_input || (engine::InputField::IsAnyTyping() && !isGamepad)) return;
        // Whole steps: a stick that is pushed all the way seldom reports exactly 1.
        const float push = std::round(this->m_input->Joystick.GetAxes().x);
        // Rounding has turned a push of 0.97 into 1 and one of 0.3 into 0. The field is written
        // only when the step changes the number, and the result stays within the limit: a step to
        // 13 with a maximum of 12 gives 12.
        const int stepped = stick->JoystickControlValue(Quantity(), push, 3);
        if (stepped != Quantity()) quantityValue->SetText(std::to_string(std::clamp(stepped, 0, MaxQuantity)));
    }

    Ref<engine::InputField> quantityValue;
    Ref<engine::Text> textMax;
    Ref<JoystickNumericValueControl> stick;
};

// Adds to the trade view the deposit, the slots and the button that earns a further slot through
// an advert.
class StockExchangeBuyScreenView final : public TradeView<PanelType::StockExchangeBuyTransaction> {
    ENGINE_TYPE(StockExchangeBuyScreenView)
public:
    Action Reward;
    Button buttonReward;
    Label textDeposit, textSlots;

private:
    void OnRegisterInputs() override {
        TradeView::OnRegisterInputs(), Bind(buttonReward, Reward, &InputActions::AltGUI);
    }
};

// Buys the stock given as context. Each purchase takes up one slot, whatever its quantity, so a
// purchase needs both a free slot and enough money.
class StockExchangeBuyScreenViewController final
    : public StockController<StockExchangeBuyScreenView, StockExchangeMarketData> {
    ENGINE_TYPE(StockExchangeBuyScreenViewController)
    void OnInitialize() override {
        constexpr int SlotAddedTextID = 4093;
        view->Close = Opens(PanelType::StockExchangeMarket);
        view->Confirm = [this] { Buy(); };
        // The condition is tested again on the press, since the button's visibility dates from the
        // last refresh. The slot is added only once the advert has been completed.
        view->Reward = [this] {
            if (!CanAddSlot()) return;
            m_Advert.Watch(this, [this](AdsShowResultType result) {
                if (result != AdsShowResultType::Completed) return;
                exchange->AddSlots(1);
                Feedback::Play(rewardSound);
                Feedback::ShowText(this, Feedback::Colored(Feedback::Text(SlotAddedTextID), Feedback::Green));
            });
        };
    }
    void OnShow(bool resume) override {
        StockController::OnShow(resume);
        m_Advert.Bind(m_AdInGameSettingsItemID);
        if (context) view->SetMaxQuantity(Prices().GetMaxBuyQuantity(context->StockId()));
    }
    // A further slot is offered only when none is free, an advert is ready and the count is below
    // 32767, so adding one never takes it past that number.
    bool CanAddSlot() {
        return !exchange->IsAvailableSlot() && exchange->AvailableSlotsQuantity() < 32767 && m_Advert.CanWatch();
    }
    void OnRefresh(bool) override {
        constexpr int SlotsTextID = 4092;
        if (!context) return;
        // With 5 slots and 3 purchases this shows "2/5" in green; with 5 purchases it shows "0/5"
        // in red.
        const int slots = exchange->AvailableSlotsQuantity(), free = slots - exchange->OwnedTransactionData().Count();
        view->textSlots->SetText(Format(Feedback::Text(SlotsTextID), Format("{0}/{1}", free, slots)));
        view->textSlots->SetColor(free < 1 ? Feedback::Red : Feedback::Green);
        view->textName->SetText(context->StockName());
        view->textPrice->SetText(std::to_string(context->MarketPrice()));
        view->textDeposit->SetText(std::to_string(exchange->BankDeposit()));
        view->textTotal->SetText(std::to_string(Prices().GetMarketPrice(view->Quantity(), context->StockId())));
        view->buttonConfirm->SetInteractable(view->Quantity() > 0);
        view->buttonReward->Sceneling()->SetActive(CanAddSlot());
    }
    // Checks run from quantity to slot to money, and each refusal leaves the screen open so that
    // the player can change the amount or earn a slot. Only a completed purchase returns to the
    // market.
    void Buy() {
        constexpr int NoSlotTextID = 4080;
        if (view->Quantity() <= 0) return;
        if (!exchange->IsAvailableSlot()) return Feedback::ShowRefusal(this, NoSlotTextID), Feedback::Play(failedSound);
        // The purchase records the present day and unit price. The cast loses nothing, because
        // Quantity() never exceeds 32767.
        const auto purchase = std::make_shared<TransactionSaveData>(context->StockId(), exchange->CurrentDayID(),
                                                                    int16_t(view->Quantity()), context->MarketPrice());
        // Buy is tried only if CanBuy agrees. A refusal by either one is reported as insufficient
        // funds.
        if (!exchange->CanBuy(purchase->NetCosts()) || !exchange->Buy(purchase))
            return Feedback::Play(failedSound), ServiceLocator::SendMessage(MessageID::Shop::InsufficientFunds, this);
        Feedback::Play(cashSound);
        viewsManager->ShowView(PanelType::StockExchangeMarket);
    }

    std::string m_AdInGameSettingsItemID;
    RewardedAdOffer m_Advert;
};

class StockExchangeSellScreenView final : public TradeView<PanelType::StockExchageSellTransaction> {
    ENGINE_TYPE(StockExchangeSellScreenView)
public:
    Label textNetCostPerUnit, textNetCosts, textGain;
};

// Sells all or part of the purchase given as context, then returns to the list of purchases.
class StockExchangeSellScreenViewController final
    : public StockController<StockExchangeSellScreenView, StockExchangeOwnedTransactionData> {
    ENGINE_TYPE(StockExchangeSellScreenViewController)
    void OnInitialize() override {
        view->Close = Opens(PanelType::StockExchageOwnedTransactions);
        view->Confirm = [this] { Sell(); };
    }
    void OnShow(bool resume) override {
        StockController::OnShow(resume);
        // No more can be sold than this purchase holds, even if the player has other purchases of
        // the same stock.
        if (context) view->SetMaxQuantity(context->Quantity());
    }
    void OnRefresh(bool) override {
        if (!context) return;
        // Read once, so that net cost, market value, gain and the state of the button all belong
        // to the same quantity.
        const int quantity = view->Quantity();
        view->textName->SetText(context->Name());
        view->textPrice->SetText(std::to_string(context->MarketPricePerUnit));
        view->textNetCostPerUnit->SetText(std::to_string(context->NetCostsPerUnit()));
        view->textNetCosts->SetText(std::to_string(Prices().GetNetPrice(*context->Transaction, quantity)));
        view->textTotal->SetText(std::to_string(Prices().GetMarketPrice(quantity, context->StockId())));
        ShowSigned(*view->textGain, Prices().GetGainLoss(*context->Transaction, quantity), *colorTypes);
        view->buttonConfirm->SetInteractable(exchange->CanSell(context->Transaction, quantity));
    }
    // Asks CanSell again, because the confirm input can arrive after the state shown by the last
    // refresh has changed.
    void Sell() {
        const int quantity = view->Quantity();
        if (!exchange->CanSell(context->Transaction, quantity)) return Feedback::Play(failedSound);
        // For a quantity of 0 the screen shows the gain of the whole purchase, which is not made.
        const int gain = quantity > 0 ? Prices().GetGainLoss(*context->Transaction, quantity) : 0;
        Feedback::Play(cashSound);
        // The gain was worked out above, while the purchase was still unsold; keep that order.
        exchange->Sell(context->Transaction, quantity);
        // Only profit counts towards the achievement: a gain of 40 adds 40, while a loss of 40 or
        // an even sale sends nothing.
        if (gain > 0) ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, "invest", gain);
        viewsManager->ShowView(PanelType::StockExchageOwnedTransactions);
    }

    Held<ColorTypes> colorTypes;
};

}

// The sounds are members of the StockController template, so each of the four concrete controllers
// lists them through this macro.
#define APP_STOCK_SOUNDS       \
    ENGINE_FIELD(clickSound);  \
    ENGINE_FIELD(failedSound); \
    ENGINE_FIELD(cashSound);   \
    ENGINE_FIELD(rewardSound)
// Shared by the two trade views. Confirm and MaxQuantity are absent because code sets them when
// the screen is initialised or shown.
#define APP_TRADE_FIELDS         \
    ENGINE_FIELD(buttonClose);   \
    ENGINE_FIELD(buttonConfirm); \
    ENGINE_FIELD(textName);      \
    ENGINE_FIELD(textPrice);     \
    ENGINE_FIELD(textTotal);     \
    ENGINE_FIELD(textMax);       \
    ENGINE_FIELD(quantityValue); \
    ENGINE_FIELD(stick)
ENGINE_DESCRIBE(App::StockExchangeMarketScreenView) {
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(buttonReduceTime);
    ENGINE_FIELD(buttonOwned);
    ENGINE_FIELD(textDay);
    ENGINE_FIELD(textDeposit);
    ENGINE_FIELD(textValue);
    ENGINE_FIELD(textGain);
    ENGINE_FIELD(textCountdown);
    ENGINE_FIELD(rows);
    ENGINE_FIELD(transactionEffect);
}
// The advert's item ID and the length of a market day are listed because OnShow reads them, while
// nothing in the class assigns them.
ENGINE_DESCRIBE(App::StockExchangeMarketScreenViewController) {
    APP_STOCK_SOUNDS;
    ENGINE_FIELD(m_AdInGameSettingsItem);
    ENGINE_FIELD(m_ReuseDurationSettings);
}
ENGINE_DESCRIBE(App::StockExchangeOwnedTransactionsScreenView) {
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(rows);
}
ENGINE_DESCRIBE(App::StockExchangeOwnedTransactionsScreenViewController) {
    APP_STOCK_SOUNDS;
    // Registers the one-day step as an operation under this name, so renaming the method alone
    // leaves the registered name as it is.
    type.Operation("NextDay", &StockExchangeOwnedTransactionsScreenViewController::NextDay);
}
ENGINE_DESCRIBE(App::StockExchangeBuyScreenView) {
    APP_TRADE_FIELDS;
    ENGINE_FIELD(buttonReward);
    ENGINE_FIELD(textDeposit);
    ENGINE_FIELD(textSlots);
}
ENGINE_DESCRIBE(App::StockExchangeBuyScreenViewController) {
    APP_STOCK_SOUNDS;
    ENGINE_FIELD(m_AdInGameSettingsItemID);
}
ENGINE_DESCRIBE(App::StockExchangeSellScreenView) {
    APP_TRADE_FIELDS;
    ENGINE_FIELD(textNetCostPerUnit);
    ENGINE_FIELD(textNetCosts);
    ENGINE_FIELD(textGain);
}
// The colours are listed here because the controller, not the view, paints the gain.
ENGINE_DESCRIBE(App::StockExchangeSellScreenViewController) {
    APP_STOCK_SOUNDS;
    ENGINE_FIELD(colorTypes);
}
#undef APP_STOCK_SOUNDS
#undef APP_TRADE_FIELDS
