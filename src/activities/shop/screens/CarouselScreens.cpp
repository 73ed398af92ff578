/*
 * Runs the weapon shop and the skate shop as two screens over the same kind of carousel.
 * CarouselController looks up the slider, subscribes to the shop messages and starts the carousel;
 * the derived controllers decide what a press on buy does and what the view shows. They copy the
 * focused item's state into the view's variables, and OnRefresh turns those that changed into
 * labels and button states. Since every handler asks the slider for its focused item, the slider
 * must be looked up before anything else.
 */
#include "activities/shop/screens/CarouselScreens.h"
#include "engine/core/Text.h"

#include "activities/quests/objectives/ObjectiveBuy.h"
#include "activities/shop/ControlZoneProvider.h"
#include "activities/shop/GunSliderControl.h"
#include "activities/shop/ShopFeedback.h"
#include "activities/shop/screens/ArrowKeys.h"
#include "activities/shop/world/WeaponShopItems.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/controls/OfferLook.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/buttons/AbstractMessageButton.h"
#include "foundation/records/ChallengeTypeExt.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/CurrencySettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/player/PlayerActionZone.h"
#include "world/player/camera/CameraManager.h"

ENGINE_DESCRIBE(App::GunShopView) {
    ENGINE_FIELD(nameLabel);
    ENGINE_FIELD(priceLabel);
    ENGINE_FIELD(buyLabel);
    ENGINE_FIELD(imageCurrency);
    ENGINE_FIELD(buyButton);
}
ENGINE_DESCRIBE(App::SkateShopView) {
    ENGINE_FIELD(priceLabel);
    ENGINE_FIELD(moveLeftButton);
    ENGINE_FIELD(moveRightButton);
    ENGINE_FIELD(buyButton);
    ENGINE_FIELD(exitButton);
}
ENGINE_DESCRIBE(App::GunShopViewController) {
    ENGINE_FIELD(buyTextID);
    ENGINE_FIELD(ownedTextID);
}
ENGINE_DESCRIBE(App::SkateShopViewController) {}

namespace App {

using engine::Payload;

void GunShopView::OnShow(bool resume) {
    BaseView::OnShow(resume);
    shared->scoreSnippet.SetActive(true);
    shared->pauseButton.SetActive(false);
    shared->jxCoinsSnippet.SetActive(
        IsAvailableJxCoin(ServiceLocator::Get<GameplayDirector>()->GameConfig()->PlatformRestrictionSettings()));
}

void GunShopView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    inputs.OnStick(m_input->Joystick, Axes2UsedDirection::Right, [this] { RightClicked(); }); // goes on while held
    inputs.OnStick(m_input->Joystick, Axes2UsedDirection::Left, [this] { LeftClicked(); });
    // An arrow key also feeds the stick, which already moves the carousel, so the pad skips it.
    // Wrapping the pad and not the stick lets a held arrow key go on moving.
    inputs.OnClick(m_input->DPadRight, UnlessArrowKey([this] { RightClicked(); }));
    inputs.OnClick(m_input->DPadLeft, UnlessArrowKey([this] { LeftClicked(); }));
}

// Once a weapon is owned, the next purchase gives ammunition, so the name says how much: a gun
// reads as the amount, a localised text and the name, anything else as "2x" and the name. Armour,
// melee weapons and quest items keep the plain name, as does whatever isn't bought yet.
std::string GunShopView::NameText() const {
    constexpr int RoundsForTextID = 224;
    if (itemIsArmor.Value() || !itemBuyed.Value() || itemIsMelee.Value() || isQuestItem.Value())
        return itemName.Value();
    if (itemIsGun.Value())
        return engine::Format("{0} {1} {2}", ammo.Value(), ShopFeedback::Text(RoundsForTextID), itemName.Value());
    return engine::Format("{0}x {1}", ammo.Value(), itemName.Value());
}

std::string GunShopView::PriceText() const {
    // For a locked item `buyText` holds the locked text, which takes the place of the price.
    if (isItemLocked.Value()) return buyText.Value();
    if (itemBuyed.Value()) return GetFormatWithSymbol(CurrencyType::GameMoney, upgradePrice.Value());
    // The symbol is written only when there is no currency icon to stand beside the number.
    return (CurrencyIcon ? "" : MONEY_SYMBOL) + engine::Format("{0:N0}", price.Value());
}

void GunShopView::OnRefresh(bool) {
    if (VarIsDirty(itemName, itemBuyed, itemIsGun, itemIsArmor, ammo, itemIsMelee, isQuestItem))
        nameLabel->SetText(NameText());
    if (VarIsDirty(itemName, itemBuyed, itemIsUpgradable, upgradePrice, price, isItemLocked)) {
        priceLabel->SetText(PriceText());
        // An owned item that can't be upgraded has no price left to show, unless it is locked and
        // the label carries the locked text.
        priceLabel->Sceneling()->SetActive(isItemLocked.Value() || !itemBuyed.Value() || itemIsUpgradable.Value());
    }
    if (VarIsDirty(isOffered)) OfferLook::Show(buyButton, priceLabel, isOffered.Value());
    if (VarIsDirty(buyText)) buyLabel->SetText(buyText.Value());
    if (VarIsDirty(isItemLocked)) buyButton->SetInteractable(!isItemLocked.Value());
    // `CurrencyIcon` has no dirty flag, so the image is set on every refresh. It follows the price
    // label's visibility and therefore has to come after the block that sets it.
    imageCurrency->SetSprite(CurrencyIcon);
    imageCurrency->Sceneling()->SetActive(CurrencyIcon && priceLabel->Sceneling()->IsActiveSelf());
}

void SkateShopView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    inputs.OnStick(m_input->Joystick, Axes2UsedDirection::Right, [this] { moveRightButton->Click(); });
    inputs.OnStick(m_input->Joystick, Axes2UsedDirection::Left, [this] { moveLeftButton->Click(); });
    inputs.OnClick(m_input->Yes, [this] { buyButton->Click(); });
    inputs.OnClick(m_input->No, [this] { exitButton->Click(); });
}

void SkateShopView::OnRefresh(bool) {
    if (VarIsDirty(price)) priceLabel->SetText(GetFormatWithSymbol(CurrencyType::GameMoney, price.Value()));
}

// Passes only the sender on to the handler and stores the matching unsubscribe call, with its own
// copy of the ID and callback, for OnHide to run.
template <class View>
void CarouselController<View>::Listen(engine::Name messageID, std::function<void(const Payload&)> handler) {
    const auto callback = [handler](const Payload& sender, const Payload&) { handler(sender); };
    ServiceLocator::SubscribeMessage(messageID, this, callback);
    m_Unsubscribers.push_back([=, this] { ServiceLocator::UnsubscribeMessage(messageID, this, callback); });
}

template <class View>
void CarouselController<View>::OnShow(bool) {
    slider = ServiceLocator::Get<ControlZoneProvider>()->GetGunSlider();
    // The handlers below use the slider without a check, so nothing is subscribed here until it
    // exists and has an item in focus.
    if (!slider || !slider->FocusedItem()) return;
    Listen(MessageID::InputSignal::ShopLeftClicked, [this](const Payload&) { slider->MoveLeft(); });
    Listen(MessageID::InputSignal::ShopRightClicked, [this](const Payload&) { slider->MoveRight(); });
    Listen(MessageID::InputSignal::ShopBuyClicked, [this](const Payload&) { OnShopBuyClicked(); });
    Listen(MessageID::Shop::ItemFocused, [this](const Payload&) { OnItemFocused(); });
    Listen(MessageID::Shop::ItemBought, [this](const Payload& item) { OnItemBought(item); });
    // Started after the subscriptions, so that a focus message sent during the start would already
    // be heard.
    slider->Run();
    this->gameplayDirector->CameraManager()->SetGunShopCamera(slider);
    if (const auto zone = this->context ? this->context->PlayerActionZone() : nullptr) zone->Activate();
}

// Subscriptions and the action zone end on every hide, but a suspended screen leaves its carousel
// running. The exchange empties the member before the calls run, so a second hide finds nothing to
// unsubscribe again.
template <class View>
void CarouselController<View>::OnHide(bool suspend) {
    for (const auto& unsubscribe : std::exchange(m_Unsubscribers, {})) unsubscribe();
    if (slider && !suspend) slider->Stop();
    if (const auto zone = this->context ? this->context->PlayerActionZone() : nullptr) zone->Deactivate();
}

// The template's methods are defined in this source file, so each view needs its instantiation
// here; a new carousel screen without one would fail to link.
template class CarouselController<GunShopView>;
template class CarouselController<SkateShopView>;

void GunShopViewController::OnShow(bool resume) {
    // The base comes first because it looks up `slider`, which the callbacks below use.
    CarouselController::OnShow(resume);
    view->RightClicked = [this] { slider->MoveRight(); };
    view->LeftClicked = [this] { slider->MoveLeft(); };
    Listen(MessageID::Shop::ItemUpgraded, [this](const Payload& item) { OnItemBought(item); });
    Listen(MessageID::Quest::ObjectiveBuyActivated,
           [this](const Payload& objective) { OnBuyObjectiveActivated(objective); });
}

// An owned item is upgraded, while a quest item goes through Buy even if it is already owned. The
// lock starts only when a weapon is owned after Buy, so a failed first purchase can be tried again
// at once. The data is refreshed whatever the outcome, because the item may now show an upgrade
// price instead of its first price.
void GunShopViewController::OnShopBuyClicked() {
    if (m_PriceLock.InProgress()) return;
    const auto item = slider->FocusedItem();
    if (item->IsBought() && !item->IsQuestItem()) {
        item->Upgrade();
    } else {
        item->Buy();
        if (const auto weapon = item.As<GunShopItem>(); weapon && weapon->IsBought()) {
            m_PriceLock.Run(0.5f); // the second of two quick presses would buy rounds for it
            slider->ActivateHighlight(false, {});
            if (weapon->IsGun()) ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, "buyGuns", 1);
        }
    }
    SetFocusedItemData();
}

void GunShopViewController::SetFocusedItemData() {
    const auto item = slider->FocusedItem();
    const auto weapon = item.As<GunShopItem>();
    view->price.SetValue(item->Price());
    view->upgradePrice.SetValue(item->GetUpgradePrice());
    view->itemIsUpgradable.SetValue(item->IsUpgradable());
    view->itemBuyed.SetValue(item->IsBought());
    view->itemName.SetValue(item->ItemLabel());
    // A currency without a settings entry leaves the icon empty, and the price text then falls
    // back to the money symbol.
    const CurrencySetting* currency = (*SettingsManager::CurrencySettings())[item->Currency()];
    view->CurrencyIcon = currency ? currency->currencyShopItemPriceSprite : engine::Held<engine::Sprite>();

    view->itemIsGun.SetValue(weapon && weapon->IsGun());
    view->itemIsMelee.SetValue(weapon && weapon->isMeleeWeapon);
    view->itemIsArmor.SetValue(item.Is<ConsumableShopItem>());
    // Rockets take the size of a purchase from their settings and weapons from the shop item;
    // anything else counts as one.
    if (const auto rockets = item.As<StickyRocketShopItem>())
        view->ammo.SetValue(rockets->Settings()->m_AmmoSettings.m_ShopAmmo);
    else
        view->ammo.SetValue(weapon ? weapon->ammo : 1);

    // Melee weapons and armour have nothing more to sell once owned, whereas other weapons still
    // sell ammunition. This reads the two flags set above, so it must stay below them.
    const bool isSoldOut = item->IsBought() && (view->itemIsMelee.Value() || view->itemIsArmor.Value());
    view->buyText.SetValue(ShopFeedback::UpperText(isSoldOut          ? ownedTextID
                                                   : item->IsLocked() ? ShopFeedback::LockedTextID
                                                                      : buyTextID));
    view->isQuestItem.SetValue(item->IsQuestItem());
    view->isItemLocked.SetValue(item->IsLocked());
    const auto canPay = [&] {
        return CurrencyManager::HasEnoughCurrency(gameplayDirector->Saves()->playerSave,
                                                  item->IsBought() ? item->GetUpgradePrice() : item->Price(),
                                                  item->Currency());
    };
    // Locked and quest items count as offered without a look at the wallet. Others must be
    // affordable at the price that applies now: an owned gun with an upgrade price of 999 is
    // compared with 999, not with its first price.
    view->isOffered.SetValue(!isSoldOut && (item->IsLocked() || item->IsQuestItem() || canPay()));
}

// Weapons and rockets add to the challenge of their gun type, and the rocket message also carries
// the number of rockets in the purchase. Other items only refresh the view.
void GunShopViewController::OnItemBought(const Payload& item) {
    SetFocusedItemData();
    if (const auto weapon = item.As<GunShopItem>()) {
        ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this,
                                    ChallengeTypeExt::ToBuyChallengeType(weapon->gunType));
    } else if (const auto rockets = item.As<StickyRocketShopItem>()) {
        const WeaponSettingsItem& settings = *rockets->Settings();
        ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this,
                                    ChallengeTypeExt::ToBuyChallengeType(settings.m_GunType),
                                    settings.m_AmmoSettings.m_ShopAmmo);
    }
}

// The refresh runs for every buy objective, since a new one may change whether the focused item is
// a quest item; the highlight is for weapon objectives alone. OnShopBuyClicked turns it off after
// a weapon purchase.
void GunShopViewController::OnBuyObjectiveActivated(const Payload& objective) {
    SetFocusedItemData();
    if (const auto buy = objective.As<ObjectiveBuy>(); buy && buy->ObjetiveBuyType() == ObjetiveBuyType::Weapon)
        slider->ActivateHighlight(true, buy->ItemTicket());
}

void SkateShopViewController::OnShow(bool resume) {
    CarouselController::OnShow(resume);
    shared->scoreSnippet.SetActive(true);
    shared->pauseButton.SetActive(true);
}

void SkateShopViewController::OnShopBuyClicked() {
    if (m_PriceLock.InProgress()) return;
    // Unlike in the weapon shop, the lock starts before the purchase, so a failed attempt blocks
    // the next half second, too.
    m_PriceLock.Run(0.5f); // the second of two quick presses would buy another one
    if (const auto item = slider->FocusedItem(); item->IsBought())
        item->Upgrade();
    else
        item->Buy();
}

void SkateShopViewController::OnItemFocused() { view->price.SetValue(slider->FocusedItem()->Price()); }

void SkateShopViewController::OnItemBought(const Payload&) {
    // Reads the price again, because the item in focus may cost something else after the purchase.
    OnItemFocused();
    ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, "skate_skins", 1);
}

}
