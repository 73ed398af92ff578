/*
 * Declares one settings record per store, and the asset that holds all four side by side. The
 * records share a base that can tell which store they are for. GetIAPPlatformSettings returns the
 * Android record through that base, after CheckStorePlatform has set the stored type to match.
 */
#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/List.h"
#include "foundation/settings/Setting.h"

namespace App {

// The describe block in the .cpp repeats these numbers, so keep the two in step.
enum class StorePlatformType : int32_t { Android = 10, IOS = 20, Huawei = 30, Switch = 40 };

/// What one store does not offer.
struct ShopPlatformSettingsBase {
    virtual ~ShopPlatformSettingsBase() = default;
    // Public entry to the protected virtual below, which each record overrides with its constant.
    // Inside the class this name hides the enum's, hence the App:: in front of the type.
    App::StorePlatformType StorePlatformType() const { return GetStorePlatformType_Internal(); }

protected:
    // Pure, so a new store record won't compile as a usable type until it names its store.
    virtual App::StorePlatformType GetStorePlatformType_Internal() const = 0;
};
struct AndroidShopPlatformSettings final : ShopPlatformSettingsBase {
    ENGINE_RECORD(AndroidShopPlatformSettings)
    engine::List<std::string> m_NotAvailableItemSettingsIDs;

protected:
    App::StorePlatformType GetStorePlatformType_Internal() const override { return App::StorePlatformType::Android; }
};
struct IOSShopPlatformSettings final : ShopPlatformSettingsBase {
    ENGINE_RECORD(IOSShopPlatformSettings)
    engine::List<std::string> m_NotAvailableItemSettingsIDs;
protected:
    App::StorePlatformType GetStorePlatformType_Internal() const override { return App::StorePlatformType::IOS; }
};
// Its list has a different name from the Android and IOS ones, and the base offers no access to
// either; code that needs a list must know the concrete record.
struct HuaweiShopPlatformSettings final : ShopPlatformSettingsBase {
    ENGINE_RECORD(HuaweiShopPlatformSettings)
    engine::List<std::string> m_NotAvailablePremiumShopItemSettingsIDs;
protected:
    App::StorePlatformType GetStorePlatformType_Internal() const override { return App::StorePlatformType::Huawei; }
};
struct SwitchShopPlatformSettings final : ShopPlatformSettingsBase {
    ENGINE_RECORD(SwitchShopPlatformSettings)
protected:
    App::StorePlatformType GetStorePlatformType_Internal() const override { return App::StorePlatformType::Switch; }
};

/// The store that this build is for.
class BuildShopSettings final : public engine::Asset {
    ENGINE_TYPE(BuildShopSettings)
public:
    APP_SETTING(App::StorePlatformType, m_StorePlatformType, StorePlatformType, App::StorePlatformType::Android)
    APP_SETTING(engine::List<std::string>, m_DefaultSelectedCategoryIDs, DefaultSelectedCategoryIDs)
    AndroidShopPlatformSettings m_AndroidIAPPlatformSettings;
    HuaweiShopPlatformSettings m_HuaweiIAPPlatformSettings;
    IOSShopPlatformSettings m_IOSIAPPlatformSettings;
    SwitchShopPlatformSettings m_SwitchShopPlatformSettings;

    /// This build is the one for Android, whatever the asset says.
    void CheckStorePlatform() { m_StorePlatformType = App::StorePlatformType::Android; }
    // The reference points into this asset and must not outlive it.
    const ShopPlatformSettingsBase& GetIAPPlatformSettings();
    bool IsDisabledCheckPlatform() const { return false; }
};

}
