#pragma once
#include "engine/core/Payload.h"
#include "engine/scene/Component.h"
#include "gui/IView.h"

namespace App {

/// Switches screens.
class ViewsManager final : public engine::Component {
    ENGINE_TYPE(ViewsManager)
public:
    /// The screen that shows now.
    const engine::Ref<IView>& ActiveView() const { return activeView; }
    /// Shows a screen in place of the active one; its controller is handed the context.
    bool ShowView(PanelType type, const engine::Payload& context = {}, bool isIgnorePostponed = false);

private:
    engine::Ref<IView> activeView;
};

}
