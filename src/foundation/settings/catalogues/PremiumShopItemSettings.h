#pragma once
#include "foundation/save/wallet/CollectableItems.h"
#include "foundation/settings/DurationSettings.h"
#include "foundation/settings/catalogues/LuckyGameData.h"
#include "foundation/settings/catalogues/ShopSettingsItem.h"

namespace App {

/// A reward for watching an advert.
class AdsRewardShopSettingsItem final : public ShopSettingsItemBase {
    ENGINE_TYPE(AdsRewardShopSettingsItem)
public:
    APP_SETTING(engine::Held<engine::Sprite>, m_Symbol, Symbol)
    APP_SETTING(std::string, m_AdsInGameSettingsID, AdsInGameSettingsID) ///< says when it is offered and what it pays
};

/// A reward that comes back after a time.
class TimeRewardShopSettingsItem final : public ShopSettingsItemBase {
    ENGINE_TYPE(TimeRewardShopSettingsItem)
public:
    APP_SETTING(engine::Held<engine::Sprite>, m_Symbol, Symbol)
    APP_SETTING(std::string, m_AdsInGameSettingsID, AdsInGameSettingsID) ///< says when it is offered and what it pays
};

/// A spin of a prize wheel.
class LuckyGameShopSettingsItem : public ShopSettingsItemBase, public ICollectableLuckyGameTicket {
    ENGINE_TYPE(LuckyGameShopSettingsItem)
public:
    APP_SETTING(bool, m_IsDisplayText, IsDisplayText, true)
    APP_SETTING(engine::AssetLink<engine::Blueprint>, m_AssetReferenceBlueprint, AssetReferenceBlueprint)
    APP_SETTING(engine::Held<engine::Sprite>, m_SpriteForLuckyWheel, SpriteForLuckyWheel)
    APP_SETTING(App::LuckyGameData, m_LuckyGameData, LuckyGameData)
    APP_SETTING(DurationSettings, m_RegenerateDurationSettings,
                RegenerateDurationSettings) ///< then the wheel has new prizes
};

class AdsLuckyGameShopSettingsItem final : public LuckyGameShopSettingsItem {
    ENGINE_TYPE(AdsLuckyGameShopSettingsItem)
public:
    APP_SETTING(std::string, m_AdsInGameSettingsID, AdsInGameSettingsID) ///< the advert that pays for it
};

/// What the shop offers besides the other catalogues.
class PremiumShopItemSettings final : public engine::Asset, public IVendorProductItemsProvider {
    ENGINE_TYPE(PremiumShopItemSettings)
public:
    engine::List<AdsRewardShopSettingsItem> m_AdsRewardItems;
    engine::List<TimeRewardShopSettingsItem> m_TimeRewardItems;
    APP_SETTING(engine::List<AdsLuckyGameShopSettingsItem>, m_LuckyGameForAdsItems, LuckyGameForAdsItems)
    APP_SETTING(engine::List<LuckyGameShopSettingsItem>, m_LuckyGameForMoneyItems, LuckyGameForMoneyItems)

    /// List by list.
    engine::List<engine::List<engine::Ref<ShopSettingsItemBase>>> GetItems();
    bool IsSupportedInGUIVendorID() const override { return true; }
    engine::List<engine::Ref<IVendorProduct>> GetVendorProducts() override;
};

}
