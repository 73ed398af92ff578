/*
 * Sets up the two concrete shops and ties their showing and hiding to the shared base. Both call
 * BeginShowing with the context before they create controls, since the choice of categories can
 * depend on it. Hiding destroys the controls, then sends the closing message.
 */
#include "activities/shop/managers/ShopManagers.h"

#include "activities/shop/managers/ShopCategoryControls.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/services/ads/AdvertisementProvider.h"
#include "world/interaction/ShopContexts.h"

ENGINE_DESCRIBE(App::ShopManager) {}
ENGINE_DESCRIBE(App::CityShopManager) {}

namespace App {

ShopManager::ShopManager() {
    m_ShopManagerConfig = {true, ShopType::Mobile, {ActionState::Buy, ActionState::Spawn, ActionState::Respawn}};
}

void ShopManager::OnShow(const engine::Ref<App::ShopViewContext>& context, bool isResume) {
    if (AdvertisementProvider && !AdvertisementProvider->IsInitializedAds())
        AdvertisementProvider->StartRunlet(AdvertisementProvider->InitializeAds());
    BeginShowing(context);
    if (!isResume) CreateControls();
    // The kept controls may still stand on a category with a nested view; a resume leaves it for
    // the default one.
    if (isResume && SelectedCategory() && SelectedCategory()->CategorySettingsItem()->m_IsShowNestedView)
        SelectDefaultCategory();
}

void ShopManager::OnHide() {
    DestroyControls();
    ServiceLocator::SendMessage(MessageID::MobileShop::Closed, this);
    // A shop opened from the showroom returns there, so the gameplay camera is left as it is.
    if (!ShopViewContext() || ShopViewContext()->FromView != PanelType::VehicleShopView) ResetCamera();
}

CityShopManager::CityShopManager() {
    m_ShopManagerConfig = {true, ShopType::Default, {ActionState::Buy, ActionState::Spawn, ActionState::Respawn}};
}

bool CityShopManager::ShowsCategory(const ShopCategorySettingsItem& category) const {
    // Without a context no category matches, and the screen stays without buttons.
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
