/*
 * Holds currency balances as change-tracked records in one list, saved under a single key. Callers
 * reach a balance through GetCurrencyData and change it with Add. A conflict with the cloud ends
 * either in the larger amount per currency or in the cloud's list taken whole.
 */
#pragma once
#include "foundation/save/CurrencyType.h"
#include "foundation/save/SaveRecords.h"

namespace App {

/// The player's chips of one casino game.
class CurrencyData final : public NotifyPropertyChangedBase {
    ENGINE_TYPE(CurrencyData)
public:
    CurrencyData() = default;
    CurrencyData(App::CurrencyType type, int quantity) : currencyType(type), ownedQuantity(quantity) {
        // A record made with values announces itself as a change; a default-made one stays quiet.
        OnNotifyPropertyChanged();
    }
    App::CurrencyType CurrencyType() const { return currencyType; }
    int OwnedQuantity() const { return ownedQuantity; }
    std::string OwnedQuantityFormated() const;
    /// Stops at the ends of the range.
    void Add(int quantity);

private:
    // The type is kept, so the record can still be found by it after a reset.
    void OnResetData() override { ownedQuantity = 0; }

    App::CurrencyType currencyType = App::CurrencyType::GameMoney;
    int ownedQuantity = 0;
};

class CurrenciesData final : public SaveDataItemsBase<CurrencyData> {
    ENGINE_TYPE(CurrenciesData)
public:
    /// Makes one with nothing in it when there is none.
    std::shared_ptr<CurrencyData> GetCurrencyData(CurrencyType currencyType);

private:
    // Drops the records themselves, so a pointer taken earlier no longer belongs to the list; the
    // next GetCurrencyData makes a new record at 0.
    void OnResetData() override { Clear(); }
};

class CurrenciesSaveEntity final : public RecordSaveEntity<CurrenciesSaveEntity, CurrenciesData> {
public:
    static constexpr const char* Key = "currenciesSaveEntity";
    CurrenciesSaveEntity(std::string_view parentKey, bool isLoadOnRequest, std::function<void()> onSavedAction)
        : RecordSaveEntity(parentKey, isLoadOnRequest, std::move(onSavedAction)) {}
    App::CurrenciesData& CurrenciesData() { return m_Data; }

private:
    void OnCreateMockData() override;
    void OnCloudResolveType_Merge(CurrenciesSaveEntity& cloudData) override;
    // Unlike the merge, this lets a smaller cloud balance replace a larger local one.
    void OnCloudResolveType_PreferCloud(CurrenciesSaveEntity& cloudData) override {
        m_Data.Replace(cloudData.m_Data.Items());
    }
};

}
