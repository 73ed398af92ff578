/*
 * Runs the showing and hiding of the mobile and the city shop screens. Both begin showing with a
 * context before creating controls, and on hiding destroy the controls before announcing the
 * closing and dealing with the camera. They differ in shop type, in resuming and in which
 * categories they show.
 */
#include "shop/screens/ShopManagers.h"

#include "app/messaging/MessageID.h"
#include "app/messaging/ServiceLocator.h"
#include "engine/core/Describe.h"
#include "services/ads/AdvertisementProvider.h"
#include "shop/screens/ShopCategoryControls.h"
#include "shop/screens/ShopContexts.h"

ENGINE_DESCRIBE(App::ShopManager) {}
ENGINE_DESCRIBE(App::CityShopManager) {}

namespace App {

ShopManager::ShopManager() {
    m_ShopManagerConfig = {true, ShopType::Mobile, {ActionState::Buy, ActionState::Spawn, ActionState::Respawn}};
}

void ShopManager::OnShow(const engine::Ref<App::ShopViewContext>& context, bool isResume) {
    // Starts the ads only if they aren't initialized yet; the screen doesn't wait for them.
    if (AdvertisementProvider && !AdvertisementProvider->IsInitializedAds())
        AdvertisementProvider->StartRunlet(AdvertisementProvider->InitializeAds());
    BeginShowing(context);
    if (!isResume) CreateControls();
    // A resumed screen keeps its selection, except that a category with a nested view falls back
    // to the default one.
    if (isResume && SelectedCategory() && SelectedCategory()->CategorySettingsItem()->m_IsShowNestedView)
        SelectDefaultCategory();
}

void ShopManager::OnHide() {
    DestroyControls();
    ServiceLocator::SendMessage(MessageID::MobileShop::Closed, this);
    // The camera is left alone if the shop was opened from the vehicle shop view.
    if (!ShopViewContext() || ShopViewContext()->FromView != PanelType::VehicleShopView) ResetCamera();
}

CityShopManager::CityShopManager() {
    m_ShopManagerConfig = {true, ShopType::Default, {ActionState::Buy, ActionState::Spawn, ActionState::Respawn}};
}

// Shows just the category named by the context, and none without a context.
bool CityShopManager::ShowsCategory(const ShopCategorySettingsItem& category) const {
    return ShopViewContext() && ShopViewContext()->SelectedCategory == category.ID();
}

void CityShopManager::OnShow(const engine::Ref<App::ShopViewContext>& context) {
    BeginShowing(context);
    CreateControls();
}

void CityShopManager::OnHide() {
    DestroyControls();
    ServiceLocator::SendMessage(MessageID::MobileShop::Closed, this);
    ResetCamera();
}

}
