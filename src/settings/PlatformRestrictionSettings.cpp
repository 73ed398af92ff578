/*
 * Applies the limits that each platform sets on scenes, currencies and shop items. Every query
 * first finds the record of the running platform and then reads that record, so the limits of
 * other platforms have no effect. The lists name what is forbidden. A platform without a record is
 * therefore unrestricted, and its money multiplier is 1.
 */
#include "settings/PlatformRestrictionSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::PlatformType) { type.values = {{"Mobile", 0}, {"PC", 1}, {"NintendoSwitch", 2}}; }
ENGINE_DESCRIBE(App::CurrencyRestrictionSettingsItem) {
    type.Field("m_Restricted", &CurrencyRestrictionSettingsItem::m_Restricted);
    type.Field("m_Change", &CurrencyRestrictionSettingsItem::m_Change);
    type.Field("m_Multiple", &CurrencyRestrictionSettingsItem::m_Multiple);
}
ENGINE_DESCRIBE(App::CurrencyRestrictionSettings) {
    type.Field("m_IsActiveGameMoneyMultiply", &CurrencyRestrictionSettings::m_IsActiveGameMoneyMultiply);
    type.Field("m_GameMoneyMultiply", &CurrencyRestrictionSettings::m_GameMoneyMultiply);
    type.Field("m_Items", &CurrencyRestrictionSettings::m_Items);
}
ENGINE_DESCRIBE(App::PlatformRestrictionSettingsItem) {
    type.Field("m_PlatformType", &PlatformRestrictionSettingsItem::m_PlatformType);
    type.Field("m_NotAllowedScenes", &PlatformRestrictionSettingsItem::m_NotAllowedScenes);
    type.Field("m_NotAllowedMobileShopItems", &PlatformRestrictionSettingsItem::m_NotAllowedMobileShopItems);
    type.Field("m_CurrencyRestrictionSettings", &PlatformRestrictionSettingsItem::m_CurrencyRestrictionSettings);
}
ENGINE_DESCRIBE(App::PlatformRestrictionSettings) { type.Field("m_Items", &PlatformRestrictionSettings::m_Items); }

namespace App {

// Inline, so callers can write App::IsAvailableScene without naming this namespace.
inline namespace PlatformRestrictionSettingsExt {

// The pointer leads into settings, so it must not be kept beyond them. Null means that the
// platform has no record, and each caller has to allow for that.
const PlatformRestrictionSettingsItem* GetPlatformRestrictionSettingsItem(const PlatformRestrictionSettings& settings) {
    return settings.m_Items.Find([](const auto& item) { return item.m_PlatformType == PlatformTypeHelper::GetPlatformType(); });
}

bool IsAvailableScene(const PlatformRestrictionSettings& settings, std::string_view sceneID) {
    const auto* item = GetPlatformRestrictionSettingsItem(settings);
    // With m_NotAllowedScenes holding only A, scene A gives false and scene B gives true.
    return !item || !item->m_NotAllowedScenes.Contains(std::string(sceneID));
}

bool IsAvailableCurrency(const PlatformRestrictionSettings& settings, CurrencyType currencyType, const CurrencyRestrictionSettingsItem*& item) {
    const auto* platform = GetPlatformRestrictionSettingsItem(settings);
    // Written on every path, so the caller may pass an unset pointer. When the answer is false it
    // points to the matching restriction, with its m_Change and m_Multiple; when true it is null.
    item = platform ? platform->m_CurrencyRestrictionSettings.m_Items.Find([&](const auto& one) { return one.m_Restricted == currencyType; }) : nullptr;
    return !item;
}

bool IsAvailableJxCoin(const PlatformRestrictionSettings& settings) {
    // Needed only as the out parameter; the restriction found is dropped and the yes or no is
    // kept.
    const CurrencyRestrictionSettingsItem* item;
    return IsAvailableCurrency(settings, CurrencyType::Jx_Coin, item);
}

bool IsActiveGameMoneyMultiply(const PlatformRestrictionSettings& settings) {
    const auto* item = GetPlatformRestrictionSettingsItem(settings);
    return item && item->m_CurrencyRestrictionSettings.m_IsActiveGameMoneyMultiply;
}

float GetGameMoneyMultiply(const PlatformRestrictionSettings& settings) {
    const auto* item = GetPlatformRestrictionSettingsItem(settings);
    // Does not look at m_IsActiveGameMoneyMultiply: with the flag off and a multiplier of 2 this
    // still returns 2, so a caller that cares about the flag must ask for both.
    return item ? item->m_CurrencyRestrictionSettings.m_GameMoneyMultiply : 1;
}

bool IsAvailableVendorItem(const PlatformRestrictionSettings& settings, std::string_view vendorItemID) {
    const auto* item = GetPlatformRestrictionSettingsItem(settings);
    return !item || !item->m_NotAllowedMobileShopItems.Contains(std::string(vendorItemID));
}

}

}
