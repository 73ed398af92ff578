/*
 * Holds the saved state of the stock market: its stocks and day, the player's purchases with their
 * slots, and the time of the next market day. The data classes raise a change notification from
 * their setters, and the entities wrap them as separate records, each under its own key. Market
 * and holdings share the PlayerRecordEntity base, while the next-day entity loads, saves and
 * deletes its record itself. Purchases refer to stocks by stockID.
 */
#pragma once
#include "foundation/save/activities/PlayerRecordEntity.h"
#include "foundation/settings/ReuseActionController.h"

namespace App {

/// One stock on the current market day.
class StockExchangeSaveData final : public NotifyPropertyChangedBase {
    ENGINE_TYPE(StockExchangeSaveData)
public:
    StockExchangeSaveData() = default;
    StockExchangeSaveData(uint8_t id, int price, int change) : stockID(id) { Initialize(price, change); }
    // The price stops at 0 but the change is kept as given: a price of 3 that falls by 5 comes in
    // as -2 and is stored as 0 with a change of -5.
    void Initialize(int price, int change) {
        marketPrice = std::max(price, 0), changePrice = change;
        OnNotifyPropertyChanged();
    }

    uint8_t stockID = 0;
    int marketPrice = 0; ///< of one unit
    int changePrice = 0; ///< by the last day
};

// The stocks and the day their prices belong to. Set the day through SetDayID(), since writing the
// field directly raises no notification.
class MarketSaveData final : public SaveDataItemsBase<StockExchangeSaveData> {
    ENGINE_TYPE(MarketSaveData)
public:
    void SetDayID(int day) { dayID = day, OnNotifyPropertyChanged(); }
    const List& StockExchangeData() const { return Items(); }
    // The result is empty if no stock has this ID, so test it before use, as the cloud merge does.
    Item Find(uint8_t stockID) const {
        return FindItem([&](const StockExchangeSaveData& stock) { return stock.stockID == stockID; });
    }

    int dayID = 0; ///< 0 until the first visit
};

/// One purchase.
class TransactionSaveData final : public NotifyPropertyChangedBase {
    ENGINE_TYPE(TransactionSaveData)
public:
    TransactionSaveData() = default;
    TransactionSaveData(uint8_t id, int day, int16_t units, int cost)
        : stockID(id), dayID(day), quantity(units), netCostPerUnit(cost) {}
    // Counts the units still held, not those once bought: after selling 4 of 10 units at 50 it is
    // 300, not 500.
    int NetCosts() const { return quantity * netCostPerUnit; }
    // A sale passes a negative increment. The sum is cut to 16 bits, so it must not exceed 32767.
    void AddQuantity(int increment) { quantity = int16_t(quantity + increment), OnNotifyPropertyChanged(); }

    uint8_t stockID = 0;
    int dayID = 0;
    int16_t quantity = 0; ///< units still held
    int netCostPerUnit = 0;
};

/// The player's purchases, in order; each takes a slot.
class OwnedTransactionsSaveData final : public SaveDataItemsBase<TransactionSaveData> {
    ENGINE_TYPE(OwnedTransactionsSaveData)
public:
    static constexpr int16_t defaultSlotsQuantity = 3;

    // A stored 0 reads as the default, so there are 3 slots even then.
    int16_t SlotsQuantity() const { return slotsQuantity ? slotsQuantity : defaultSlotsQuantity; }
    // Builds on SlotsQuantity() and not on the raw field, so that a stored 0 counts as 3: adding 2
    // gives 5. A negative increment takes slots away.
    void AddAvailableSlots(int increment) {
        slotsQuantity = int16_t(SlotsQuantity() + increment), OnNotifyPropertyChanged();
    }
    const List& Transactions() const { return Items(); }
    void AddTransaction(const Item& transaction) { Add(transaction); }
    void RemoveTransaction(const Item& transaction, int quantity);

private:
    void OnResetData() override { slotsQuantity = defaultSlotsQuantity, Clear(); }

    int16_t slotsQuantity = defaultSlotsQuantity;
};

class StockExchangeMarketSaveEntity final : public PlayerRecordEntity<StockExchangeMarketSaveEntity, MarketSaveData> {
public:
    static constexpr const char* Key = "stockExchangeMarket";
    using PlayerRecordEntity::PlayerRecordEntity;
    MarketSaveData& MarketData() { return m_Data; }

private:
    void OnCreateMockData() override;
    void OnCloudResolveType_Merge(StockExchangeMarketSaveEntity& cloudData) override;
    void OnCloudResolveType_PreferCloud(StockExchangeMarketSaveEntity& cloudData) override;
};

class StockExchangeTransactionsSaveEntity final
    : public PlayerRecordEntity<StockExchangeTransactionsSaveEntity, OwnedTransactionsSaveData> {
public:
    static constexpr const char* Key = "stockExchangeTransactions";
    using PlayerRecordEntity::PlayerRecordEntity;
    OwnedTransactionsSaveData& TransactionsData() { return m_Data; }

private:
    void OnCreateMockData() override;
    void OnCloudResolveType_Merge(StockExchangeTransactionsSaveEntity& cloudData) override;
    void OnCloudResolveType_PreferCloud(StockExchangeTransactionsSaveEntity& cloudData) override;
};

/// When the next market day begins.
class StockExchangeNextDaySaveEntity final : public CloudSaveEntity<StockExchangeNextDaySaveEntity> {
public:
    // Loading, saving and deleting all use this key, so a changed one would no longer find records
    // saved before.
    static constexpr const char* Key = "stockExchangeNextDay";
    explicit StockExchangeNextDaySaveEntity(const SavePlace& place);

    bool IsChanged() const override { return ReuseData.IsChanged(); }
    // Before loading, ReuseData doesn't hold the stored times, and saving it then would overwrite
    // them.
    bool CanSave() const override { return IsLoaded() && IsChanged(); }
    void Dump() override {}

    ReuseActionSaveData ReuseData;

private:
    void LoadData() override { GetRecord(Key, ReuseData); }
    void SaveData() override { SaveRecord(Key, ReuseData); }
    void DeleteData() override { DeleteParam(Key); }
    void DiscardNotifyChanged_Internal() override { ReuseData.DiscardNotifyChanged(); }
    void OnCreateMockData() override { ReuseData.Initialize(10, 100000); }
    void OnCloudResolveType_Merge(StockExchangeNextDaySaveEntity& cloudData) override;
    void OnCloudResolveType_PreferCloud(StockExchangeNextDaySaveEntity& cloudData) override;
};

}
