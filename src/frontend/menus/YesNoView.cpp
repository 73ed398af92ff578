/*
 * Connects a yes/no question to whoever asked it. The controller copies the context's message into
 * the view, and buttons and keys both end in Answer, which writes the result into the context and
 * raises its event.
 */
#include "frontend/menus/YesNoView.h"
#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"

ENGINE_DESCRIBE(App::YesNoView) {
    ENGINE_FIELD(text);
    ENGINE_FIELD(yesButton);
    ENGINE_FIELD(noButton);
}
ENGINE_DESCRIBE(App::YesNoViewController) {}

namespace App {

void YesNoView::OnRefresh(bool) {
    if (VarIsDirty(Message)) text->SetText(Message.Value());
}

void YesNoView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    inputs.OnClick(yesButton, Yes);
    inputs.OnClick(noButton, No);
    inputs.OnClick(m_input->Yes, Yes);
    inputs.OnClick(m_input->No, No);
}

void YesNoViewController::OnInitialize() {
    DialogBaseController::OnInitialize();
    view->Yes = [this] { Answer(DialogResult::Yes); };
    view->No = [this] { Answer(DialogResult::No); };
}

void YesNoViewController::OnShow(bool) {
    input->SetInputDelay(0.5f); // the second of two quick presses would answer it unread
    if (shared) shared->scoreSnippet.SetActive(context && context->ShowScoreSnippet);
}

void YesNoViewController::OnRefresh(bool) {
    // The view sets its text when this value is dirty, so setting it here is enough.
    if (context) view->Message.SetValue(context->Message);
}

void YesNoViewController::Answer(DialogResult result) {
    if (input->IsInputDelayed()) return; // a finger's second tap may hit an answer, too
    // Without a context nobody waits for an answer, so the screen just gives way to gameplay.
    if (!context) return void(viewsManager->ShowLastGameplayView());
    const engine::Payload kept = GetContext(); // the next screen may be a question too
    const engine::Ref<YesNoViewContext> answered = context;
    answered->Result = result;
    // Closing comes before the event, because a listener may open the next question, which must
    // not be closed in place of this one. The local references keep the answered context usable
    // until then.
    CheckIsClose();
    answered->OnViewResult.Raise(answered);
}

}
