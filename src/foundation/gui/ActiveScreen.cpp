/*
 * Tells what kind of screen is in front by asking the views manager for its active view. While
 * there is no app, no manager or no view, both answers are false, so they can be asked before the
 * GUI exists.
 */
#include "foundation/gui/ActiveScreen.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"

static engine::Ref<App::IView> ActiveView() {
    const auto app = App::ServiceLocator::Get<App::MvcApp>(false);
    return app && app->ViewsManager() ? app->ViewsManager()->GetActiveView() : nullptr;
}

bool App::IsMenuShown() {
    const auto view = ActiveView();
    return view && !view->IsGameplayView();
}

bool App::IsGameOver() {
    const auto view = ActiveView();
    return view && (view->GetViewType() == PanelType::Dead || view->GetViewType() == PanelType::Busted);
}
