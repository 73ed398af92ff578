#pragma once
#include "foundation/gui/contexts/DialogContextBase.h"

namespace App {

/// Of the dialog that asks for a rating of the game.
struct RateAppPromptViewContext final : DialogContext<RateAppPromptViewContext> {
    RateAppPromptViewContext(int titleTextID, bool isAllowedButtonCancel, bool isAllowedButtonLater)
        : IsAllowedButtonCancel(isAllowedButtonCancel), IsAllowedButtonLater(isAllowedButtonLater) {
        SetMessage(titleTextID);
        for (size_t at; (at = Message.find("\\n")) != std::string::npos;) Message.replace(at, 2, "\n");
    }

    bool IsAllowedButtonCancel, IsAllowedButtonLater;
};

/// Of a dialog with a title, a message and one button.
struct OkDialogViewContext final : engine::Object {
    engine::Event<engine::Ref<OkDialogViewContext>> OnViewResult;
    DialogResult Result = DialogResult::None;
    std::string Title, Message;
};

}
