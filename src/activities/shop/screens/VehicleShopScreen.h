/*
 * Declares the showroom view and its controller, which share state through the view's public
 * members. The controller fills the callbacks, the manager and the vars; the view reports input
 * through the callbacks and shows the vars in OnRefresh. Layout references and the tab state stay
 * private to the view, apart from the two that the controller hands to ItemsCreator.
 */
#pragma once
#include "activities/shop/rows/ShopPageItemControl.h"
#include "engine/scene/Blueprint.h"
#include "foundation/gui/PanelType.h"
#include "foundation/save/CurrencyType.h"
#include "world/gui/BaseController.h"
#include "world/interaction/ShopContexts.h"

namespace App {

class AutoScrollToSelectedButton;
class BatchableSettingsItemControl;
class BatchableSettingsItemScrollViewChecker;
class SelectableCategoryItemControl;

/// The screen of the showroom: tabs, the list of vehicles, and one button that buys or delivers.
class VehicleShopView final : public BaseView {
    ENGINE_TYPE(VehicleShopView)
public:
    PanelType GetViewType() const override { return PanelType::VehicleShopView; }
    bool IsGameplayView() const override { return false; }
    bool IgnoreEventSystem() const override { return true; }

    StringVar price{""}, action{""};
    BoolVar isOwned{false}, showPrice{true}, hasMoney{true}, isLoading{false}, isPremium{false};
    BoolVar isCameraRotating{false};
    EnumVar<CurrencyType> currecyTypeVar{CurrencyType::GameMoney};

    // Set by the controller.
    std::function<void()> Close, Action;
    std::function<void(int)> GroupSelected, PageSelected; ///< by index
    // Null until the controller's OnShow has found a manager; the input handlers for stepping
    // through vehicles use it directly.
    engine::Ref<VehicleShopManager> Shop;
    bool IsDirty = false; ///< the tabs must be rebuilt

    engine::Held<engine::Blueprint> vehicleBatchableItemControlBlueprint;
    engine::Ref<BatchableSettingsItemScrollViewChecker> batchableSettingsItemScrollViewChecker;

private:
    using Tab = engine::Ref<SelectableCategoryItemControl>;

    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnHide(bool suspend) override;
    void OnRegisterInputs() override;
    void OnRefresh(bool force) override;
    void GenerateCategories();
    void OnControlSelected(const Tab& tab);
    void StepCategory(int direction);
    void StepPage(bool isForward);
    void RefreshPages();
    void OnPageSelected(int index);

    engine::Ref<engine::Button> buttonAction, buttonBack;
    engine::Ref<engine::Text> textPrice;
    engine::Ref<engine::Image> imagePrice; ///< may be missing
    engine::Ref<engine::Sceneling> categoryList, loadingControl, labelPremium;
    engine::Ref<engine::Sceneling> controlsPanel;         ///< hidden while the camera is dragged
    engine::Ref<engine::Sceneling> m_HorizontalPagesList; ///< may be missing
    engine::Held<engine::Blueprint> categoryControlBlueprint, m_BlueprintPageItemControl;
    engine::Ref<AutoScrollToSelectedButton> categoryAutoScroll;

    engine::List<engine::Ref<engine::Sceneling>> m_HiddenShortcuts; ///< of the money card, while this screen shows
    // Grows but never shrinks: tabs beyond the number of groups stay here switched off, so the
    // size can exceed that of Shop->Groups().
    engine::List<Tab> m_Tabs;
    ShopPageButtons m_Pages;
    // Both count from 0; idx_category indexes m_Tabs, and idx_page is compared to ignore a click
    // on the current page.
    int idx_category = 0, idx_page = 0;
};

// Keeps no selection of its own: group, vehicle, ownership and price are read from the manager
// each time, so ShowVehicle must follow whatever changes them here.
class VehicleShopViewController final : public BaseController<VehicleShopView, IVehicleShopContext> {
    ENGINE_TYPE(VehicleShopViewController)
private:
    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnHide(bool suspend) override;
    void OnRefresh(bool force) override;
    void OnAction();
    void Buy();
    void Deliver();
    void OnGroupSelected(int index);
    void OnVehicleSelected(const engine::Ref<BatchableSettingsItemControl>& entry);
    void FillList();
    void ShowVehicle();
    bool IsSelectedAllowed() const;
    void ExitShop();
    // Looks the manager up through the context on each call, so the controller holds no reference
    // that could go stale.
    engine::Ref<VehicleShopManager> Shop() const;

    int buyTextID = 0, spawnTextID = 0, ownedTextID = 156; ///< texts
};

}
