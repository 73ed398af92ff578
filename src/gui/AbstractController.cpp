/*
 * Runs a controller's life cycle by wrapping each overridable step in Guarded under its name.
 * Initialize comes first, since it stores the shared services and takes the view; Show and Resume
 * then end in a forced refresh, while Hide and Suspend do not refresh.
 */
#include "gui/AbstractController.h"
#include "engine/core/Describe.h"
#include "gui/MvcApp.h"
#include "gui/SharedGui.h"
#include "gui/VarsManager.h"
#include "gui/ViewsManager.h"

ENGINE_DESCRIBE(App::ControllerBase) {}

namespace App {

using engine::Guarded;

engine::Ref<IMvcApp> ControllerBase::Frontend() const { return app; }

void ControllerBase::Initialize(const engine::Ref<MvcApp>& newApp, const engine::Ref<ViewsManager>& views,
                                const engine::Ref<GlobalVars>& globalVars, const engine::Ref<VarsManager>& manager,
                                const engine::Ref<SharedGui>& sharedGui) {
    app = newApp;
    viewsManager = views;
    vars = globalVars;
    varsManager = manager;
    shared = sharedGui;
    // The view is taken after the services are stored and before OnInitialize, so overrides find
    // both.
    TakeView(FindComponent<IView>());
    Guarded(this, "OnInitialize", [&] { OnInitialize(); });
}

void ControllerBase::Show(const engine::Payload& newContext) {
    Guarded(this, "OnShow", [&] {
        // Taken first, so OnShow already sees the new context.
        TakeContext(newContext);
        OnShow(false);
    });
    Refresh(true);
}

void ControllerBase::Hide() {
    Guarded(this, "OnHide", [&] { OnHide(false); });
}
void ControllerBase::Suspend() {
    // True tells OnHide that this is a pause, which Resume answers with OnShow(true).
    Guarded(this, "OnHide", [&] { OnHide(true); });
}

void ControllerBase::Resume() {
    Guarded(this, "OnShow", [&] { OnShow(true); });
    Refresh(true);
}

void ControllerBase::Refresh(bool force) {
    Guarded(this, "OnRefresh", [&] { OnRefresh(force); });
}

}
