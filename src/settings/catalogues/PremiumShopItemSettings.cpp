/*
 * Describes the premium shop's four kinds of items and gathers them for the shop. The items live
 * in four typed lists; GetItems presents them as a list of lists, and GetVendorProducts flattens
 * that into one list of products. Both build new lists of references on each call, while the items
 * stay in the settings object.
 */
#include "settings/catalogues/PremiumShopItemSettings.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"

ENGINE_DESCRIBE(App::AdsRewardShopSettingsItem) {
    type.Field("m_Symbol", &AdsRewardShopSettingsItem::m_Symbol);
    type.Field("m_AdsInGameSettingsID", &AdsRewardShopSettingsItem::m_AdsInGameSettingsID);
}
ENGINE_DESCRIBE(App::TimeRewardShopSettingsItem) {
    type.Field("m_Symbol", &TimeRewardShopSettingsItem::m_Symbol);
    type.Field("m_AdsInGameSettingsID", &TimeRewardShopSettingsItem::m_AdsInGameSettingsID);
}
ENGINE_DESCRIBE(App::LuckyGameShopSettingsItem) {
    type.Field("m_IsDisplayText", &LuckyGameShopSettingsItem::m_IsDisplayText);
    type.Field("m_AssetReferenceBlueprint", &LuckyGameShopSettingsItem::m_AssetReferenceBlueprint);
    type.Field("m_SpriteForLuckyWheel", &LuckyGameShopSettingsItem::m_SpriteForLuckyWheel);
    type.Field("m_LuckyGameData", &LuckyGameShopSettingsItem::m_LuckyGameData);
    type.Field("m_RegenerateDurationSettings", &LuckyGameShopSettingsItem::m_RegenerateDurationSettings);
}
ENGINE_DESCRIBE(App::AdsLuckyGameShopSettingsItem) { type.Field("m_AdsInGameSettingsID", &AdsLuckyGameShopSettingsItem::m_AdsInGameSettingsID); }
ENGINE_DESCRIBE(App::PremiumShopItemSettings) {
    type.Field("m_AdsRewardItems", &PremiumShopItemSettings::m_AdsRewardItems);
    type.Field("m_TimeRewardItems", &PremiumShopItemSettings::m_TimeRewardItems);
    type.Field("m_LuckyGameForAdsItems", &PremiumShopItemSettings::m_LuckyGameForAdsItems);
    type.Field("m_LuckyGameForMoneyItems", &PremiumShopItemSettings::m_LuckyGameForMoneyItems);
}

namespace App {

// The outer list has four entries in a fixed order, even if some are empty, so a position
// identifies the kind of item: 0 is ads rewards and 3 is lucky games for money.
engine::List<engine::List<engine::Ref<ShopSettingsItemBase>>> PremiumShopItemSettings::GetItems() {
    engine::List<engine::List<engine::Ref<ShopSettingsItemBase>>> lists;
    // Takes auto because the four lists have different element types, which become the common base
    // only when added.
    const auto add = [&](auto& items) {
        // This reference is used up before the next call adds another list, which may move the
        // earlier ones in memory.
        auto& list = lists.Add({});
        // Refers to the item inside the member list and not to a copy, so adding to or removing
        // from that list can invalidate results handed out before.
        for (auto& item : items) list.Add(&item);
    };
    add(m_AdsRewardItems);
    add(m_TimeRewardItems);
    add(m_LuckyGameForAdsItems);
    add(m_LuckyGameForMoneyItems);
    return lists;
}

// Keeps the order of GetItems but loses the grouping: lists of 2, 0, 1 and 3 items become 6
// products, with the ads rewards first.
engine::List<engine::Ref<IVendorProduct>> PremiumShopItemSettings::GetVendorProducts() {
    engine::List<engine::Ref<IVendorProduct>> products;
    for (const auto& list : GetItems()) products.AddRange(list);
    return products;
}

}
