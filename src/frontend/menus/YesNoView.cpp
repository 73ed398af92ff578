#include "frontend/menus/YesNoView.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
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

void YesNoView::SetYesEnabled(bool isEnabled) { yesButton->SetInteractable(isEnabled); }

void YesNoView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    inputs.OnClick(yesButton, Yes);
    inputs.OnClick(noButton, No);
    inputs.OnClick(m_input->Yes, Yes);
    inputs.OnClick(m_input->No, No);
}

void YesNoViewController::OnInitialize() {
    DialogBaseController::OnInitialize();
    view->Yes = [this] { OnYes(); };
    view->No = [this] { OnNo(); };
}

bool YesNoViewController::IsYesReady() const {
    return !context || engine::Time::UnscaledNow() >= m_ShownAt + double(context->YesDelay);
}

void YesNoViewController::OnShow(bool) {
    m_ShownAt = engine::Time::UnscaledNow();
    view->SetYesEnabled(IsYesReady());
    if (shared) shared->scoreSnippet.SetActive(context && context->ShowScoreSnippet);
}

void YesNoViewController::OnRefresh(bool) {
    if (context) view->Message.SetValue(context->Message);
    view->SetYesEnabled(IsYesReady());
}

void YesNoViewController::Answer(DialogResult result) {
    if (!context) return void(viewsManager->ShowLastGameplayView());
    const engine::Payload kept = GetContext(); // the next screen may be a question too
    const engine::Ref<YesNoViewContext> answered = context;
    answered->Result = result;
    CheckIsClose();
    answered->OnViewResult.Raise(answered);
}

}
