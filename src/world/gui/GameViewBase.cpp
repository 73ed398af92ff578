/*
 * Draws what the controllers put into the view's variables, using widgets in `shared` that several
 * screens have in common. Without `shared` the boss bar and the menu are simply skipped.
 */
#include "world/gui/GameViewBase.h"
#include "engine/core/Describe.h"
#include "foundation/gui/MvcApp.h"
#include "world/gui/InteractiveMenuControl.h"

ENGINE_DESCRIBE(App::PlayerViewBase) {}
ENGINE_DESCRIBE(App::GameViewBase) {}

namespace App {

void PlayerViewBase::OnRefresh(bool) {
    // The bar is switched only when the variable has changed.
    if (shared && IsAllowedBossHealthBar() && VarIsDirty(isBossSnippetAvaiable))
        shared->bossStatsSnippet.SetActive(isBossSnippetAvaiable.Value());
}

void GameViewBase::OnInitialize() {
    BaseView::OnInitialize();
    if (shared) m_InteractiveMenuControl = shared->interactiveMenuControl.GetSnippet<App::InteractiveMenuControl>();
    const auto controller = GetController();
    const auto app = controller ? controller->Frontend().As<MvcApp>() : nullptr;
    // The menu belongs to `shared`, so this also frees buttons that another screen left in use.
    if (app && m_InteractiveMenuControl) m_InteractiveMenuControl->Initialize(app->GameplayDirector());
}

void GameViewBase::OnShow(bool resume) {
    BaseView::OnShow(resume);
    // Starts hidden, so a menu left open elsewhere does not show before the first refresh applies
    // `CanInteract`.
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
