/*
 * Carries what a dialog needs between its opener and the dialog: the text, the button options, the
 * answer, and the screen to go to afterwards. The shared data sits in a plain base, while a
 * template on top adds an event typed to the concrete context. Concrete dialogs derive from that
 * template with themselves as argument and add their own fields.
 */
#pragma once
#include "engine/core/Event.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/gui/IView.h"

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

    void SetMessage(int textID) { Message = LocalizationManager::GetLocalizedText(textID); }
    void SetMessage(std::string text) { Message = std::move(text); }
    void SetShowScoreSnippet(bool isShown) { ShowScoreSnippet = isShown; }
    /// Goes back there when the dialog closes.
    void SetShowViewAfterClosing(const engine::Ref<IView>& view, bool isShowAsNestedView) {
        // Takes the context that the screen's controller holds at this moment. Without a view,
        // both type and context end up empty, so no follow-up screen is set; a view without a
        // controller keeps its type but gets an empty context.
        const auto controller = view ? view->GetController() : nullptr;
        SetShowViewAfterClosing(view ? std::optional(view->GetViewType()) : std::nullopt,
                                controller ? controller->GetContext() : engine::Payload(), isShowAsNestedView);
    }
    void SetShowViewAfterClosing(std::optional<PanelType> type, engine::Payload context, bool isShowAsNestedView) {
        ShowViewTypeAfterClosing = type;
        ShowViewAfterClosingContext = std::move(context);
        IsShowAsNestedView = isShowAsNestedView;
    }
};

/// The player's answer reaches `OnViewResult`, with the context itself.
template <class TContext>
struct DialogContext : DialogContextBase {
    // `TContext` is the deriving struct itself, so listeners reach its own fields without a cast.
    engine::Event<engine::Ref<TContext>> OnViewResult;
};

struct YesNoViewContext final : DialogContext<YesNoViewContext> {
    std::string SendMessageID; ///< sent when the player says yes
};

/// What an advert is good for.
struct AdsViewInfoContext final : DialogContext<AdsViewInfoContext> {};

struct CloudSaveLoadingViewContext final : DialogContext<CloudSaveLoadingViewContext> {
    explicit CloudSaveLoadingViewContext(bool isFromOptions) : IsFromOptions(isFromOptions) {}
    bool IsFromOptions;
};

}
