#pragma once
#include "foundation/gui/PanelType.h"
#include "world/gui/DialogBaseController.h"

namespace engine {
class Button;
}

namespace App {

class IOnLoadCloudSynchronizer;

/// Tells that the cloud is being asked, and how long the player may have to wait.
class CloudSaveLoadingView final : public BaseView {
    ENGINE_TYPE(CloudSaveLoadingView)
public:
    PanelType GetViewType() const override { return PanelType::CloudSaveLoading; }
    bool IsGameplayView() const override { return false; }

    StringVar Message{""}, ButtonYesText{""};
    BoolVar IsInteractableCloseButton{false};
    std::function<void()> Close; ///< the controller's

private:
    void OnShow(bool resume) override;
    void OnRegisterInputs() override;
    void OnRefresh(bool force) override;

    engine::Ref<engine::Text> m_Text, m_TextButtonYes;
    engine::Ref<engine::Button> m_ButtonYes;
};

/// Synchronises with the cloud, reads the progress it holds, and closes.
class CloudSaveLoadingViewController final
    : public DialogBaseController<CloudSaveLoadingView, CloudSaveLoadingViewContext> {
    ENGINE_TYPE(CloudSaveLoadingViewController)
public:
    enum class State : int32_t {
        None,
        Waiting,
        TrySynchronize = 5,
        SynchronizeSuccess,
        SynchronizeFailed,
        TryLoad,
        LoadSuccess,
        LoadFailed,
        LoadWaiting,
        NotEnableCloudSave
    };
    State CurrentState() const { return m_CurrentState; }

    // News from elsewhere
    void OnSynchronizeCompleted(bool isSuccess) {
        m_CurrentState = isSuccess ? State::SynchronizeSuccess : State::SynchronizeFailed;
    }
    void OnSynchronizeSuccess() { m_CurrentState = State::TryLoad; }
    void OnSynchrozationFailed() { Finish(); }
    void OnLoadSuccess() { Finish(); }
    void OnLoadFailed() { Finish(); }
    void OnNotEnabledCloudSave() { Finish(); }

private:
    void OnShow(bool resume) override;
    void OnHide(bool suspend) override;
    void OnRefresh(bool force) override;
    void Advance(float delta);
    void CheckSynchronization(float delta);
    void Load();
    void Finish();
    void StartAutoClose();
    void SetCloseButton();
    void OnClose();
    void RiseOnViewResult() override { context->OnViewResult.Raise(context); }

    float m_Duration = 60; ///< seconds that all of it may take
    float m_Time = 0;      ///< seconds of the waiting, or of the closing
    bool m_IsWaitingActive = false, m_IsAutoCloseActive = false;
    float m_AutoCloseDuration = 3; ///< seconds until it closes by itself after a failure
    engine::Ref<IOnLoadCloudSynchronizer> m_OnLoadSynchronizer;
    float m_SynchronizeDuration = 15; ///< seconds for one answer
    float m_SynchronizationTime = 0;
    int m_SynchronizeAttempts = 0, m_SynchronizeMaxAttempts = 1; ///< after the first
    State m_CurrentState = State::None;
};

}
