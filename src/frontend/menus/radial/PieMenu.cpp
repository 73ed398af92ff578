/*
 * Runs a radial menu from its opening animation through hovering and clicking to closing.
 * ShowPieMenu initializes the menu on first use and starts a timer, which OnFrame advances until
 * FinishOpening switches selection on. From then on an item reacts to the pointer by growing,
 * playing a sound and filling the shared info texts, and a click goes first to the menu's
 * listeners and then out as a message. Hiding or disabling the menu clears the timer, so a
 * cancelled opening cannot finish later. MenuItemsTracker gives the items ids that outlast changes
 * in their order.
 */
#include "frontend/menus/radial/PieMenu.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "engine/ui/Tween.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "frontend/menus/radial/PieMenuLayout.h"

ENGINE_DESCRIBE(App::PieMenuItem) {
    ENGINE_FIELD(pieMenu);
    ENGINE_FIELD(clickMessageID);
    ENGINE_FIELD(headerLocalizedID);
    ENGINE_FIELD(detailsLocalizedID);
}
ENGINE_DESCRIBE(App::PieMenuElements) {
    ENGINE_FIELD(pieMenuCanvas);
    ENGINE_FIELD(menuItemsDir);
    ENGINE_FIELD(hiddenMenuItemsDir);
    ENGINE_FIELD(infoPanel);
    ENGINE_FIELD(background);
    ENGINE_FIELD(header);
    ENGINE_FIELD(details);
    ENGINE_FIELD(animator);
    ENGINE_FIELD(mouseClickAudioSource);
}
ENGINE_DESCRIBE(App::PieMenu) {
    ENGINE_FIELD(Elements);
    ENGINE_FIELD(m_HighlightColor);
    ENGINE_FIELD(AnimatorSpeed);
}

namespace App {

using engine::Ref;

const std::string& PieMenuItem::Header() const { return LocalizationManager::GetLocalizedText(headerLocalizedID); }
const std::string& PieMenuItem::Details() const { return LocalizationManager::GetLocalizedText(detailsLocalizedID); }
Ref<engine::Button> PieMenuItem::Button() const { return FindComponent<engine::Button>(); }
Ref<engine::Image> PieMenuItem::Slice() const { return FindComponent<engine::Image>(); }

Ref<engine::AudioSource> PieMenuItem::HoverAudioSource() const { return FindComponent<engine::AudioSource>(); }

// Gives an empty reference when the item has no child, so callers have to check the result.
Ref<engine::Image> PieMenuItem::Icon() const {
    return Sceneling()->ChildCount() > 0 ? Sceneling()->Child(0)->FindInChildren<engine::Image>(true)
                                         : Ref<engine::Image>();
}

void PieMenuItem::OnObjectEnabled() {
    if (!pieMenu) pieMenu = FindInParents<PieMenu>();
    if (engine::Name(clickMessageID) == MessageID::GUI::ShowSkills) {
        // Decided anew whenever the item is enabled, so spent or earned points show the next time.
        // The slice needs its colour before RefreshColors runs, because that reads it to tell
        // whether the item is highlighted.
        Slice()->SetColor(CanShowEffectForSkills() ? pieMenu->m_HighlightColor : engine::Color::White);
        if (const auto colors = pieMenu->FindComponent<MenuItemColorSettings>()) RefreshColors(colors->Colors());
    }
    ResetAnimator();
}

void PieMenuItem::RefreshColors(const engine::ColorBlock& chosen) {
    const bool isHighlighted = Slice()->GetColor() != engine::Color::White; // the button's own colour would darken it
    engine::ColorBlock colors = Button()->Colors();
    colors.normal = colors.highlighted = isHighlighted ? engine::Color::White : chosen.normal;
    const engine::Color own = Slice()->GetColor(), over = chosen.selected; // the one is multiplied by the other
    // Dividing by the slice's colour cancels the later multiplication. With a slice of (1, 0.85,
    // 0.3) and a chosen (0.5, 0.425, 0.15), the button gets (0.5, 0.5, 0.5), and the product is
    // the chosen colour again. This needs a highlight colour with no channel at 0.
    colors.selected = isHighlighted ? engine::Color{over.r / own.r, over.g / own.g, over.b / own.b, 1} : over;
    colors.disabled = chosen.disabled;
    Button()->SetColors(colors);
}

bool PieMenuItem::CanShowEffectForSkills() const {
    // Without a director there are no points to look up, and the item stays plain.
    const auto director = ServiceLocator::Get<GameplayDirectorBase>(false);
    return director && director->Saves()->playerSave.SkillPoints.Value() > 0;
}

void PieMenuItem::ResetAnimator() {
    // Clears the hover as well as the scale; otherwise OnFrame would grow the item again with no
    // pointer on it.
    mouseOverButton = false;
    Sceneling()->SetLocalScale(engine::Vector3::One);
}

void PieMenuItem::OnFrame(float) {
    constexpr float HoverScale = 1.06f, Speed = 0.8f; // per real second
    // Growing from 1 to 1.06 takes 0.06 / 0.8 = 0.075 seconds. Unscaled time keeps this going
    // while the game's time is stopped.
    const float scale = engine::MoveTowards(Sceneling()->LocalScale().x, mouseOverButton ? HoverScale : 1,
                                            Speed * engine::Time::UnscaledDelta());
    Sceneling()->SetLocalScale(engine::Vector3::One * scale);
}

void PieMenuItem::OnPointerEnter() {
    // The hover flag makes repeated calls harmless: sound and texts come once per visit, until
    // OnPointerExit or ResetAnimator clears it.
    if (mouseOverButton || !Button()->IsInteractable()) return;
    mouseOverButton = true;
    HoverAudioSource()->Play();
    pieMenu->Elements.header->SetText(Header());
    pieMenu->Elements.details->SetText(Details());
    Button()->Select();
}

void PieMenuItem::OnPointerExit() { mouseOverButton = false; }

void PieMenuItem::OnClick() {
    // An item with an empty or blank message does nothing at all; even OnMenuItemSelected is not
    // raised.
    if (!Button()->IsInteractable() || clickMessageID.find_first_not_of(" \t\r\n") == std::string::npos) return;
    pieMenu->OnMenuItemSelected.Raise(this);
    ServiceLocator::SendMessage(engine::Name(clickMessageID), this);
}

void MenuItemsTracker::Initialize(const engine::Sceneling& holder) {
    PieMenuItems.Clear();
    for (int i = 0; i < holder.ChildCount(); ++i) {
        PieMenuItems.Add(holder.Child(i)->FindComponent<PieMenuItem>());
        // Counting the hidden items keeps a new id clear of theirs. With ids 0 to 4 and two of
        // them hidden, an added item is the fourth child and gets 3 + 2 = 5. Items that already
        // have an id ignore the call.
        PieMenuItems[i]->SetId(i + HiddenMenuItems.Count());
    }
}

Ref<PieMenuItem> MenuItemsTracker::GetMenuItem(int id) const {
    // Searches by id, not by position, as the two differ once items have been hidden. An unknown
    // or hidden id gives an empty reference.
    const auto found = std::ranges::find_if(PieMenuItems, [&](const auto& item) { return item->Id() == id; });
    return found != PieMenuItems.end() ? *found : Ref<PieMenuItem>();
}

void PieMenu::InitializePieMenu() {
    isInitialized = true;
    // Must precede GetTemplate below, which picks the first tracked item.
    Tracker.Initialize(*Elements.menuItemsDir);
    const auto width = [](const Ref<engine::Sceneling>& item) {
        return int(item->FindComponent<engine::RectTransform>()->Width());
    };
    // These two widths give Info.Scale(): a shared template 400 wide and a first item 600 wide
    // make 1.5. The event comes after them so that listeners find both filled in.
    Info.MenuItemInitialSize = width(PieMenuShared::Instance->menuItem);
    Info.MenuItemSize = width(GetTemplate());
    OnComponentsInitialized.Raise();
}

Ref<engine::Sceneling> PieMenu::GetTemplate() const {
    const auto& items = Tracker.PieMenuItems;
    return items.IsEmpty() ? PieMenuShared::Instance->menuItem : items[0]->Sceneling();
}

void PieMenu::ShowPieMenu() {
    Sceneling()->SetActive(true);
    if (!isInitialized) InitializePieMenu();
    if (Info.InfoPanelEnabled) Elements.infoPanel->SetActive(false);
    for (const auto& item : Tracker.PieMenuItems) item->ResetAnimator();
    Info.IsTransitioning = true;
    Elements.pieMenuCanvas->SetActive(true);
    openingTime = 0;
    // Applies the first pose at once, so the canvas does not appear at the size and angle left
    // from before.
    ShowOpening(0);
}

void PieMenu::ShowOpening(float progress) {
    // Size and turn share one eased value. Halfway, OutQuad gives 0.75: the canvas has three
    // quarters of its size and a quarter of the turn still to go.
    const float eased = engine::Eased(engine::Ease::OutQuad, progress);
    Elements.pieMenuCanvas->SetLocalScale(engine::Vector3::One * eased);
    Elements.pieMenuCanvas->SetLocalRotation(engine::Quaternion::Euler(0, 0, Info.Animation.turn * (1 - eased)));
}

void PieMenu::FinishOpening() {
    openingTime.reset();
    if (Info.InfoPanelEnabled) {
        Elements.infoPanel->SetActive(true);
        Elements.header->SetText("");
        Elements.details->SetText("");
    }
    SelectionHandler.ToggleSelection(true);
    SelectionHandler.EnableClickDetecting();
    // Listeners can already use the selection, but still read IsActive as false, since it is set
    // after them.
    AnimationFinished.Raise();
    Info.IsActive = true;
}

void PieMenu::HidePieMenu() {
    openingTime.reset();
    SelectionHandler.ToggleSelection(false);
    Elements.mouseClickAudioSource->Play();
    Elements.pieMenuCanvas->SetActive(false);
    Info.IsTransitioning = Info.IsActive = false;
}

void PieMenu::CloseOnReturnPressed() {
    // IsActive is false during the opening, so a close input is ignored until that has ended.
    if (Info.IsActive && Info.IsCloseable && InputDeviceGetter::IsAnyInputClosePressed()) HidePieMenu();
}

void PieMenu::OnObjectDisabled() {
    openingTime.reset();
    SelectionHandler.ToggleSelection(false);
}

void PieMenu::OnFrame(float) {
    if (openingTime) {
        *openingTime += engine::Time::UnscaledDelta();
        // An animation of length 1 at speed 4 lasts 0.25 seconds.
        const float duration = Info.Animation.length / AnimatorSpeed;
        const bool isOver = *openingTime >= duration;
        // Passing exactly 1 at the end lands on full size and no turn, however long the last frame
        // was. It also avoids dividing by a duration of 0.
        ShowOpening(isOver ? 1 : *openingTime / duration);
        if (isOver) FinishOpening();
    }
    SelectionHandler.Update();
}

}
