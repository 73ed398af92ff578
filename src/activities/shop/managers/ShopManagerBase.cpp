/*
 * Builds and runs a shop screen: it turns the catalogue into category buttons, tabs and rows, and
 * tears them down again. CreateControls fills the catalogue's dictionary, makes the buttons that
 * the builder allows and selects a category; that selects a tab, and rows are made only for the
 * tab that is open. Rows come from the tab's own creator, from the batching creator or straight
 * from the catalogue, and all three end in CreateAndAddControl. OnInitialize must have run first,
 * since it makes the builder, the creators and the purchase provider that the other steps use.
 * DestroyControls undoes the work in the opposite direction, rows before buttons.
 */
#include "activities/shop/managers/ShopManagerBase.h"

#include "activities/loot/CollectServices.h"
#include "activities/shop/OwnedItemsManager.h"
#include "activities/shop/VendorItem.h"
#include "activities/shop/creators/GoodsItemCreators.h"
#include "activities/shop/managers/ShopBuilders.h"
#include "activities/shop/managers/ShopCategoryControls.h"
#include "activities/shop/managers/VendorItemCreatorProvider.h"
#include "activities/shop/purchase/PurchaseManagerProvider.h"
#include "engine/core/Describe.h"
#include "engine/render/Light.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollView.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/services/ads/AdvertisementProvider.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/BoosterSettings.h"
#include "foundation/settings/catalogues/ExoskeletonSettings.h"
#include "foundation/settings/catalogues/LootSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/crime/CrimeManager.h"
#include "world/interaction/ShopContexts.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/population/vehicles/AirplaneSpawner.h"
#include "world/population/vehicles/ShipSpawner.h"
#include "world/vehicles/VehiclesManager.h"
#include "world/vehicles/boats/WatersManager.h"

ENGINE_DESCRIBE(App::ShopLight) { ENGINE_FIELD(m_Light); }
ENGINE_DESCRIBE(App::ShopManagerBase) {
    ENGINE_FIELD(m_BlueprintCategoryControl);
    ENGINE_FIELD(m_BlueprintSubCategoryControl);
    ENGINE_FIELD(m_BlueprintStandardShopItemControl);
    ENGINE_FIELD(m_BlueprintPageItemControl);
    ENGINE_FIELD(m_BlueprintLight);
    ENGINE_FIELD(m_CenterPoint);
    ENGINE_FIELD(m_CategoryList);
    ENGINE_FIELD(m_SubCategoryList);
    ENGINE_FIELD(m_HorizontalItemsList);
    ENGINE_FIELD(m_VerticalItemsList);
    ENGINE_FIELD(m_VerticalPagesList);
    ENGINE_FIELD(m_FavouritesHint);
    ENGINE_FIELD(m_HorizontalItemsScrollRect);
    ENGINE_FIELD(m_VerticalItemsScrollRect);
    ENGINE_FIELD(m_SubCategoryScrollRect);
    ENGINE_FIELD(m_CategoryScrollrect);
    ENGINE_FIELD(m_VerticalPagesScrollrect);
}

namespace App {

using engine::Ref;

namespace {

/// Products whose rows are heavy or many.
bool IsListedInBatches(const Ref<IVendorProduct>& product) {
    // CreateItemsFromSettings applies this to the first item of a tab and takes the answer for the
    // whole tab.
    return product.Is<ExoskeletonSettingsItem>() || product.Is<WeaponSettingsItem>() ||
           product.Is<ShipSettingsItem>() || product.Is<AirplaneSettingsItem>() || product.Is<LootBoxSettingsItem>() ||
           product.Is<BoosterSettingItem>();
}

}

void ShopLight::SetLocalPosition(engine::Vector3 localPosition) { Sceneling()->SetLocalPosition(localPosition); }
void ShopLight::SetIntensity(float intensity) { m_Light->SetIntensity(intensity); }

// Constructor and destructor are defined here, where the classes held by the smart pointer members
// are included; std::unique_ptr needs the complete type to delete its object.
ShopManagerBase::ShopManagerBase() = default;
ShopManagerBase::~ShopManagerBase() = default;

Ref<GameplayDirector> ShopManagerBase::GameplayDirector() const {
    return frontend->GameplayDirector().As<App::GameplayDirector>();
}
ShopItemsSettings& ShopManagerBase::Catalogue() const { return *SettingsManager::ShopItemsSettings(); }
std::unique_ptr<PurchaseManagerProvider> ShopManagerBase::CreatePurchaseManagerProvider() const {
    return std::make_unique<PurchaseManagerProvider>();
}

// An unknown category or sub-category gives an empty list, so callers can loop over the result
// without a check.
ShopItemsSettings::VendorItems ShopManagerBase::ItemsOf(const std::string& categoryID,
                                                        const std::string& subCategoryID) const {
    const auto* subCategories = VendorItemsDictionary().Find(categoryID);
    return subCategories ? subCategories->GetOr(subCategoryID, {}) : ShopItemsSettings::VendorItems();
}

// Null before a category is selected, and also while the selected category has not had a tab
// chosen yet.
ShopManagerBase::Tab ShopManagerBase::SelectedTab() const {
    return m_SelectedShopCategoryControl ? m_SelectedShopCategoryControl->SelectedSubCategoryControl() : nullptr;
}

void ShopManagerBase::OnInitialize() {
    const auto director = GameplayDirector();
    // Without a director none of the helpers below are created.
    if (!director) return;
    OwnedItemsManager = director->GetManager<App::OwnedItemsManager>();
    CrimeManager = director->GetManager<App::CrimeManager>();
    AirplaneSpawner = director->GetManager<App::AirplaneSpawner>();
    ShipSpawner = director->GetManager<App::ShipSpawner>();
    VehiclesManager = director->GetManager<App::VehiclesManager>();
    WatersManager = director->GetManager<App::WatersManager>();
    AdvertisementProvider = ServiceLocator::Get<App::AdvertisementProvider>(false);
    m_ShopView = FindComponent<IView>()->GetViewType();

    // Comes before the builder, which keeps a reference to this provider and so must not outlive
    // it.
    m_VendorItemCreatorProvider = std::make_unique<VendorItemCreatorProvider>(director);
    m_BatchableCreator = std::make_unique<BatchableCreatorFromSettings>(director);
    m_ShopBuilderFactory = std::make_unique<ShopBuilderFactory>();
    // The factory owns the builder, and m_Builder only points to it. The factory is new here, so
    // this call creates one if it knows the platform.
    m_Builder = m_ShopBuilderFactory->GetOrCreateBuilder(
        director, SettingsManager::BuildShopSettings()->GetIAPPlatformSettings(), *m_VendorItemCreatorProvider);
    // Made before the purchase provider, which is handed a plain pointer to it and relies on it
    // staying alive.
    m_BoosterSaveEntityManager = std::make_unique<BoosterSaveEntityManager>(&director->Saves()->playerSave);
    m_PurchaseManagerProvider = CreatePurchaseManagerProvider();
    m_PurchaseManagerProvider->Initialize({AdvertisementProvider, director->GetManager<CollectServices>(),
                                           m_BoosterSaveEntityManager.get(), m_ShopManagerConfig, director});
    // The list of pages is optional; a screen without it gets no page controls.
    if (m_VerticalPagesList)
        m_ShopPageItemControls.Create(m_BlueprintPageItemControl, m_VerticalPagesList,
                                      [this](int index) { OnPageSelected(index); });
}

void ShopManagerBase::BeginShowing(const Ref<App::ShopViewContext>& context) {
    m_ShopViewContext = context;
    SetScrollRectToStart();
    // SetScrollRectToStart leaves the category strip out, so it is sent back separately when the
    // screen opens.
    SetScrollRectToStartPosition(m_CategoryScrollrect);
    m_PurchaseManagerProvider->Register();
}

void ShopManagerBase::CreateControls() {
    // The screen may have been replaced without being closed, e.g. by the hero's death.
    if (!m_CategoryControls.IsEmpty()) {
        // Without this the old buttons would stay and a second set would be added beside them.
        DestroyControls();
        // DestroyControls has just unregistered the provider, and BeginShowing, which normally
        // registers it, is not called from here.
        m_PurchaseManagerProvider->Register();
    }
    // Goes before CreateCategories, whose availability checks look up the items of each tab.
    Catalogue().InitializeDictionary(*m_VendorItemCreatorProvider);
    CreateCategories();
    SelectDefaultCategory();
}

void ShopManagerBase::CreateCategories() {
    for (ShopCategorySettingsItem& settings : Catalogue().Items()) {
        if (!ShowsCategory(settings) || !m_Builder->IsAvailableCategory(settings, *this)) continue;
        const Category category =
            m_BlueprintCategoryControl->Instantiate(m_CategoryList)->FindComponent<ShopCategoryControl>();
        category->Initialize(this, &settings);
        // The handler is added to a button made just now, so it is there once. DestroyControls
        // destroys the button along with its event.
        category->OnButtonClick.Add(this, &ShopManagerBase::CategoryControl_OnButtonClick);
        m_CategoryControls.Add(category);
        CreateSubCategories(category);
    }
}

// Tabs are created in the catalogue's order, and the refused ones leave no gap. A category with a
// nested view may end up with no tabs.
void ShopManagerBase::CreateSubCategories(const Category& category) {
    ShopCategorySettingsItem& categorySettings = *category->CategorySettingsItem();
    for (ShopSubCategorySettingsItem& settings : categorySettings.SubCategorySettingsItems()) {
        if (!m_Builder->IsAvailableSubCategory(categorySettings, settings, *this)) continue;
        const Tab tab =
            m_BlueprintSubCategoryControl->Instantiate(m_SubCategoryList)->FindComponent<ShopSubCategoryControl>();
        tab->Initialize(&settings);
        tab->SetParent(category);
        tab->OnButtonClick.Add(this, &ShopManagerBase::SubCategory_OnButtonClick);
        category->AddChild(tab);
    }
    // Only known after the loop, since the last entry in the settings may have been refused. With
    // entries A, B, C and C refused, B is marked.
    if (!category->Children().IsEmpty()) category->Children().Last()->SetIsLast(true);
}

void ShopManagerBase::DestroyControls() {
    m_PurchaseManagerProvider->Unregister();
    // Emptying the member first means that code running during the teardown finds no categories to
    // work on.
    for (const Category& category : std::exchange(m_CategoryControls, {})) {
        // Destroys the rows while their tab and category still exist, because hiding them uses the
        // parent chain.
        category->SetVisibleChilds(false);
        // Tabs are placed under m_SubCategoryList and not under their category button, so
        // destroying the button would not remove them.
        for (const Tab& tab : category->Children()) tab->Sceneling()->Destroy();
        category->Sceneling()->Destroy();
    }
    m_SelectedShopCategoryControl = {};
    // Creators may still have rows to deliver, so they are cleared together with the controls they
    // would fill.
    ClearCreators();
    ClearScrollView();
    // Runs last, when the rows and buttons have let go of what they used.
    engine::Assets::FreeUnused();
}

void ShopManagerBase::SelectDefaultCategory() {
    std::string chosen;
    for (const std::string& id : SettingsManager::BuildShopSettings()->m_DefaultSelectedCategoryIDs)
        if (m_CategoryControls.Find(
                [&](const Category& category) { return category->CategorySettingsItem()->ID() == id; }))
            chosen = id;
    // A category named by whoever opened the shop outranks the defaults. If it has no button,
    // SetSelectCategory falls back to the first category.
    if (m_ShopViewContext && !m_ShopViewContext->SelectedCategory.empty()) chosen = m_ShopViewContext->SelectedCategory;
    SetSelectCategory(chosen);
}

void ShopManagerBase::CategoryControl_OnButtonClick(const Category& category) {
    SetSelectCategory(category->CategorySettingsItem()->ID());
}

void ShopManagerBase::SetSelectCategory(const std::string& categoryID) {
    if (m_CategoryControls.IsEmpty()) return;
    const Category* named = m_CategoryControls.Find(
        [&](const Category& category) { return category->CategorySettingsItem()->ID() == categoryID; });
    // An empty or unknown ID selects the first button. The member is set before any tab is chosen,
    // because SetSelectSubCategory uses it without a check.
    const Category selected = m_SelectedShopCategoryControl = named ? *named : m_CategoryControls.First();
    // Deselecting the other categories destroys the rows of their tabs, so only the chosen
    // category can keep any.
    for (const Category& category : m_CategoryControls) category->SetSelected(category == selected);
    // Such a category shows a separate view, so no tab is selected and no rows are made.
    if (selected->CategorySettingsItem()->m_IsShowNestedView)
        frontend->ViewsManager()->ShowNestedView(PanelType::ProgressTracker);
    else
        SetSelectSubCategory(GetDefaultSelectedSubCategory(selected), false, true);
    SetScrollRectToStart();
    if (!m_CategoryScrollrect) return;
    // Buttons made in this same pass may not have been placed yet; Reveal needs their final
    // positions to scroll to the right spot.
    m_CategoryScrollrect->Content()->ForceLayout();
    m_CategoryScrollrect->Reveal(selected->RectFrame());
}

// Returns the first tab that is both shown and still offered. The check is made again because the
// offer can have changed since the tabs were created.
ShopManagerBase::Tab ShopManagerBase::GetDefaultSelectedSubCategory(const Category& category) const {
    for (const Tab& tab : category->Children()) {
        const bool isShown = category->HasSomethingToShow(*tab);
        tab->Sceneling()->SetActive(isShown);
        if (isShown && m_Builder->IsAvailableSubCategory(*category->CategorySettingsItem(),
                                                         *tab->ShopSubCategorySettingsItem(), *this))
            return tab;
    }
    // With no tab that qualifies, the last one is used so that the category still has a selection.
    // Null, which SetSelectSubCategory ignores, when there are no tabs.
    return category->Children().IsEmpty() ? nullptr : category->Children().Last();
}

// A category must be selected first. With forceRecreateItems false, a tab that is open already
// keeps its rows.
void ShopManagerBase::SetSelectSubCategory(const Tab& tab, bool forceRecreateItems, bool isRequiredScrollSubCategory) {
    if (!tab) return;
    if (isRequiredScrollSubCategory) {
        const bool isVertical = tab->ShopSubCategorySettingsItem()->m_IsVerticalScrollbar;
        // Tabs choose between a vertical and a horizontal list. Either may be absent from a
        // screen, hence the checks.
        if (m_VerticalItemsScrollRect) m_VerticalItemsScrollRect->Sceneling()->SetActive(isVertical);
        if (m_HorizontalItemsScrollRect) m_HorizontalItemsScrollRect->Sceneling()->SetActive(!isVertical);
    }
    // Destroying the rows here makes the test for an empty tab below succeed, and that is what
    // brings about the new ones.
    if (forceRecreateItems) tab->SetVisibleChilds(false);
    m_SelectedShopCategoryControl->SetSelectedSubCategory(tab); // first: the other tabs give up their rows
    if (tab->Children().IsEmpty()) CreateItems(tab);
    if (isRequiredScrollSubCategory) {
        // Done after the rows exist, so the list starts at its beginning with the new content in
        // it.
        SetScrollRectToStartPosition(m_HorizontalItemsScrollRect);
        SetScrollRectToStartPosition(m_VerticalItemsScrollRect);
    }
    RefreshPages(tab);
}

void ShopManagerBase::ClearCreators() {
    // The member is emptied as well as the creator cleared. Otherwise a tab without a creator of
    // its own would be filled by the one of the previous tab.
    if (const auto creator = std::exchange(m_Creator, {})) creator->Clear();
    m_BatchableCreator->Clear();
}

void ShopManagerBase::ClearScrollView() {
    // Clears the batch checks on both lists, as the tab opened before may have used either
    // direction. A list or its checker may be missing.
    for (const auto& list : {m_HorizontalItemsList, m_VerticalItemsList})
        if (const auto checker = list ? list->FindComponent<BatchScrollViewChecker>() : nullptr) checker->Clear();
}

// Expects a tab without rows, since it adds to what is there.
void ShopManagerBase::CreateItems(const Tab& tab) {
    ClearCreators();
    const ShopSubCategorySettingsItem& settings = *tab->ShopSubCategorySettingsItem();
    // If no creator is found for the ID, m_Creator stays empty and the tab is filled from the
    // catalogue.
    if (m_Builder->IsCreatorActive(settings))
        m_Creator = m_VendorItemCreatorProvider->GetCreator(settings.m_CreatorSettings.m_CreatorID);
    if (m_Creator)
        CreateItemsWith(*m_Creator, tab);
    else
        CreateItemsFromSettings(tab);
    // CreateAndAddControl leaves rows inactive, so they are shown here together. This has to
    // follow their creation; the earlier call from SetSelectedSubCategory found an empty tab.
    tab->SetVisibleChilds(true);
    // Also sets the hint for favourites, by way of SelectedChild.
    tab->SelectFirstItem();
}

void ShopManagerBase::CreateItemsWith(VendorItemCreatorBase& creator, const Tab& tab) {
    creator.Initialize(this, tab);
    // The creator decides which items to make and when; the callback gives each the same setup as
    // rows made directly.
    creator.CreateItems(
        [this](const Tab& parent, const Ref<VendorItem>& item) { return CreateAndAddControl(parent, item); });
}

void ShopManagerBase::CreateItemsFromSettings(const Tab& tab) {
    const auto items = ItemsOf(tab->Parent()->CategorySettingsItem()->ID(), tab->ShopSubCategorySettingsItem()->ID());
    // The first item speaks for the tab, so a tab is expected to hold one kind of product. An
    // empty list goes on to the loop below, which then does nothing.
    if (!items.IsEmpty() && IsListedInBatches(items.First()->Product()))
        return CreateItemsWith(*m_BatchableCreator, tab);
    for (const auto& item : items)
        if (m_Builder->IsAvailableVendorSettingsItem(*item)) CreateAndAddControl(tab, item.get());
}

ShopRow ShopManagerBase::CreateAndAddControl(const Tab& tab, const Ref<VendorItem>& vendorItem) {
    const ShopSubCategorySettingsItem& settings = *tab->ShopSubCategorySettingsItem();
    // The most specific blueprint wins: the item's own, then the one in the tab's settings, then
    // the standard row of this screen.
    engine::Held<engine::Blueprint> blueprint = vendorItem->ShopSettings()->m_Blueprint;
    if (!blueprint) blueprint = settings.m_CreatorSettings.m_Blueprint;
    if (!blueprint) blueprint = m_BlueprintStandardShopItemControl;
    const ShopRow row =
        blueprint->Instantiate(settings.m_IsVerticalScrollbar ? m_VerticalItemsList : m_HorizontalItemsList)
            ->FindComponent<IShopItemControl>();
    row->IsFromCreator = m_Builder->IsCreatorActive(settings);

    ShopRowSetup setup{.shopManager = this, .gameplayDirector = GameplayDirector(), .vendorItem = vendorItem};
    setup.buy = [this](const ShopRow& clicked) { OnBuyItem(clicked); };
    setup.selected = [](const ShopRow& clicked) {
        // The parent is set only after Initialize, so a selection reported before that is ignored.
        if (clicked->Parent()) clicked->Parent()->SelectedChild(clicked);
    };
    // Must precede Initialize, which takes the setup over by move; later changes to it would not
    // reach the row.
    InitControl(setup, row);
    row->Initialize(std::move(setup));
    // Comes after Initialize so that the row can already have withdrawn itself; BuildItem respects
    // that and never turns the flag back on.
    m_Builder->BuildItem(*row, *vendorItem);
    row->SetParent(tab);
    row->Refresh();
    tab->AddChild(row);
    // BuildItem may have switched the row on. It is kept hidden until SetVisibleChilds(true) shows
    // the rows that are offered.
    row->Sceneling()->SetActive(false);
    return row;
}

void ShopManagerBase::InitControl(ShopRowSetup& setup, const ShopRow&) {
    const Ref<IVendorProduct> product = setup.vendorItem->Product();
    // Points into the director's saves and is captured by the loot box counter below, so that
    // counter reads the current save and not a copy of the count.
    const Ref<PlayerSaveEntity> save = &setup.gameplayDirector->Saves()->playerSave;
    setup.isShowCount = product.Is<BoosterSettingItem>() || product.Is<LootBoxSettingsItem>();
    if (product.Is<BoosterSettingItem>())
        setup.getCount = [=, this] { return m_BoosterSaveEntityManager->GetCount(product->ID()); };
    else if (const auto box = product.As<LootBoxSettingsItem>())
        setup.getCount = [=] { return LootSystemManager::GetCountByRarity(box->Rarity(), *save); };
    else
        setup.getCount = [=, this] { return int(OwnedItemsManager->Owns(product)); };
}

void ShopManagerBase::RefreshSelectedCategoryItems() {
    if (!m_SelectedShopCategoryControl) return;
    // Tabs that are not open have no rows, so in effect this refreshes the open one. Rows are
    // neither added nor removed.
    for (const Tab& tab : m_SelectedShopCategoryControl->Children())
        for (const ShopRow& row : tab->Children()) row->Refresh();
}

void ShopManagerBase::SetScrollRectToStartPosition(const Ref<engine::ScrollView>& scroll) {
    if (scroll) scroll->ReturnToStart();
}

void ShopManagerBase::SetScrollRectToStart() {
    // The category strip is not included: SetSelectCategory calls this and then scrolls that strip
    // to the chosen button.
    for (const auto& scroll : {m_HorizontalItemsScrollRect, m_VerticalItemsScrollRect, m_SubCategoryScrollRect})
        SetScrollRectToStartPosition(scroll);
}

void ShopManagerBase::ResetCamera() const {
    const auto camera = ServiceLocator::Get<ThirdPersonCamera>(false);
    const auto player = GameplayDirector()->Player();
    // Only the player's heading is used; pitch and roll become 0. A player at angles (10, 90, 5)
    // gives the camera (0, 90, 0).
    if (camera && camera->IsEnabled() && player) // or another one looks at him
        camera->SetRotation(engine::Quaternion::Euler({0, player->Sceneling()->EulerAngles().y, 0}));
}

void ShopManagerBase::CreateDirectionalLight(const Ref<engine::Sceneling>& parent, engine::Vector3 localPosition) {
    // Repeated calls keep the first light, together with its parent and position.
    if (m_ShopLight) return;
    m_ShopLight = m_BlueprintLight->Instantiate(parent)->FindComponent<ShopLight>();
    m_ShopLight->SetLocalPosition(localPosition);
    m_ShopLight->SetIntensity(1.05f);
}

}
