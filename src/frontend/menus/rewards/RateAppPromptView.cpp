/*
 * Asks a question with up to three answers and hands the chosen one back through the dialog's
 * context. On show, the controller gives the view its callbacks and copies the message and the two
 * button permissions into the view's variables; OnRefresh passes those that are dirty on to the
 * widgets. Buttons and input actions alike end in Answer, which stores the result, sees to the
 * closing and raises the result event.
 */
#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/contexts/DialogContexts.h"
#include "foundation/input/InputActions.h"
#include "world/gui/DialogBaseController.h"

namespace App {

class RateAppPromptView final : public BaseView {
    ENGINE_TYPE(RateAppPromptView)
public:
    PanelType GetViewType() const override { return PanelType::RateAppPrompt; }
    bool IsGameplayView() const override { return false; }
    bool IgnoreEventSystem() const override { return true; }

    StringVar Message{""};
    BoolVar IsAllowedCancelButton{true}, IsAllowedLaterButton{true};
    std::function<void()> Yes, No, Later;

private:
    void OnRefresh(bool) override {
        if (VarIsDirty(Message)) m_Text->SetText(Message.Value());
        if (VarIsDirty(IsAllowedLaterButton)) m_ButtonLater->Sceneling()->SetActive(IsAllowedLaterButton.Value());
        if (VarIsDirty(IsAllowedCancelButton)) m_ButtonNo->Sceneling()->SetActive(IsAllowedCancelButton.Value());
    }
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        inputs.OnClick(m_ButtonYes, Yes);
        inputs.OnClick(m_ButtonLater, Later);
        inputs.OnClick(m_ButtonNo, No);
        inputs.OnClick(m_input->Yes, Yes);
        // The No input answers Later and not No; a refusal by input needs AltGUI. Whoever changes
        // these pairs must keep them in step with what the dialog tells the player.
        inputs.OnClick(m_input->No, Later);
        inputs.OnClick(m_input->AltGUI, No);
    }

    engine::Ref<engine::Text> m_Text;
    engine::Ref<engine::Button> m_ButtonYes, m_ButtonLater, m_ButtonNo;
};

class RateAppPromptViewController final : public DialogBaseController<RateAppPromptView, RateAppPromptViewContext> {
    ENGINE_TYPE(RateAppPromptViewController)
private:
    void OnShow(bool) override {
        view->Yes = [this] { Answer(DialogResult::Yes); };
        view->No = [this] { Answer(DialogResult::No); };
        view->Later = [this] { Answer(DialogResult::Later); };
        view->Message.SetValue(context->Message);
        view->IsAllowedCancelButton.SetValue(context->IsAllowedButtonCancel);
        view->IsAllowedLaterButton.SetValue(context->IsAllowedButtonLater);
    }
    // Result is written first, because the event passes on the context itself and its listeners
    // find the answer there.
    void Answer(DialogResult result) {
        context->Result = result;
        CheckIsClose();
        RiseOnViewResult();
    }
    void RiseOnViewResult() override { context->OnViewResult.Raise(context); }
};

}

ENGINE_DESCRIBE(App::RateAppPromptView) {
    ENGINE_FIELD(m_Text);
    ENGINE_FIELD(m_ButtonYes);
    ENGINE_FIELD(m_ButtonLater);
    ENGINE_FIELD(m_ButtonNo);
}
ENGINE_DESCRIBE(App::RateAppPromptViewController) {}
