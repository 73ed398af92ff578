#pragma once
#include "engine/scene/Component.h"
#include "foundation/gui/GuiVars.h"
#include "foundation/gui/IView.h"

namespace App {

/// Shows itself with its object and refreshes every frame. Errors in its hooks are logged and go no further.
class AbstractSnippet : public engine::Component, public ISnippet {
    ENGINE_TYPE(AbstractSnippet)
public:
    void Initialize(const engine::Ref<GlobalVars>& globalVars, const engine::Ref<IMvcApp>& app) override;
    void LateUpdateCall() override;

protected:
    virtual void OnInitialize() {}
    virtual void OnShow() {}
    virtual void OnHide() {}
    virtual void OnRefresh(bool) {} ///< whether everything has to be redrawn

    template <class... Vars>
    bool VarIsDirty(const Vars&... changed) const {
        return forcedRefreshRunning || (changed.IsDirty(lastRefreshStamp) || ...);
    }

    // A snippet that writes these hooks too calls them.
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;

    engine::Ref<GlobalVars> vars;
    engine::Ref<IMvcApp> frontend;

private:
    void Show();
    void Refresh();

    DirtyStamp lastRefreshStamp;
    bool forcedRefreshRunning = false, onInitializeCalled = false, onShowCalled = false;
};

}
