/*
 * Keeps a balance per currency and settles differences with the cloud by taking the larger amount.
 * Looking up a currency that has no record creates one at zero, so callers get something they can
 * add to.
 */
#include "foundation/save/player/CurrenciesSaveEntity.h"
#include "engine/core/Text.h"

ENGINE_DESCRIBE(App::CurrencyData) {
    ENGINE_FIELD(currencyType);
    ENGINE_FIELD(ownedQuantity);
}
ENGINE_DESCRIBE(App::CurrenciesData) { type.Field("currencies", &CurrenciesData::m_Items); }

namespace App {

std::string CurrencyData::OwnedQuantityFormated() const { return engine::Format("{0:N0}", ownedQuantity); }

void CurrencyData::Add(int quantity) {
    using Range = std::numeric_limits<int>;
    // The sum is made in 64 bits, since an int could overflow before the clamp acts: 2147483000 +
    // 1000 gives 2147484000, which is stored as 2147483647.
    ownedQuantity = int(std::clamp<int64_t>(int64_t(ownedQuantity) + quantity, Range::min(), Range::max()));
    OnNotifyPropertyChanged();
}

std::shared_ptr<CurrencyData> CurrenciesData::GetCurrencyData(App::CurrencyType currencyType) {
    if (auto found = FindItem([&](const CurrencyData& item) { return item.CurrencyType() == currencyType; }))
        return found;
    return m_Items.Add(std::make_shared<CurrencyData>(currencyType, 0));
}

void CurrenciesSaveEntity::OnCreateMockData() {
    m_Data.Replace({std::make_shared<CurrencyData>(CurrencyType::BlackJackMoney, 100),
                    std::make_shared<CurrencyData>(CurrencyType::HorseRaceMoney, 1000)});
}

/// The larger amount of each currency.
void CurrenciesSaveEntity::OnCloudResolveType_Merge(CurrenciesSaveEntity& cloudData) {
    for (const auto& cloud : cloudData.m_Data.Items()) {
        const auto own = m_Data.GetCurrencyData(cloud->CurrencyType());
        // A currency new to the device was just created with 0, so a positive cloud amount wins.
        if (cloud->OwnedQuantity() <= own->OwnedQuantity()) continue;
        // Add is relative, so the balance goes to zero first: 100 here and 250 in the cloud must
        // give 250, not 350.
        own->ResetData();
        own->Add(cloud->OwnedQuantity());
    }
}

}
