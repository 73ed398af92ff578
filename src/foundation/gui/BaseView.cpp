#include "foundation/gui/BaseView.h"
#include "engine/core/Describe.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/HudItems.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/hints/InputHelperManager.h"

ENGINE_DESCRIBE(App::BaseView) {
    ENGINE_FIELD(UseHintBar);
    ENGINE_FIELD(TargetHintBar);
    ENGINE_FIELD(HideHintsAfterDelay);
    ENGINE_FIELD(HintBarDefinitions);
}

namespace App {

void BaseView::OnInitialize() {
    m_helperManager = ServiceLocator::Get<InputHelperManager>();
    if (shared) m_hintsManager = shared->hintsBarManager.GetSnippet<HintsBarManager>();
}

void BaseView::OnShow(bool) {
    if (shared) ShowHudItems(GetViewType(), *shared);
    if (!m_input) return;
    if (LockingCursor())
        m_input->TryLockCursor();
    else
        m_input->UnlockCursor();
}

void BaseView::OnRegisterInputs() {
    AddHints();
    if (m_helperManager) m_helperManager->OnControllerChanged().AddUnique(this, &BaseView::OnPlayerControllerChanged);
}

void BaseView::OnUnregisterInputs() {
    inputs.Clear();
    RemoveHints();
    if (m_helperManager) m_helperManager->OnControllerChanged().Remove(this, &BaseView::OnPlayerControllerChanged);
}

void BaseView::SelectFirst(const engine::Ref<engine::Selectable>& widget) {
    if (!widget) return; // an empty list
    engine::EventSystem::SetFirstSelected(widget->Sceneling());
    if (InputHelperManager::IsGamepad() || InputHelperManager::IsKeyboard()) widget->Select();
}

void BaseView::AddHints() {
    if (UseHintBar && m_hintsManager)
        m_hintsManager->AddHints(TargetHintBar, HintBarDefinitions, HideHintsAfterDelay ? HIDE_DELAY : -1);
}

void BaseView::RemoveHints() {
    if (m_hintsManager) m_hintsManager->ClearHints(TargetHintBar, false);
}

/// Hints that have disappeared by now are shown once more.
void BaseView::OnPlayerControllerChanged() { AddHints(); }

}
