#include "shop/VendorItem.h"
#include "agents/AgentExtensions.h"
#include "agents/PlayerAgent.h"
#include "app/gameplay/GameplayDirector.h"
#include "settings/IGameConfig.h"

namespace App {
namespace {

/// Prices stop at the largest one in place of running over.
int Clamped(double amount) {
    return int(std::clamp<double>(std::trunc(amount), std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

int WithAttribute(const engine::Ref<GameplayDirector>& director, int price, AttributeType attributeType) {
    return Clamped(price + std::trunc(double(AgentExtensions::GetAttributeValuePercentual(director->Player(), attributeType) * float(price))));
}

}

ShopPriceSettings VendorItem::GetSellPrice(const engine::Ref<GameplayDirector>& director, const ShopPriceSettings& price, AttributeType attributeType) {
    ShopPriceSettings result = price;
    if (result.quantity == 0) return result;
    const PlatformRestrictionSettings& restrictions = director->GameConfig()->PlatformRestrictionSettings();
    const CurrencyRestrictionSettingsItem* restriction;
    if (!IsAvailableCurrency(restrictions, result.currencyType, restriction))
        result.Initialize(restriction->m_Change, Clamped(double(result.quantity) * restriction->m_Multiple));
    if (attributeType != AttributeType::None) {
        result.quantity = WithAttribute(director, result.quantity, attributeType);
        if (result.quantity == 0) result.quantity = 1;
    }
    if (IsActiveGameMoneyMultiply(restrictions)) {
        result.quantity = Clamped(double(GetGameMoneyMultiply(restrictions) * float(result.quantity)));
        if (result.quantity == 0) result.quantity = 1;
    }
    return result;
}

int VendorItem::GetSellPrice(const engine::Ref<GameplayDirector>& director, int price, AttributeType attributeType) {
    if (attributeType != AttributeType::None) price = WithAttribute(director, price, attributeType);
    const PlatformRestrictionSettings& restrictions = director->GameConfig()->PlatformRestrictionSettings();
    return IsActiveGameMoneyMultiply(restrictions) ? Clamped(double(GetGameMoneyMultiply(restrictions) * float(price))) : price;
}

}
