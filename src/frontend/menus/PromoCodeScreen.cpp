/*
 * Lets the player type a promo code and shows the answer to it. The view reports the send and exit
 * buttons through callbacks, and the controller passes the typed code to PromoCodeManager. The
 * reply is written to Message, which the view displays at its next refresh.
 */
#include "activities/loot/PromoCodeManager.h"
#include "engine/core/Describe.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "world/gui/BaseController.h"

namespace App {

class PromoCodeView final : public BaseView {
    ENGINE_TYPE(PromoCodeView)
public:
    PanelType GetViewType() const override { return PanelType::PromoCode; }
    bool IsGameplayView() const override { return false; }
    // Reads the input field directly, so the caller gets what is typed at the moment of the press.
    const std::string& PromoCode() const { return m_InputFieldPromoCode->GetText(); }

    StringVar Message{""};
    std::function<void()> OnSend, OnExit;

private:
    void OnShow(bool resume) override {
        BaseView::OnShow(resume);
        // Clears the answer to an earlier code, which would otherwise greet the player on return.
        Message.SetValue("");
    }
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        inputs.OnClick(m_ButtonSend, OnSend);
        inputs.OnClick(m_ButtonExit, OnExit);
        inputs.OnClick(m_input->No, OnExit);
    }
    void OnRefresh(bool) override {
        if (VarIsDirty(Message)) m_TextMessage->SetText(Message.Value());
    }

    engine::Ref<engine::InputField> m_InputFieldPromoCode;
    engine::Ref<engine::Button> m_ButtonSend, m_ButtonExit;
    engine::Ref<engine::Text> m_TextMessage;
};

class PromoCodeViewController final : public BaseController<PromoCodeView> {
    ENGINE_TYPE(PromoCodeViewController)
private:
    void OnInitialize() override {
        BaseController::OnInitialize();
        view->OnExit = [this] { viewsManager->ShowView(PanelType::MainMenu); };
        view->OnSend = [this] {
            // Captures the view and not the controller, as setting the message needs nothing else.
            const auto show = [view = view](const std::string& message) { view->Message.SetValue(message); };
            // The same function is given for both callbacks, so either answer appears in the same
            // label.
            app->GameplayDirector()->GetManager<PromoCodeManager>()->TryReceivePromo(view->PromoCode(), show, show);
        };
    }
};

}

ENGINE_DESCRIBE(App::PromoCodeView) {
    ENGINE_FIELD(m_InputFieldPromoCode);
    ENGINE_FIELD(m_ButtonSend);
    ENGINE_FIELD(m_ButtonExit);
    ENGINE_FIELD(m_TextMessage);
}
ENGINE_DESCRIBE(App::PromoCodeViewController) {}
