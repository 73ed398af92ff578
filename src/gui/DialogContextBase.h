#pragma once
#include "engine/core/Event.h"
#include "gui/IView.h"

namespace App {

enum class DialogResult : int32_t { None, Yes, No, OK, Close, Later };

/// What a dialog shows and how it was answered.
struct DialogContextBase : engine::Object {
    DialogResult Result = DialogResult::None;
    std::string Message;
    std::optional<PanelType> ShowViewTypeAfterClosing;
    engine::Payload ShowViewAfterClosingContext;
    bool IsShowAsNestedView = false;
    bool ShowScoreSnippet = false;
    bool IsCloseOnAnyButtonClick = true;

    /// Goes back there when the dialog closes.
    void SetShowViewAfterClosing(const engine::Ref<IView>& view, bool isShowAsNestedView) {
        const auto controller = view ? view->GetController() : nullptr;
        SetShowViewAfterClosing(view ? std::optional(view->GetViewType()) : std::nullopt, controller ? controller->GetContext() : engine::Payload(), isShowAsNestedView);
    }
    void SetShowViewAfterClosing(std::optional<PanelType> type, engine::Payload context, bool isShowAsNestedView) {
        ShowViewTypeAfterClosing = type;
        ShowViewAfterClosingContext = std::move(context);
        IsShowAsNestedView = isShowAsNestedView;
    }
};

/// The player's answer reaches `OnViewResult`.
struct YesNoViewContext final : DialogContextBase {
    engine::Event<engine::Ref<YesNoViewContext>> OnViewResult;
    std::string SendMessageID;    ///< sent when the player says yes
};

}
