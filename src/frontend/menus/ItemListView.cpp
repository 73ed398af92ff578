/*
 * Refills the rows when the data changed or the refresh is forced; only a forced one moves the
 * selection back to the first row.
 */
#include "frontend/menus/ItemListView.h"
#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "foundation/gui/controls/AutoScrollToSelectedButton.h"
#include "foundation/input/InputActions.h"

ENGINE_DESCRIBE(App::ItemListView) {
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(listRect);
    ENGINE_FIELD(listItemBlueprint);
    ENGINE_FIELD(autoScroll);
}

namespace App {

void ItemListView::OnRefresh(bool force) {
    // The exchange comes first so that a forced refresh clears the flag too and the next one does
    // not fill again.
    if (std::exchange(DataChanged, false) || force) FillRows();
    if (!force || listRect->ChildCount() == 0) return;
    autoScroll->RefreshSelectableButtons(false);
    listRect->Child(0)->FindComponent<engine::Selectable>()->Select();
}

void ItemListView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    inputs.OnClick(buttonClose, Close);
    inputs.OnClick(m_input->No, Close);
}

}
