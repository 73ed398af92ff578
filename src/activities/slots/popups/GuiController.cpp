/*
 * Runs a popup from its template to its destruction. CreateWindow instantiates and places it, Host
 * lists it and hooks its close event, PopUpInit adds the caller's callbacks, and ShowWindow starts
 * the fade-in. CloseWindow fades it out and raises CloseEvent, on which the host unlists and
 * destroys it. A message box also records an answer on the way, which picks the callback to run
 * once it has closed. The slot scene's controller changes the frame rate for as long as it exists.
 */
#include "activities/slots/popups/GuiController.h"
#include "activities/slots/SoundMaster.h"
#include "activities/slots/popups/GuiFader.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/render/Quality.h"

ENGINE_DESCRIBE(App::Slots::PopUpsController) {
    ENGINE_FIELD(openClip);
    ENGINE_FIELD(closeClip);
    ENGINE_FIELD(playOpen);
    ENGINE_FIELD(playClose);
    // CloseWindow is overloaded, so the cast picks the version without a parameter.
    type.Operation("CloseWindow",
                   static_cast<void (App::Slots::PopUpsController::*)()>(&App::Slots::PopUpsController::CloseWindow));
    type.Operation("Dismiss", &App::Slots::PopUpsController::Dismiss);
}
ENGINE_DESCRIBE(App::Slots::AboutPopUp) {}
ENGINE_DESCRIBE(App::Slots::MainMenuController) {}
ENGINE_DESCRIBE(App::Slots::ScreenPU) {}
ENGINE_DESCRIBE(App::Slots::WarningMessController) {
    ENGINE_FIELD(caption);
    ENGINE_FIELD(message);
    ENGINE_FIELD(yesButton);
    ENGINE_FIELD(noButton);
    ENGINE_FIELD(cancelButton);
    type.Operation("Yes_Click", &App::Slots::WarningMessController::Yes_Click);
    type.Operation("Cancel_Click", &App::Slots::WarningMessController::Cancel_Click);
    type.Operation("No_Click", &App::Slots::WarningMessController::No_Click);
}
ENGINE_DESCRIBE(App::Slots::GuiController) { ENGINE_FIELD(MessageWindowBlueprint); }
ENGINE_DESCRIBE(App::Slots::SlotGuiController) {}
ENGINE_DESCRIBE(App::Slots::ShowGuiPopUp) { type.Operation("ShowPopUp", &App::Slots::ShowGuiPopUp::ShowPopUp); }

namespace App::Slots {

namespace {

/// The window's own clip, else the sound master's. A scene without a sound master stays silent.
void PlayWindowSound(const ClipAsset& own, void (SoundMaster::*usual)(float, Callback)) {
    constexpr float Delay = 0.2f; // seconds
    const auto sound = SlotSoundController::Instance;
    if (sound && own)
        sound->PlayClip(Delay, own);
    else if (sound)
        ((*sound).*usual)(Delay, {});
}

}

// Handlers add up and do not replace earlier ones: a hosted popup gets one call from Host and
// another for the caller's callbacks.
void PopUpsController::PopUpInit(Handler opened, Handler closed) {
    if (opened) OpenEvent.Add(std::move(opened));
    if (closed) CloseEvent.Add(std::move(closed));
}

void PopUpsController::ShowWindow(bool playSound) {
    // The flag is never reset, so a second call ends here, before the refill, the sound and the
    // fade.
    if (std::exchange(open, true)) return;
    playOpen = playSound;
    RefreshWindow();
    // The widgets take no input during the fade-in; Open turns them on when it is over.
    SetControlActivity(false);
    if (playOpen) PlayWindowSound(openClip, &SoundMaster::SoundPlayOpenWindow);
    m_Opening = StartRunlet(Open());
}

Runlet PopUpsController::Open() {
    co_await FindComponent<GuiFader_v2>()->FadeIn();
    SetControlActivity(true);
    m_IsVisible = true;
    OpenEvent.Raise(this);
}

void PopUpsController::CloseWindow(bool playSound) {
    if (std::exchange(close, true)) return;
    playClose = playSound;
    // Without this stop, a window closed during its fade-in would have both fades at work on it,
    // and Open would later turn its widgets on again and raise OpenEvent. Such a window never
    // raises OpenEvent.
    m_Opening.Stop();
    SetControlActivity(false);
    if (playClose) PlayWindowSound(closeClip, &SoundMaster::SoundPlayCloseWindow);
    StartRunlet(Close());
}

Runlet PopUpsController::Close() {
    // At a time scale below 1, such as 0 in a paused game, the fade-out is skipped and the window
    // closes straight away.
    if (engine::Time::Scale() >= 1) co_await FindComponent<GuiFader_v2>()->FadeOut();
    m_IsVisible = false;
    // This comes last because the host's handler destroys the window's node; nothing after it may
    // rely on the window.
    CloseEvent.Raise(this);
}

void WarningMessController::SetMessage(const std::string& captionText, const std::string& messageText, bool hasYes,
                                       bool hasCancel, bool hasNo) {
    SetTextString(caption, captionText);
    SetTextString(message, messageText);
    SetShown(yesButton, hasYes);
    SetShown(cancelButton, hasCancel);
    SetShown(noButton, hasNo);
}

void WarningMessController::Reply(MessageAnswer answer) {
    // The first answer counts. A further one, given while the box fades out, neither replaces it
    // nor closes the box again.
    if (m_Answer == MessageAnswer::None) m_Answer = answer;
    CloseWindow();
}

Ref<PopUpsController> GuiController::CreateWindow(const Held<Blueprint>& blueprint, const Node& parent,
                                                  std::optional<Vector2> position) {
    if (!blueprint) return {};
    const Node window = blueprint->Instantiate(parent);
    // The template must carry a GuiFader_v2, which is used here unchecked. Placing comes before
    // ShowWindow because the fader's moves and scalings start from the position stored now.
    window->FindComponent<GuiFader_v2>()->PlacePanel(position);
    return window->FindComponent<PopUpsController>();
}

void GuiController::Host(const Ref<PopUpsController>& popUp) {
    PopupsList.Add(popUp);
    popUp->PopUpInit({}, [this](const Ref<PopUpsController>& closed) {
        PopupsList.Remove(closed);
        closed->Sceneling()->Destroy();
    });
}

Ref<PopUpsController> GuiController::ShowPopUp(const Held<Blueprint>& blueprint, const Node& parent,
                                               std::optional<Vector2> position, Callback openCallBack,
                                               Callback closeCallBack) {
    const auto popUp = CreateWindow(blueprint, parent, position);
    if (!popUp) return {};
    Host(popUp);
    // An empty callback becomes an empty handler, which PopUpInit leaves out. If it were wrapped
    // like the others, the event would call an empty function.
    const auto handler = [](Callback call) -> PopUpsController::Handler {
        if (!call) return {};
        return [call](const Ref<PopUpsController>&) { call(); };
    };
    popUp->PopUpInit(handler(std::move(openCallBack)), handler(std::move(closeCallBack)));
    popUp->ShowWindow();
    return popUp;
}

GuiController::Box GuiController::ShowMessageWithYesNoCloseButton(const Held<Blueprint>& blueprint, Text caption,
                                                                  Text message, Callback yes, Callback cancel,
                                                                  Callback no) {
    const Box box = CreateWindow(blueprint, Sceneling()).As<WarningMessController>();
    if (!box) return {};
    // Hosting comes before the caller's close handler is added, so that the callback finds the box
    // already unlisted and may open the next one.
    Host(box);
    box->SetMessage(caption, message, bool(yes), bool(cancel), bool(no));
    // The box raises this itself, so it is still in memory.
    box->PopUpInit({}, [sender = box.Get(), byAnswer = std::array{Callback(), yes, cancel, no}](const auto&) {
        // The array follows the order of MessageAnswer: None 0, Yes 1, Cancel 2, No 3. A box
        // closed without an answer picks the empty callback at 0 and runs nothing. A change to the
        // enum's order must be repeated in the array.
        if (const Callback& call = byAnswer[size_t(sender->Answer())]) call();
    });
    box->ShowWindow();
    return box;
}

GuiController::Box GuiController::ShowMessage(const Held<Blueprint>& blueprint, Text caption, Text message,
                                              float showTime, Callback completeCallBack) {
    const Box box = ShowMessageWithYesNoCloseButton(blueprint, caption, message, {}, {}, {});
    CallLater(showTime, [box, completeCallBack] {
        // The callback runs when the time is up even if the box has been closed before, and ahead
        // of the closing if it has not.
        if (completeCallBack) completeCallBack();
        if (box) box->CloseWindow();
    });
    return box;
}

void SlotGuiController::OnObjectCreated() {
    // Only the instance that wins the claim changes the frame rate and remembers the old one. With
    // 60 before, it stores 60, sets 35 and puts 60 back when destroyed. A rejected instance stores
    // nothing and so restores nothing.
    if (Claim(this)) m_FrameRateBefore = std::exchange(engine::Quality::Current().frameRate, FrameRate);
}

void SlotGuiController::OnObjectDestroyed() {
    if (m_FrameRateBefore) engine::Quality::Current().frameRate = *m_FrameRateBefore;
}

}
