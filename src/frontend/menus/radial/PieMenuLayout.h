#pragma once
#include "engine/scene/Blueprint.h"

namespace App {

class PieMenu;

/// The geometry of the ring. Slices fill clockwise from the left, and each item is turned one slice and gap further
/// counter-clockwise.
struct PieMenuGeneralSettingsHandler {
    static float CalculateMenuItemFillAmount(int count, int spacing);
    /// The rotation that makes the ring symmetric, in degrees.
    static int CalculateNewRotation(int count, int spacing);

    /// Fill amounts, rotations, icon directions and names.
    static void UpdateButtons(PieMenu& menu, int spacing);
    static void HandleRotationChange(PieMenu& menu, int rotation);
    /// Scales the slices, their icons and the info panel.
    static void HandleSizeChange(PieMenu& menu, int size);
    /// After items came or went.
    static void Redraw(PieMenu& menu);
};

/// Changes the set of items of a menu. A request that cannot be met raises an error and changes nothing.
struct MenuItemsManager {
    static void Add(PieMenu& menu, const engine::List<engine::Held<engine::Blueprint>>& templates);
    /// Copies the menu's template, or removes the last items.
    static void HandleButtonCountChange(PieMenu& menu, int count);
    /// One item always remains.
    static void Hide(PieMenu& menu, const engine::List<int>& ids);
    /// Without ids, all. Items return to their first order.
    static void Restore(PieMenu& menu, const std::optional<engine::List<int>>& ids = {});
    /// A disabled item keeps its slice.
    static void ToggleDisable(PieMenu& menu, int id, bool disabled);
};

}
