#pragma once
#include "activities/slots/SlotKit.h"

namespace App::Slots {

/// A window of the slot scene. It opens once and closes once.
class PopUpsController : public engine::Component {
    ENGINE_TYPE(PopUpsController)
public:
    void ShowWindow();
    void CloseWindow();
    /// What the back key does.
    virtual void Dismiss() { CloseWindow(); }
    bool IsVisible() const { return m_IsVisible; }
    void SetControlActivity(bool isActive) { SetWidgetsInteractable(Sceneling(), isActive); }

    Event<> OpenEvent, CloseEvent;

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
    /// Null without a template.
    Ref<PopUpsController> ShowPopUp(const Held<Blueprint>& blueprint, Callback opened = {}, Callback closed = {});
    /// Only buttons with a callback are shown; it runs after the box has gone.
    Ref<WarningMessController> ShowMessageWithYesNoCloseButton(const Held<Blueprint>& blueprint,
                                                               const std::string& caption, const std::string& message,
                                                               Callback yes, Callback cancel, Callback no);
    /// A box without buttons that closes itself.
    Ref<WarningMessController> ShowMessage(const Held<Blueprint>& blueprint, const std::string& caption,
                                           const std::string& message, float showTime, Callback complete = {});
    Ref<WarningMessController> ShowMessage(const std::string& caption, const std::string& message, float showTime) {
        return ShowMessage(MessageWindowBlueprint, caption, message, showTime);
    }
    bool HasNoPopUp() const { return PopupsList.IsEmpty(); }
    Ref<PopUpsController> TopPopUp() const { return HasNoPopUp() ? Ref<PopUpsController>() : PopupsList.Last(); }
    const List<Ref<PopUpsController>>& GetAllPopUps() const { return PopupsList; }
    void SetControlActivity(bool isActive) { SetWidgetsInteractable(Sceneling(), isActive); }

private:
    Ref<PopUpsController> CreateWindow(const Held<Blueprint>& blueprint);

    Held<Blueprint> MessageWindowBlueprint;
    List<Ref<PopUpsController>> PopupsList; ///< also those that are still opening, so that a spin waits for them
};

class SlotGuiController final : public GuiController, public OnePerScene<SlotGuiController> {
    ENGINE_TYPE(SlotGuiController)
    void OnObjectCreated() override { Claim(this); }
};

/// For buttons that open a popup.
class ShowGuiPopUp final : public engine::Component {
    ENGINE_TYPE(ShowGuiPopUp)
    void ShowPopUp(const Held<Blueprint>& blueprint) { SlotGuiController::Instance->ShowPopUp(blueprint); }
};

}
