/*
 * Notes the active screen as the one to return to, or Unknown when there is none.
 */
#include "world/interaction/ShopContexts.h"

#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"

namespace App {

void ShopViewContext::SetFromView(const engine::Ref<ViewsManager>& views) {
    FromView = views && views->GetActiveView() ? views->GetActiveView()->GetViewType() : PanelType::Unknown;
}

}
