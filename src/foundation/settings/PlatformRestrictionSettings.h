#pragma once
#include "engine/core/List.h"
#include "engine/core/Type.h"
#include "foundation/records/ShopPrices.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/settings/Setting.h"

namespace App {

enum class PlatformType : int32_t { Mobile = 0, PC = 1, NintendoSwitch = 2 };

struct PlatformTypeHelper {
    static constexpr PlatformType GetPlatformType() { return PlatformType::Mobile; }
};

/// A currency that a platform does not offer.
struct CurrencyRestrictionSettingsItem {
    ENGINE_RECORD(CurrencyRestrictionSettingsItem)
    APP_SETTING(CurrencyType, m_Restricted, Restricted)
    APP_SETTING(CurrencyType, m_Change, Change) ///< charged in its place
    APP_SETTING(int, m_Multiple, Multiple, 100) ///< units of it for one of the other
};

struct CurrencyRestrictionSettings {
    ENGINE_RECORD(CurrencyRestrictionSettings)
    APP_SETTING(bool, m_IsActiveGameMoneyMultiply, IsActiveGameMoneyMultiply) ///< prices take the factor below
    APP_SETTING(float, m_GameMoneyMultiply, GameMoneyMultiply)
    APP_SETTING(engine::List<CurrencyRestrictionSettingsItem>, m_Items, Items)
};

struct PlatformRestrictionSettingsItem {
    ENGINE_RECORD(PlatformRestrictionSettingsItem)
    APP_SETTING(App::PlatformType, m_PlatformType, PlatformType)
    APP_SETTING(engine::List<std::string>, m_NotAllowedScenes, NotAllowedScenes)
    APP_SETTING(engine::List<std::string>, m_NotAllowedMobileShopItems, NotAllowedMobileShopItems)
    APP_SETTING(App::CurrencyRestrictionSettings, m_CurrencyRestrictionSettings, CurrencyRestrictionSettings)
};

/// What each platform may not offer.
struct PlatformRestrictionSettings {
    ENGINE_RECORD(PlatformRestrictionSettings)
    APP_SETTING(engine::List<PlatformRestrictionSettingsItem>, m_Items, Items)
};

/// Questions about the platform that the game runs on. What its settings do not name is allowed.
inline namespace PlatformRestrictionSettingsExt {

const PlatformRestrictionSettingsItem* GetPlatformRestrictionSettingsItem(const PlatformRestrictionSettings& settings);
bool IsAvailableScene(const PlatformRestrictionSettings& settings, std::string_view sceneID);
/// `item` then tells what is charged instead, if anything.
bool IsAvailableCurrency(const PlatformRestrictionSettings& settings, CurrencyType currencyType,
                         const CurrencyRestrictionSettingsItem*& item);
bool IsAvailableJxCoin(const PlatformRestrictionSettings& settings);
bool IsActiveGameMoneyMultiply(const PlatformRestrictionSettings& settings);
float GetGameMoneyMultiply(const PlatformRestrictionSettings& settings);
/// In a currency that the platform has.
ShopPriceSettings InAvailableCurrency(const PlatformRestrictionSettings& settings, ShopPriceSettings price);
/// With the platform's factor, if it has one, and truncated.
int WithGameMoneyMultiply(const PlatformRestrictionSettings& settings, int price);
/// The same, but nothing becomes free by it.
ShopPriceSettings WithGameMoneyMultiply(const PlatformRestrictionSettings& settings, ShopPriceSettings price);
bool IsAvailableVendorItem(const PlatformRestrictionSettings& settings, std::string_view vendorItemID);

}

}
