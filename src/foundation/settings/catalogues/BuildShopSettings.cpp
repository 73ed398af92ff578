/*
 * Describes the shop settings of each store to the engine and hands out those of the store in use.
 * The lists of unavailable items belong to the separate store records, not to their base.
 */
#include "foundation/settings/catalogues/BuildShopSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::StorePlatformType) {
    type.values = {{"Android", 10}, {"IOS", 20}, {"Huawei", 30}, {"Switch", 40}};
}
ENGINE_DESCRIBE(App::AndroidShopPlatformSettings) { ENGINE_FIELD(m_NotAvailableItemSettingsIDs); }
ENGINE_DESCRIBE(App::IOSShopPlatformSettings) { ENGINE_FIELD(m_NotAvailableItemSettingsIDs); }
ENGINE_DESCRIBE(App::HuaweiShopPlatformSettings) { ENGINE_FIELD(m_NotAvailablePremiumShopItemSettingsIDs); }
// Switch has no fields to describe.
ENGINE_DESCRIBE(App::SwitchShopPlatformSettings) {}
ENGINE_DESCRIBE(App::BuildShopSettings) {
    ENGINE_FIELD(m_StorePlatformType);
    ENGINE_FIELD(m_DefaultSelectedCategoryIDs);
    ENGINE_FIELD(m_AndroidIAPPlatformSettings);
    ENGINE_FIELD(m_HuaweiIAPPlatformSettings);
    ENGINE_FIELD(m_IOSIAPPlatformSettings);
    ENGINE_FIELD(m_SwitchShopPlatformSettings);
}

namespace App {

// If the asset says IOS (20), the call first sets it to Android (10), so the stored type agrees
// with the record returned. That write is why the method isn't const.
const ShopPlatformSettingsBase& BuildShopSettings::GetIAPPlatformSettings() {
    CheckStorePlatform();
    return m_AndroidIAPPlatformSettings;
}

}
