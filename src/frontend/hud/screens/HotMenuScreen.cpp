/*
 * Runs the radial quick menu from its opening to the choice. Showing it hooks the view to the pie
 * menu's events and bars selection by release until the opening animation has finished. From then
 * on each refresh looks at the button, and once it is up the selected item is clicked. Both that
 * and the cancel inputs end in Close, which the controller supplies.
 */
#include "frontend/hud/screens/HotMenuScreen.h"
#include "engine/core/Describe.h"
#include "foundation/gui/HudItems.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "frontend/menus/radial/PieMenu.h"
#include "world/gui/BaseController.h"

namespace App {

void BaseHotMenuView::OnInitialize() {
    BaseView::OnInitialize();
    delayInputOnShow = false;
}

void BaseHotMenuView::OnShow(bool resume) {
    BaseView::OnShow(resume);
    HideHudItemsForWheel(*shared);
    m_PieMenu->FindComponent<PieMenuSharedLifecycleHandler>()->InitInstance();
    m_PieMenu->ShowPieMenu();
    m_PieMenu->OnMenuItemSelected.AddUnique(this, &BaseHotMenuView::M_PieMenu_OnMenuItemSelected);
    m_PieMenu->AnimationFinished.AddUnique(this, &BaseHotMenuView::M_PieMenu_OnAnimationFinished);
    // Reset on every showing, or the second opening would accept a release before its animation is
    // over.
    m_canCancelWithRelease = false;
}

void BaseHotMenuView::OnHide(bool) {
    m_PieMenu->OnMenuItemSelected.RemoveAll(this);
    m_PieMenu->AnimationFinished.RemoveAll(this);
}

void BaseHotMenuView::OnRefresh(bool) {
    // This tests the button's state, not the moment of release. A button let go during the
    // animation therefore takes effect on the first refresh after it.
    if (m_input->IsInputDelayed() || !m_PieMenu->SelectionEnabled() || m_input->HotMenu.GetButton() ||
        !m_canCancelWithRelease)
        return;
    m_PieMenu->ForceClickSelectedItem();
    if (Sceneling()->IsActiveSelf()) Close(); // a chosen item has closed it, and may have opened another screen
}

void BaseHotMenuView::M_PieMenu_OnMenuItemSelected() {
    m_input->FinishPresses(); // the click that chooses is also his attack
    Close();
}

void BaseHotMenuView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    inputs.OnClick(m_input->Pause, Close);
    inputs.OnClick(m_input->No, Close);
}

class HotMenuView final : public BaseHotMenuView {
    ENGINE_TYPE(HotMenuView)
};

// Typed on the base view, so it can also drive a view derived from it.
class HotMenuViewController final : public BaseController<BaseHotMenuView> {
    ENGINE_TYPE(HotMenuViewController)
private:
    void OnShow(bool) override {
        view->Close = [this] { viewsManager->ShowLastGameplayView(); };
    }
};

}

ENGINE_DESCRIBE(App::BaseHotMenuView) { ENGINE_FIELD(m_PieMenu); }
ENGINE_DESCRIBE(App::HotMenuView) {}
ENGINE_DESCRIBE(App::HotMenuViewController) {}
