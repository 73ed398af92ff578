/*
 * Works out what an item costs in three stages. The authored price is picked for the kind of shop,
 * or a delivery price is computed for vehicles. Then the platform's currency, the hero's skill and
 * the game money multiplier are applied in that order. The item itself stores no price, so each
 * call reflects the current settings and save.
 */
#include "activities/shop/VendorItem.h"
#include "activities/casino/wheel/LuckyGameSaveEntity.h"
#include "activities/shop/ShopItemsSettings.h"
#include "activities/shop/ShopManagerConfig.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/records/GunType.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/catalogues/PremiumShopItemSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/time/MathHelper.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"

namespace App {
namespace {

constexpr int VehicleDeliveryPrice = 1000, HelicopterDeliveryPrice = 2000, ShipDeliveryPrice = 3000;
// An airplane with a respawn price of 500 costs 1500 through the mobile shop, 500 to respawn
// elsewhere and 0 to spawn elsewhere.
constexpr int MobileDeliveryFactor = 3; ///< of an airplane's or ship's respawn price

// Gives the price before platform adjustments. The kind of product decides the rule, and whatever
// is no airplane, ship or vehicle costs 0.
int DeliveryPrice(const engine::Ref<IVendorProduct>& product, ShopType shopType, bool isRespawn) {
    const bool isMobile = shopType == ShopType::Mobile;
    const auto byRespawnPrice = [&](int price) {
        return isMobile ? MobileDeliveryFactor * price : isRespawn ? price : 0;
    };
    if (const auto airplane = product.As<AirplaneSettingsItem>()) return byRespawnPrice(airplane->respawnPrice);
    // Tripling a respawn price of 0 would make mobile delivery free, so such a ship costs the
    // fixed 3000 there. In other shops it stays at 0.
    if (const auto ship = product.As<ShipSettingsItem>())
        return isMobile && ship->respawnPrice == 0 ? ShipDeliveryPrice : byRespawnPrice(ship->respawnPrice);
    const auto vehicle = product.As<VehicleSettingsItem>();
    if (!vehicle) return 0;
    // Vehicles other than helicopters cost 1000 in every case; only helicopters distinguish
    // spawning from respawning, and are free to spawn outside the mobile shop.
    if (vehicle->Category() != VehicleCategory::Helicopters) return VehicleDeliveryPrice;
    return isMobile || isRespawn ? HelicopterDeliveryPrice : 0;
}

}

// Relies on m_OwnedSettings being declared before m_ShopSettings: members are initialized in that
// order, so get() reads the pointer that has just been moved in. Swapping the declarations would
// break this.
VendorItem::VendorItem(std::shared_ptr<VendorSettingsItem> shopSettings, const engine::Ref<IVendorProduct>& product)
    : m_OwnedSettings(std::move(shopSettings)), m_ShopSettings(m_OwnedSettings.get()), m_Product(product) {}

std::optional<ShopPriceSettings> VendorItem::GetPriceSettings(const ShopManagerConfig& config,
                                                              const engine::Ref<GameplayDirector>& director,
                                                              bool isBought) const {
    if (!m_Product) return {};
    const ShopPrices* prices = &m_Product->Prices();
    // Only guns, grenades and bombs switch to ammunition prices once bought; any other owned
    // weapon keeps its product price.
    if (const auto weapon = m_Product.As<WeaponSettingsItem>(); weapon && isBought)
        if (const GunType type = weapon->m_GunType; IsGun(type) || IsGrenade(type) || IsBomb(type))
            prices = &weapon->m_AmmoSettings.m_Prices;
    const ShopPriceSettings* authored = prices->Item(config.PriceShopType);
    if (!authored) return {};

    // A copy, so that the spin factor below does not change the catalogue's price.
    ShopPriceSettings price = *authored;
    // Only lucky wheels go on to the spin factor, and those paid for with adverts keep their
    // authored price.
    if (!m_Product.Is<LuckyGameShopSettingsItem>() || m_Product.Is<AdsLuckyGameShopSettingsItem>()) return price;
    if (const auto& wheels = director->Saves()->luckyGameSaveEntity)
        if (const auto wheel = wheels->FindLuckyWheelData(m_Product->ID()))
            price.quantity = MathHelper::Truncate(double(price.quantity) * std::max(1, wheel->m_SpinBoughtCount));
    return price;
}

std::optional<ShopPriceSettings> VendorItem::GetSellPrice(const ShopManagerConfig& config,
                                                          const engine::Ref<GameplayDirector>& director, bool isBought,
                                                          AttributeType attributeType) const {
    const auto price = GetPriceSettings(config, director, isBought);
    if (!price) return {};
    return GetSellPrice(director, *price, attributeType);
}

// Passes no attribute, so the hero's skill leaves delivery prices alone, while the platform's
// currency and multiplier still apply.
ShopPriceSettings VendorItem::GetSpawnPrice(const engine::Ref<GameplayDirector>& director, ShopType shopType) const {
    return GetSellPrice(director, {CurrencyType::GameMoney, DeliveryPrice(m_Product, shopType, false), shopType},
                        AttributeType::None);
}

ShopPriceSettings VendorItem::GetRespawnPrice(const engine::Ref<GameplayDirector>& director, ShopType shopType) const {
    return GetSellPrice(director, {CurrencyType::GameMoney, DeliveryPrice(m_Product, shopType, true), shopType},
                        AttributeType::None);
}

// Tells whether a skill may change the price. GetSellPrice does not ask this itself, so the
// attribute passed there must already reflect the answer.
bool VendorItem::CanRecalculatePrice(const ShopManagerConfig& config, const engine::Ref<GameplayDirector>& director,
                                     AttributeType attributeType) {
    return config.IsAllowedSaleBySkill && director && attributeType != AttributeType::None;
}

ShopPriceSettings VendorItem::GetSellPrice(const engine::Ref<GameplayDirector>& director,
                                           const ShopPriceSettings& price, AttributeType attributeType) {
    // What is free stays free: without this, the minimum of 1 below would put a price on it. The
    // director is not touched in this case.
    if (price.quantity == 0) return price;
    const PlatformRestrictionSettings& restrictions = director->GameConfig()->PlatformRestrictionSettings();
    ShopPriceSettings result = InAvailableCurrency(restrictions, price);
    // The skill works on the amount in the final currency. A discount that brings 1 down to 0 is
    // raised to 1 again, before the multiplier is applied.
    if (attributeType != AttributeType::None)
        result.quantity = std::max(1, AgentExtensions::PriceFor(director->Player(), result.quantity, attributeType));
    return WithGameMoneyMultiply(restrictions, result);
}

// Has neither the early return for 0 nor the minimum of 1, so the director and player are needed
// even for a price of 0.
int VendorItem::GetSellPrice(const engine::Ref<GameplayDirector>& director, int price, AttributeType attributeType) {
    return WithGameMoneyMultiply(director->GameConfig()->PlatformRestrictionSettings(),
                                 AgentExtensions::PriceFor(director->Player(), price, attributeType));
}

}
