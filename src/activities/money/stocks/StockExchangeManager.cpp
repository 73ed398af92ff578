/*
 * Runs a stock exchange on top of the player's save. The provider reads prices and holdings
 * straight from the saved records, the randomizer draws the daily price steps, and the manager
 * advances days, trades, and rebuilds the rows that screens can show. InitializeData must run
 * first, as it sets the player and the provider that the rest uses. Buy, Sell and GenerateNextDay
 * change the records, save them and then call RefreshData, so the rows follow the records.
 */
#include "activities/money/stocks/StockExchangeManager.h"

#include "activities/money/minigames/ActivityFeedback.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/math/Random.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/records/AttributeData.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "world/player/progression/SkillBonusProvider.h"

ENGINE_DESCRIBE(App::StockExchangeManager) { ENGINE_FIELD(defaultStockObjects); }

namespace App {

using engine::Random;
using Provider = StockExchangeCalculationProvider;

MarketSaveData& Provider::Market() const {
    return m_Player->StockExchangeMarketSaveEntityManager->Entity().MarketData();
}

OwnedTransactionsSaveData& Provider::Holdings() const {
    return m_Player->StockExchangeTransactionsSaveEntityManager->Entity().TransactionsData();
}

int Provider::GetMarketPrice(int quantity, uint8_t stockId) const {
    const auto stock = Market().Find(stockId);
    // A stock without a market record is worth 0; GetMaxBuyQuantity relies on this to refuse it.
    return stock ? quantity * stock->marketPrice : 0;
}

int16_t Provider::GetMaxBuyQuantity(uint8_t stockId) const {
    const int price = GetMarketPrice(1, stockId);
    // The test for 0 also guards the division. A deposit of 1,000 at a price of 300 allows 3
    // shares. The limit is applied before the cast, while the number is still an int.
    return int16_t(price ? std::min(m_Player->BankDeposit.Value() / price, maxBuyedQuantity) : 0);
}

int Provider::GetOwnedQuantity(uint8_t stockId) const {
    int sum = 0;
    for (const Transaction& purchase : Holdings().Items()) sum += purchase->stockID == stockId ? purchase->quantity : 0;
    return sum;
}

int Provider::GetGainLoss(const TransactionSaveData& purchase, int quantity) const {
    // A quantity below 1 stands for the whole purchase. With 10 shares at a price of 60, quantity
    // 0 gives a market value of 600, and a net price of 500 leaves a gain of 100.
    return GetMarketPrice(quantity < 1 ? purchase.quantity : quantity, purchase.stockID) -
           GetNetPrice(purchase, quantity);
}

int Provider::GetTotalMarketPrice() const {
    int sum = 0;
    for (const Transaction& purchase : Holdings().Items()) sum += GetMarketPrice(*purchase);
    return sum;
}

int Provider::GetTotalNetPrice() const {
    int sum = 0;
    for (const Transaction& purchase : Holdings().Items()) sum += purchase->NetCosts();
    return sum;
}

float StockRandomizer::ReturnRandom() {
    struct Band {
        int weight, reach;
        bool isWhole; ///< whole steps leave out the upper end
    };
    // The weights add up to 145, the bound of the draw below; change one and the other must
    // follow. As whole steps leave out the upper end, a reach of 1 gives -1 or 0, and a reach of 2
    // gives -2 to 1.
    constexpr Band Bands[] = {{40, 0, true}, {40, 1, true},  {40, 2, true},  {15, 4, false},
                              {4, 7, false}, {3, 10, false}, {2, 50, false}, {1, 100, false}};
    // Each band takes its weight off the draw until it falls below zero. A draw of 125 passes the
    // three bands of 40, leaving 5, and the weight of 15 then picks the band that reaches 4.
    int draw = Random::Range(0, 145);
    for (const Band& band : Bands)
        if ((draw -= band.weight) < 0)
            return band.isWhole ? float(Random::Range(-band.reach, band.reach))
                                : Random::Range(float(-band.reach), float(band.reach));
    // Not reached while the weights match the bound of the draw.
    return 0;
}

void StockExchangeManager::InitializeData() {
    m_Player = &m_GameplayDirector->Saves()->playerSave;
    // The provider works on the player it is given, so it is made anew whenever that is set.
    m_Provider = Provider(m_Player);
    RefreshData(); // the cloud may have replaced the records
    // Day 0 means that no day has been generated yet.
    if (CurrentDayID() == 0) GenerateNextDay(1);
}

const StockObject* StockExchangeManager::FindStock(uint8_t stockId) const {
    return defaultStockObjects.Find([&](const StockObject& stock) { return stock.stockId == stockId; });
}

void StockExchangeManager::InitializeMarketData() {
    // Rows are added but not replaced, so whoever holds one sees its new values after a refresh.
    while (marketData.Count() < defaultStockObjects.Count())
        marketData.Add(std::make_shared<StockExchangeMarketData>());
    for (size_t i = 0; i < defaultStockObjects.size(); ++i) {
        const StockObject& stock = defaultStockObjects[i];
        // The random starting price is drawn just for a stock without a record; later calls keep
        // the saved price.
        if (!m_Provider.Market().Find(stock.stockId))
            m_Provider.Market().Add(std::make_shared<StockExchangeSaveData>(
                stock.stockId, Random::Range(stock.minStartPrice, stock.maxStartPrice), 0));
        marketData[i]->Stock = stock;
        // Searched again, since the record may have been added a moment ago.
        marketData[i]->Save = m_Provider.Market().Find(stock.stockId);
        marketData[i]->Quantity = m_Provider.GetOwnedQuantity(stock.stockId);
    }
}

void StockExchangeManager::InitializeOwnedTransactions() {
    // Takes the old rows out and leaves the list empty. Rows of purchases still held are found and
    // reused below, and those of sold purchases fall away with the old list.
    const auto old = std::exchange(ownedTransactions, {});
    // Going by stock first groups the rows in the order of the stock list. A purchase of a stock
    // that is not listed gets no row.
    for (const StockObject& stock : defaultStockObjects)
        for (const Transaction& purchase : m_Provider.Holdings().Items()) {
            if (purchase->stockID != stock.stockId) continue;
            const auto* known = old.Find([&](const auto& row) { return row->Transaction == purchase; });
            const auto row = known ? *known : std::make_shared<StockExchangeOwnedTransactionData>();
            row->Stock = stock;
            row->Transaction = purchase;
            row->MarketPrice = m_Provider.GetMarketPrice(*purchase);
            row->GainLoss = m_Provider.GetGainLoss(*purchase, 0);
            row->MarketPricePerUnit = m_Provider.GetMarketPrice(1, stock.stockId);
            ownedTransactions.Add(row);
        }
}

void StockExchangeManager::GenerateNextDay(int days) {
    MarketSaveData& market = m_Provider.Market();
    for (int day = 0; day < days; ++day) {
        market.SetDayID(market.dayID + 1);
        for (const auto& record : market.Items()) {
            const StockObject* stock = FindStock(record->stockID);
            // A stock that is no longer listed has no price limits, so its record keeps its last
            // price.
            if (!stock) continue;
            // The cast cuts towards zero, so steps of 3.7 and -3.7 become 3 and -3, and a draw
            // strictly between -1 and 1 moves nothing.
            const int stepped = record->marketPrice + int(StockRandomizer::ReturnRandom());
            const int price = stepped < stock->minPrice ? stock->minPrice : std::min(stepped, stock->maxPrice);
            // The change is taken from the limited price, and before the record is overwritten.
            // From 100 with a maximum of 103, a step of 7 gives a price of 103 and a change of 3,
            // not 7.
            record->Initialize(price, price - record->marketPrice);
        }
    }
    // Saved once after the last day, however many days were generated.
    m_Player->StockExchangeMarketSaveEntityManager->Save();
    RefreshData();
}

int StockExchangeManager::BankDeposit() const { return m_Player->BankDeposit.Value(); }

int16_t StockExchangeManager::AvailableSlotsQuantity() const {
    // The bonus is added on reading and not stored, so AddSlots raises the saved base alone.
    return SkillBonusProvider::GetResultWithSkillBonus(m_Provider.Holdings().SlotsQuantity(),
                                                       AttributeType::InvestmentSlots, false);
}

void StockExchangeManager::AddSlots(int increment) {
    m_Provider.Holdings().AddAvailableSlots(increment);
    m_Player->StockExchangeTransactionsSaveEntityManager->Save();
}

engine::Ref<ReuseActionSaveData> StockExchangeManager::ReuseActionSaveData() const {
    // Hands out the saved timer itself; after changing it, a caller needs SaveReuseTime to store
    // the change.
    return &m_Player->StockExchangeNextDaySaveEntityManager->Entity().ReuseData;
}

void StockExchangeManager::SaveReuseTime() { m_Player->StockExchangeNextDaySaveEntityManager->Save(); }

std::string StockExchangeManager::GetStockName(uint8_t stockId) const {
    const StockObject* stock = FindStock(stockId);
    return stock ? stock->stockName : engine::FormatFixed("StockID_{0}", int(stockId));
}

bool StockExchangeManager::Buy(const Transaction& purchase) {
    const int cost = purchase->NetCosts();
    // The deposit is charged first, so a failed payment adds no shares.
    if (!CurrencyManager::TryBuy(*m_Player, cost, CurrencyType::GameDepositMoney, GetStockName(purchase->stockID)))
        return false;
    m_Provider.Holdings().AddTransaction(purchase);
    m_Player->StockExchangeTransactionsSaveEntityManager->Save();
    Feedback::ShowText(this, Feedback::Colored(engine::Format("{0:N0}₡", -cost), Feedback::Red));
    RefreshData();
    return true;
}

// The purchase is taken by value so that this handle stays usable after the holdings drop it; its
// day is still read below.
void StockExchangeManager::Sell(Transaction purchase, int quantity) {
    // A negative quantity would give a negative value and charge the player.
    if (quantity < 0 || !CanSell(purchase, quantity)) return;
    int value = m_Provider.GetMarketPrice(quantity, purchase->stockID);
    m_Provider.Holdings().RemoveTransaction(purchase, quantity);
    m_Player->StockExchangeTransactionsSaveEntityManager->Save();
    // The skill bonus needs a change of day: shares bought on day 4 and sold on day 4 bring the
    // plain market value, so trading back and forth within a day earns no bonus.
    if (purchase->dayID != CurrentDayID())
        value = SkillBonusProvider::GetResultWithSkillBonus(value, AttributeType::InvestmentReward, true);
    CurrencyManager::Add(*m_Player, value, CurrencyType::GameDepositMoney);
    Feedback::ShowText(this, Feedback::Colored(engine::Format("{0:N0}₡", value), Feedback::Green));
    RefreshData();
}

}
