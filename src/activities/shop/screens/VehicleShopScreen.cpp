/*
 * Drives the vehicle showroom: the view turns clicks, keys and sticks into callbacks, and the
 * controller answers them by changing the VehicleShopManager and writing the outcome to the view's
 * vars. The view's OnRefresh then copies the dirty vars to the controls. A change of tab or page
 * goes from view to controller to the manager's ItemsCreator, which makes the list again. The
 * controller must have put its callbacks and the manager in place before input arrives, since the
 * input handlers use both directly.
 */
#include "activities/shop/screens/VehicleShopScreen.h"
#include "engine/core/Text.h"

#include "activities/money/garage/VehicleShopManager.h"
#include "activities/shop/SelectableCategoryItemControl.h"
#include "activities/shop/ShopFeedback.h"
#include "activities/shop/rows/PriceControlHelper.h"
#include "activities/shop/screens/ArrowKeys.h"
#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/controls/AutoScrollToSelectedButton.h"
#include "foundation/gui/controls/OfferLook.h"
#include "foundation/input/InputActions.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/gameplay/LimitedGameModeHelper.h"
#include "world/interaction/ScenelingActivators.h"
#include "world/player/camera/GarageCamera.h"
#include "world/population/SpawnUtils.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehiclesManager.h"

ENGINE_DESCRIBE(App::VehicleShopView) {
    ENGINE_FIELD(buttonAction);
    ENGINE_FIELD(buttonBack);
    ENGINE_FIELD(textPrice);
    ENGINE_FIELD(imagePrice);
    ENGINE_FIELD(categoryList);
    ENGINE_FIELD(categoryControlBlueprint);
    ENGINE_FIELD(categoryAutoScroll);
    ENGINE_FIELD(vehicleBatchableItemControlBlueprint);
    ENGINE_FIELD(batchableSettingsItemScrollViewChecker);
    ENGINE_FIELD(loadingControl);
    ENGINE_FIELD(labelPremium);
    ENGINE_FIELD(controlsPanel);
    ENGINE_FIELD(m_BlueprintPageItemControl);
    ENGINE_FIELD(m_HorizontalPagesList);
}
ENGINE_DESCRIBE(App::VehicleShopViewController) {
    ENGINE_FIELD(buyTextID);
    ENGINE_FIELD(spawnTextID);
    ENGINE_FIELD(ownedTextID);
}

namespace App {

using engine::Ref;

void VehicleShopView::OnInitialize() {
    BaseView::OnInitialize();
    if (m_HorizontalPagesList)
        m_Pages.Create(m_BlueprintPageItemControl, m_HorizontalPagesList, [this](int index) { OnPageSelected(index); });
}

void VehicleShopView::OnShow(bool resume) {
    BaseView::OnShow(resume);
    shared->scoreSnippet.SetActive(true);
    shared->jxCoinsSnippet.SetActive(
        IsAvailableJxCoin(ServiceLocator::Get<GameplayDirector>()->GameConfig()->PlatformRestrictionSettings()));
    shared->farmingFieldSnippet.SetActive(false);
    if (const auto score = shared->scoreSnippet.uiTransform) {
        if (const auto loot = score->FindInChildren<LootSystemScenelingActivatorManager>(true))
            m_HiddenShortcuts.Add(loot->Sceneling());
        if (const auto boosters = score->FindInChildren<BoosterSystemScenelingActivatorManager>(true))
            m_HiddenShortcuts.Add(boosters->Sceneling());
    }
    // Shortcuts that were off already leave the list, so OnHide switches back on only those this
    // screen hid. With loot on and boosters off, only loot is kept, hidden and later restored.
    m_HiddenShortcuts.RemoveAll([](const auto& shortcut) { return !shortcut->IsActiveSelf(); });
    for (const auto& shortcut : m_HiddenShortcuts) shortcut->SetActive(false);
}

void VehicleShopView::OnHide(bool suspend) {
    BaseView::OnHide(suspend);

    for (const auto& shortcut : std::exchange(m_HiddenShortcuts, {})) shortcut->SetActive(true);
    shared->farmingFieldSnippet.SetActive(true);
}

void VehicleShopView::OnRegisterInputs() {
    using enum Axes2UsedDirection;
    BaseView::OnRegisterInputs();
    inputs.OnClick(buttonAction, Action);
    inputs.OnClick(m_input->Yes, Action);
    inputs.OnClick(buttonBack, Close);
    for (ButtonAction* key : {&m_input->Pause, &m_input->No, &m_input->VehicleShop}) inputs.OnClick(*key, Close);
    inputs.OnStick(m_input->Joystick, Down, UnlessArrowKey([this] { StepCategory(1); }));
    inputs.OnStick(m_input->Joystick, Up, UnlessArrowKey([this] { StepCategory(-1); }));
    // With the aim button held, the right stick turns the camera.
    inputs.OnStick(m_input->RightJoystick, Down, [this] {
        if (!m_input->Aim.GetButton()) Shop->OnNextItem();
    });
    inputs.OnStick(m_input->RightJoystick, Up, [this] {
        if (!m_input->Aim.GetButton()) Shop->OnPrevItem();
    });
    inputs.OnStick(m_input->RightJoystick, Right, [this] { StepPage(true); });
    inputs.OnStick(m_input->RightJoystick, Left, [this] { StepPage(false); });
}

// Keeps tabs from earlier calls and adds only the missing ones, so each tab gets its click
// callback once. If five tabs exist and three groups come, the last two take an empty group and
// are switched off.
void VehicleShopView::GenerateCategories() {
    const auto& groups = Shop->Groups();
    while (m_Tabs.Count() < groups.Count())
        m_Tabs.Add(categoryControlBlueprint->Instantiate(categoryList)->FindComponent<SelectableCategoryItemControl>())
            ->Initialize([this](const Tab& tab) { OnControlSelected(tab); });
    idx_category = std::max(0, Shop->SelectedGroupIndex());
    for (int i = 0; i < m_Tabs.Count(); ++i) {
        SelectableCategoryItemControl& tab = *m_Tabs[i];
        tab.Group = i < groups.Count() ? groups[i] : VehicleShopManager::Group();
        tab.Sceneling()->SetActive(i < groups.Count());
        tab.SetSprite(tab.Group.Sprite);
        tab.SetIsSelected(i == idx_category);
        if (const auto name = tab.FindInChildren<engine::Text>(true))
            name->SetText(ShopFeedback::UpperText(tab.Group.NameID));
    }
    if (idx_category < m_Tabs.Count()) categoryAutoScroll->ScrollTo(m_Tabs[idx_category]->RectFrame());
    m_Pages.Mark(idx_page = 0);
    RefreshPages();
}

// Handles a click on a tab and also the steps of StepCategory. The marks are set before the early
// return, so choosing the current tab again leaves it marked without loading its list again.
void VehicleShopView::OnControlSelected(const Tab& tab) {
    for (const Tab& other : m_Tabs) other->SetIsSelected(other == tab);
    const int index = m_Tabs.IndexOf(tab);
    if (index < 0 || index == idx_category) return;
    idx_category = index;
    m_Pages.Mark(idx_page = 0);
    // The page is set back before GroupSelected fills the list, so the new group opens on its
    // first page. RefreshPages comes last, since the page count it reads must be that of the new
    // list.
    PageSelected(0);
    GroupSelected(index);
    RefreshPages();
}

void VehicleShopView::StepCategory(int direction) {
    // m_Tabs may also hold switched-off tabs from a longer set of groups, so the smaller count
    // bounds the step.
    const int count = std::min(m_Tabs.Count(), Shop->Groups().Count());
    if (count == 0) return;
    // Adding count keeps the left side of % from going negative. Of four tabs, a step up from tab
    // 0 gives (0 - 1 + 4) % 4 = 3, and a step down from tab 3 gives 8 % 4 = 0.
    const Tab tab = m_Tabs[(idx_category + direction + count) % count];
    OnControlSelected(tab);
    categoryAutoScroll->ButtonSelected(tab->RectFrame());
}

void VehicleShopView::RefreshPages() {
    if (!m_HorizontalPagesList || m_Tabs.IsEmpty()) return;
    m_HorizontalPagesList->SetActive(m_Tabs[idx_category]->Group.PagingEnabled && Shop->ItemsCreator.PagesCount() > 1);
    m_Pages.Show(Shop->ItemsCreator.PagesCount());
}

// GroupSelected is called with the unchanged category because the controller fills the list there;
// PageSelected alone only tells ItemsCreator which page to use.
void VehicleShopView::OnPageSelected(int index) {
    if (index == idx_page) return;
    m_Pages.Mark(idx_page = index);
    PageSelected(index);
    GroupSelected(idx_category);
}

void VehicleShopView::StepPage(bool isForward) {
    if (m_Pages.Step(isForward)) ShopFeedback::PlaySlide();
}

void VehicleShopView::OnRefresh(bool) {
    if (VarIsDirty(price, currecyTypeVar, isOwned)) {
        textPrice->SetText(price.Value());
        if (imagePrice)
            PriceControlHelper::SetImagePrice(*textPrice, imagePrice, currecyTypeVar.Value(), isOwned.Value(), true,
                                              {.anchoredWithImage = {5, 0}, .heightText = 30});
    }
    // Without a price he has it already, or may not buy it yet.
    if (VarIsDirty(hasMoney, showPrice))
        OfferLook::Show(buttonAction, textPrice, hasMoney.Value() && showPrice.Value());
    if (VarIsDirty(showPrice)) textPrice->Sceneling()->Parent()->SetActive(showPrice.Value());
    if (VarIsDirty(action)) buttonAction->FindInChildren<engine::Text>(true)->SetText(action.Value());
    if (VarIsDirty(isLoading)) loadingControl->SetActive(isLoading.Value());
    if (VarIsDirty(isPremium)) labelPremium->SetActive(isPremium.Value());
    if (VarIsDirty(isCameraRotating)) controlsPanel->SetActive(!isCameraRotating.Value());
    // The flag is cleared only when Shop is set, as && stops before the exchange otherwise. A
    // rebuild asked for early thus waits for a later refresh.
    if (Shop && std::exchange(IsDirty, false)) GenerateCategories();
}

// Null without a context. FillList, ShowVehicle and IsSelectedAllowed use the result unchecked, so
// they may run only while a shop is open.
Ref<VehicleShopManager> VehicleShopViewController::Shop() const { return context ? context->ShopManager() : nullptr; }

void VehicleShopViewController::OnInitialize() {
    BaseController::OnInitialize();
    view->Action = [this] { OnAction(); };
    // The slide sound is played here and not in ExitShop, because Deliver also leaves through
    // ExitShop, after its own purchase sound.
    view->Close = [this] {
        ShopFeedback::PlaySlide();
        ExitShop();
    };
    view->GroupSelected = [this](int index) { OnGroupSelected(index); };
    view->PageSelected = [this](int index) { Shop()->ItemsCreator.SetPage(index); };
}

// The group is chosen and ItemsCreator set up before FillList, which reads the former and creates
// its entries through the latter. Without a manager the view's Shop becomes null and no tabs are
// built.
void VehicleShopViewController::OnShow(bool resume) {
    const auto shop = view->Shop = Shop();
    if (!shop) return;
    view->IsDirty = true;
    shop->SetGroup(shop->SelectedGroupIndex(), resume);
    shop->ItemsCreator.Initialize(
        gameplayDirector, view->batchableSettingsItemScrollViewChecker, view->vehicleBatchableItemControlBlueprint,
        [this](const Ref<BatchableSettingsItemControl>& entry) { OnVehicleSelected(entry); }, {});
    shop->ItemsCreator.SetPage(0);
    FillList();
}

void VehicleShopViewController::OnHide(bool suspend) {
    if (!Shop()) return;
    Shop()->ItemsCreator.Deinitialze();
    if (!suspend) context->ExitShop(); // replaced by another screen: the showroom would keep the game paused
}

void VehicleShopViewController::OnRefresh(bool) {
    if (!Shop()) return;
    view->isLoading.SetValue(Shop()->IsLodingSelected());
    view->isCameraRotating.SetValue(Shop()->GarageCamera()->IsMovingCamera());
}

void VehicleShopViewController::OnGroupSelected(int index) {
    Shop()->SetGroup(index, false);
    FillList();
    ShopFeedback::PlaySlide();
}

void VehicleShopViewController::FillList() {
    VehicleShopManager& shop = *Shop();
    ShowVehicle();
    const auto& vehicles = shop.CategoryVehicles();
    // The index is tested first because it may be negative, which would read before the start of
    // Groups. No group means an unpaged list.
    const bool isPaged = shop.SelectedGroupIndex() >= 0 && shop.Groups()[shop.SelectedGroupIndex()].PagingEnabled;
    shop.ItemsCreator.CreateItems({vehicles.begin(), vehicles.end()}, shop.SelectedVehicle(), isPaged);
}

void VehicleShopViewController::OnVehicleSelected(const Ref<BatchableSettingsItemControl>& entry) {
    ShopFeedback::PlaySlide();
    Shop()->SelectVehicle(entry->SettingsItem().As<VehicleSettingsItem>());
    ShowVehicle();
}

// Having nothing selected counts as not allowed, so ShowVehicle shows the locked text without a
// price and OnAction does nothing.
bool VehicleShopViewController::IsSelectedAllowed() const {
    return Shop()->SelectedVehicle() &&
           LimitedGameModeHelper::IsAllowedItemID(gameplayDirector, Shop()->SelectedVehicle());
}

void VehicleShopViewController::ShowVehicle() {
    const VehicleShopManager& shop = *Shop();
    const bool owned = shop.IsOwned(), isAllowed = IsSelectedAllowed();
    // The first match wins, so a vehicle the game mode forbids reads as locked even if it is
    // owned. An allowed one that is owned gets spawnTextID while CanSpawn holds and ownedTextID
    // otherwise.
    const int textID = !isAllowed        ? ShopFeedback::LockedTextID
                       : !owned          ? buyTextID
                       : shop.CanSpawn() ? spawnTextID
                                         : ownedTextID;
    const PriceSettings price(shop.GetCurrencyTypeOfSelected(), shop.GetPriceOfSelected());
    view->isLoading.SetValue(shop.IsLodingSelected());
    view->isOwned.SetValue(owned);
    view->price.SetValue(price.currencyType == CurrencyType::Jx_Coin ? price.GetFormatWithoutSymbol()
                                                                     : price.GetFormatWithSymbol());
    view->action.SetValue(engine::ToUpper(ShopFeedback::Text(textID), engine::Culture::Fixed));
    // The price goes with the buy and spawn texts only: for an allowed, owned vehicle this comes
    // down to CanSpawn, so the price vanishes together with the spawn text.
    view->showPrice.SetValue(isAllowed && (!owned || shop.CanSpawn()));
    view->currecyTypeVar.SetValue(price.currencyType);
    view->isPremium.SetValue(shop.SelectedVehicle() && shop.SelectedVehicle()->prices.IsPremium());
    view->hasMoney.SetValue(shop.HasEnoughMoneyToPayAction());
}

void VehicleShopViewController::OnAction() {
    // IsInputDelayed drops a second press during the half second that Buy sets; without it a
    // double press could buy the vehicle and at once pay for its delivery.
    if (!Shop() || !IsSelectedAllowed() || ServiceLocator::GetInput()->IsInputDelayed()) return;
    ShopFeedback::PlaySlide();
    Shop()->IsOwned() ? Deliver() : Buy();
}

void VehicleShopViewController::Buy() {
    if (Shop()->BuySelected()) {
        ShopFeedback::PlayBuy();
        ServiceLocator::GetInput()->SetInputDelay(0.5f); // the button turns into that of a paid delivery
    } else {
        ShopFeedback::PlayNoMoney();
    }
    ShowVehicle();
}

void VehicleShopViewController::Deliver() {
    constexpr int BusyTextID = 207, NoRoomTextID = 213;
    // Both refusals come before BuySpawnSelected, so a dead player or a blocked spot ends the
    // attempt before any payment is tried.
    if (Shop()->CanSpawn() && !gameplayDirector->Player()->IsAlive())
        return ShopFeedback::ShowRefusal(this, BusyTextID);
    if (Shop()->CanSpawn() && !SpawnUtils::HasRoomFor(gameplayDirector->Player(), Shop()->SelectedVehicle()))
        return ShopFeedback::ShowRefusal(this, NoRoomTextID);
    if (!Shop()->BuySpawnSelected()) return ShopFeedback::PlayNoMoney();
    ShopFeedback::PlayBuy();
    // Read before ExitShop, which closes the context that Shop() gets the manager from.
    const auto vehicle = Shop()->SelectedVehicle();
    const auto vehicles = gameplayDirector->GetManager<VehiclesManager>();
    if (const auto old = vehicles->GetAlreadySpawnedGaragedVehicle(vehicle)) old->Despawn();
    ExitShop();
    vehicles->VehicleSpawner()->SpawnVehicleFromShopRunlett(vehicle);
}

// The list and the context are closed only if there is a shop, but the change of view happens
// either way, so the player can leave the screen even without a manager.
void VehicleShopViewController::ExitShop() {
    if (Shop()) {
        Shop()->ItemsCreator.Deinitialze();
        context->ExitShop();
    }
    if (IsMenuScene(app->GetSceneType()))
        viewsManager->ShowView(PanelType::MainMenu);
    else
        viewsManager->ShowLastGameplayView();
}

}
