/*
 * Turns saved prizes into holders with a product and a picture, one after another, and hands the
 * finished list to a callback.
 */
#include "activities/casino/wheel/LuckyGameSpawner.h"

#include "activities/shop/VendorProductSettingsProvider.h"
#include "engine/assets/Assets.h"
#include "foundation/settings/catalogues/PremiumShopItemSettings.h"

namespace App {

// The list is taken by value because the coroutine outlives the call that starts it. Each prize is
// awaited before the next, so the holders keep the order of the items. The callback also runs when
// no holder could be made.
engine::Runlet LuckyGameSpawner::SpawnItems(engine::List<LuckyWheelItem> items) {
    m_Holders.Clear();
    co_await engine::RealSeconds(0.05f);
    for (const LuckyWheelItem& item : items) co_await SpawnItem(item.m_ID, item.m_Chance);
    m_OnSpawned(m_Holders);
}

engine::Runlet LuckyGameSpawner::SpawnItem(std::string itemID, float winProbability) {
    const auto product = VendorProductSettingsProvider::Instace().GetVendorProduct(itemID);
    if (!product) co_return;
    InstantedItemHolder holder{product, winProbability, {}};
    if (const auto keyed = product.As<IKeyloadSettingsItem>(); keyed && keyed->SpriteReference().IsSet()) {
        const auto load = keyed->SpriteReference().LoadAsync();
        co_await load;
        holder.Sprite = load.Result();
    } else {
        const auto wheel = product.As<LuckyGameShopSettingsItem>();
        holder.Sprite = wheel ? wheel->SpriteForLuckyWheel() : product->Image();
        co_await engine::NextFrame();
    }
    m_Holders.Add(holder);
}

}
