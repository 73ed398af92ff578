#include "activities/slots/popups/GuiController.h"
#include "activities/slots/SoundMaster.h"
#include "activities/slots/popups/GuiFader.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"

ENGINE_DESCRIBE(App::Slots::PopUpsController) {
    ENGINE_FIELD(openClip);
    ENGINE_FIELD(closeClip);
    ENGINE_FIELD(playOpen);
    ENGINE_FIELD(playClose);
    type.Operation("CloseWindow", &App::Slots::PopUpsController::CloseWindow);
}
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

constexpr float WindowSoundDelay = 0.2f; // seconds

}

void PopUpsController::ShowWindow() {
    if (std::exchange(open, true)) return;
    RefreshWindow();
    SetControlActivity(false);
    if (playOpen && openClip)
        SlotSoundController::Instance->PlayClip(WindowSoundDelay, openClip);
    else if (playOpen)
        SlotSoundController::Instance->SoundPlayOpenWindow(WindowSoundDelay);
    m_Opening = StartRunlet(Open());
}

Runlet PopUpsController::Open() {
    co_await FindComponent<GuiFader_v2>()->FadeIn();
    SetControlActivity(true);
    m_IsVisible = true;
    OpenEvent.Raise();
}

void PopUpsController::CloseWindow() {
    if (std::exchange(close, true)) return;
    m_Opening.Stop();
    SetControlActivity(false);
    if (playClose && closeClip)
        SlotSoundController::Instance->PlayClip(WindowSoundDelay, closeClip);
    else if (playClose)
        SlotSoundController::Instance->SoundPlayCloseWindow(WindowSoundDelay);
    StartRunlet(Close());
}

Runlet PopUpsController::Close() {
    if (engine::Time::Scale() >= 1) co_await FindComponent<GuiFader_v2>()->FadeOut();
    m_IsVisible = false;
    CloseEvent.Raise();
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
    if (m_Answer == MessageAnswer::None) m_Answer = answer;
    CloseWindow();
}

Ref<PopUpsController> GuiController::CreateWindow(const Held<Blueprint>& blueprint) {
    const auto popUp = blueprint->Instantiate(Sceneling())->FindComponent<PopUpsController>();
    PopupsList.Add(popUp);
    popUp->CloseEvent.Add(this, [this, popUp] {
        PopupsList.Remove(popUp);
        popUp->Sceneling()->Destroy();
    });
    return popUp;
}

Ref<PopUpsController> GuiController::ShowPopUp(const Held<Blueprint>& blueprint, Callback opened, Callback closed) {
    if (!blueprint) return {};
    const auto popUp = CreateWindow(blueprint);
    if (opened) popUp->OpenEvent.Add(this, std::move(opened));
    if (closed) popUp->CloseEvent.Add(this, std::move(closed));
    popUp->ShowWindow();
    return popUp;
}

Ref<WarningMessController> GuiController::ShowMessageWithYesNoCloseButton(const Held<Blueprint>& blueprint,
                                                                          const std::string& caption,
                                                                          const std::string& message, Callback yes,
                                                                          Callback cancel, Callback no) {
    if (!blueprint) return {};
    const auto box = CreateWindow(blueprint).As<WarningMessController>();
    box->SetMessage(caption, message, bool(yes), bool(cancel), bool(no));
    // The box raises this itself, so it is still in memory.
    box->CloseEvent.Add(this, [sender = box.Get(), byAnswer = std::array{Callback(), yes, cancel, no}] {
        if (const Callback& call = byAnswer[size_t(sender->Answer())]) call();
    });
    box->ShowWindow();
    return box;
}

Ref<WarningMessController> GuiController::ShowMessage(const Held<Blueprint>& blueprint, const std::string& caption,
                                                      const std::string& message, float showTime, Callback complete) {
    const auto box = ShowMessageWithYesNoCloseButton(blueprint, caption, message, {}, {}, {});
    CallLater(showTime, [box, complete] {
        if (complete) complete();
        if (box) box->CloseWindow();
    });
    return box;
}

}
