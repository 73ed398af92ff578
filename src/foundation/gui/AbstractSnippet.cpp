/*
 * Drives a snippet's hooks from two sides: its object being enabled or disabled, and the late
 * update of each frame. onShowCalled keeps the late update from showing again what enabling has
 * already shown. Each Show makes the next refresh a forced one.
 */
#include "foundation/gui/AbstractSnippet.h"
#include "engine/core/Describe.h"
#include "engine/scene/Profiled.h"
#include "foundation/gui/GlobalVars.h"

ENGINE_DESCRIBE(App::AbstractSnippet) {}

namespace App {

using engine::Profiled;

void AbstractSnippet::Initialize(const engine::Ref<GlobalVars>& globalVars, const engine::Ref<IMvcApp>& app) {
    vars = globalVars;
    frontend = app;
    onInitializeCalled = true;
    Profiled(this, "OnInitialize", [&] { OnInitialize(); });
}

void AbstractSnippet::LateUpdateCall() {
    if (!IsActiveAndEnabled()) return;
    if (!onShowCalled) Show();
    Refresh();
}

void AbstractSnippet::Show() {
    onShowCalled = true;
    Profiled(this, "OnShow", [&] { OnShow(); });
    forcedRefreshRunning = true;
}

void AbstractSnippet::Refresh() {
    Profiled(this, "OnRefresh", [&] {
        OnRefresh(forcedRefreshRunning);
        // If OnRefresh fails, this is skipped: the old stamp stays, and the same changes count as
        // dirty in the next frame.
        lastRefreshStamp = DirtyStamp::FetchStamp();
    });
    forcedRefreshRunning = false;
}

void AbstractSnippet::OnObjectEnabled() {
    // Enabled before Initialize, it has no vars or frontend yet; a later LateUpdateCall shows it
    // instead.
    if (!onInitializeCalled) return;
    Show();
    Refresh();
}

void AbstractSnippet::OnObjectDisabled() {
    if (!onShowCalled) return;
    onShowCalled = false;
    Profiled(this, "OnHide", [&] { OnHide(); });
}

}
