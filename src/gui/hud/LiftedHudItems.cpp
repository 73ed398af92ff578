/*
 * Moves shared HUD items under a menu's screen and back, remembering parent and sibling index.
 */
#include "gui/hud/LiftedHudItems.h"
#include "engine/scene/Sceneling.h"
#include "engine/ui/Canvas.h"
#include "gui/hud/CommonHud.h"

namespace App {

void LiftedHudItems::Lift(const engine::Ref<engine::Sceneling>& item, const engine::Ref<engine::Sceneling>& screen) {
    // An item already on the screen is not recorded, or its home would become the screen itself.
    if (!item || item->Parent() == screen) return;
    m_Items.Add({item, item->Parent(), item->SiblingIndex()});
    item->SetParent(screen, false);
}

void LiftedHudItems::LiftMessages(const engine::Ref<engine::Sceneling>& screen) {
    if (const auto messages = engine::Canvas::Of(screen)->FindInChildren<CommonHud>(true))
        Lift(messages->Sceneling(), screen);
}

void LiftedHudItems::PutBack() {
    // Last lifted, first returned, so sibling indexes fit again.
    while (!m_Items.IsEmpty()) {
        const Lifted lifted = m_Items.TakeLast();
        if (!lifted.item || !lifted.home) continue;
        lifted.item->SetParent(lifted.home, false);
        lifted.item->SetSiblingIndex(lifted.siblingIndex);
    }
}

}
