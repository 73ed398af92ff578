#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "foundation/gui/controls/PopupQueue.h"
#include "foundation/gui/hints/HintDefinition.h"

namespace App {

class BasePanelManager;
class HintsBarManager;
class InputActions;
class PopupManager;
class UITransitionsManager;
class ViewsManager;

/// What a popup does besides coming and going.
class BasePopupView : public engine::Component {
    ENGINE_TYPE(BasePopupView)
public:
    virtual void Initialize();
    virtual void OnShown() {}
    virtual void RegisterInputs();
    virtual void UnregisterInputs();
    const engine::Ref<engine::PanelAnimator>& Animator() const { return m_animator; }

    engine::Event<> dialogClosedEvent;

protected:
    void OnObjectEnabled() override;

    engine::List<HintDefinition> hints; ///< while it is shown
    engine::Ref<PopupManager> m_popupManager;
    engine::Ref<BasePanelManager> m_panelManager;
    engine::Ref<engine::PanelAnimator> m_animator;
    engine::Ref<InputActions> m_input;
    engine::Ref<HintsBarManager> m_hintsBarManager;

private:
    bool m_initialized = false;
};

/// Shows popups over the current panel, one at a time; others wait in line.
class PopupManager : public engine::Component {
    ENGINE_TYPE(PopupManager)
public:
    virtual void Initialize();
    /// `shown` is called after the intro, but not for one that had to wait.
    virtual void ShowPopup(const engine::Ref<engine::PanelAnimator>& popup, std::function<void()> shown = {});
    /// `closed` is called after the outro.
    virtual void ClosePopup(const engine::Ref<engine::PanelAnimator>& popup, std::function<void()> closed = {});
    void ClosePopup(const engine::Ref<BasePopupView>& popup, std::function<void()> closed = {}) {
        ClosePopup(popup->Animator(), std::move(closed));
    }
    void CloseCurrentDialog(std::function<void()> closed = {}) {
        if (ActivePopup()) ClosePopup(ActivePopup(), std::move(closed));
    }
    /// Hides them all; queued ones keep waiting.
    void ResetPopups();
    const engine::Ref<engine::PanelAnimator>& ActivePopup() const { return m_Queue.Current(); }

private:
    void OnPopupClosed(const engine::Ref<engine::PanelAnimator>& popup, const std::function<void()>& closed);

    PopupQueue m_Queue;
    engine::Ref<UITransitionsManager> m_uiManager;
    engine::Ref<ViewsManager> viewsManager;
    engine::Ref<BasePanelManager> panelManager;
    engine::List<engine::Ref<engine::PanelAnimator>> dialogs; ///< all below it
    engine::Ref<InputActions> m_input;
    bool initialized = false;
};

}
