#pragma once
#include "foundation/gui/SharedGui.h"

namespace App {

void SetActive(std::initializer_list<AbstractGuiItem*> items, bool isActive);

/// The shared items of every screen on which the hero moves by himself: on foot, flying or swimming.
void ShowHeroHudItems(SharedGui& shared);
/// Makes room for a wheel in the middle of the screen.
void HideHudItemsForWheel(SharedGui& shared);

}
