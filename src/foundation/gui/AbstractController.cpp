/*
 * Runs a controller's life cycle: the steps pass through Profiled to the derived class's hooks,
 * and those that bring the screen up end with a forced refresh. Initialize has to come first,
 * since it stores the shared objects and hands over the view before OnInitialize runs. Show takes
 * a new context, whereas Resume goes on with the one it had.
 */
#include "foundation/gui/AbstractController.h"
#include "engine/core/Describe.h"
#include "engine/scene/Profiled.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/SharedGui.h"
#include "foundation/gui/VarsManager.h"
#include "foundation/gui/ViewsManager.h"

ENGINE_DESCRIBE(App::ControllerBase) {}

namespace App {

using engine::Profiled;

engine::Ref<IMvcApp> ControllerBase::Frontend() const { return app; }

void ControllerBase::Initialize(const engine::Ref<MvcApp>& newApp, const engine::Ref<ViewsManager>& views,
                                const engine::Ref<GlobalVars>& globalVars, const engine::Ref<VarsManager>& manager,
                                const engine::Ref<SharedGui>& sharedGui) {
    app = newApp;
    viewsManager = views;
    vars = globalVars;
    varsManager = manager;
    shared = sharedGui;
    // Before the hook, so that OnInitialize can use the view; this is null if none was found.
    TakeView(FindComponent<IView>());
    Profiled(this, "OnInitialize", [&] { OnInitialize(); });
}

void ControllerBase::Show(const engine::Payload& newContext) {
    Profiled(this, "OnShow", [&] {
        // Inside the profiled call, so a context of the wrong kind is logged like an error in the
        // hook. OnShow is then skipped, but the refresh below still runs.
        TakeContext(newContext);
        OnShow(false);
    });
    Refresh(true);
}

void ControllerBase::Hide() {
    Profiled(this, "OnHide", [&] { OnHide(false); });
}
void ControllerBase::Suspend() {
    Profiled(this, "OnHide", [&] { OnHide(true); });
}

void ControllerBase::Resume() {
    Profiled(this, "OnShow", [&] { OnShow(true); });
    Refresh(true);
}

void ControllerBase::Refresh(bool force) {
    Profiled(this, "OnRefresh", [&] { OnRefresh(force); });
}

}
