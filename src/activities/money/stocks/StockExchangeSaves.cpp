/*
 * Names the saved fields of the stock market data, registers a save entity for each of its three
 * records and settles a local record against its cloud copy. Each entity has two ways to settle: a
 * merge that weighs both sides, and one that takes the cloud's values over the local ones. Days,
 * prices, slots and quantities change through setters that raise the change notification.
 */
#include "activities/money/stocks/StockExchangeSaves.h"

#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::StockExchangeSaveData) {
    ENGINE_FIELD(stockID);
    ENGINE_FIELD(marketPrice);
    ENGINE_FIELD(changePrice);
}
ENGINE_DESCRIBE(App::MarketSaveData) {
    ENGINE_FIELD(dayID);
    // The list's member is called m_Items, so the name it is saved under is given by hand.
    type.Field("StockExchangeData", &MarketSaveData::m_Items);
}
ENGINE_DESCRIBE(App::TransactionSaveData) {
    ENGINE_FIELD(stockID);
    ENGINE_FIELD(dayID);
    ENGINE_FIELD(quantity);
    ENGINE_FIELD(netCostPerUnit);
}
ENGINE_DESCRIBE(App::OwnedTransactionsSaveData) {
    ENGINE_FIELD(slotsQuantity);
    type.Field("transactions", &OwnedTransactionsSaveData::m_Items);
}

namespace App {

namespace {

using MarketEntity = StockExchangeMarketSaveEntity;
using HoldingsEntity = StockExchangeTransactionsSaveEntity;
using NextDayEntity = StockExchangeNextDaySaveEntity;

const MarketEntity::Maker s_Market(MarketEntity::Make);
const HoldingsEntity::Maker s_Holdings(HoldingsEntity::Make);
// This entity derives straight from CloudSaveEntity, not from PlayerRecordEntity, so the manager
// around it is put together here.
const JoinedSave<SaveEntityManagerBase<NextDayEntity>>::Maker s_NextDay([](const SavePlace& place) {
    return std::make_unique<SaveEntityManagerBase<NextDayEntity>>(std::make_unique<NextDayEntity>(place),
                                                                  place.listener);
});

}

void OwnedTransactionsSaveData::RemoveTransaction(const Item& transaction, int quantity) {
    // Selling a whole purchase drops it and so frees its slot; selling 4 of 10 units keeps it with
    // 6. The caller must have checked that the quantity isn't above the units held.
    if (quantity == transaction->quantity)
        Remove(transaction);
    else
        transaction->AddQuantity(-quantity);
}

void MarketEntity::OnCreateMockData() {
    m_Data.SetDayID(9990);
    m_Data.Replace(
        {std::make_shared<StockExchangeSaveData>(1, 1000, 5), std::make_shared<StockExchangeSaveData>(2, 500, 1)});
}

void MarketEntity::OnCloudResolveType_Merge(MarketEntity& cloudData) {
    // An older cloud market is ignored altogether; one of the same day is still merged.
    if (cloudData.m_Data.dayID < m_Data.dayID) return;
    m_Data.SetDayID(cloudData.m_Data.dayID);
    for (const auto& cloud : cloudData.m_Data.Items()) {
        // The higher price wins and brings its change along, so the two stay a pair: 500 with +5
        // here and 520 with -3 in the cloud give 520 with -3.
        const auto own = m_Data.Find(cloud->stockID);
        if (!own)
            m_Data.Add(cloud);
        else if (own->marketPrice < cloud->marketPrice)
            own->Initialize(cloud->marketPrice, cloud->changePrice);
    }
}

void MarketEntity::OnCloudResolveType_PreferCloud(MarketEntity& cloudData) {
    m_Data.SetDayID(cloudData.m_Data.dayID);
    m_Data.Replace(cloudData.m_Data.Items());
}

void HoldingsEntity::OnCreateMockData() {
    m_Data.AddAvailableSlots(50);
    m_Data.Replace(
        {std::make_shared<TransactionSaveData>(1, 2, 3, 4), std::make_shared<TransactionSaveData>(11, 22, 33, 44)});
}

void HoldingsEntity::OnCloudResolveType_Merge(HoldingsEntity& cloudData) {
    // Slots only grow in a merge: 3 here and 5 in the cloud add 2, the other way round adds
    // nothing.
    if (const int more = cloudData.m_Data.SlotsQuantity() - m_Data.SlotsQuantity(); more > 0)
        m_Data.AddAvailableSlots(more);
    const OwnedTransactionsSaveData::List own = m_Data.Items(); // several purchases of one new stock all come over
    for (const auto& cloud : cloudData.m_Data.Items()) {
        bool isHeld = false;
        for (const auto& purchase : own) {
            if (purchase->stockID != cloud->stockID) continue;
            isHeld = true;
            // The cloud's purchase must be both later and larger: 5 units of day 3 against 8 of
            // day 4 become 8. The local day and unit cost stay.
            if (purchase->dayID < cloud->dayID && purchase->quantity < cloud->quantity)
                purchase->AddQuantity(cloud->quantity - purchase->quantity);
        }
        if (!isHeld) m_Data.Add(cloud);
    }
}

void HoldingsEntity::OnCloudResolveType_PreferCloud(HoldingsEntity& cloudData) {
    // The difference may be negative, which brings the slots to exactly the cloud's number: 5 here
    // and 3 there add -2.
    m_Data.AddAvailableSlots(cloudData.m_Data.SlotsQuantity() - m_Data.SlotsQuantity());
    m_Data.Replace(cloudData.m_Data.Items());
}

NextDayEntity::StockExchangeNextDaySaveEntity(const SavePlace& place)
    : CloudSaveEntity(place.parentKey, Key, place.onSaved) {
    SetIsLoadOnDemand(true);
}

void NextDayEntity::OnCloudResolveType_Merge(NextDayEntity& cloudData) {
    // The later start wins, and its target time comes with it; on equal starts the local pair
    // stays.
    if (ReuseData.StartTimeStamp() < cloudData.ReuseData.StartTimeStamp()) OnCloudResolveType_PreferCloud(cloudData);
}

void NextDayEntity::OnCloudResolveType_PreferCloud(NextDayEntity& cloudData) {
    ReuseData.Initialize(cloudData.ReuseData.StartTimeStamp(), cloudData.ReuseData.TargetTimeStamp());
}

}
