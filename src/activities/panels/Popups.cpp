/*
 * Puts popups over the current view and panel and hands control back when they go. ShowPopup takes
 * the inputs from the view beneath, lets m_Queue decide whether the popup can appear now, and then
 * pauses the panel's animator. ClosePopup leaves the timing to the queue, whose callback runs
 * OnPopupClosed: that wakes the view and panel again and shows the next popup in line.
 */
#include "activities/panels/Popups.h"
#include "activities/panels/AnimatedPanels.h"
#include "engine/core/Describe.h"
#include "engine/ui/PanelAnimator.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/hints/HintsBarManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/buttons/FirstSelectedButton.h"

ENGINE_DESCRIBE(App::BasePopupView) { ENGINE_FIELD(hints); }
ENGINE_DESCRIBE(App::PopupManager) {}

namespace App {

using engine::PanelAnimator;
using engine::Ref;

namespace {

void SelectFirstButton(const Ref<engine::Sceneling>& screen) {
    if (const auto first = screen->FindInChildren<FirstSelectedButton>()) first->Refresh();
}

}

// An object can be enabled many times, but the lookups run on the first occasion only. The flag is
// set before the call, so enabling again from within Initialize does not repeat it.
void BasePopupView::OnObjectEnabled() {
    if (m_initialized) return;
    m_initialized = true;
    Initialize();
}

void BasePopupView::Initialize() {
    m_popupManager = FindInParents<PopupManager>(true);
    m_panelManager = FindInParents<BasePanelManager>(true);
    m_animator = FindInParents<PanelAnimator>(true);
    m_input = ServiceLocator::GetInput();
    m_hintsBarManager = ServiceLocator::Get<HintsBarManager>();
}

void BasePopupView::RegisterInputs() {
    if (m_hintsBarManager) m_hintsBarManager->AddHints(TargetHintBar::Bottom, hints, -1);
}

// Takes back the same list that RegisterInputs handed over, so hints should stay unchanged while
// the popup is shown.
void BasePopupView::UnregisterInputs() {
    if (m_hintsBarManager) m_hintsBarManager->RemoveHints(TargetHintBar::Bottom, hints);
}

void PopupManager::Initialize() {
    m_uiManager = ServiceLocator::Get<UITransitionsManager>();
    viewsManager = ServiceLocator::Get<ViewsManager>();
    panelManager = ServiceLocator::Get<BasePanelManager>();
    // Emptied first, so that running Initialize again leaves no old entries. Until it has run,
    // ResetPopups finds nothing to hide.
    dialogs.Clear();
    Sceneling()->FindAllInChildren(dialogs, true);
    m_input = ServiceLocator::GetInput();
    initialized = true;
}

void PopupManager::ShowPopup(const Ref<PanelAnimator>& popup, std::function<void()> shown) {
    if (!initialized) Initialize();
    if (m_input) m_input->UnlockCursor();
    // Done before the queue is asked, so the view beneath loses its inputs even if this popup has
    // to wait.
    if (viewsManager && viewsManager->GetActiveView()) viewsManager->GetActiveView()->UnregisterInputs(true);
    if (!m_Queue.Show(popup, std::move(shown))) return;
    if (const auto view = popup->FindComponent<BasePopupView>()) {
        view->OnShown();
        view->RegisterInputs();
    }
    const Ref<BasePanelManager> panels = m_uiManager ? m_uiManager->PanelManager() : Ref<BasePanelManager>();
    if (!panels || !panels->CurrentPanel()) return;
    panels->UnregisterCurrentPanelInputs();
    if (const auto animator = panels->CurrentPanel()->Animator()) animator->SetPaused(true);
}

void PopupManager::ClosePopup(const Ref<PanelAnimator>& popup, std::function<void()> closed) {
    // The lambda keeps its own copy of the Ref, because CloseCurrentDialog passes a reference into
    // the queue, whose current popup can change before the callback runs.
    m_Queue.Close(this, popup, [this, popup, closed = std::move(closed)] { OnPopupClosed(popup, closed); });
}

void PopupManager::OnPopupClosed(const Ref<PanelAnimator>& popup, const std::function<void()>& closed) {
    if (const auto view = popup->FindComponent<BasePopupView>()) view->UnregisterInputs();
    if (const auto screen = viewsManager ? viewsManager->GetActiveView() : nullptr) {
        screen->RegisterInputs();
        SelectFirstButton(screen->GetTransform());
    }
    if (panelManager && panelManager->CurrentPanel()) {
        if (const auto animator = panelManager->CurrentPanel()->Animator()) animator->SetPaused(false);
        SelectFirstButton(panelManager->CurrentPanel()->Sceneling());
    }
    if (closed) closed();
    // Comes last: ShowPopup takes the inputs and the animator away again, which the lines above
    // have just given back.
    if (const auto next = m_Queue.TakeNext()) ShowPopup(next);
}

void PopupManager::ResetPopups() {
    // A copy, so that the loop holds even if switching a popup off changes dialogs.
    const auto all = dialogs;
    for (const Ref<PanelAnimator>& popup : all)
        if (popup) popup->Sceneling()->SetActive(false);
    m_Queue.Reset();
}

}
