/*
 * Lays out the slices of a radial menu and changes which items it holds. The item operations check
 * their request first and then go through ChangeItems, which pauses selection, alters the
 * hierarchy and calls Redraw. Redraw reads the children again and recomputes fill, angles and
 * sizes from them, so the hierarchy is what decides which items are shown. Hidden items wait under
 * another parent and in a map by id until Restore merges them back.
 */
#include "frontend/menus/radial/PieMenuLayout.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "frontend/menus/radial/PieMenu.h"

namespace App {

using engine::Ref;

static engine::Quaternion AboutView(float degrees) { return engine::Quaternion::Euler(0, 0, degrees); }

float PieMenuGeneralSettingsHandler::CalculateMenuItemFillAmount(int count, int spacing) {
    // Takes all gaps from the circle and shares out the rest. Four items with spacing 6 get (1 -
    // 24 / 360) / 4 = 0.2333, or 84 degrees each. The count must not be 0.
    return (1 - count * spacing / 360.f) / count;
}

int PieMenuGeneralSettingsHandler::CalculateNewRotation(int count, int spacing) {
    // Half a gap is taken off, and for odd counts a quarter of an item's share too. Five items
    // with spacing 6 give 360 - 3 - 18 = 339. Both divisions drop fractions.
    return 360 - spacing / 2 - (count % 2 ? 90 / count : 0);
}

void PieMenuGeneralSettingsHandler::UpdateButtons(PieMenu& menu, int spacing) {
    const auto& items = menu.Tracker.PieMenuItems;
    const int count = items.Count();
    if (count == 0) return;
    PieMenuInfo& info = menu.Info;
    info.MenuItemSpacing = spacing;
    info.MenuItemFillAmount = CalculateMenuItemFillAmount(count, spacing);
    // Whole degrees, for information: seven items with spacing 6 give 45, while the fill amount
    // keeps the exact 45.43 that the angles below use.
    info.MenuItemDegrees = std::max((360 - count * spacing) / count, 0);
    const float slice = info.MenuItemFillAmount * 360;
    for (int i = 0; i < count; ++i) {
        const auto& object = items[i]->Sceneling();
        const float turn = i * (spacing + slice);
        items[i]->Slice()->SetFillAmount(info.MenuItemFillAmount);
        object->SetLocalRotation(AboutView(turn));
        object->SetName(engine::Format("Menu Item {0}", i));
        if (const auto icon = items[i]->Icon()) {
            // Turns the holder to the middle of the slice. The icon then undoes every turn above
            // it: with rotation 357, item 1 of four at spacing 6 has 357 + 90 - 42, and the icon
            // adds 42 - 90 - 357, which makes 0.
            object->Child(0)->SetLocalRotation(AboutView(-slice / 2));
            icon->Sceneling()->SetLocalRotation(AboutView(slice / 2 - turn - info.Rotation)); // upright on screen
        }
    }
}

void PieMenuGeneralSettingsHandler::HandleRotationChange(PieMenu& menu, int rotation) {
    menu.Info.Rotation = rotation;
    menu.Elements.menuItemsDir->SetLocalRotation(AboutView(float(rotation)));
    // The icons' angles depend on the ring's rotation, so they have to be computed again.
    UpdateButtons(menu, menu.Info.MenuItemSpacing);
}

void PieMenuGeneralSettingsHandler::HandleSizeChange(PieMenu& menu, int size) {
    menu.Info.MenuItemSize = size;
    for (const auto& item : menu.Tracker.PieMenuItems) item->Slice()->Frame()->SetSize({float(size), float(size)});
    PieMenuInfoPanelSettingsHandler::Resize(menu);
    PieMenuShared::Instance->IconsSettingsHandler.Resize(menu);
}

void PieMenuGeneralSettingsHandler::Redraw(PieMenu& menu) {
    PieMenuInfo& info = menu.Info;
    menu.Tracker.Initialize(*menu.Elements.menuItemsDir);
    // A lone item fills the circle without a gap, and the real spacing is set aside meanwhile.
    // Going from three items to one at spacing 6 keeps the 6 and draws with 0; a second item
    // brings the 6 back and resets the store to -1.
    const int spacing = info.MenuItemPreservedSpacing >= 0 ? info.MenuItemPreservedSpacing : info.MenuItemSpacing;
    const bool isSingle = menu.Tracker.PieMenuItems.Count() == 1;
    info.MenuItemPreservedSpacing = isSingle ? spacing : -1;
    UpdateButtons(menu, isSingle ? 0 : spacing);
    HandleSizeChange(menu, info.MenuItemSize);
}

/// Selection rests while the items change.
static void ChangeItems(PieMenu& menu, const std::function<void()>& change) {
    // Remembered so that a menu which was not selecting, such as one still opening, does not start
    // to.
    const bool wasSelecting = menu.SelectionEnabled();
    menu.SelectionHandler.ToggleSelection(false);
    change();
    PieMenuGeneralSettingsHandler::Redraw(menu);
    menu.SelectionHandler.ToggleSelection(wasSelecting);
}

void MenuItemsManager::Add(PieMenu& menu, const engine::List<engine::Held<engine::Blueprint>>& templates) {
    ChangeItems(menu, [&] {
        for (const auto& item : templates) item->Instantiate(menu.Elements.menuItemsDir);
    });
}

void MenuItemsManager::HandleButtonCountChange(PieMenu& menu, int count) {
    if (count < 1) return;
    ChangeItems(menu, [&] {
        const auto& items = menu.Tracker.PieMenuItems;
        // The tracked list stays as it was until Redraw, so the bounds of both loops hold while
        // children are added or moved. Going from 3 to 5 copies twice; going from 5 to 3 removes
        // items 3 and 4.
        for (int i = items.Count(); i < count; ++i) menu.GetTemplate()->Clone(menu.Elements.menuItemsDir);
        for (int i = count; i < items.Count(); ++i) {
            // Moved away first, so Redraw does not find the item whether or not Destroy takes
            // effect at once.
            items[i]->Sceneling()->SetParent(menu.Elements.hiddenMenuItemsDir, false);
            items[i]->Sceneling()->Destroy();
        }
    });
}

void MenuItemsManager::Hide(PieMenu& menu, const engine::List<int>& ids) {
    engine::List<Ref<PieMenuItem>> leaving;
    for (const int id : ids) {
        if (const auto item = menu.Tracker.GetMenuItem(id))
            leaving.AddUnique(item);
        else if (!menu.Tracker.HiddenMenuItems.Contains(id))
            engine::Log::Info("Could not find menu item with given id");
    }
    if (leaving.Count() >= menu.Tracker.PieMenuItems.Count())
        engine::Raise("You are trying to hide the last Menu Item. This is not allowed as one must always remain.");
    ChangeItems(menu, [&] {
        for (const auto& item : leaving) {
            menu.Tracker.HiddenMenuItems.Add(item->Id(), item);
            item->Sceneling()->SetParent(menu.Elements.hiddenMenuItemsDir, false);
        }
    });
}

void MenuItemsManager::Restore(PieMenu& menu, const std::optional<engine::List<int>>& ids) {
    auto& hidden = menu.Tracker.HiddenMenuItems;
    // Repeated ids do count here: asking for 2 twice with one item hidden raises the error.
    if (ids && ids->Count() > hidden.Count())
        engine::Raise(
            "The list of Menu Items to restore you provided is longer than the actual number of hidden Menu Items.");
    for (const int id : ids.value_or(engine::List<int>()))
        if (!hidden.Contains(id)) engine::Raise(engine::Format("The Menu Item with id: {0} is not hidden.", id));

    auto shown = menu.Tracker.PieMenuItems;
    for (const auto& [id, item] : hidden)
        if (!ids || ids->Contains(id)) shown.Add(item);
    // Sorting by id restores the first order: with 0 and 3 shown, a returning 1 goes between them.
    std::ranges::sort(shown.Span(), {}, [](const Ref<PieMenuItem>& item) { return item->Id(); });
    ChangeItems(menu, [&] {
        for (int i = 0; i < shown.Count(); ++i) {
            // Removed here, not in the loop over the map above, which must not change while it is
            // being walked.
            hidden.Remove(shown[i]->Id());
            shown[i]->Sceneling()->SetParent(menu.Elements.menuItemsDir, false);
            shown[i]->Sceneling()->SetSiblingIndex(i);
        }
    });
}

void MenuItemsManager::ToggleDisable(PieMenu& menu, int id, bool disabled) {
    const auto item = menu.Tracker.GetMenuItem(id);
    // The id must be that of a shown item, and with icons enabled the item needs an icon. A button
    // that is not interactable makes OnPointerEnter and OnClick return early.
    item->Button()->SetInteractable(!disabled);
    if (menu.Info.IconsEnabled) item->Icon()->SetAlpha(disabled ? 0.8f : 1);
}

}
