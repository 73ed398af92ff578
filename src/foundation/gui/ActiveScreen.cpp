#include "foundation/gui/ActiveScreen.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/ViewsManager.h"

bool App::IsMenuShown() {
    const auto app = ServiceLocator::Get<MvcApp>(false);
    const auto view = app && app->ViewsManager() ? app->ViewsManager()->GetActiveView() : nullptr;
    return view && !view->IsGameplayView();
}
