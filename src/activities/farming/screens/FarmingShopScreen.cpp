/*
 * Runs the shop screen of a plot: showing it turns on the canvas camera, starts the shop manager
 * and listens for a purchase. The exit action and the purchase message both end in Leave, which
 * stops the manager and goes back to gameplay.
 */
#include "activities/shop/managers/FarmingShopManager.h"
#include "activities/shop/screens/ShopScreens.h"
#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "world/gui/BaseController.h"
#include "world/player/camera/CanvasCamera.h"

namespace App {

/// Seeds and animals for one plot.
class FarmingCropsShopView final : public ShopViewBase {
    ENGINE_TYPE(FarmingCropsShopView)
public:
    PanelType GetViewType() const override { return PanelType::FarmingCropsShopView; }

private:
    void OnRegisterInputs() override {
        ShopViewBase::OnRegisterInputs();
        BindExitKeys();
    }
};

/// Any purchase closes the shop.
class FarmingShopViewController final : public BaseController<FarmingCropsShopView> {
    ENGINE_TYPE(FarmingShopViewController)

    void OnShow(bool) override {
        view->Exit = [this] { Leave(); };
        CanvasCamera::Use(this, true);
        FindComponent<FarmingShopManager>()->OnShow();
        ServiceLocator::SubscribeMessage(MessageID::Farming::ShopItemBought, this,
                                         &FarmingShopViewController::OnItemBought);
    }

    // Undoes the camera and the subscription from OnShow; the manager is stopped in Leave instead.
    void OnHide(bool) override {
        CanvasCamera::Use(this, false);
        ServiceLocator::UnsubscribeMessage(MessageID::Farming::ShopItemBought, this,
                                           &FarmingShopViewController::OnItemBought);
    }

    // The payloads are ignored, since which item was bought makes no difference here.
    void OnItemBought(const engine::Payload&, const engine::Payload&) { Leave(); }

    void Leave() {
        // Told before the view changes, while this screen is still the current one.
        FindComponent<FarmingShopManager>()->OnHide();
        viewsManager->ShowLastGameplayView();
    }
};

}

ENGINE_DESCRIBE(App::FarmingCropsShopView) {}
ENGINE_DESCRIBE(App::FarmingShopViewController) {}
