#pragma once
#include "foundation/gui/SharedGui.h"

namespace App {

enum class PanelType : int32_t;

void SetActive(std::initializer_list<AbstractGuiItem*> items, bool isActive);

/// Switches on the shared items that a screen begins with. Only the hero's own screens have an entry in the table.
void ShowHudItems(PanelType screen, SharedGui& shared);
/// Makes room for a wheel in the middle of the screen.
void HideHudItemsForWheel(SharedGui& shared);

}
