/*
 * Holds the base templates for the screens of both aerial games, each fixed to a panel type at
 * compile time. AerialView clears the city's HUD away when shown. On it build a selection screen,
 * which passes input on to four callbacks, and a run screen with a clock and an exit button.
 * Whoever creates a screen supplies the callbacks, so the templates know nothing of the game
 * behind them. Two helpers make a course's title and the question whether to give up.
 */
#pragma once
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/BaseView.h"
#include "foundation/gui/GlobalVars.h"
#include "foundation/gui/HudItems.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/SharedGui.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/DialogContextBase.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/save/CurrencyType.h"
#include "world/gui/BaseController.h"

// What the screens of the two aerial games share.

namespace App {

/// A screen over the running aerial scene, without the city's HUD.
template <PanelType Type>
class AerialView : public BaseView {
public:
    using Action = std::function<void()>;
    using Button = engine::Ref<engine::Button>;
    using Label = engine::Ref<engine::Text>;

    PanelType GetViewType() const override { return Type; }
    bool IsGameplayView() const override { return true; }

protected:
    // The base class goes first, so that the switches below have the last word on what is visible.
    void OnShow(bool resume) override {
        BaseView::OnShow(resume);
        SharedGui& items = *shared;
        SetActive({&items.PlayerStatsSnippet(), &items.crimeMeterSnippet, &items.WeaponSnippet(), &items.miniMap,
                   &items.fastMissionSnippet, &items.flyButton, &items.interactiveMenuControl,
                   &items.playersGuideButton, &items.crosshair, &items.vehicleButton, &items.vehicleControlButtons,
                   &items.pauseButton, &items.leftJoystick},
                  false);
        // On Switch and PC the score is hidden on all these screens; elsewhere it is hidden only
        // during the selection.
        items.scoreSnippet.SetActive(!InputModeProvider::IsSwitchOrPC() && Type != PanelType::AerialMinigamesSelection);
    }
    // The handler keeps a reference to `action`, not a copy. Pass a member that outlives the
    // binding, such as OnExitClick, and not a lambda written in the call, which would become a
    // temporary. In return, a callback assigned later still takes effect.
    void Bind(const Button& button, const Action& action) {
        inputs.OnClick(button, [&action] { action(); });
    }
};

/// Steps through a list with two arrows, the shoulder buttons or the stick.
template <PanelType Type>
class AerialSelectionView : public AerialView<Type> {
public:
    // All four must be set before input arrives, because calling an empty std::function throws.
    std::function<void()> SelectItem, Back, NextItem, PrevItem;
    bool LockingCursor() const override { return false; }
    bool IgnoreEventSystem() const override { return true; }

protected:
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        // `this->` is needed because the base class depends on the template parameter, so its
        // members are not found by their bare names.
        const auto& input = this->m_input;
        if (!input) return;
        auto& inputs = this->inputs;
        inputs.OnClick(input->Yes, [this] { SelectItem(); });
        inputs.OnClick(input->No, [this] { Back(); });
        inputs.OnClick(input->AltGUI_RB, [this] { NextItem(); });
        inputs.OnClick(input->AltGUI_LB, [this] { PrevItem(); });
        inputs.OnStick(input->Joystick, Axes2UsedDirection::Right, [this] { NextItem(); });
        inputs.OnStick(input->Joystick, Axes2UsedDirection::Left, [this] { PrevItem(); });
    }
};

/// The HUD of a run, with its clock.
template <PanelType Type>
class AerialRunView : public AerialView<Type> {
public:
    bool LockingCursor() const override { return true; }

    std::function<void()> OnExitClick;
    float time = 0; ///< seconds

protected:
    // The subscription holds its own copy of `answer`, so the caller's may go away. Both payloads
    // of the message are dropped.
    void On(engine::Name message, std::function<void()> answer) {
        ServiceLocator::SubscribeMessage(message, this,
                                         [answer](const engine::Payload&, const engine::Payload&) { answer(); });
    }
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        this->Bind(exitButton, OnExitClick);
        if (this->m_input) this->inputs.OnClick(this->m_input->Pause, [this] { OnExitClick(); });
    }
    void OnFrame(float deltaTime) override {
        if (timeCounting) time += deltaTime;
        // Compares whole seconds, so the label is rewritten about once a second and not in each
        // frame. At 75.4 seconds it reads "1:15". Only the last digit of the minutes is kept: 605
        // seconds give 10 % 10 = 0 and thus "0:05".
        if (std::exchange(m_ShownSeconds, int(time)) != int(time))
            timeText->SetText(engine::FormatFixed("{0}:{1:00}", int(time) / 60 % 10, int(time) % 60));
    }
    // Leaves the label alone; the next OnFrame notices that the second has changed and rewrites
    // it.
    void ResetClock(bool isCounting) { time = 0, timeCounting = isCounting; }

    engine::Ref<engine::Text> timeText;
    engine::Ref<engine::Button> exitButton;
    bool timeCounting = false;

private:
    // No clock shows -1, so the first OnFrame writes the label even at 0 seconds.
    int m_ShownSeconds = -1;
};

/// "2. Canyon"
inline std::string CourseTitle(int index, int nameID) {
    // `index` counts from zero, so the title above belongs to index 1.
    return engine::Format("{0}. {1}", index + 1, LocalizationManager::GetLocalizedText(nameID));
}

/// Asks whether to give up the run. The dialog returns to `hud` unless `onYes` shows something else.
inline std::shared_ptr<YesNoViewContext> AskToGiveUp(engine::Object* owner, PanelType hud,
                                                     std::function<void()> onYes) {
    constexpr int QuestionTextID = 11402;
    const auto question = std::make_shared<YesNoViewContext>();
    question->SetMessage(QuestionTextID);
    question->SetShowViewAfterClosing(hud, {}, false);
    question->OnViewResult.Add(owner, [onYes](const engine::Ref<YesNoViewContext>& answered) {
        if (answered->Result != DialogResult::Yes) return;
        // Dropped before onYes runs, so that after a Yes the dialog no longer leads back to `hud`.
        // With any other result the way back stays in place.
        answered->ShowViewTypeAfterClosing.reset();
        onYes();
    });
    // Sent only when the text, the way back and the handler are set, so that even an immediate
    // answer is handled.
    ServiceLocator::SendMessage(MessageID::DialogView::ShowDialogView, owner, question);
    return question;
}

}
