/*
 * Shows one error with an OK button and reports the answer through the context it was given. Show
 * fills the texts and blocks inputs; a click or either of two joystick buttons leads to Confirm,
 * which sets the result, raises OnViewResult and closes. Close gives back the inputs and, where
 * nothing else needs the pause, the time.
 */
#include "foundation/gui/controls/NintendoErrorMessageDialog.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/DialogContexts.h"
#include "foundation/input/InputLockerManager.h"
#include "foundation/util/time/TimeScaleManager.h"

ENGINE_DESCRIBE(App::NintendoErrorMessageDialog) {
    ENGINE_FIELD(m_TextTitle);
    ENGINE_FIELD(m_TextMessage);
    ENGINE_FIELD(m_ButtonOk);
}

namespace App {

void NintendoErrorMessageDialog::Show(std::shared_ptr<OkDialogViewContext> context) {
    m_Context = std::move(context);
    m_TextTitle->SetText(m_Context->Title);
    m_TextMessage->SetText(m_Context->Message);
    m_ButtonOk->Clicked().AddUnique(this, &NintendoErrorMessageDialog::Confirm);
    Sceneling()->SetActive(true);
    InputLockerManager::BLOCK_ALL_INPUTS = m_IsShow = true;
}

void NintendoErrorMessageDialog::Close() {
    m_IsShow = false;
    m_ButtonOk->Clicked().Clear();
    const auto views = ServiceLocator::Get<ViewsManager>();
    // A view behind the dialog that is not a gameplay view keeps the game paused.
    if (!views || !views->GetActiveView() || views->GetActiveView()->IsGameplayView())
        TimeScaleManager::SetTimeScale(false);
    Sceneling()->SetActive(false);
    m_Context.reset();
    InputLockerManager::BLOCK_ALL_INPUTS = false;
}

void NintendoErrorMessageDialog::OnFrame(float) {
    if (!m_IsShow) return;
    // Other code may set time running while the dialog is open, so the pause is renewed.
    if (TimeScaleManager::TimeScale() == 1) TimeScaleManager::SetTimeScale(true);
    // Read straight from the engine, because the input actions are blocked.
    if (engine::Input::WentDown(engine::KeyCode::JoystickButton0) ||
        engine::Input::WentDown(engine::KeyCode::JoystickButton1))
        Confirm();
}

void NintendoErrorMessageDialog::OnObjectDestroyed() {
    // The block is global and would outlast a dialog destroyed while open.
    if (m_IsShow) InputLockerManager::BLOCK_ALL_INPUTS = false;
}

void NintendoErrorMessageDialog::Confirm() {
    // Close resets m_Context; this copy keeps the context alive even if a listener closes the
    // dialog.
    const auto context = m_Context;
    context->Result = DialogResult::OK;
    context->OnViewResult.Raise(context.get());
    Close();
}

}
