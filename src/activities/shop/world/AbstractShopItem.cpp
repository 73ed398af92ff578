/*
 * Runs buying, upgrading and selecting for goods in a walk-in shop. Apart from quest items, the
 * public methods leave the work to a virtual step that returns whether it succeeded, and only
 * success raises the matching event. Initialize must come first, as it supplies the sounds and the
 * director used for prices.
 */
#include "activities/shop/world/AbstractShopItem.h"

#include "activities/shop/ShoppingZone.h"
#include "activities/shop/VendorItem.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/sound/ShopSounds.h"

ENGINE_DESCRIBE(App::AbstractShopItem) {
    ENGINE_FIELD(itemName);
    ENGINE_FIELD(itemLabel);
    ENGINE_FIELD(minLevel);
    ENGINE_FIELD(upgradePrices);
    ENGINE_FIELD(price);
}
ENGINE_DESCRIBE(App::SkateShopItem) { ENGINE_FIELD(tid); }

namespace App {

void AbstractShopItem::Initialize(const engine::Ref<GameplayDirector>& director) {
    gameplayDirector = director;
    shopSounds = ServiceLocator::Get<ShopSounds>();
    OnInitialize();
}

// With two prices, levels 0 and 1 can be upgraded and level 2 cannot.
bool AbstractShopItem::IsUpgradable() const {
    return !IsQuestItem() && GetUpgradeLevel() < upgradePrices.Count() && IsBought();
}

int AbstractShopItem::GetUpgradePrice() const {
    // The level is tested again because IsUpgradable is virtual, and an override need not look at
    // upgradePrices.
    if (!IsUpgradable() || GetUpgradeLevel() >= upgradePrices.Count()) return 0;
    return VendorItem::GetSellPrice(gameplayDirector, upgradePrices[GetUpgradeLevel()], AttributeType::None);
}

bool AbstractShopItem::Report(bool isPaid) {
    if (shopSounds) shopSounds->Play(isPaid ? shopSounds->buySound : shopSounds->NoMoneySound);
    if (!isPaid) ServiceLocator::SendMessage(MessageID::Shop::InsufficientFunds, this);
    return isPaid;
}

void AbstractShopItem::Buy() {
    // A quest item is handed out without BuyItem or OnBuy, and is reported with price 0.
    if (IsQuestItem()) {
        Report(true);
        OnQuestItemObtained();
        ServiceLocator::SendMessage(MessageID::Shop::ItemBought, this, 0);
    } else if (Report(BuyItem())) {
        OnBuy.Raise(this);
        ServiceLocator::SendMessage(MessageID::Shop::ItemBought, this, price);
    }
}

void AbstractShopItem::Upgrade() {
    if (!IsUpgradable()) return engine::Log::Warning("Shop item is not upgradable.");
    if (!Report(UpgradeItem())) return;
    OnUpgrade.Raise(this);
    ServiceLocator::SendMessage(MessageID::Shop::ItemUpgraded, this, GetUpgradePrice());
}

void AbstractShopItem::Select() {
    if (SelectItem()) OnSelect.Raise(this);
}

bool SkateShopItem::BuyItem() { return zone->BuyItem(this); }

int SkateShopItem::GetFinalPrice() const {
    // The qualified call takes the base price; a plain GetFinalPrice() would call this override
    // again without end.
    return VendorItem::GetSellPrice(gameplayDirector, AbstractShopItem::GetFinalPrice(), AttributeType::SkatesCost);
}

}
