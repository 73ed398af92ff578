/*
 * Passes presses of the Yes and No actions on to the engine's event system as Submit and Cancel.
 * It subscribes to the input that ServiceLocator gives at creation, and checks on the first frame
 * whether that input has been replaced since. Each press is tested against the interface's present
 * state before it is forwarded, so dialogs and views can block it without unsubscribing anything.
 */
#include "foundation/input/InputActionsEventSystemExtension.h"
#include "engine/core/Describe.h"
#include "engine/ui/EventSystem.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ITutorialDialog.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/controls/NintendoErrorMessageDialog.h"
#include "foundation/input/InputActions.h"

ENGINE_DESCRIBE(App::InputActionsEventSystemExtension) {}

namespace App {

void InputActionsEventSystemExtension::OnObjectCreated() {
    m_mvcApp = FindComponent<MvcApp>();
    m_nintendoErrorDialog = FindInChildren<NintendoErrorMessageDialog>(true);
    Listen();
}

/// An interface that stands in its scene's file is created before that scene's input is in use.
void InputActionsEventSystemExtension::OnFirstFrame() {
    if (m_inputActions == ServiceLocator::GetInput()) return;
    // Used here as a plain unsubscribe from the former input; without it the old actions would go
    // on calling this object. It does nothing if there was no input yet.
    OnObjectDestroyed();
    Listen();
}

void InputActionsEventSystemExtension::Listen() {
    m_inputActions = ServiceLocator::GetInput();
    // Without input nothing is subscribed, and the null reference makes the removal in
    // OnObjectDestroyed a no-op too.
    if (!m_inputActions) return;
    m_inputActions->Yes.AddOnClickListener(this, &InputActionsEventSystemExtension::YesPressed);
    m_inputActions->No.AddOnClickListener(this, &InputActionsEventSystemExtension::NoPressed);
}

void InputActionsEventSystemExtension::OnObjectDestroyed() {
    if (!m_inputActions) return;
    m_inputActions->Yes.RemoveOnClickListener(this, &InputActionsEventSystemExtension::YesPressed);
    m_inputActions->No.RemoveOnClickListener(this, &InputActionsEventSystemExtension::NoPressed);
}

bool InputActionsEventSystemExtension::IsListening() const {
    // Each link may be missing. With no app, manager or active view there is nothing to ask, and
    // the view doesn't block the press.
    const auto views = m_mvcApp ? m_mvcApp->ViewsManager() : engine::Ref<ViewsManager>();
    const auto view = views ? views->GetActiveView() : engine::Ref<IView>();
    // The key that answers a tutorial's dialog must not press the button that is selected behind it.
    if (const auto tutorials = ServiceLocator::Get<ITutorialDialog>(false); tutorials && tutorials->TakesInput())
        return false;
    // Either reason is enough to block: a view that asks to be left alone, or the error dialog
    // being open.
    return !(view && view->IgnoreEventSystem()) &&
           !(m_nintendoErrorDialog && m_nintendoErrorDialog->Sceneling()->IsActive());
}

void InputActionsEventSystemExtension::YesPressed() {
    if (IsListening()) engine::EventSystem::Submit();
}
void InputActionsEventSystemExtension::NoPressed() {
    if (IsListening()) engine::EventSystem::Cancel();
}

}
