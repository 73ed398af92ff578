#pragma once
#include "engine/core/Payload.h"
#include "foundation/save/CurrencyType.h"

namespace App {

class CurrencyData;
class PlayerSaveEntity;
struct PriceSettings;

/// The text that tells of a gain: "+₡50" alone, or with the currency's name behind it.
enum class ShowMessageType : int32_t { Default = 0, WithCurrencyName = 1 };

/// The player's wallet. Every change is saved at once.
class CurrencyManager {
public:
    /// A negative quantity takes away, and may leave a debt. Sums stop at the ends of the range.
    static void Add(PlayerSaveEntity& playerSaveEntity, int quantity, CurrencyType currencyType,
                    bool isShowMessage = false, ShowMessageType showMessageType = ShowMessageType::Default,
                    const engine::Payload& sender = {});
    /// The sign of the quantity does not count.
    static void Remove(PlayerSaveEntity& playerSaveEntity, int quantity, const std::string& itemName,
                       CurrencyType currencyType);
    static void Remove(PlayerSaveEntity& playerSaveEntity, const PriceSettings& priceSettings,
                       const std::string& itemName);
    /// Pays when the player has enough.
    static bool TryBuy(PlayerSaveEntity& playerSaveEntity, int quantity, CurrencyType currencyType,
                       const std::string& itemName);
    static bool TryBuy(PlayerSaveEntity& playerSaveEntity, const PriceSettings& priceSettings,
                       const std::string& itemName);
    static bool HasEnoughCurrency(PlayerSaveEntity& playerSaveEntity, const PriceSettings& priceSettings);
    static bool HasEnoughCurrency(PlayerSaveEntity& playerSaveEntity, int quantity, CurrencyType currencyType);
    static int GetCurrencyQuantity(PlayerSaveEntity& playerSaveEntity, CurrencyType currencyType);
    /// Chips: the record itself. Other money: what there is at this moment.
    static std::shared_ptr<CurrencyData> GetCurrencyData(PlayerSaveEntity& playerSaveEntity, CurrencyType currencyType);
};

}
