/*
 * Runs the clothes shop, with the chosen kind kept in the shopping context and the trying on,
 * buying and wearing left to the hero's wardrobe. Opening poses the hero on the dress stand, picks
 * a kind, starts the wardrobe's shopping and fills the list. After that, kind clicks, picks and
 * purchases change the wardrobe, and OnItemFocused copies the state of the active piece into the
 * view's variables, from which the view draws its button and labels. Closing takes back what was
 * tried on before it ends the shopping, then returns control or the old pose to the hero.
 */
#include "activities/shop/screens/ClothesShopScreen.h"
#include "engine/ui/Selectable.h"

#include "activities/quests/QuestManager.h"
#include "activities/quests/objectives/ObjectiveBuy.h"
#include "activities/shop/ClothesKindTranslator.h"
#include "activities/shop/ShopFeedback.h"
#include "activities/shop/screens/ArrowKeys.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/render/Renderer.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/GlobalVars.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/SharedGui.h"
#include "foundation/gui/controls/AutoScrollToSelectedButton.h"
#include "foundation/gui/controls/OfferLook.h"
#include "foundation/input/InputActions.h"
#include "foundation/records/SelectableClothesKindButton.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/util/time/TimeScaleManager.h"
#include "world/abilities/exoskeletons/ExoskeletonBase.h"
#include "world/abilities/exoskeletons/PlayerExoskeletonsComponent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Armor.h"
#include "world/clothes/ClothesManager.h"
#include "world/clothes/DressStand.h"
#include "world/player/PlayerActionZone.h"
#include "world/player/PlayerController.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/CanvasCamera.h"
#include "world/player/camera/ShopCameras.h"

ENGINE_DESCRIBE(App::ClothesShopView) {
    // BuyButton is what the Yes input clicks; buyButton, which differs in its first letter's case
    // alone, is the one that OnRefresh hides, disables and restyles.
    ENGINE_FIELD(BuyButton);
    ENGINE_FIELD(CloseButton);
    ENGINE_FIELD(equipedLabel);
    ENGINE_FIELD(buyButton);
    ENGINE_FIELD(buyButtonLabel);
    ENGINE_FIELD(clothesKindLabel);
    ENGINE_FIELD(clothingBatchableItemControlBlueprint);
    ENGINE_FIELD(batchableSettingsItemScrollViewChecker);
    ENGINE_FIELD(categoryAutoScroll);
}
ENGINE_DESCRIBE(App::ClothesShopViewController) {
    ENGINE_FIELD(defaultClothesKind);
    ENGINE_FIELD(m_HighlightMaterial);
}

namespace App {

void ClothesShopView::OnShow(bool resume) {
    BaseView::OnShow(resume);
    shared->scoreSnippet.SetActive(true);
    shared->pauseButton.SetActive(false);
    shared->questInfo.SetActive(false);
}

void ClothesShopView::OnRegisterInputs() {
    using enum Axes2UsedDirection;
    BaseView::OnRegisterInputs();
    inputs.OnClick(m_input->Yes, [this] { BuyButton->Click(); });
    inputs.OnClick(m_input->No, [this] { CloseButton->Click(); });
    // While an arrow key is held these two bindings do nothing, so the press moves through the
    // pieces and leaves the kind alone.
    inputs.OnStick(m_input->Joystick, Down, UnlessArrowKey([this] { OnNextCategory(); }));
    inputs.OnStick(m_input->Joystick, Up, UnlessArrowKey([this] { OnPrevCategory(); }));
    inputs.OnStick(m_input->RightJoystick, Down, [this] { OnNextItem(); });
    inputs.OnStick(m_input->RightJoystick, Up, [this] { OnPrevItem(); });
}

// The lock is tested first, so a locked piece shows the locked text even if it is bought. A piece
// that is neither locked nor bought, at 1999, gives the buy text, a space and 1999 with the game
// money symbol.
std::string ClothesShopView::BuyText() const {
    constexpr int BuyTextID = 105, WearTextID = 110;
    if (isItemLocked.Value()) return ShopFeedback::UpperText(ShopFeedback::LockedTextID);
    if (itemBought.Value()) return ShopFeedback::Text(WearTextID);
    return ShopFeedback::Text(BuyTextID) + " " + GetFormatWithSymbol(CurrencyType::GameMoney, itemPrice.Value());
}

void ClothesShopView::OnRefresh(bool) {
    if (VarIsDirty(clothesKind)) clothesKindLabel->SetText(clothesKind.Value());
    // The score belongs to this test because the look of the offer depends on what the player can
    // pay, even when the piece stays the same.
    if (!VarIsDirty(itemBought, itemEquiped, itemPrice, isItemLocked, vars->player.score)) return;
    buyButton->SetInteractable(!isItemLocked.Value());
    // A worn piece has nothing left to buy or put on, so the label takes the button's place.
    buyButton->Sceneling()->SetActive(!itemEquiped.Value());
    equipedLabel->SetActive(itemEquiped.Value());
    buyButtonLabel->SetText(BuyText());
    // Price matters just for a piece that is still for sale: with a score of 1500 and a price of
    // 1999 the last argument is false, but it is true once the piece is bought or locked. The
    // button stays clickable without enough money, since its interactable state follows the lock
    // alone.
    OfferLook::Show(buyButton, buyButtonLabel,
                    itemBought.Value() || isItemLocked.Value() || vars->player.score.Value() >= itemPrice.Value());
}

// --- Opening and closing

void ClothesShopViewController::OnInitialize() {
    BaseController::OnInitialize();
    // The order found here is the order in which StepCategory walks through the kinds.
    Sceneling()->FindAllInChildren(kindButtons, true);
}

void ClothesShopViewController::OnShow(bool) {
    const auto hero = gameplayDirector->Player();
    hero->Animator()->SetUnscaled(true);
    // Opened without a context, the screen works on its own one, reset here, so that Kind() and
    // the rest can read the context without a check.
    if (!context) context = &(m_MockContext = {});
    // The pose has to be stored before PutHeroOnStand moves him, as OnHide returns him to it in a
    // menu scene.
    initialPlayerPosition = hero->Position();
    initialPlayerRotation = hero->Sceneling()->Rotation();
    CanvasCamera::Use(this, true, true); // the world's camera shows him beside the list
    Subscribe(true);

    m_Wardrobe = hero->ClothesManager();
    m_Wardrobe->CurrentContext = context;
    // A stand named by the context wins over the registered one. PutHeroOnStand copes with there
    // being neither.
    dressStand = context->DressStand ? context->DressStand : ServiceLocator::Get<DressStand>();
    PutHeroOnStand();
    if (app->GetSceneType() == SceneType::Game)
        hero->PlayerController()->controlled = false; // until the pause he would fly off, out of sight
    // The camera gets its stand before SetSelectedClothesKind passes it the kind and before the
    // switch to it.
    gameplayDirector->CameraManager()->GetCamera<ClothesShopCamera>()->DressStand = dressStand;
    SetSelectedClothesKind(GetDefaultClothesKind());
    // The wish to reopen at the last kind was read by GetDefaultClothesKind just above, so it
    // holds for one opening.
    context->IsRequiredUseLastClothesKind = false;
    gameplayDirector->CameraManager()->SetClothesShopCamera();

    const auto& exoskeletons = hero->Exoskeletons();
    // Assigned even when no exoskeleton is worn, so that one remembered from an earlier visit is
    // not put on again by OnHide.
    selectedExoskeleton =
        exoskeletons && exoskeletons->IsWorn() ? exoskeletons->CurrentExoskeleton()->Settings() : nullptr;
    if (selectedExoskeleton) exoskeletons->Unequip();
    m_Wardrobe->StartShopping(Kind());
    if (context->PlayerActionZone) context->PlayerActionZone->Activate();

    const auto onPicked = [this](const engine::Ref<BatchableSettingsItemControl>& control) {
        ShowItem(control->SettingsItem().Cast<CharacterClothingItemSettingsItem>());
        ShopFeedback::PlaySlide();
    };
    ItemsCreator.Initialize(gameplayDirector, view->batchableSettingsItemScrollViewChecker,
                            view->clothingBatchableItemControlBlueprint, onPicked, m_HighlightMaterial);
    FillList();
    RefreshButtons();
    OnItemFocused();
    idx_category = 0;
    view->OnNextCategory = [this] { StepCategory(1); };
    view->OnPrevCategory = [this] { StepCategory(-1); };
    view->OnNextItem = [this] { ItemsCreator.SelectNextItem(); };
    view->OnPrevItem = [this] { ItemsCreator.SelectPrevItem(); };
}

// Mirrors OnShow. The piece being tried on is reverted while shopping is still going on, and the
// settling timer is cleared so that the next visit waits anew.
void ClothesShopViewController::OnHide(bool) {
    const auto hero = gameplayDirector->Player();
    ResetTimeScaleValues();
    hero->Animator()->SetUnscaled(false);
    Subscribe(false);
    m_Wardrobe->RevertItem(Kind());
    m_Wardrobe->EndShopping();
    ItemsCreator.Deinitialze();

    if (app->GetSceneType() == SceneType::Game) {
        // In a game scene the hero leaves from the stand, not from where he stood before; the
        // stored pose is used in menu scenes.
        PutHeroOnStand();
        hero->PlayerController()->controlled = true;
        if (selectedExoskeleton) hero->Exoskeletons()->Equip(selectedExoskeleton, true);
    } else if (IsMenuScene(app->GetSceneType())) {
        hero->Sceneling()->SetPose(initialPlayerPosition, initialPlayerRotation);
    }
    RefreshArmorVisibility(true);
    CanvasCamera::Use(this, false, true);
    if (context->PlayerActionZone) context->PlayerActionZone->Deactivate();
}

// One table serves both directions, so a handler added here is also removed on closing.
// ItemEquiped shares OnItemFocused because both events call for the same recalculation.
void ClothesShopViewController::Subscribe(bool isSubscribed) {
    using Self = ClothesShopViewController;
    const std::pair<engine::Name, void (Self::*)(const Payload&, const Payload&)> handlers[] = {
        {MessageID::InputSignal::ShopBuyClicked, &Self::OnShopBuyClicked},
        {MessageID::InputSignal::ClothesKindClicked, &Self::OnClothesKindClicked},
        {MessageID::Shop::ItemFocused, &Self::OnItemFocused},
        {MessageID::Shop::ItemEquiped, &Self::OnItemFocused}};
    for (const auto& [id, handler] : handlers)
        if (isSubscribed)
            ServiceLocator::SubscribeMessage(id, this, handler);
        else
            ServiceLocator::UnsubscribeMessage(id, this, handler);
}

void ClothesShopViewController::PutHeroOnStand() const {
    if (dressStand)
        gameplayDirector->Player()->Sceneling()->SetPose(dressStand->Sceneling()->Position(),
                                                         dressStand->Sceneling()->Rotation());
}

// Runs at each refresh of the controller. Time counts while the hero is on the ground and merely
// halts while he is in the air: 0.6 seconds standing, a hop and another 0.4 seconds reach the
// limit. Unscaled time keeps the count independent of the time scale that this method itself sets.
void ClothesShopViewController::SetPauseAfterDelay() {
    constexpr float SettleSeconds = 1;
    if (m_IsSetPause) return;
    if (gameplayDirector->Player()->IsGrounded()) m_Time += engine::Time::UnscaledDelta();
    m_IsSetPause = m_Time >= SettleSeconds;
    // He may have shifted while settling, so he is posed once more before the pause; later calls
    // return at the top.
    if (m_IsSetPause) PutHeroOnStand();
    TimeScaleManager::SetTimeScale(m_IsSetPause);
}

// --- Kinds

bool ClothesShopViewController::ContainsClothesKind(ClothesKind kind) const {
    return m_Wardrobe->GetAvaialbleClothesKinds().Contains(kind);
}

// Tries in turn the kind a buying quest asks for, the last kind if the context wants it, the
// configured default and the first available kind. With Skin as default, a wardrobe offering Armor
// alone gives Armor, while one offering nothing still gives Skin.
ClothesKind ClothesShopViewController::GetDefaultClothesKind() const {
    const auto quests = gameplayDirector->GetManager<QuestManager>();
    const auto objective = quests ? quests->FindCurrentObjectiveBuy() : nullptr;
    if (objective && objective->ObjetiveBuyType() == ObjetiveBuyType::Clothes &&
        ContainsClothesKind(objective->ClothesKind()))
        return objective->ClothesKind();
    if (context->IsRequiredUseLastClothesKind && ContainsClothesKind(Kind())) return Kind();
    const auto kinds = m_Wardrobe->GetAvaialbleClothesKinds();
    return kinds.IsEmpty() || kinds.Contains(defaultClothesKind) ? defaultClothesKind : kinds.First();
}

// Brings the context, buttons, scroll position, camera, caption and armour in line with the kind.
// The wardrobe and the list are not told, so a caller has to do that afterwards. A kind without a
// button leaves idx_category as it was.
void ClothesShopViewController::SetSelectedClothesKind(ClothesKind kind) {
    context->SelectedClothesKind = kind;
    for (int index = 0; index < kindButtons.Count(); ++index) {
        const auto& button = kindButtons[index];
        button->SetIsSelected(button->GetClothesKind() == kind);
        if (!button->IsSelected()) continue;
        idx_category = index;
        view->categoryAutoScroll->ButtonSelected(button->FindComponent<engine::RectTransform>());
    }
    gameplayDirector->CameraManager()->GetCamera<ClothesShopCamera>()->SetClothesKind(kind, gameplayDirector->Player());
    view->clothesKind.SetValue(ClothesKindTranslator::Translate(kind));
    RefreshArmorVisibility(false);
}

// The hero button does not depend on the wardrobe: it needs a menu scene and at least two heroes.
void ClothesShopViewController::RefreshButtons() {
    const bool offersHeroes = IsMenuScene(app->GetSceneType()) && gameplayDirector->GameConfig()->HeroIDs().Count() > 1;
    for (const auto& button : kindButtons) {
        const ClothesKind kind = button->GetClothesKind();
        button->Sceneling()->SetActive(kind == ClothesKind::Character ? offersHeroes : ContainsClothesKind(kind));
    }
}

// Skips hidden buttons and stops at either end without wrapping round. From index 1 going forward,
// with 2 hidden and 3 active, it clicks 3.
void ClothesShopViewController::StepCategory(int direction) {
    for (int index = idx_category + direction; index >= 0 && index < kindButtons.Count(); index += direction)
        if (kindButtons[index]->Sceneling()->IsActive()) return kindButtons[index]->Click();
}

void ClothesShopViewController::OnClothesKindClicked(const Payload&, const Payload& kind) {
    // Must come before the new kind is set, because Kind() still names the old one here and its
    // tried-on piece is the one to take back.
    m_Wardrobe->RevertItem(Kind());
    // A message that carries no kind selects Unsorted.
    SetSelectedClothesKind(kind.ValueOr(ClothesKind::Unsorted));
    m_Wardrobe->ChangeClothesKindInShop(Kind());
    FillList();
    OnItemFocused();
    ShopFeedback::PlaySlide();
}

// Inside the shop, the Armor kind shows the armour even at zero points, Skin hides it even at 50,
// and other kinds show it when points remain. On leaving, the points alone decide.
void ClothesShopViewController::RefreshArmorVisibility(bool isExitShop) const {
    const auto wardrobe = m_Wardrobe.As<ClothesManager>();
    if (!wardrobe || !wardrobe->armorRenderer) return;
    const auto& armor = gameplayDirector->Player()->Armor();
    const bool hasArmor = armor && armor->CurrentArmor() > 0;
    const bool isShown =
        isExitShop ? hasArmor : Kind() == ClothesKind::Armor || (Kind() != ClothesKind::Skin && hasArmor);
    wardrobe->armorRenderer->Sceneling()->SetActive(isShown);
}

// --- Pieces

void ClothesShopViewController::FillList() {
    // Without a catalogue or a listing for this hero and kind, the entries stay empty and an empty
    // list is still created, which replaces that of the previous kind.
    const auto catalogue = ClothingCatalogue();
    engine::List<IClothesItem::Entry> entries;
    if (const auto listed = catalogue ? catalogue->GetCategoryItems(m_Wardrobe->HeroID(), Kind()) : std::nullopt)
        entries = *listed;
    const auto nothing = entries.Find(
        [&](const auto& entry) { return entry->isOptional && m_Wardrobe->IsOptionableClothesKind(entry->category); });
    const IClothesItem::Entry optional = nothing ? *nothing : nullptr;
    const ClothesPiece piece = m_Wardrobe->GetWearedItem(Kind());
    const IClothesItem::Entry worn = piece ? piece->Settings() : nullptr;

    // Wearing nothing comes first, then what is worn.
    const bool isByPrice =
        gameplayDirector->GameConfig()->ClothesConfigSettings().ClothesOrderType() == ClothesOrderType::Price;
    // False sorts before true, so the key puts the optional entry first and the worn one second.
    // By price, an optional entry, 300, 100 and a worn 200 become optional, 200, 100, 300. Ties
    // keep the catalogue's order, and a null optional or worn entry matches nothing.
    std::ranges::stable_sort(entries, {}, [&](const auto& entry) {
        return std::tuple(entry != optional, entry != worn, isByPrice ? entry->price : entry->order);
    });
    BatchableSettingsItemScrollViewChecker::Items items;
    for (const auto& entry : entries) items.Add(entry);
    ItemsCreator.CreateItems(items, worn ? worn : optional, false);
}

void ClothesShopViewController::ShowItem(const IClothesItem::Entry& entry) { m_Wardrobe->SelectItem(entry); }

// No active piece means wearing nothing: it costs 0, counts as bought so that the button offers to
// wear it, and is equipped when no piece of this kind is worn.
void ClothesShopViewController::OnItemFocused(const Payload&, const Payload&) {
    const ClothesPiece shown = m_Wardrobe->GetActiveItem(Kind());
    view->itemPrice.SetValue(shown ? ClothesManagerBase::GetFinalClothesPrice(shown, gameplayDirector) : 0);
    view->itemBought.SetValue(!shown || shown->IsBuyed());
    view->isItemLocked.SetValue(shown && shown->IsLocked());
    view->itemEquiped.SetValue(shown ? shown->IsWeared() : !m_Wardrobe->GetWearedItem(Kind()));
}

// One button both buys and wears. A piece already bought, or no piece at all, skips the purchase
// and goes straight to the wearing.
void ClothesShopViewController::OnShopBuyClicked(const Payload&, const Payload&) {
    const ClothesKind kind = Kind();
    if (const ClothesPiece shown = m_Wardrobe->GetActiveItem(kind); shown && !shown->IsBuyed())
        m_Wardrobe->TryBuyCurrentItem(kind);
    m_Wardrobe->TryWearCurrentItem(kind);
}

}
