/*
 * Works out what a shop item costs, from the authored price to the amount the player pays.
 * GetPriceSettings picks the price list and entry for the shop type; GetSellPrice then applies
 * currency exchange, the hero's attribute and the game money multiplier, in that order. Spawn and
 * respawn prices start from DeliveryPrice instead and go through the same GetSellPrice without an
 * attribute. Nearly every step cuts to whole numbers, so changing the order can change the result.
 */
#include "shop/VendorItem.h"
#include "agents/AgentExtensions.h"
#include "agents/PlayerAgent.h"
#include "app/gameplay/GameplayDirector.h"
#include "save/SaveEntities.h"
#include "save/activities/LuckyGameSaveEntity.h"
#include "settings/IGameConfig.h"
#include "settings/catalogues/PremiumShopItemSettings.h"
#include "settings/catalogues/ShopItemsSettings.h"
#include "settings/catalogues/VehicleSettings.h"
#include "settings/catalogues/WeaponSettings.h"
#include "shop/ShopManagerConfig.h"
#include "util/time/MathHelper.h"

namespace App {
namespace {

constexpr int VehicleDeliveryPrice = 1000, HelicopterDeliveryPrice = 2000, ShipDeliveryPrice = 3000;
// Applies to mobile shops only: an airplane with a respawn price of 500 is delivered there for 3 *
// 500 = 1500.
constexpr int MobileDeliveryFactor = 3; ///< of an airplane's or ship's respawn price

// Gives the base price before platform changes. Elsewhere than in a mobile shop, airplanes, ships
// and helicopters cost nothing on a first spawn and are charged on respawn, while other vehicles
// cost 1000 in either case. A product that is no kind of vehicle gives 0.
int DeliveryPrice(const engine::Ref<IVendorProduct>& product, ShopType shopType, bool isRespawn) {
    const bool isMobile = shopType == ShopType::Mobile;
    const auto byRespawnPrice = [&](int price) {
        return isMobile ? MobileDeliveryFactor * price : isRespawn ? price : 0;
    };
    if (const auto airplane = product.As<AirplaneSettingsItem>()) return byRespawnPrice(airplane->respawnPrice);
    // Tripling a respawn price of 0 would make mobile delivery free, so such a ship costs the flat
    // 3000.
    if (const auto ship = product.As<ShipSettingsItem>())
        return isMobile && ship->respawnPrice == 0 ? ShipDeliveryPrice : byRespawnPrice(ship->respawnPrice);
    const auto vehicle = product.As<VehicleSettingsItem>();
    if (!vehicle) return 0;
    if (vehicle->Category() != VehicleCategory::Helicopters) return VehicleDeliveryPrice;
    return isMobile || isRespawn ? HelicopterDeliveryPrice : 0;
}

// Changes the price by a fraction of itself and cuts that change toward zero before adding it.
// With an attribute value of -0.1, a price of 99 changes by -9.9, cut to -9, and becomes 90. Needs
// a director with a player.
int WithAttribute(const engine::Ref<GameplayDirector>& director, int price, AttributeType attributeType) {
    return MathHelper::Truncate(
        price + std::trunc(double(AgentExtensions::GetAttributeValuePercentual(director->Player(), attributeType) *
                                  float(price))));
}

}

// The raw m_ShopSettings points into what m_OwnedSettings keeps alive. It is taken from the
// member, as the parameter has been moved from by then, so m_OwnedSettings has to be declared
// first in the class.
VendorItem::VendorItem(std::shared_ptr<VendorSettingsItem> shopSettings, const engine::Ref<IVendorProduct>& product)
    : m_OwnedSettings(std::move(shopSettings)), m_ShopSettings(m_OwnedSettings.get()), m_Product(product) {}

// Copies the authored price, so the spin adjustment below doesn't touch the settings. The result
// is empty without a product or without an entry for the config's shop type.
std::optional<ShopPriceSettings> VendorItem::GetPriceSettings(const ShopManagerConfig& config,
                                                              const engine::Ref<GameplayDirector>& director,
                                                              bool isBought) const {
    if (!m_Product) return {};
    const ShopPrices* prices = &m_Product->Prices();
    // Once a gun, grenade or bomb is owned, the shop sells its ammo, so the ammo's prices replace
    // the weapon's. Other weapons keep their own prices.
    if (const auto weapon = m_Product.As<WeaponSettingsItem>(); weapon && isBought)
        if (const GunType type = weapon->m_GunType; IsGun(type) || IsGrenade(type) || IsBomb(type))
            prices = &weapon->m_AmmoSettings.m_Prices;
    const ShopPriceSettings* authored = prices->Item(config.PriceShopType);
    if (!authored) return {};

    ShopPriceSettings price = *authored;
    // Only lucky game items that are not of the ads kind go on to the spin count; the director
    // isn't touched for the rest.
    if (!m_Product.Is<LuckyGameShopSettingsItem>() || m_Product.Is<AdsLuckyGameShopSettingsItem>()) return price;
    // The price grows with the spins already bought: 50 stays 50 for a count of 0 or 1 and becomes
    // 150 for 3. Without saved wheel data the authored price stands.
    if (const auto& wheels = director->Saves()->luckyGameSaveEntity)
        if (const auto wheel = wheels->FindLuckyWheelData(m_Product->ID()))
            price.quantity = MathHelper::Truncate(double(price.quantity) * std::max(1, wheel->m_SpinBoughtCount));
    return price;
}

// Passes the missing price on as an empty result, so callers can tell "not sold here" from a price
// of 0.
std::optional<ShopPriceSettings> VendorItem::GetSellPrice(const ShopManagerConfig& config,
                                                          const engine::Ref<GameplayDirector>& director, bool isBought,
                                                          AttributeType attributeType) const {
    const auto price = GetPriceSettings(config, director, isBought);
    if (!price) return {};
    return GetSellPrice(director, *price, attributeType);
}

// A delivery price of 0 stays 0, since GetSellPrice returns free prices unchanged.
ShopPriceSettings VendorItem::GetSpawnPrice(const engine::Ref<GameplayDirector>& director, ShopType shopType) const {
    return GetSellPrice(director, {CurrencyType::GameMoney, DeliveryPrice(m_Product, shopType, false), shopType},
                        AttributeType::None);
}

ShopPriceSettings VendorItem::GetRespawnPrice(const engine::Ref<GameplayDirector>& director, ShopType shopType) const {
    return GetSellPrice(director, {CurrencyType::GameMoney, DeliveryPrice(m_Product, shopType, true), shopType},
                        AttributeType::None);
}

// Tells whether a skill may change the price at all. The director is tested here because
// WithAttribute dereferences it.
bool VendorItem::CanRecalculatePrice(const ShopManagerConfig& config, const engine::Ref<GameplayDirector>& director,
                                     AttributeType attributeType) {
    return config.IsAllowedSaleBySkill && director && attributeType != AttributeType::None;
}

ShopPriceSettings VendorItem::GetSellPrice(const engine::Ref<GameplayDirector>& director,
                                           const ShopPriceSettings& price, AttributeType attributeType) {
    ShopPriceSettings result = price;
    // Free items leave before the steps below, which would otherwise raise their 0 to 1.
    if (result.quantity == 0) return result;
    const PlatformRestrictionSettings& restrictions = director->GameConfig()->PlatformRestrictionSettings();
    // Filled in by IsAvailableCurrency and read only when that returns false.
    const CurrencyRestrictionSettingsItem* restriction;
    if (!IsAvailableCurrency(restrictions, result.currencyType, restriction))
        result.Initialize(restriction->m_Change,
                          MathHelper::Truncate(double(result.quantity) * restriction->m_Multiple));
    if (attributeType != AttributeType::None) {
        result.quantity = WithAttribute(director, result.quantity, attributeType);
        // A small price can be cut to 0 by a discount; 1 is the least that is charged after this
        // step.
        if (result.quantity == 0) result.quantity = 1;
    }
    if (IsActiveGameMoneyMultiply(restrictions)) {
        // With a multiplier of 0.5, a price of 1 gives 0.5, is cut to 0 and then raised to 1.
        result.quantity = MathHelper::Truncate(double(GetGameMoneyMultiply(restrictions) * float(result.quantity)));
        if (result.quantity == 0) result.quantity = 1;
    }
    return result;
}

// Applies the attribute before the multiplier, as the other overload does, but with no lower limit
// of 1 and no currency exchange.
int VendorItem::GetSellPrice(const engine::Ref<GameplayDirector>& director, int price, AttributeType attributeType) {
    if (attributeType != AttributeType::None) price = WithAttribute(director, price, attributeType);
    const PlatformRestrictionSettings& restrictions = director->GameConfig()->PlatformRestrictionSettings();
    return IsActiveGameMoneyMultiply(restrictions)
               ? MathHelper::Truncate(double(GetGameMoneyMultiply(restrictions) * float(price)))
               : price;
}

}
