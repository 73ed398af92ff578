/*
 * Switches a scene between animated panels. UITransitionsManager finds or creates the panel
 * manager, which collects and initialises the panels and opens the default one. Every change of
 * panel then goes through Leave, which waits for the outro where there is one, closes the old
 * panel and continues with the newest request. A panel must have gone through InitBase before it
 * is opened.
 */
#include "activities/panels/AnimatedPanels.h"
#include "activities/panels/PanelManager.h"
#include "activities/panels/Popups.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/ui/PanelAnimator.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"

ENGINE_DESCRIBE(App::BaseAnimatedView) {
    ENGINE_FIELD(SkipIntro);
    ENGINE_FIELD(IsDefaultPanel);
}
ENGINE_DESCRIBE(App::BasePanelManager) {}
ENGINE_DESCRIBE(App::UITransitionsManager) {}

namespace App {

using engine::PanelAnimation;
using engine::Ref;

// The references are gathered before Init and OnInitialize, so that overrides of those two can use
// them.
void BaseAnimatedView::InitBase(const Ref<UITransitionsManager>& uiManager) {
    m_uiManager = uiManager;
    m_uiAnimator = FindComponent<engine::PanelAnimator>();
    m_panelManager = FindInParents<BasePanelManager>(true);
    m_input = ServiceLocator::GetInput();
    m_hintsManager = ServiceLocator::Get<HintsBarManager>();
    InitCustomPopupManager();
    Init();
    OnInitialize();
}

void BaseAnimatedView::InitCustomPopupManager() {
    m_PopupManager = engine::Scenes::Find<App::PopupManager>(true);
    if (m_PopupManager) m_PopupManager->Sceneling()->SetActive(true);
}

void BaseAnimatedView::Open() {
    Sceneling()->SetActive(true);
    OnShow(false);
    // Tries again in case the hints manager did not exist yet during InitBase.
    if (!m_hintsManager) m_hintsManager = ServiceLocator::Get<HintsBarManager>();
    AddHints();
}

void BaseAnimatedView::Close() {
    Sceneling()->SetActive(false);
    OnHide(false);
    UnregisterInputs(true);
    RemoveHints();
}

// All panels are initialised and hidden before one is opened. If several are marked as default,
// the last one found wins.
void BasePanelManager::Init(const Ref<UITransitionsManager>& uiManager) {
    viewsManager = ServiceLocator::Get<ViewsManager>();
    m_panelsLookup.Clear();
    engine::List<Ref<BaseAnimatedView>> panels;
    engine::Scenes::FindAll(panels, true);
    Ref<BaseAnimatedView> first;
    for (const Ref<BaseAnimatedView>& panel : panels) {
        m_panelsLookup.Add(panel->GetViewType(), panel);
        panel->InitBase(uiManager);
        panel->Sceneling()->SetActive(false);
        if (panel->IsDefaultPanel) first = panel;
    }
    if (first) OpenPanel(first->GetViewType(), true);
}

void BasePanelManager::Leave(bool playOutro, std::function<void()> then) {
    // Each request takes a new number, and a finished outro with an old number does nothing. If a
    // close (1) is followed by an open (2) during the outro, only 2 goes on, and it also calls the
    // listeners left by 1.
    const auto leave = [self = Ref(this), request = ++m_Requests, panel = m_currentPanel, then = std::move(then)] {
        if (!self || request != self->m_Requests) return;
        if (panel && panel->Sceneling()->IsActive()) panel->Close();
        if (self->m_currentPanel == panel) self->m_currentPanel = {};
        // The list is emptied before the calls, so a listener can safely queue another one.
        for (const auto& closed : std::exchange(self->m_Closed, {})) closed();
        if (then && request == self->m_Requests) then(); // a listener may have opened another panel
    };
    const Ref<engine::PanelAnimator> animator =
        m_currentPanel ? m_currentPanel->Animator() : Ref<engine::PanelAnimator>();
    if (playOutro && animator && m_currentPanel->Sceneling()->IsActive())
        animator->Play(PanelAnimation::Outro, leave);
    else
        leave();
}

void BasePanelManager::OpenPanel(PanelType type, bool playOutro) {
    if (!m_panelsLookup.Find(type)) return OpenPanelWithType(type); // only logs: the open one stays
    Leave(playOutro, [this, type] { OpenPanelWithType(type); });
}

// Inputs are registered last, once the panel is active and its animation has started.
void BasePanelManager::OpenPanelWithType(PanelType type) {
    const Ref<BaseAnimatedView>* panel = m_panelsLookup.Find(type);
    if (!panel)
        return engine::Log::Warning("OpenPanelWithName() - No panel found with name '{0}'", engine::EnumText(type));
    m_currentPanel = *panel;
    m_currentPanel->Open();
    viewsManager->ShowView(type);
    if (const auto animator = m_currentPanel->Animator()) {
        animator->Play(m_currentPanel->SkipIntro ? PanelAnimation::Loop : PanelAnimation::Intro);
        animator->SetPaused(false);
    }
    m_currentPanel->RegisterInputs();
}

void BasePanelManager::CloseCurrentPanel(bool playOutro, std::function<void()> done) {
    if (!m_currentPanel) return;
    // Inputs go at once, so the panel takes none during its outro.
    m_currentPanel->UnregisterInputs(true);
    // Queued before Leave, which closes immediately when there is no outro to play.
    if (done) m_Closed.push_back(std::move(done));
    Leave(playOutro, {});
}

// The open panel must have an animator too.
bool BasePanelManager::IsAnimating() const { return m_currentPanel->Animator()->IsPlaying(); }

Ref<BasePanelManager> UITransitionsManager::GetPanelManager() { return ServiceLocator::Get<BasePanelManager>(); }

// With an MvcApp in the scene a PanelManager is added to it; otherwise the overridable
// GetPanelManager supplies one.
void UITransitionsManager::OnRun() {
    GameplayManager::OnRun();
    viewsManager = ServiceLocator::Get<ViewsManager>();
    m_mvcApp = engine::Scenes::Find<MvcApp>(true);
    m_panelManager = m_mvcApp ? m_mvcApp->Sceneling()->AddComponent<App::PanelManager>() : GetPanelManager();
    if (m_panelManager) m_panelManager->Init(this);
}

}
