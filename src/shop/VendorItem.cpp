#include "shop/VendorItem.h"
#include "agents/AgentExtensions.h"
#include "agents/PlayerAgent.h"
#include "app/gameplay/GameplayDirector.h"
#include "settings/IGameConfig.h"
#include "util/time/MathHelper.h"

namespace App {
namespace {

int WithAttribute(const engine::Ref<GameplayDirector>& director, int price, AttributeType attributeType) {
    return MathHelper::Truncate(
        price + std::trunc(double(AgentExtensions::GetAttributeValuePercentual(director->Player(), attributeType) *
                                  float(price))));
}

}

ShopPriceSettings VendorItem::GetSellPrice(const engine::Ref<GameplayDirector>& director,
                                           const ShopPriceSettings& price, AttributeType attributeType) {
    ShopPriceSettings result = price;
    if (result.quantity == 0) return result;
    const PlatformRestrictionSettings& restrictions = director->GameConfig()->PlatformRestrictionSettings();
    const CurrencyRestrictionSettingsItem* restriction;
    if (!IsAvailableCurrency(restrictions, result.currencyType, restriction))
        result.Initialize(restriction->m_Change,
                          MathHelper::Truncate(double(result.quantity) * restriction->m_Multiple));
    if (attributeType != AttributeType::None) {
        result.quantity = WithAttribute(director, result.quantity, attributeType);
        if (result.quantity == 0) result.quantity = 1;
    }
    if (IsActiveGameMoneyMultiply(restrictions)) {
        result.quantity = MathHelper::Truncate(double(GetGameMoneyMultiply(restrictions) * float(result.quantity)));
        if (result.quantity == 0) result.quantity = 1;
    }
    return result;
}

int VendorItem::GetSellPrice(const engine::Ref<GameplayDirector>& director, int price, AttributeType attributeType) {
    if (attributeType != AttributeType::None) price = WithAttribute(director, price, attributeType);
    const PlatformRestrictionSettings& restrictions = director->GameConfig()->PlatformRestrictionSettings();
    return IsActiveGameMoneyMultiply(restrictions)
               ? MathHelper::Truncate(double(GetGameMoneyMultiply(restrictions) * float(price)))
               : price;
}

}
