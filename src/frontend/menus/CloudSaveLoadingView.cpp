/*
 * Runs a cloud synchronization and then a load as a small state machine, with a countdown on the
 * button. OnShow starts it, each refresh of the controller takes at most one step through Advance,
 * and the outcome ends in Finish. Success, or a cloud save that is not enabled, closes the dialog
 * at once; a failure or the overall timeout leaves it open for a few seconds with the button
 * enabled. OnClose writes the result into the context and raises it to whoever asked. The view
 * only copies changed values to its widgets.
 */
#include "frontend/menus/CloudSaveLoadingView.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/TextColors.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/cloud/EssentialOnLoadSynchronizer.h"
#include "foundation/save/cloud/ICloudDataSynchronizer.h"

ENGINE_DESCRIBE(App::CloudSaveLoadingView) {
    ENGINE_FIELD(m_Text);
    ENGINE_FIELD(m_ButtonYes);
}
ENGINE_DESCRIBE(App::CloudSaveLoadingViewController) {}

namespace App {

void CloudSaveLoadingView::OnShow(bool resume) {
    BaseView::OnShow(resume);
    // OnRefresh writes the caption through this reference, so it must be found before
    // ButtonYesText is first shown.
    m_TextButtonYes = m_ButtonYes->FindInChildren<engine::Text>(true);
    m_ButtonYes->Select();
}

void CloudSaveLoadingView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    inputs.OnClick(m_ButtonYes, Close);
}

void CloudSaveLoadingView::OnRefresh(bool) {
    if (VarIsDirty(Message)) m_Text->SetText(Message.Value());
    if (VarIsDirty(IsInteractableCloseButton)) m_ButtonYes->SetInteractable(IsInteractableCloseButton.Value());
    if (VarIsDirty(ButtonYesText)) m_TextButtonYes->SetText(ButtonYesText.Value());
}

void CloudSaveLoadingViewController::OnShow(bool resume) {
    if (!context) return;
    if (resume) return CheckIsClose(); // what its answer led to is over
    m_OnLoadSynchronizer = DontDestroyOnLoadManager::GetComponent<IOnLoadCloudSynchronizer>();
    view->Message.SetValue(LocalizationManager::GetLocalizedText(4195));
    view->ButtonYesText.SetValue(LocalizationManager::GetLocalizedText(4179));
    // The player cannot leave while the cloud is being asked; SetCloseButton enables the button
    // again when the wait ends.
    view->IsInteractableCloseButton.SetValue(false);
    view->Close = [this] { OnClose(); };
    m_Time = m_SynchronizationTime = 0;
    if (m_OnLoadSynchronizer) {
        m_OnLoadSynchronizer->ResetState(); // an answer from before says nothing about what the cloud holds now
        m_OnLoadSynchronizer->Initialize();
    }
    if (const auto saves = app->Scene()->Saves()) saves->TrySynchronize();
    m_CurrentState = State::TrySynchronize;
    m_IsWaitingActive = true;
}

// With both flags off, a further refresh neither advances the states nor closes the dialog.
void CloudSaveLoadingViewController::OnHide(bool) {
    m_IsWaitingActive = m_IsAutoCloseActive = false;
    view->Close = {};
    SetCloseButton();
}

void CloudSaveLoadingViewController::OnRefresh(bool) {
    // A long frame counts as one second at most, so a hitch of 20 seconds cannot use up the 15
    // seconds allowed for an answer.
    const float delta = std::min(engine::Time::UnscaledDelta(), 1.f);
    if (m_IsWaitingActive) Advance(delta);
    // Asked again because Advance may have just ended the wait through Finish, which has reset
    // m_Time for the closing countdown.
    if (m_IsWaitingActive) {
        m_Time += delta;
        if (m_Duration < m_Time)
            StartAutoClose();
        else
            view->ButtonYesText.SetValue(std::to_string(int(m_Duration - m_Time)));
    }
    // After a timeout this already runs in the same refresh, so the countdown replaces the caption
    // that SetCloseButton has just set. Fractions are cut off: 0.5 seconds into 3, it reads 2.
    if (!m_IsAutoCloseActive) return;
    m_Time += delta;
    if (m_Time > m_AutoCloseDuration) {
        m_Time = 0;
        m_IsAutoCloseActive = false;
        OnClose();
    } else {
        view->ButtonYesText.SetValue(std::to_string(int(m_AutoCloseDuration - m_Time)));
    }
}

// LoadWaiting falls under the default: nothing moves until the answer to Load changes the state or
// the overall time runs out.
void CloudSaveLoadingViewController::Advance(float delta) {
    switch (m_CurrentState) {
    case State::TrySynchronize: return CheckSynchronization(delta);
    case State::SynchronizeSuccess: m_CurrentState = State::TryLoad; return;
    case State::TryLoad: return Load();
    case State::SynchronizeFailed:
    case State::LoadSuccess:
    case State::LoadFailed:
    case State::NotEnableCloudSave: return Finish();
    default: return;
    }
}

// After 15 seconds without an answer the request is repeated once, as attempts 0 is below the
// maximum of 1; after 15 more the state becomes SynchronizeFailed. That leaves about half of the
// 60 seconds for loading.
void CloudSaveLoadingViewController::CheckSynchronization(float delta) {
    if (!m_OnLoadSynchronizer) return void(m_CurrentState = State::SynchronizeFailed);
    if (m_OnLoadSynchronizer->IsSynchronizeCompleted())
        return OnSynchronizeCompleted(m_OnLoadSynchronizer->IsSynchronizeSuccess());
    m_SynchronizationTime += delta;
    if (m_SynchronizationTime <= m_SynchronizeDuration) return;
    if (m_SynchronizeAttempts >= m_SynchronizeMaxAttempts) return void(m_CurrentState = State::SynchronizeFailed);
    if (const auto saves = app->Scene()->Saves()) saves->TrySynchronize();
    m_SynchronizationTime = 0;
    ++m_SynchronizeAttempts;
}

void CloudSaveLoadingViewController::Load() {
    // Set before asking, because the answer can come at once, as in the branch without saves, and
    // must not be overwritten.
    m_CurrentState = State::LoadWaiting;
    // The answer may arrive after the controller is gone, so it holds a reference that it checks
    // instead of a bare this.
    const auto answer = [self = engine::Ref(this)](CloudLoadTypeState state) {
        if (!self) return;
        if (state == CloudLoadTypeState::Success) self->m_CurrentState = State::LoadSuccess;
        if (state == CloudLoadTypeState::Failed) self->m_CurrentState = State::LoadFailed;
        if (state == CloudLoadTypeState::NotEnableClodSave) self->m_CurrentState = State::NotEnableCloudSave;
    };
    if (const auto saves = app->Scene()->Saves())
        saves->TryLoad(answer);
    else
        answer(CloudLoadTypeState::Failed);
}

void CloudSaveLoadingViewController::Finish() {
    m_IsWaitingActive = m_IsAutoCloseActive = false;
    m_Time = m_SynchronizationTime = 0;
    m_SynchronizeAttempts = 0;
    SetCloseButton();
    const LocalizationManager& texts = LocalizationManager::Instance();
    if (m_CurrentState == State::LoadSuccess || m_CurrentState == State::NotEnableCloudSave) {
        view->Message.SetValue(texts.GetColoredText(4193, {0, 1, 0, 1}));
        return OnClose();
    }
    view->Message.SetValue(texts.GetColoredText(4194, TextColors::Refusal));
    StartAutoClose();
}

void CloudSaveLoadingViewController::StartAutoClose() {
    m_IsWaitingActive = false;
    m_IsAutoCloseActive = true;
    m_Time = 0;
    SetCloseButton();
}

void CloudSaveLoadingViewController::SetCloseButton() {
    view->IsInteractableCloseButton.SetValue(true);
    view->ButtonYesText.SetValue(LocalizationManager::GetLocalizedText(4179));
}

// The result is OK only if the state is LoadSuccess at this moment. A disabled cloud save closes
// just as quickly but reports Close, as failures do.
void CloudSaveLoadingViewController::OnClose() {
    m_IsAutoCloseActive = false;
    context->Result = m_CurrentState == State::LoadSuccess ? DialogResult::OK : DialogResult::Close;
    CheckIsClose();
    RiseOnViewResult();
}

}
