/*
 * Describes the premium shop's offers and hands them out in two forms. GetItems keeps the four
 * kinds apart, and GetVendorProducts builds on it to give one flat list for code that knows only
 * IVendorProduct.
 */
#include "foundation/settings/catalogues/PremiumShopItemSettings.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"

ENGINE_DESCRIBE(App::AdsRewardShopSettingsItem) {
    ENGINE_FIELD(m_Symbol);
    ENGINE_FIELD(m_AdsInGameSettingsID);
}
ENGINE_DESCRIBE(App::TimeRewardShopSettingsItem) {
    ENGINE_FIELD(m_Symbol);
    ENGINE_FIELD(m_AdsInGameSettingsID);
}
ENGINE_DESCRIBE(App::LuckyGameShopSettingsItem) {
    ENGINE_FIELD(m_IsDisplayText);
    ENGINE_FIELD(m_AssetReferenceBlueprint);
    ENGINE_FIELD(m_SpriteForLuckyWheel);
    ENGINE_FIELD(m_LuckyGameData);
    ENGINE_FIELD(m_RegenerateDurationSettings);
}
ENGINE_DESCRIBE(App::AdsLuckyGameShopSettingsItem) { ENGINE_FIELD(m_AdsInGameSettingsID); }
ENGINE_DESCRIBE(App::PremiumShopItemSettings) {
    ENGINE_FIELD(m_AdsRewardItems);
    ENGINE_FIELD(m_TimeRewardItems);
    ENGINE_FIELD(m_LuckyGameForAdsItems);
    ENGINE_FIELD(m_LuckyGameForMoneyItems);
}

namespace App {

engine::List<engine::List<engine::Ref<ShopSettingsItemBase>>> PremiumShopItemSettings::GetItems() {
    engine::List<engine::List<engine::Ref<ShopSettingsItemBase>>> lists;
    const auto add = [&](auto& items) {
        // A list is added even for a kind without items, so the result has four lists and a
        // position tells the kind.
        auto& list = lists.Add({});
        // Items are taken by address, not copied, which is why the parameter is a non-const
        // reference.
        for (auto& item : items) list.Add(&item);
    };
    // This order fixes both the positions in GetItems and the sequence of the flat list.
    add(m_AdsRewardItems);
    add(m_TimeRewardItems);
    add(m_LuckyGameForAdsItems);
    add(m_LuckyGameForMoneyItems);
    return lists;
}

engine::List<engine::Ref<IVendorProduct>> PremiumShopItemSettings::GetVendorProducts() {
    engine::List<engine::Ref<IVendorProduct>> products;
    // Sizes of 2, 0, 1 and 3 give six products; an empty list adds nothing.
    for (const auto& list : GetItems()) products.AddRange(list);
    return products;
}

}
