/*
 * Provides three small dialogs: a question with two answers, a plain message and an offer shown
 * after an advert. Their views share a base that ties a key action and a button to one callback
 * and rewrites a label when its variable has changed. The controllers set the callbacks in OnShow
 * and copy the texts from the context into the view. The question and the offer report the answer
 * to their context, while the message merely closes.
 */
#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/IConfirmViewContext.h"
#include "foundation/input/InputActions.h"
#include "world/gui/DialogBaseController.h"

namespace App {

using engine::Ref;

/// A dialog that the `Yes` and `No` actions answer directly, so a key does not also press a selected button.
class KeyedDialogView : public BaseView {
    ENGINE_TYPE(KeyedDialogView)
public:
    bool IsGameplayView() const override { return false; }
    bool IgnoreEventSystem() const override { return true; }

protected:
    // Binds both ways of answering to one callback, so key and button cannot come to differ.
    void Bind(ButtonAction& action, const Ref<engine::Button>& button, const std::function<void()>& answer) {
        inputs.OnClick(action, answer);
        inputs.OnClick(button, answer);
    }
    // Skips unchanged texts, so it can be called at each refresh for every label.
    void ShowText(const Ref<engine::Text>& label, const StringVar& text) const {
        if (VarIsDirty(text)) label->SetText(text.Value());
    }
};

class ConfirmView final : public KeyedDialogView {
    ENGINE_TYPE(ConfirmView)
public:
    PanelType GetViewType() const override { return PanelType::ConfirmDialog; }

    StringVar description{""}, confirmText{""}, refuseText{""};
    std::function<void()> Accept, Close;

private:
    void OnRefresh(bool) override {
        ShowText(textDescription, description);
        // The label is looked up below the button, so both buttons need a Text among their
        // children.
        ShowText(buttonAccept->FindInChildren<engine::Text>(), confirmText);
        ShowText(buttonClose->FindInChildren<engine::Text>(), refuseText);
    }
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        Bind(m_input->Yes, buttonAccept, Accept);
        Bind(m_input->No, buttonClose, Close);
    }

    Ref<engine::Button> buttonAccept, buttonClose;
    Ref<engine::Text> textDescription;
};

class ConfirmViewController final : public BaseController<ConfirmView, IConfirmViewContext> {
    ENGINE_TYPE(ConfirmViewController)
private:
    void OnShow(bool) override {
        input->SetInputDelay(0.5f); // the second of two quick presses would answer it unread
        view->Accept = [this] { Answer(true); };
        view->Close = [this] { Answer(false); };
        view->description.SetValue(context->Description());
        view->confirmText.SetValue(LocalizationManager::GetLocalizedText(context->ConfirmTextID()));
        view->refuseText.SetValue(LocalizationManager::GetLocalizedText(context->RefuseTextID()));
    }
    void Answer(bool isAccepted) {
        if (input->IsInputDelayed()) return; // a finger's second tap may hit an answer, too
        // A second handle to the asker, because it is needed once more after BackNestedView, when
        // the member may no longer refer to it.
        const Ref<IConfirmViewContext> asker = context;
        // The asker hears of the answer twice: first while the dialog is still up, and again after
        // the request to go back. Work that opens another view belongs in the second call, or the
        // step back could close that view instead.
        asker->OnClose(isAccepted);
        viewsManager->BackNestedView();
        asker->OnAfterClosed(isAccepted);
    }
};

class MessageView final : public KeyedDialogView {
    ENGINE_TYPE(MessageView)
public:
    PanelType GetViewType() const override { return PanelType::Message; }

    StringVar Messasge{""};
    std::function<void()> Close;

private:
    void OnRefresh(bool) override { ShowText(text, Messasge); }
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        Bind(m_input->Yes, buttonClose, Close);
        // There is no second button, so the No action closes the message just as Yes does.
        inputs.OnClick(m_input->No, Close);
    }

    Ref<engine::Text> text;
    Ref<engine::Button> buttonClose;
};

class MessageViewController final : public BaseController<MessageView, std::string> {
    ENGINE_TYPE(MessageViewController)
private:
    void OnShow(bool) override {
        view->Close = [this] { viewsManager->BackNestedView(); };
    }
    // Read at each refresh and not once in OnShow, so a text that changes while the dialog is open
    // is shown too.
    void OnRefresh(bool) override { view->Messasge.SetValue(context); }
};

/// After an advert: offers the shop.
class AdsInfoView final : public KeyedDialogView {
    ENGINE_TYPE(AdsInfoView)
public:
    PanelType GetViewType() const override { return PanelType::AdsInfoView; }

    StringVar Message{""};
    std::function<void()> Yes, No;

private:
    void OnRefresh(bool) override { ShowText(m_Text, Message); }
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        Bind(m_input->Yes, m_ButtonYes, Yes);
        Bind(m_input->No, m_ButtonNo, No);
    }

    Ref<engine::Text> m_Text;
    Ref<engine::Button> m_ButtonYes, m_ButtonNo;
};

class AdsInfoViewController final : public DialogBaseController<AdsInfoView, AdsViewInfoContext> {
    ENGINE_TYPE(AdsInfoViewController)
private:
    void OnShow(bool) override {
        view->Message.SetValue(context->Message);
        view->No = [this] { Answer(DialogResult::No); };
        view->Yes = [this] {
            // The answer is given first, so the dialog has dealt with its result before the shop
            // is asked for.
            Answer(DialogResult::Yes);
            ServiceLocator::SendMessage(MessageID::InputSignal::PurchaseScreenOpenClicked, this);
        };
    }
    void Answer(DialogResult result) {
        // Stored before the result is raised, since listeners receive the context and read the
        // answer from it.
        context->Result = result;
        CheckIsClose();
        RiseOnViewResult();
    }
    void RiseOnViewResult() override { context->OnViewResult.Raise(context); }
};

}

ENGINE_DESCRIBE(App::KeyedDialogView) {}
ENGINE_DESCRIBE(App::ConfirmView) {
    ENGINE_FIELD(buttonAccept);
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(textDescription);
}
ENGINE_DESCRIBE(App::ConfirmViewController) {}
ENGINE_DESCRIBE(App::MessageView) {
    ENGINE_FIELD(text);
    ENGINE_FIELD(buttonClose);
}
ENGINE_DESCRIBE(App::MessageViewController) {}
ENGINE_DESCRIBE(App::AdsInfoView) {
    ENGINE_FIELD(m_Text);
    ENGINE_FIELD(m_ButtonYes);
    ENGINE_FIELD(m_ButtonNo);
}
ENGINE_DESCRIBE(App::AdsInfoViewController) {}
