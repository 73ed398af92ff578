#pragma once
#include "activities/slots/SlotKit.h"

namespace App::Slots {

/// A window of the slot scene. It opens once and closes once.
class PopUpsController : public engine::Component {
    ENGINE_TYPE(PopUpsController)
public:
    using Handler = std::function<void(const Ref<PopUpsController>&)>;

    /// Either may be missing.
    void PopUpInit(Handler opened, Handler closed);
    void ShowWindow() { ShowWindow(playOpen); }
    void ShowWindow(bool playSound);
    void CloseWindow() { CloseWindow(playClose); }
    void CloseWindow(bool playSound);
    /// What the back key does.
    virtual void Dismiss() { CloseWindow(); }
    bool IsVisible() const { return m_IsVisible; }
    void SetControlActivity(bool isActive) { SetWidgetsInteractable(Sceneling(), isActive); }

    Event<const Ref<PopUpsController>&> OpenEvent, CloseEvent;

protected:
    /// Fills the window, once, as it opens.
    virtual void RefreshWindow() {}

private:
    Runlet Open();
    Runlet Close();

    ClipAsset openClip, closeClip; ///< missing: the sound master's
    bool playOpen = true, playClose = true;
    bool open = false, close = false, m_IsVisible = false;
    RunletHandle m_Opening;
};

/// Who made the machine, and where to get help.
class AboutPopUp final : public PopUpsController {
    ENGINE_TYPE(AboutPopUp)
};

/// The drawer that leads to the other windows.
class MainMenuController final : public PopUpsController {
    ENGINE_TYPE(MainMenuController)
};

/// A backdrop for something that lies over it, such as the daily wheel.
class ScreenPU final : public PopUpsController {
    ENGINE_TYPE(ScreenPU)
};

enum class MessageAnswer { None, Yes, Cancel, No };

/// A message box with up to three answers.
class WarningMessController final : public PopUpsController {
    ENGINE_TYPE(WarningMessController)
public:
    void SetMessage(const std::string& captionText, const std::string& messageText, bool hasYes, bool hasCancel,
                    bool hasNo);
    void Yes_Click() { Reply(MessageAnswer::Yes); }
    void Cancel_Click() { Reply(MessageAnswer::Cancel); }
    void No_Click() { Reply(MessageAnswer::No); }
    /// Cancels, unless the only answer on offer is yes.
    void Dismiss() override {
        const auto isOffered = [](const Ref<engine::Button>& button) {
            return button && button->Sceneling()->IsActive();
        };
        Reply(isOffered(yesButton) && !isOffered(noButton) && !isOffered(cancelButton) ? MessageAnswer::Yes
                                                                                       : MessageAnswer::Cancel);
    }
    std::string Caption() const { return caption ? caption->GetText() : ""; }
    std::string Message() const { return message ? message->GetText() : ""; }
    MessageAnswer Answer() const { return m_Answer; }

private:
    void Reply(MessageAnswer answer);

    Label caption, message;
    Ref<engine::Button> yesButton, noButton, cancelButton;
    MessageAnswer m_Answer = MessageAnswer::None;
};

/// Makes popups from templates, below itself.
class GuiController : public engine::Component {
    ENGINE_TYPE(GuiController)
public:
    using Box = Ref<WarningMessController>;
    using Text = const std::string&;

    /// Null without a template. `position` counts for templates that ask for a custom one.
    Ref<PopUpsController> ShowPopUp(const Held<Blueprint>& blueprint, const Node& parent,
                                    std::optional<Vector2> position, Callback openCallBack, Callback closeCallBack);
    Ref<PopUpsController> ShowPopUp(const Held<Blueprint>& blueprint, Callback openCallBack = {},
                                    Callback closeCallBack = {}) {
        return ShowPopUp(blueprint, Sceneling(), {}, std::move(openCallBack), std::move(closeCallBack));
    }
    /// Not yet open.
    static Ref<PopUpsController> CreateWindow(const Held<Blueprint>& blueprint, const Node& parent,
                                              std::optional<Vector2> position = {});

    // Message boxes show only the buttons that have a callback; it runs after the box has gone.
    Box ShowMessageWithYesNoCloseButton(const Held<Blueprint>& blueprint, Text caption, Text message, Callback yes,
                                        Callback cancel, Callback no);
    Box ShowMessageWithYesNoCloseButton(Text caption, Text message, Callback yes, Callback cancel, Callback no) {
        return ShowMessageWithYesNoCloseButton(MessageWindowBlueprint, caption, message, yes, cancel, no);
    }
    Box ShowMessageWithCloseButton(Text caption, Text message, Callback cancel) {
        return ShowMessageWithYesNoCloseButton(caption, message, {}, cancel, {});
    }
    Box ShowMessageWithYesCloseButton(Text caption, Text message, Callback yes, Callback cancel) {
        return ShowMessageWithYesNoCloseButton(caption, message, yes, cancel, {});
    }
    Box ShowMessageWithYesNoButton(Text caption, Text message, Callback yes, Callback no) {
        return ShowMessageWithYesNoCloseButton(caption, message, yes, {}, no);
    }
    /// A box without buttons that closes itself.
    Box ShowMessage(const Held<Blueprint>& blueprint, Text caption, Text message, float showTime,
                    Callback completeCallBack = {});
    Box ShowMessage(Text caption, Text message, float showTime, Callback completeCallBack = {}) {
        return ShowMessage(MessageWindowBlueprint, caption, message, showTime, std::move(completeCallBack));
    }

    bool HasNoPopUp() const { return PopupsList.IsEmpty(); }
    Ref<PopUpsController> TopPopUp() const { return HasNoPopUp() ? Ref<PopUpsController>() : PopupsList.Last(); }
    const List<Ref<PopUpsController>>& GetAllPopUps() const { return PopupsList; }
    bool IsActive() const { return m_IsActive; }
    void SetControlActivity(bool isActive) { SetWidgetsInteractable(Sceneling(), m_IsActive = isActive); }

private:
    /// Lists the popup until it has closed, then destroys it.
    void Host(const Ref<PopUpsController>& popUp);

    Held<Blueprint> MessageWindowBlueprint;
    List<Ref<PopUpsController>> PopupsList; ///< also those that are still opening, so that a spin waits for them
    bool m_IsActive = true;
};

class SlotGuiController final : public GuiController, public OnePerScene<SlotGuiController> {
    ENGINE_TYPE(SlotGuiController)
    static constexpr int FrameRate = 35; ///< frames per second while the scene runs

    void OnObjectCreated() override;
    void OnObjectDestroyed() override;

    std::optional<int> m_FrameRateBefore;
};

/// For buttons that open a popup.
class ShowGuiPopUp final : public engine::Component {
    ENGINE_TYPE(ShowGuiPopUp)
    void ShowPopUp(const Held<Blueprint>& blueprint) { SlotGuiController::Instance->ShowPopUp(blueprint); }
};

}
