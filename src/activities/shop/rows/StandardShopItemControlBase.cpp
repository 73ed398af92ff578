/*
 * Runs a shop row from its setup to its clicks. Initialize stores the setup, wires the buttons,
 * lets the subclass prepare itself, picks the first action and refreshes. Each refresh writes the
 * price first and then lets the current action keep it or replace it with a caption. A click on
 * the buy button selects the row and hands it to the shop manager; the outcome returns through
 * OnActionCallBack, which moves the action on and refreshes again.
 */
#include "activities/shop/rows/StandardShopItemControlBase.h"

#include "activities/shop/OwnedItemsManager.h"
#include "activities/shop/ShopFeedback.h"
#include "activities/shop/VendorItem.h"
#include "activities/shop/managers/ShopManagerBase.h"
#include "activities/shop/rows/PriceControlHelper.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/CurrencySettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/gameplay/LimitedGameModeHelper.h"

ENGINE_DESCRIBE(App::CountControl) { ENGINE_FIELD(m_TextCount); }
ENGINE_DESCRIBE(App::StandardShopItemControlBase) {
    ENGINE_FIELD(m_Frame);
    ENGINE_FIELD(m_TextTopDescription);
    ENGINE_FIELD(m_TextButtonText);
    ENGINE_FIELD(m_Image);
    ENGINE_FIELD(m_ButtonBody);
    ENGINE_FIELD(m_ButtonBuy);
    ENGINE_FIELD(m_ImagePrice);
    ENGINE_FIELD(m_ButtonFavourites);
    ENGINE_FIELD(m_ImageFavourites);
    ENGINE_FIELD(m_SpriteIsNotInFavourites);
    ENGINE_FIELD(m_SpriteIsInFavourites);
    ENGINE_FIELD(m_ImageBodyButton);
    ENGINE_FIELD(m_ImageBuyButton);
    ENGINE_FIELD(m_CountControl);
    ENGINE_FIELD(m_SelectedBodyButtonImageSprite);
    ENGINE_FIELD(m_NotSelectedBodyButtonImageSprite);
    ENGINE_FIELD(m_SelectedBuyButtonImageSprite);
    ENGINE_FIELD(m_NotSelectedBuyButtonImageSprite);
    ENGINE_FIELD(m_OffBuyButtonImageSprite);
    ENGINE_FIELD(m_TextFont);
    ENGINE_FIELD(m_NumericFont);
    ENGINE_FIELD(m_OffsetMin);
    ENGINE_FIELD(m_OffsetMax);
}

namespace App {

using engine::Ref;

void CountControl::Initialize(std::string text) { m_TextCount->SetText(std::move(text)); }

Ref<engine::RectTransform> StandardShopItemControlBase::RectFrame() const {
    return FindComponent<engine::RectTransform>();
}
const ShopManagerConfig& StandardShopItemControlBase::ShopManagerConfig() const {
    return m_Setup.shopManager->ShopManagerConfig();
}
// Null when the row has no vendor item, so callers that may run without one test the result.
Ref<IVendorProduct> StandardShopItemControlBase::Product() const {
    return m_Setup.vendorItem ? m_Setup.vendorItem->Product() : nullptr;
}

// The order matters. The setup comes first because every later step reads it, and the text colour
// is taken before ShowBuyButton can tint it. The star starts hidden until SetFavourites shows it.
// Initialize_Internal precedes SetInitAction so that whatever a subclass finds out there can still
// affect which actions are available.
void StandardShopItemControlBase::Initialize(ShopRowSetup setup) {
    m_Setup = std::move(setup);
    if (m_TextButtonText) m_PriceColor = m_TextButtonText->GetColor();
    InitBuyButton();
    if (m_ButtonBody) m_ButtonBody->Clicked().AddUnique(this, &StandardShopItemControlBase::OnButtonBodyClick);
    if (m_ButtonFavourites) m_ButtonFavourites->Sceneling()->SetActive(false);
    InitializeImage();
    Initialize_Internal();
    SetInitAction();
    Refresh();
}

void StandardShopItemControlBase::InitBuyButton() {
    if (m_ButtonBuy) m_ButtonBuy->Clicked().AddUnique(this, &StandardShopItemControlBase::OnButtonBuyClick);
}

void StandardShopItemControlBase::InitializeImage() {
    if (Product()) m_Image->SetSprite(Product()->Image());
    m_Image->Sceneling()->SetActive(bool(m_Image->GetSprite())); // an image without a sprite is a white box
}

// The shop's configuration has the first say. Spawn and Respawn also need a place to spawn, and
// exclude each other by the item's state: for an item already out, Respawn passes as true == true
// and Spawn fails as true == false.
bool StandardShopItemControlBase::IsAllowedAction(ActionState value) const {
    if (!ShopManagerConfig().AllowedActions.Contains(value)) return false;
    if (value != ActionState::Spawn && value != ActionState::Respawn) return true;
    return IsAvaiableSpawnOrRespawn_Internal() && IsSpawned_Internal() == (value == ActionState::Respawn);
}

void StandardShopItemControlBase::SetAction(ActionState value) {
    if (IsAllowedAction(value)) m_Action = value;
}

// An item that is bought but cannot be spawned here matches neither branch and keeps the action it
// had, which is Buy on a new row.
void StandardShopItemControlBase::SetInitAction() {
    if (!IsBought())
        SetAction(ActionState::Buy);
    else if (IsAvaiableSpawnOrRespawn_Internal())
        SetAction(IsSpawned_Internal() ? ActionState::Respawn : ActionState::Spawn);
}

// Moves one step along Buy, Spawn, Respawn after a success. SetAction may refuse the step: where
// the shop does not allow Spawn, a bought item stays on Buy. The refresh follows either way,
// because the count and price may have changed.
void StandardShopItemControlBase::OnActionCallBack(bool result) {
    if (!result) return;
    if (m_Action == ActionState::Buy)
        SetAction(ActionState::Spawn);
    else if (m_Action == ActionState::Spawn)
        SetAction(ActionState::Respawn);
    Refresh();
}

bool StandardShopItemControlBase::IsLockedByTutorial() const {
    return LimitedGameModeHelper::IsLimitedGameMode(m_Setup.gameplayDirector) &&
           !LimitedGameModeHelper::IsAllowedItemID(m_Setup.gameplayDirector, Product().As<SettingsItem>());
}

void StandardShopItemControlBase::ShowLocked() {
    m_ButtonBuy->SetInteractable(false);
    SetCaption(ShopFeedback::UpperText(ShopFeedback::LockedTextID), false);
}

// A locked row skips Refresh_Internal, so no price or action caption overwrites the locked text.
// Its title is still set, and its count badge is hidden.
void StandardShopItemControlBase::Refresh() {
    if (!IsLockedByTutorial()) return Refresh_Internal();
    ShowLocked();
    if (m_CountControl) m_CountControl->Sceneling()->SetActive(false);
    SetTopDescription();
}

// SetBuyButton has to come last: SetPrice has already written the price into the button's text,
// and a caption for an owned, spawnable or spawned item must replace it.
void StandardShopItemControlBase::Refresh_Internal() {
    SetPrice();
    SetTopDescription();
    SetCount();
    SetBuyButton();
}

std::optional<ShopPriceSettings> StandardShopItemControlBase::GetPriceSettings_Internal() const {
    return m_Setup.vendorItem->GetSellPrice(ShopManagerConfig(), m_Setup.gameplayDirector, IsBought(),
                                            AttributeType::None);
}

void StandardShopItemControlBase::HidePriceIcon() {
    PriceControlHelper::SetInactiveImagePrice(m_ImagePrice, *m_TextButtonText, m_OffsetMin, m_OffsetMax);
}

// Without a price only the icon goes; the text is left for SetBuyButton to fill.
void StandardShopItemControlBase::SetPrice() {
    if (const auto price = GetPriceSettings_Internal())
        SetPrice(*price);
    else
        HidePriceIcon();
}

// SetCaption and SetBuy switch the button without repainting it, so its state is compared here
// each frame. The exchange stores the new state and returns the old one, so the repaint happens
// only on a change.
void StandardShopItemControlBase::OnLateFrame(float) {
    if (!m_ImageBuyButton || !m_ButtonBuy) return;
    const bool isClosed = !m_ButtonBuy->IsEnabled();
    if (std::exchange(m_IsClosed, isClosed) != isClosed) ShowBuyButton();
}

void StandardShopItemControlBase::ShowBuyButton() {
    constexpr engine::Color Quiet{0.8f, 0.83f, 0.88f, 1};
    // Closed outranks lit. A row without an off sprite keeps its lit or unlit sprite when closed,
    // and then only the quiet text colour tells the difference.
    m_ImageBuyButton->SetSprite(m_IsClosed && m_OffBuyButtonImageSprite ? m_OffBuyButtonImageSprite
                                : m_IsBuyLit                            ? m_SelectedBuyButtonImageSprite
                                                                        : m_NotSelectedBuyButtonImageSprite);
    m_TextButtonText->SetColor(m_IsClosed ? Quiet : m_PriceColor);
}

void StandardShopItemControlBase::SetPrice(const ShopPriceSettings& price) {
    // Zero and negative amounts both read as free and need no currency record.
    if (price.quantity < 1) {
        m_TextButtonText->SetText(ShopFeedback::Text(ShopFeedback::FreeTextID));
        return HidePriceIcon();
    }
    const CurrencySetting* currency = (*SettingsManager::CurrencySettings())[price.currencyType];
    // A currency missing from the settings leaves the text and icon as they were.
    if (!currency) return;
    // With no icon to stand beside the number, the currency symbol goes into the text itself.
    if (!m_ImagePrice || !currency->currencyShopItemPriceSprite) {
        if (price.currencyType == CurrencyType::GameMoney) HidePriceIcon();
        return m_TextButtonText->SetText(engine::ToUpper(price.GetFormatWithSymbol()));
    }
    constexpr float TextHeight = 80;
    m_TextButtonText->SetText(engine::ToUpper(price.GetFormatWithoutSymbol()));
    PriceControlHelper::SetImagePrice(*m_TextButtonText, m_ImagePrice, price.currencyType, IsBought(), IsOneBuyItem(),
                                      {m_PriceWithSymbolAnchored, {}, m_OffsetMin, m_OffsetMax, TextHeight});
}

void StandardShopItemControlBase::SetTopDescription() {
    if (m_TextTopDescription && Product()) m_TextTopDescription->SetText(ShopFeedback::UpperText(Product()->TitleID()));
}

void StandardShopItemControlBase::SetCount() {
    if (!m_CountControl) return;
    // GetCountText calls getCount without a test of its own, so an empty one has to be caught
    // here.
    const bool isShown = m_Setup.isShowCount && m_Setup.getCount;
    m_CountControl->Sceneling()->SetActive(isShown);
    if (isShown) m_CountControl->Initialize(GetCountText());
}

void StandardShopItemControlBase::SetBuyButton() {
    switch (m_Action) {
    case ActionState::Buy: return SetBuy();
    case ActionState::Spawn: return SetSpawn();
    case ActionState::Respawn: return SetRespawn();
    // Leaves the button as the earlier steps of the refresh made it.
    case ActionState::None: return;
    }
}

// The text font set here stays until SetBuy puts the numeric font back. The icon is hidden as
// well, since a caption carries any price in its own words.
void StandardShopItemControlBase::SetCaption(std::string text, bool isEnabled) {
    m_ButtonBuy->SetEnabled(isEnabled);
    if (m_TextFont) m_TextButtonText->SetFont(m_TextFont);
    m_TextButtonText->SetText(std::move(text));
    HidePriceIcon();
}

// Writes no price, because SetPrice has already done so in the same refresh. Only an owned item
// that sells once has it replaced, by a caption on a disabled button.
void StandardShopItemControlBase::SetBuy() {
    if (IsBought() && IsOneBuyItem()) return SetCaption(ShopFeedback::Text(ShopFeedback::OwnedTextID), false);
    m_ButtonBuy->SetEnabled(true);
    if (m_NumericFont) m_TextButtonText->SetFont(m_NumericFont);
}

std::string StandardShopItemControlBase::WithPrice(int textID) const {
    const auto price = GetPriceSettings_Internal();
    // A missing price and a quantity of 0 both give the bare word, with no trailing space.
    return ShopFeedback::Text(textID) + (price && price->quantity != 0 ? " " + price->GetFormatWithSymbol() : "");
}

std::string StandardShopItemControlBase::GetSpawnText() const { return WithPrice(ShopFeedback::SpawnTextID); }
std::string StandardShopItemControlBase::GetRespawnText() const { return WithPrice(ShopFeedback::RespawnTextID); }

void StandardShopItemControlBase::SetSelectedImages(bool isSelected) {
    if (m_ImageBodyButton)
        m_ImageBodyButton->SetSprite(isSelected ? m_SelectedBodyButtonImageSprite : m_NotSelectedBodyButtonImageSprite);
    // Remembered apart from m_IsSelected because hovering lights the button too, and a later
    // repaint from OnLateFrame has to know which sprite to use.
    m_IsBuyLit = isSelected;
    if (m_ImageBuyButton) ShowBuyButton();
}

void StandardShopItemControlBase::SetIsSelected(bool isSelected) {
    m_IsSelected = isSelected;
    SetSelectedImages(isSelected);
}

void StandardShopItemControlBase::OnButtonBodyClick() {
    SetIsSelected(true);
    if (m_Setup.selected) m_Setup.selected(this);
}

void StandardShopItemControlBase::OnButtonBuyClick() {
    // Selects the row first, so the list already knows it when the manager starts on the purchase
    // or spawn.
    OnButtonBodyClick();
    m_Setup.shopManager->OnPricePressed(this);
}

void StandardShopItemControlBase::SimulateClick() {
    // Passes on only a click that a player could make, so a locked or disabled row ignores it.
    if (m_ButtonBuy->IsActiveAndEnabled() && m_ButtonBuy->IsInteractable()) m_ButtonBuy->Click();
}

// Reads ownership and the favourite flag afresh, so call it after either changes. The star is
// shown only for owned vehicles. For others the method stops before the save data, and
// m_IsInFavourites keeps its last value.
void StandardShopItemControlBase::SetFavourites(const Ref<IVendorProduct>& product) {
    m_IsOwned = m_Setup.shopManager->OwnedItemsManager->OwnsVehicle(product->ID());
    if (!m_ButtonFavourites) return;
    m_ButtonFavourites->Sceneling()->SetActive(m_IsOwned);
    if (!m_IsOwned) return;
    auto& saved = m_Setup.gameplayDirector->Saves()->playerSave.OwnedItemsSaveEntityManager.Entity();
    m_IsInFavourites = saved.OwnedItemsSaveData().VehiclesSaveData().FavouritesVehicleIDs().Contains(product->ID());
    if (m_ImageFavourites)
        m_ImageFavourites->SetSprite(m_IsInFavourites ? m_SpriteIsInFavourites : m_SpriteIsNotInFavourites);
}

}
