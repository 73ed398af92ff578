#pragma once
#include "activities/shop/managers/ShopManagerBase.h"

namespace App {

/// The main shop, which the player carries with him.
class ShopManager final : public ShopManagerBase {
    ENGINE_TYPE(ShopManager)
public:
    ShopManager();

    /// Without a context it opens on the default category. A resume keeps the controls.
    void OnShow(const engine::Ref<App::ShopViewContext>& context, bool isResume);
    void OnHide();
};

/// A shop that stands in the city: it shows the one category that its context names.
class CityShopManager final : public ShopManagerBase {
    ENGINE_TYPE(CityShopManager)
public:
    CityShopManager();

    void OnShow(const engine::Ref<App::ShopViewContext>& context);
    void OnHide();

private:
    bool ShowsCategory(const ShopCategorySettingsItem& category) const override;
};

}
