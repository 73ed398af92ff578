#pragma once
#include "engine/core/Map.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/gui/BaseView.h"
#include "foundation/gui/GUIBehaviour.h"
#include "foundation/gui/PanelType.h"

namespace engine {
class PanelAnimator;
}

namespace App {

class BasePanelManager;
class PopupManager;
class UITransitionsManager;
class ViewsManager;

/// A screen that comes with an intro and goes with an outro.
class BaseAnimatedView : public BaseView {
    ENGINE_TYPE(BaseAnimatedView)
public:
    void InitBase(const engine::Ref<UITransitionsManager>& uiManager);
    virtual void Open();
    virtual void Close();

    PanelType GetViewType() const override { return PanelType::Unknown; }
    bool IsGameplayView() const override { return false; }
    const engine::Ref<engine::PanelAnimator>& Animator() const { return m_uiAnimator; }
    const engine::Ref<App::PopupManager>& PopupManager() const { return m_PopupManager; }
    bool SkipIntro = false;      ///< begins with its loop
    bool IsDefaultPanel = false; ///< open from the start

protected:
    virtual void Init() {}
    /// The base takes the scene's.
    virtual void InitCustomPopupManager();

    engine::Ref<engine::PanelAnimator> m_uiAnimator; ///< may be missing
    engine::Ref<UITransitionsManager> m_uiManager;
    engine::Ref<BasePanelManager> m_panelManager;
    engine::Ref<App::PopupManager> m_PopupManager;
};

/// Opens one panel at a time, after the outro of the last one. Of several requests meanwhile the last one counts.
class BasePanelManager : public GUIBehaviour {
    ENGINE_TYPE(BasePanelManager)
public:
    virtual void Init(const engine::Ref<UITransitionsManager>& uiManager);
    virtual void OpenPanel(PanelType type, bool playOutro);
    virtual void OpenPanelWithType(PanelType type);
    /// `done` is called even if another panel is requested meanwhile, but not when no panel is open.
    void CloseCurrentPanel(bool playOutro, std::function<void()> done = {});
    const engine::Ref<BaseAnimatedView>& CurrentPanel() const { return m_currentPanel; }
    /// Needs an open panel.
    bool IsAnimating() const;
    void RegisterCurrentPanelInputs() {
        if (m_currentPanel) m_currentPanel->RegisterInputs();
    }
    void UnregisterCurrentPanelInputs() {
        if (m_currentPanel) m_currentPanel->UnregisterInputs(false);
    }

protected:
    /// Closes the open panel, after its outro if `playOutro`, and then calls `then`.
    void Leave(bool playOutro, std::function<void()> then);

    engine::Map<PanelType, engine::Ref<BaseAnimatedView>> m_panelsLookup;
    engine::Ref<BaseAnimatedView> m_currentPanel;
    engine::Ref<ViewsManager> viewsManager;

private:
    int m_Requests = 0;                          ///< an outro of an older request opens no panel
    std::vector<std::function<void()>> m_Closed; ///< called when the open panel has closed
};

/// Gives a scene its panels.
class UITransitionsManager : public GameplayManager {
    ENGINE_TYPE(UITransitionsManager)
public:
    const engine::Ref<BasePanelManager>& PanelManager() const { return m_panelManager; }
    virtual engine::Ref<BasePanelManager> GetPanelManager();
    virtual void ViewMenu() {}

protected:
    void OnRun() override;

    engine::Ref<ViewsManager> viewsManager;
    engine::Ref<BasePanelManager> m_panelManager;
    engine::Ref<MvcApp> m_mvcApp;
};

}
