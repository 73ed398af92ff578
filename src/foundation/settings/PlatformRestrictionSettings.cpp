/*
 * Answers what the running platform may offer and what it charges, from authored settings that
 * hold entries by platform. Each question first looks up the current platform's entry, and without
 * one nothing is restricted and prices stay as they are. Replacing a currency and applying the
 * money factor are separate steps; neither calls the other, so a caller that needs both makes both
 * calls.
 */
#include "foundation/settings/PlatformRestrictionSettings.h"
#include "engine/core/Describe.h"
#include "foundation/util/time/MathHelper.h"

ENGINE_DESCRIBE_ENUM(App::PlatformType) { type.values = {{"Mobile", 0}, {"PC", 1}, {"NintendoSwitch", 2}}; }
ENGINE_DESCRIBE(App::CurrencyRestrictionSettingsItem) {
    ENGINE_FIELD(m_Restricted);
    ENGINE_FIELD(m_Change);
    ENGINE_FIELD(m_Multiple);
}
ENGINE_DESCRIBE(App::CurrencyRestrictionSettings) {
    ENGINE_FIELD(m_IsActiveGameMoneyMultiply);
    ENGINE_FIELD(m_GameMoneyMultiply);
    ENGINE_FIELD(m_Items);
}
ENGINE_DESCRIBE(App::PlatformRestrictionSettingsItem) {
    ENGINE_FIELD(m_PlatformType);
    ENGINE_FIELD(m_NotAllowedScenes);
    ENGINE_FIELD(m_NotAllowedMobileShopItems);
    ENGINE_FIELD(m_CurrencyRestrictionSettings);
}
ENGINE_DESCRIBE(App::PlatformRestrictionSettings) { ENGINE_FIELD(m_Items); }

namespace App {

inline namespace PlatformRestrictionSettingsExt {

// GetPlatformType is a compile-time constant, so the lookup asks for the Mobile entry whatever
// else the settings list. The result is null when there is no such entry, and callers must test
// it.
const PlatformRestrictionSettingsItem* GetPlatformRestrictionSettingsItem(const PlatformRestrictionSettings& settings) {
    return settings.m_Items.Find(
        [](const auto& item) { return item.m_PlatformType == PlatformTypeHelper::GetPlatformType(); });
}

bool IsAvailableScene(const PlatformRestrictionSettings& settings, std::string_view sceneID) {
    const auto* item = GetPlatformRestrictionSettingsItem(settings);
    return !item || !item->m_NotAllowedScenes.Contains(std::string(sceneID));
}

// Sets item on every path, so callers may pass an uninitialized pointer. It is null exactly when
// the currency is available.
bool IsAvailableCurrency(const PlatformRestrictionSettings& settings, CurrencyType currencyType,
                         const CurrencyRestrictionSettingsItem*& item) {
    const auto* platform = GetPlatformRestrictionSettingsItem(settings);
    item = platform ? platform->m_CurrencyRestrictionSettings.m_Items.Find(
                          [&](const auto& one) { return one.m_Restricted == currencyType; })
                    : nullptr;
    return !item;
}

bool IsAvailableJxCoin(const PlatformRestrictionSettings& settings) {
    const CurrencyRestrictionSettingsItem* item;
    return IsAvailableCurrency(settings, CurrencyType::Jx_Coin, item);
}

bool IsActiveGameMoneyMultiply(const PlatformRestrictionSettings& settings) {
    const auto* item = GetPlatformRestrictionSettingsItem(settings);
    return item && item->m_CurrencyRestrictionSettings.m_IsActiveGameMoneyMultiply;
}

// 1 is the neutral factor for a platform without an entry. An entry that leaves the field unset
// gives 0, and the active flag is not looked at here, so ask IsActiveGameMoneyMultiply first.
float GetGameMoneyMultiply(const PlatformRestrictionSettings& settings) {
    const auto* item = GetPlatformRestrictionSettingsItem(settings);
    return item ? item->m_CurrencyRestrictionSettings.m_GameMoneyMultiply : 1;
}

// A price of 3 in a restricted currency with the default multiple of 100 becomes 300 in m_Change.
// The replacement is made once, and m_Change is not checked in turn.
ShopPriceSettings InAvailableCurrency(const PlatformRestrictionSettings& settings, ShopPriceSettings price) {
    const CurrencyRestrictionSettingsItem* restriction;
    if (!IsAvailableCurrency(settings, price.currencyType, restriction))
        price.Initialize(restriction->m_Change, MathHelper::Truncate(double(price.quantity) * restriction->m_Multiple));
    return price;
}

// With a factor of 1.5 a price of 5 gives 7.5 and so 7. A small price can drop to 0 here; the
// overload for ShopPriceSettings guards against that.
int WithGameMoneyMultiply(const PlatformRestrictionSettings& settings, int price) {
    if (!IsActiveGameMoneyMultiply(settings)) return price;
    return MathHelper::Truncate(double(GetGameMoneyMultiply(settings) * float(price)));
}

ShopPriceSettings WithGameMoneyMultiply(const PlatformRestrictionSettings& settings, ShopPriceSettings price) {
    if (price.quantity != 0 && IsActiveGameMoneyMultiply(settings))
        price.quantity = std::max(1, WithGameMoneyMultiply(settings, price.quantity));
    return price;
}

bool IsAvailableVendorItem(const PlatformRestrictionSettings& settings, std::string_view vendorItemID) {
    const auto* item = GetPlatformRestrictionSettingsItem(settings);
    return !item || !item->m_NotAllowedMobileShopItems.Contains(std::string(vendorItemID));
}

}

}
