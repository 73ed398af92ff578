/*
 * Takes the player through sign-in, loading and synchronising of achievements, then closes itself
 * after a short countdown. The controller advances at most one state per refresh by polling the
 * services, and writes the outcome into the view's variables. The view copies a variable to its
 * widget only when it is dirty. A single clock, m_Time, first measures the overall limit and is
 * then reset to time the countdown, so the two phases cannot overlap.
 */
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/loop/Time.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/AchievementsLoadingViewContext.h"
#include "foundation/input/InputActions.h"
#include "foundation/services/AchievementService.h"
#include "foundation/services/GamePlayService.h"
#include "world/gui/BaseController.h"

namespace App {

/// Tells how far signing in and synchronising the achievements have come.
class AchievementsLoadingView final : public BaseView {
    ENGINE_TYPE(AchievementsLoadingView)
public:
    PanelType GetViewType() const override { return PanelType::AchievementsLoading; }
    bool IsGameplayView() const override { return false; }

    StringVar Message{""}, ButtonYesText{""};
    BoolVar IsInteractableCloseButton{false};
    std::function<void()> Close;

private:
    void OnRefresh(bool) override {
        if (VarIsDirty(Message)) m_Text->SetText(Message.Value());
        if (VarIsDirty(ButtonYesText)) m_ButtonYes->FindInChildren<engine::Text>(true)->SetText(ButtonYesText.Value());
        if (VarIsDirty(IsInteractableCloseButton)) m_ButtonYes->SetInteractable(IsInteractableCloseButton.Value());
    }
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        inputs.OnClick(m_ButtonYes, Close);
    }

    engine::Ref<engine::Text> m_Text;
    engine::Ref<engine::Button> m_ButtonYes;
};

// States run Login, Load, Synchronize, Completed, AutoClose, with Error leading to AutoClose from
// any of the first three. When the services have already finished, the first refresh reaches Load,
// the second Synchronize, the third Completed and the fourth starts the countdown.
class AchievementsLoadingViewController final
    : public BaseController<AchievementsLoadingView, AchievementsLoadingViewContext> {
    ENGINE_TYPE(AchievementsLoadingViewController)
private:
    enum class InternalState : int32_t { None, Login, Load, Synchronize, Error, Completed, AutoClose };

    void OnShow(bool) override {
        Say(4195);
        view->ButtonYesText.SetValue(LocalizationManager::GetLocalizedText(4179));
        view->IsInteractableCloseButton.SetValue(false);
        view->Close = [this] { OnClose(); };
        m_Time = 0;
        m_GamePlayService = DontDestroyOnLoadManager::GetComponent<GamePlayService>();
        m_State = InternalState::Login;
    }
    void OnRefresh(bool) override {
        // Runs before the clock is moved, so a countdown started here is already ticking in this
        // same refresh. With 3 seconds and a frame of 0.016, the button goes straight to
        // int(2.984), which is 2, then 1, then 0.
        Advance();
        // The cap keeps one long stall, such as a 40 second hitch, from using up the whole 30
        // second limit in a single refresh.
        m_Time += std::min(engine::Time::UnscaledDelta(), 1.f);
        if (m_State == InternalState::AutoClose) {
            if (m_Time > m_AutoCloseDuration) return OnClose();
            view->ButtonYesText.SetValue(std::to_string(int(m_AutoCloseDuration - m_Time)));
        } else if (m_Time > m_Duration) {
            // The limit covers all steps together, not each one. Entering AutoClose also ends the
            // polling, so a service that finishes later no longer changes the message. This is the
            // only path that enables the button; after success or an error the countdown alone
            // closes the view.
            StartAutoClose(m_CommonAutoCloseDuration);
            view->IsInteractableCloseButton.SetValue(true);
            view->ButtonYesText.SetValue(LocalizationManager::GetLocalizedText(4179));
        } else {
            view->ButtonYesText.SetValue(std::to_string(std::lrint(m_Duration - m_Time)));
        }
    }
    void Advance() {
        using Service = AchievementService;
        switch (m_State) {
        case InternalState::Login: return Login();
        case InternalState::Load:
            return Follow(Service::LoadState(), {4229, 4227, 4226, 4228}, Service::LoadErrorCode(),
                          Service::LoadAchievements, InternalState::Synchronize);
        case InternalState::Synchronize:
            return Follow(Service::SynchronizeState(), {4230, 4232, 4231, 4233}, Service::SynchronizeErrorCode(),
                          Service::Synchronize, InternalState::Completed);
        case InternalState::Error: return StartAutoClose(m_CommonAutoCloseDuration);
        case InternalState::Completed: return StartAutoClose(m_SuccessAutoCloseDuration);
        default: return;
        }
    }
    void Login() {
        using enum GamePlayServiceState;
        static constexpr int textIDs[] = {4219, 4221, 4222, 4223, 4225, 4224, 4220}; // by state
        // A missing service counts as NotAvailable and so ends in Error. It also means that None
        // can only come from a real service, which is why SetCheckState needs no null check.
        const GamePlayServiceState state = m_GamePlayService ? m_GamePlayService->State() : NotAvailable;
        Say(textIDs[int(state)]);
        if (state == None) m_GamePlayService->SetCheckState();
        // States not named in these branches leave m_State at Login, so the service is asked again
        // on the next refresh.
        if (state == Authenticated) m_State = InternalState::Load;
        if (state == NotAvailable || state == Error) m_State = InternalState::Error;
    }
    /// One step of the service; `textIDs` are by its state.
    void Follow(AchievementActionState state, std::array<int, 4> textIDs, int errorCode, void (*start)(),
                InternalState next) {
        Say(textIDs[size_t(state)],
            state == AchievementActionState::Error ? engine::Format(" ErrorCode = {0}.", errorCode) : "");
        // Called on each refresh for as long as the service still reports None. A service that is
        // already Completed is not started again and passes straight to the next state.
        if (state == AchievementActionState::None) start();
        if (state == AchievementActionState::Completed) m_State = next;
        if (state == AchievementActionState::Error) m_State = InternalState::Error;
    }
    void Say(int textID, const std::string& suffix = {}) {
        view->Message.SetValue(LocalizationManager::GetLocalizedText(textID) + suffix);
    }
    void StartAutoClose(float seconds) {
        m_AutoCloseDuration = seconds;
        // The clock still holds the time spent on the earlier steps. Without the reset, 10 seconds
        // of loading would already exceed a 3 second countdown and the view would close at once.
        m_Time = 0;
        m_State = InternalState::AutoClose;
    }
    void OnClose() {
        // Reached from both the button and the countdown. State None makes Advance do nothing from
        // here on.
        m_State = InternalState::None;
        const bool hasMainMenu = bool(viewsManager->GetView(PanelType::MainMenu));
        viewsManager->ShowView(hasMainMenu ? PanelType::MainMenu : viewsManager->DefaultViewType());
        // Told only after the next view has been requested. Both the context and its callback are
        // optional.
        if (context && context->OnCloseView) context->OnCloseView(*context);
    }

    float m_Duration = 30;                                               ///< seconds before it gives up
    float m_SuccessAutoCloseDuration = 1, m_CommonAutoCloseDuration = 3; ///< seconds
    float m_Time = 0, m_AutoCloseDuration = 0;
    engine::Ref<GamePlayService> m_GamePlayService;
    InternalState m_State = InternalState::None;
};

}

ENGINE_DESCRIBE(App::AchievementsLoadingView) {
    ENGINE_FIELD(m_Text);
    ENGINE_FIELD(m_ButtonYes);
}
// The three durations are neither described here nor assigned by any method, so their initialisers
// decide them.
ENGINE_DESCRIBE(App::AchievementsLoadingViewController) {}
