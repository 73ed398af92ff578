/*
 * Gives the game's screens their shared behaviour in three layers: hints and cursor, then the
 * boss's health bar, then the offer to interact. Each layer calls the one below it first in the
 * methods it extends. The managers are fetched in OnInitialize and may be missing, so later steps
 * check them before use. Registering inputs shows the hints and listens for a change of
 * controller; unregistering undoes both.
 */
#include "gui/BaseView.h"
#include "app/messaging/ServiceLocator.h"
#include "engine/core/Describe.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Selectable.h"
#include "gui/MvcApp.h"
#include "gui/hud/InteractiveMenuControl.h"
#include "input/InputActions.h"
#include "input/hints/InputHelperManager.h"

ENGINE_DESCRIBE(App::BaseView) {
    ENGINE_FIELD(UseHintBar);
    ENGINE_FIELD(TargetHintBar);
    ENGINE_FIELD(HideHintsAfterDelay);
    ENGINE_FIELD(HintBarDefinitions);
}
ENGINE_DESCRIBE(App::PlayerViewBase) {}
ENGINE_DESCRIBE(App::GameViewBase) {}

namespace App {

void BaseView::OnInitialize() {
    m_helperManager = ServiceLocator::Get<InputHelperManager>();
    if (shared) m_hintsManager = shared->hintsBarManager.GetSnippet<HintsBarManager>();
}

void BaseView::OnShow(bool) {
    // Without input there is no cursor to lock or free.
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
    // With other devices the widget is only noted as the first selection, not selected right away.
    if (InputHelperManager::IsGamepad() || InputHelperManager::IsKeyboard()) widget->Select();
}

void BaseView::AddHints() {
    // -1 stands in for the delay when the hints are not to hide themselves.
    if (UseHintBar && m_hintsManager)
        m_hintsManager->AddHints(TargetHintBar, HintBarDefinitions, HideHintsAfterDelay ? HIDE_DELAY : -1);
}

void BaseView::RemoveHints() {
    if (m_hintsManager) m_hintsManager->ClearHints(TargetHintBar, false);
}

// Clears before adding, so the hints are put up afresh for the new controller and the old ones do
// not remain beside them.
void BaseView::OnPlayerControllerChanged() {
    RemoveHints();
    AddHints();
}

void PlayerViewBase::OnRefresh(bool) {
    // Touches the shared snippet only when the flag is dirty; a forced refresh alone does not.
    if (shared && IsAllowedBossHealthBar() && VarIsDirty(isBossSnippetAvaiable))
        shared->bossStatsSnippet.SetActive(isBossSnippetAvaiable.Value());
}

void GameViewBase::OnInitialize() {
    BaseView::OnInitialize();
    if (shared) m_InteractiveMenuControl = shared->interactiveMenuControl.GetSnippet<App::InteractiveMenuControl>();
    const auto controller = GetController();
    const auto app = controller ? controller->Frontend().As<MvcApp>() : nullptr;
    // Needs a controller whose frontend is an MvcApp, as the gameplay director comes from there.
    if (app && m_InteractiveMenuControl) m_InteractiveMenuControl->Initialize(app->GameplayDirector());
}

void GameViewBase::OnShow(bool resume) {
    BaseView::OnShow(resume);
    // Hidden first, so an offer from an earlier screen does not linger until RefreshInteraction
    // sets it from CanInteract.
    if (shared) shared->interactiveMenuControl.SetActive(false);
}

void GameViewBase::OnRefresh(bool force) {
    PlayerViewBase::OnRefresh(force);
    RefreshInteraction();
}

void GameViewBase::RefreshInteraction() {
    if (shared) shared->interactiveMenuControl.SetActive(CanInteract.Value());
}

}
