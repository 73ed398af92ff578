/*
 * Takes a screen through its states and ties its input to them. Show and Resume share Enter and
 * end with a forced refresh; Hide and Suspend share Leave, which undoes the steps of Enter.
 * Initialize has to come before these, as it fetches the vars, the shared GUI and the input that
 * they and the hooks use.
 */
#include "foundation/gui/AbstractView.h"
#include "engine/core/Describe.h"
#include "engine/scene/Profiled.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/SharedGui.h"
#include "foundation/input/EscapeKey.h"

ENGINE_DESCRIBE(App::AbstractView) { ENGINE_FIELD(delayInputOnShow); }

namespace App {

using engine::Profiled;

engine::Ref<IViewController> AbstractView::GetController() const {
    // Searched for only once, and a miss is remembered as well: a controller added after the first
    // call is not found.
    if (!controllerInitialized) controller = FindComponent<IViewController>();
    controllerInitialized = true;
    return controller;
}

void AbstractView::Initialize(const engine::Ref<GlobalVars>& globalVars) {
    vars = globalVars;
    shared = ServiceLocator::Get<SharedGui>();
    m_input = ServiceLocator::GetInput();
    Profiled(this, "OnInitialize", [&] { OnInitialize(); });
}

void AbstractView::Enter(bool resume) {
    // Active before the hook, so that OnShow and the registration work on a live object; Leave
    // switches it off last for the same reason.
    Sceneling()->SetActive(true);
    Profiled(this, "OnShow", [&] { OnShow(resume); });
    RegisterInputs();
}

void AbstractView::Leave(bool suspend) {
    Profiled(this, "OnHide", [&] { OnHide(suspend); });
    UnregisterInputs(true);
    Sceneling()->SetActive(false);
}

void AbstractView::Show() {
    Enter(false);
    // Only a fresh show brings the selection back; Resume does not touch it.
    if (m_LastSelectedButton) m_LastSelectedButton->Select();
    Refresh(true);
}

void AbstractView::Hide() {
    Leave(false);
    if (!m_input) return;
    // A menu with the delay switched on holds input back for 0.5 s. A gameplay view, or a menu
    // without the delay, calls FinishEscape instead, and Suspend does neither.
    if (delayInputOnShow && !IsGameplayView())
        m_input->SetInputDelay(0.5f);
    else
        FinishEscape(*m_input);
}

void AbstractView::Suspend() { Leave(true); }

void AbstractView::Resume() {
    Enter(true);
    Refresh(true);
}

void AbstractView::RegisterInputs() {
    // Makes a repeated call harmless: Enter may find the inputs registered already, and the hook
    // must not add its listeners twice.
    if (inputsRegistred) return;
    Profiled(this, "OnRegisterInputs", [&] { OnRegisterInputs(); });
    inputsRegistred = true;
}

void AbstractView::UnregisterInputs(bool cleanAllGUIInputs) {
    if (!inputsRegistred) return;
    Profiled(this, "OnUnregisterInputs", [&] { OnUnregisterInputs(); });
    // These six buttons lose all their click listeners, whoever added them. A caller that wants to
    // keep the others' listeners passes false.
    if (cleanAllGUIInputs && m_input)
        for (ButtonAction InputActions::* button :
             {&InputActions::Yes, &InputActions::No, &InputActions::AltGUI, &InputActions::AltGUI2,
              &InputActions::AltGUI_LB, &InputActions::AltGUI_RB})
            ((*m_input).*button).RemoveAllOnClickListeners();
    inputsRegistred = false;
}

void AbstractView::Refresh(bool force) {
    m_IsRefreshing = true;
    // VarIsDirty reads this flag, so while a forced refresh runs it answers true for whatever it
    // is asked.
    forcedRefreshRunning = force;
    Profiled(this, "OnRefresh", [&] {
        OnRefresh(force);
        lastRefreshStamp = DirtyStamp::FetchStamp();
    });
    // Outside the profiled call, so both flags are cleared even when the hook fails.
    m_IsRefreshing = forcedRefreshRunning = false;
}

void AbstractView::SetText(const engine::Ref<engine::Text>& element, int textID) {
    element->SetText(LocalizationManager::GetLocalizedText(textID));
}

}
