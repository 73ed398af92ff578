/*
 * Describes the shop settings of a build: the store platform it is for, the categories selected at
 * the start, and a block of settings for each platform.
 */
#include "settings/catalogues/BuildShopSettings.h"
#include "engine/core/Describe.h"

// The values go up in tens and none is 0, so a zero value matches no platform.
ENGINE_DESCRIBE_ENUM(App::StorePlatformType) { type.values = {{"Android", 10}, {"IOS", 20}, {"Huawei", 30}, {"Switch", 40}}; }
// Android has no fields of its own, and neither has Switch.
ENGINE_DESCRIBE(App::AndroidShopPlatformSettings) {}
ENGINE_DESCRIBE(App::IOSShopPlatformSettings) { type.Field("m_NotAvailableItemSettingsIDs", &IOSShopPlatformSettings::m_NotAvailableItemSettingsIDs); }
// The Huawei list has a different field name from the iOS one, so data for one does not fit the
// other unchanged.
ENGINE_DESCRIBE(App::HuaweiShopPlatformSettings) { type.Field("m_NotAvailablePremiumShopItemSettingsIDs", &HuaweiShopPlatformSettings::m_NotAvailablePremiumShopItemSettingsIDs); }
ENGINE_DESCRIBE(App::SwitchShopPlatformSettings) {}
ENGINE_DESCRIBE(App::BuildShopSettings) {
    type.Field("m_StorePlatformType", &BuildShopSettings::m_StorePlatformType);
    type.Field("m_DefaultSelectedCategoryIDs", &BuildShopSettings::m_DefaultSelectedCategoryIDs);
    type.Field("m_AndroidIAPPlatformSettings", &BuildShopSettings::m_AndroidIAPPlatformSettings);
    type.Field("m_HuaweiIAPPlatformSettings", &BuildShopSettings::m_HuaweiIAPPlatformSettings);
    type.Field("m_IOSIAPPlatformSettings", &BuildShopSettings::m_IOSIAPPlatformSettings);
    type.Field("m_SwitchShopPlatformSettings", &BuildShopSettings::m_SwitchShopPlatformSettings);
}

namespace App {

const ShopPlatformSettingsBase& BuildShopSettings::GetIAPPlatformSettings() {
    CheckStorePlatform();
    return m_AndroidIAPPlatformSettings;
}

}
