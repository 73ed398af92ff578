#pragma once
#include "activities/shop/ShopItemsSettings.h"
#include "activities/shop/rows/IShopItemControl.h"
#include "activities/shop/rows/ShopPageItemControl.h"
#include "engine/core/Payload.h"
#include "foundation/gui/GUIBehaviour.h"
#include "foundation/gui/PanelType.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class Light;
class ScrollView;
}

namespace App {

class AdvertisementProvider;
class AirplaneSettingsItem;
class AirplaneSpawner;
class BoosterSaveEntityManager;
class CrimeManager;
class OwnedItemsManager;
class PurchaseManagerProvider;
class ShipSettingsItem;
class ShipSpawner;
class ShopBuilderBase;
class ShopBuilderFactory;
class ShopCategoryControl;
class VehicleSettingsItem;
class VehicleShopSceneManager;
class VehiclesManager;
class VendorItemCreatorBase;
class WatersManager;
struct PurchaseManagerResult;
struct ShopViewContext;

/// A light for the models of a shop screen.
class ShopLight final : public engine::Component {
    ENGINE_TYPE(ShopLight)
public:
    void SetLocalPosition(engine::Vector3 localPosition);
    void SetIntensity(float intensity);

private:
    engine::Ref<engine::Light> m_Light;
};

/// Everything between a shop's catalogue and the rows on screen: category buttons, tabs, pages, navigation and
/// purchases. It stands on the object of the shop's screen.
class ShopManagerBase : public GUIBehaviour {
    ENGINE_TYPE(ShopManagerBase)
public:
    using Category = engine::Ref<ShopCategoryControl>;
    using Tab = engine::Ref<ShopSubCategoryControl>;

    ShopManagerBase();
    ~ShopManagerBase() override;

    const engine::Map<std::string, ShopItemsSettings::SubCategories>& VendorItemsDictionary() const {
        return Catalogue().VendorItemsDictionary();
    }
    /// Empty for ids that the catalogue does not have.
    ShopItemsSettings::VendorItems ItemsOf(const std::string& categoryID, const std::string& subCategoryID) const;
    const App::ShopManagerConfig& ShopManagerConfig() const { return m_ShopManagerConfig; }
    const App::ShopBuilderBase& ShopBuilderBase() const { return *m_Builder; }
    const engine::Ref<App::ShopViewContext>& ShopViewContext() const { return m_ShopViewContext; } ///< may be missing
    engine::Ref<App::GameplayDirector> GameplayDirector() const;
    const engine::Ref<engine::Sceneling>& CenterPoint() const { return m_CenterPoint; }
    const engine::Ref<engine::Sceneling>& HorizontalItemsList() const { return m_HorizontalItemsList; }
    const engine::Ref<engine::Sceneling>& VerticalItemsList() const { return m_VerticalItemsList; }
    const engine::List<Category>& CategoryControls() const { return m_CategoryControls; }
    const Category& SelectedCategory() const { return m_SelectedShopCategoryControl; }
    Tab SelectedTab() const;

    /// The row factory of the item creators. The row starts hidden.
    ShopRow CreateAndAddControl(const Tab& tab, const engine::Ref<VendorItem>& vendorItem);
    /// Remedies and rounds are bought several at a time. After all else the second of two quick presses pays nothing.
    void OnPricePressed(const ShopRow& row);
    void RefreshSelectedCategoryItems();
    /// Only the first call makes one.
    void CreateDirectionalLight(const engine::Ref<engine::Sceneling>& parent, engine::Vector3 localPosition);

    // Keys and gamepad, favourites and pages: ShopManagerNavigation.cpp
    void SelectNextItemHorizontal() { StepItem(m_HorizontalItemsScrollRect, true); }
    void SelectPrevItemHorizontal() { StepItem(m_HorizontalItemsScrollRect, false); }
    void SelectNextItemVertical() { StepItem(m_VerticalItemsScrollRect, true); }
    void SelectPrevItemVertical() { StepItem(m_VerticalItemsScrollRect, false); }
    void ClickOnItem();
    void FavoritesAction();
    void SelectNextCategory() { StepCategory(1); }
    void SelectPrevCategory() { StepCategory(-1); }
    void SelectNextSubCategory() { StepSubCategory(1); }
    void SelectPrevSubCategory() { StepSubCategory(-1); }
    void SelectNextPage() { m_ShopPageItemControls.Step(true); }
    void SelectPrevPage() { m_ShopPageItemControls.Step(false); }
    void OnFavouritesClick(bool add);
    /// The key of the star, while the selected row has one.
    void ShowFavouritesHint(bool isShown) const;
    void OnPageChanged(const Tab& tab) { CreateItems(tab); }

    // Each may be missing.
    engine::Ref<App::CrimeManager> CrimeManager;
    engine::Ref<App::AirplaneSpawner> AirplaneSpawner;
    engine::Ref<App::ShipSpawner> ShipSpawner;
    engine::Ref<App::VehiclesManager> VehiclesManager;
    engine::Ref<App::WatersManager> WatersManager;
    engine::Ref<App::OwnedItemsManager> OwnedItemsManager;
    engine::Ref<App::AdvertisementProvider> AdvertisementProvider;

protected:
    void OnInitialize() override;
    virtual ShopItemsSettings& Catalogue() const;
    /// Whether an available category gets a button on this screen.
    virtual bool ShowsCategory(const ShopCategorySettingsItem&) const { return true; }
    /// Sets how the row counts what the player owns.
    virtual void InitControl(ShopRowSetup& setup, const ShopRow& row);
    virtual void OnBuyItem(const ShopRow& row);
    virtual std::unique_ptr<PurchaseManagerProvider> CreatePurchaseManagerProvider() const;

    /// Puts the lists at their start and readies the purchase managers.
    void BeginShowing(const engine::Ref<App::ShopViewContext>& context);
    void CreateControls();
    /// Destroys every button, tab and row.
    void DestroyControls();
    void SelectDefaultCategory();
    void SetSelectSubCategory(const Tab& tab, bool forceRecreateItems, bool isRequiredScrollSubCategory);
    /// Turns the gameplay camera back behind the player.
    void ResetCamera() const;

    App::ShopManagerConfig m_ShopManagerConfig;
    std::unique_ptr<PurchaseManagerProvider> m_PurchaseManagerProvider;

private:
    void CreateCategories();
    void CreateSubCategories(const Category& category);
    void SetSelectCategory(const std::string& categoryID);
    Tab GetDefaultSelectedSubCategory(const Category& category) const;
    void CategoryControl_OnButtonClick(const Category& category);
    void SubCategory_OnButtonClick(const Tab& tab) { SetSelectSubCategory(tab, false, true); }
    void CreateItems(const Tab& tab);
    void CreateItemsFromSettings(const Tab& tab);
    void CreateItemsWith(VendorItemCreatorBase& creator, const Tab& tab);
    void ClearCreators();
    void ClearScrollView();
    void SetScrollRectToStart();
    static void SetScrollRectToStartPosition(const engine::Ref<engine::ScrollView>& scroll);

    void StepItem(const engine::Ref<engine::ScrollView>& list, bool isForward);
    void StepCategory(int direction);
    void StepSubCategory(int direction);
    void OnPageSelected(int index);
    void RefreshPages(const Tab& tab);

    // Purchases and deliveries: ShopManagerPurchases.cpp
    bool Purchase(const ShopRow& row);
    void Buy(const ShopRow& row);
    void Deliver(const ShopRow& row, bool isRespawn);
    void DeliverAirplane(const ShopRow& row, const AirplaneSettingsItem& airplane, bool isRespawn);
    void DeliverShip(const engine::Ref<ShipSettingsItem>& ship, bool isRespawn);
    void DeliverVehicle(const engine::Ref<VehicleSettingsItem>& vehicle);
    /// The spawner, and for a ship a water, exist.
    bool CanDeliver(const engine::Ref<IVendorProduct>& product) const;
    /// Tells the player why not.
    bool CanSpawnOrRespawnInMobileShop();
    bool IsMobileShop() const { return m_ShopView == PanelType::ShopView; }
    static bool CanAddExperience(const VendorItem& vendorItem);
    void AddExperience(const PurchaseManagerResult& result);
    void Exit(bool isExitToGameScene);
    /// The showroom, while the shop lies over it.
    engine::Ref<VehicleShopSceneManager> OpenGarage() const;
    /// Closes the mobile shop, and the showroom below it.
    void ExitToGame();

    engine::Held<engine::Blueprint> m_BlueprintCategoryControl, m_BlueprintSubCategoryControl,
        m_BlueprintStandardShopItemControl, m_BlueprintPageItemControl, m_BlueprintLight;
    engine::Ref<engine::Sceneling> m_CenterPoint; ///< where rows play their effects
    engine::Ref<engine::Sceneling> m_CategoryList, m_SubCategoryList, m_HorizontalItemsList, m_VerticalItemsList;
    engine::Ref<engine::Sceneling> m_VerticalPagesList; ///< without it the screen has no paging
    engine::Ref<engine::Sceneling> m_FavouritesHint;    ///< may be missing
    engine::Ref<engine::ScrollView> m_HorizontalItemsScrollRect, m_VerticalItemsScrollRect, m_SubCategoryScrollRect,
        m_CategoryScrollrect, m_VerticalPagesScrollrect;

    std::unique_ptr<VendorItemCreatorProvider> m_VendorItemCreatorProvider;
    std::unique_ptr<ShopBuilderFactory> m_ShopBuilderFactory;
    App::ShopBuilderBase* m_Builder = nullptr; ///< owned by the factory
    std::unique_ptr<BoosterSaveEntityManager> m_BoosterSaveEntityManager;
    std::unique_ptr<VendorItemCreatorBase> m_BatchableCreator;
    engine::Ref<VendorItemCreatorBase> m_Creator; ///< of the tab that was filled last
    engine::List<Category> m_CategoryControls;
    Category m_SelectedShopCategoryControl;
    ShopPageButtons m_ShopPageItemControls;
    engine::Ref<App::ShopViewContext> m_ShopViewContext;
    engine::Ref<ShopLight> m_ShopLight;
    PanelType m_ShopView = PanelType::Unknown;     ///< of the view beside it
    DurationTimer m_PriceLock{TimeType::Unscaled}; ///< no price answers while it runs
};

}
