#pragma once
#include "engine/scene/Component.h"
#include "foundation/gui/GuiVars.h"
#include "foundation/gui/IView.h"

namespace engine {
class Selectable;
class Text;
}

namespace App {

class InputActions;

/// The base of every screen's visible half. An error in one of the hooks is logged, and the screen goes on as if the
/// hook had returned; only `OnDeinitialize` reaches the caller.
class AbstractView : public engine::Component, public IView {
    ENGINE_TYPE(AbstractView)
public:
    bool CanManageAudioVolume() const final { return OnCanManageAudioVolume(); }
    engine::Ref<IViewController> GetController() const final;
    engine::Ref<engine::Sceneling> GetTransform() const final { return Sceneling(); }
    bool LockingCursor() const override { return false; }
    bool IgnoreEventSystem() const override { return false; }
    void Initialize(const engine::Ref<GlobalVars>& vars) final;
    void Deinitialize() final { OnDeinitialize(); }
    void Show() final;
    void Hide() final;
    void Suspend() final;
    void Resume() final;
    void LateUpdateCall() final { Refresh(false); }
    void RegisterInputs() final;
    void UnregisterInputs(bool cleanAllGUIInputs) final;
    bool IsListening() const final { return inputsRegistred; }

    bool IsRefreshing() const { return m_IsRefreshing; }
    const engine::Ref<engine::Selectable>& LastSelectedButton() const { return m_LastSelectedButton; }
    /// Selected again when the screen is shown the next time.
    void SetLastSelectedButton(const engine::Ref<engine::Selectable>& button) { m_LastSelectedButton = button; }

protected:
    virtual void OnInitialize() {}
    virtual void OnDeinitialize() {}
    virtual void OnShow(bool) {} ///< whether it comes back from below another screen
    virtual void OnHide(bool) {} ///< whether it only makes room for another screen on top
    /// Redraws what `VarIsDirty` tells; when forced, everything.
    virtual void OnRefresh(bool) {}
    virtual bool OnCanManageAudioVolume() const { return true; }
    virtual void OnRegisterInputs() {}
    virtual void OnUnregisterInputs() {}

    /// One of the vars changed since the last refresh, or everything is redrawn.
    template <class... Vars>
    bool VarIsDirty(const Vars&... changed) const {
        return forcedRefreshRunning || (changed.IsDirty(lastRefreshStamp) || ...);
    }
    static void SetText(const engine::Ref<engine::Text>& element, int textID);

    engine::Ref<GlobalVars> vars;
    engine::Ref<SharedGui> shared;
    engine::Ref<InputActions> m_input;
    bool delayInputOnShow = true; ///< after a menu no action reacts for half a second

private:
    void Refresh(bool force);
    void Leave(bool suspend);
    void Enter(bool resume);

    DirtyStamp lastRefreshStamp;
    mutable engine::Ref<IViewController> controller;
    engine::Ref<engine::Selectable> m_LastSelectedButton;
    bool forcedRefreshRunning = false;
    mutable bool controllerInitialized = false;
    bool inputsRegistred = false;
    bool m_IsRefreshing = false;
};

}
