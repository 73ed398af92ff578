/*
 * Declares the view that shows a question with two answers and the controller that reports the
 * choice through a YesNoViewContext. The view knows nothing of the context: it gets a message and
 * two callbacks.
 */
#pragma once
#include "foundation/gui/PanelType.h"
#include "world/gui/DialogBaseController.h"

namespace engine {
class Button;
}

namespace App {

/// Asks the player something. Buttons and keys answer alike.
class YesNoView final : public BaseView {
    ENGINE_TYPE(YesNoView)
public:
    PanelType GetViewType() const override { return PanelType::YesNoView; }
    bool IsGameplayView() const override { return false; }
    bool IgnoreEventSystem() const override { return true; } ///< else a key would also press the selected button

    StringVar Message{""};
    // Set in the controller's OnInitialize; both lead to Answer, which drops them while the input
    // delay runs.
    std::function<void()> Yes, No; ///< the controller's

private:
    void OnRefresh(bool force) override;
    void OnRegisterInputs() override;

    engine::Ref<engine::Text> text;
    engine::Ref<engine::Button> yesButton, noButton;
};

class YesNoViewController final : public DialogBaseController<YesNoView, YesNoViewContext> {
    ENGINE_TYPE(YesNoViewController)
private:
    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnRefresh(bool force) override;
    void Answer(DialogResult result);
    // Needs a context, which it dereferences unchecked; Answer raises the same event itself
    // through its own reference.
    void RiseOnViewResult() override { context->OnViewResult.Raise(context); }
};

}
