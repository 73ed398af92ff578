#pragma once
#include "activities/money/stocks/StockExchangeSaves.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/gui/controls/RowsContainerView.h"
#include "foundation/settings/catalogues/ScreenRecords.h"

namespace App {

class PlayerSaveEntity;
using Transaction = std::shared_ptr<TransactionSaveData>;

/// Prices and gains, from the saved market and holdings. All amounts are deposit money.
class StockExchangeCalculationProvider {
public:
    static constexpr int maxBuyedQuantity = 9999;
    explicit StockExchangeCalculationProvider(engine::Ref<PlayerSaveEntity> player = {}) : m_Player(player) {}

    int16_t GetMaxBuyQuantity(uint8_t stockId) const;
    int GetOwnedQuantity(uint8_t stockId) const;
    int GetMarketPrice(int quantity, uint8_t stockId) const;
    int GetMarketPrice(const TransactionSaveData& purchase) const {
        return GetMarketPrice(purchase.quantity, purchase.stockID);
    }
    // A quantity below 1 means the whole purchase.
    int GetGainLoss(const TransactionSaveData& purchase, int quantity) const;
    static int GetNetPrice(const TransactionSaveData& purchase, int quantity) {
        return (quantity < 1 ? purchase.quantity : quantity) * purchase.netCostPerUnit;
    }
    int GetTotalMarketPrice() const;
    int GetTotalNetPrice() const;
    int GetTotalGainLoss() const { return GetTotalMarketPrice() - GetTotalNetPrice(); }

    MarketSaveData& Market() const;
    OwnedTransactionsSaveData& Holdings() const;

private:
    engine::Ref<PlayerSaveEntity> m_Player;
};

/// A row of the market.
struct StockExchangeMarketData final : engine::Object, IDataHolder {
    uint8_t StockId() const { return Stock.stockId; }
    const std::string& StockName() const { return Stock.stockName; }
    int MarketPrice() const { return Save->marketPrice; }
    int ChangePrice() const { return Save->changePrice; }

    StockObject Stock;
    std::shared_ptr<StockExchangeSaveData> Save;
    int Quantity = 0; ///< held, over all purchases
};

/// A row of the holdings.
struct StockExchangeOwnedTransactionData final : engine::Object, IDataHolder {
    uint8_t StockId() const { return Stock.stockId; }
    const std::string& Name() const { return Stock.stockName; }
    int Quantity() const { return Transaction->quantity; }
    int NetCostsPerUnit() const { return Transaction->netCostPerUnit; }
    int NetCosts() const { return Transaction->NetCosts(); }

    StockObject Stock;
    App::Transaction Transaction;
    int MarketPrice = 0, GainLoss = 0, MarketPricePerUnit = 0;
};

struct StockRandomizer {
    /// One day's step of a price: mostly tiny, rarely up to 100.
    static float ReturnRandom();
};

/// A market whose prices take one random step a day. It trades with the bank deposit.
class StockExchangeManager final : public GameplayManager {
    ENGINE_TYPE(StockExchangeManager)
public:
    template <class T>
    using Rows = engine::List<std::shared_ptr<T>>;

    /// Before anything else; the first time ever it opens the market.
    void InitializeData();
    void RefreshData() { InitializeMarketData(), InitializeOwnedTransactions(); }
    void GenerateNextDay(int days);

    int BankDeposit() const;
    int CurrentDayID() const { return m_Provider.Market().dayID; }
    int16_t AvailableSlotsQuantity() const;
    bool IsAvailableSlot() const { return m_Provider.Holdings().Items().Count() < AvailableSlotsQuantity(); }
    void AddSlots(int increment);
    const Rows<StockExchangeMarketData>& MarketData() const { return marketData; }
    const Rows<StockExchangeOwnedTransactionData>& OwnedTransactionData() const { return ownedTransactions; }
    const StockExchangeCalculationProvider& CalculationProvider() const { return m_Provider; }
    engine::Ref<App::ReuseActionSaveData> ReuseActionSaveData() const;
    void SaveReuseTime();

    bool CanBuy(int price) const { return BankDeposit() >= price; }
    /// Checks neither slots nor the day.
    bool Buy(const Transaction& purchase);
    static bool CanSell(const Transaction& purchase, int quantity) { return purchase->quantity >= quantity; }
    void Sell(Transaction purchase, int quantity);
    std::string GetStockName(uint8_t stockId) const;

private:
    const StockObject* FindStock(uint8_t stockId) const;
    void InitializeMarketData();
    void InitializeOwnedTransactions();

    engine::List<StockObject> defaultStockObjects; ///< in display order
    engine::Ref<PlayerSaveEntity> m_Player;
    StockExchangeCalculationProvider m_Provider;
    Rows<StockExchangeMarketData> marketData; ///< refilled in place: tables keep their rows
    Rows<StockExchangeOwnedTransactionData> ownedTransactions;
};

}
