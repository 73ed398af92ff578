/*
 * Decides when to ask the player for a rating and carries out the answer. `RateAppController`
 * counts play time in the history save and judges whether a prompt is due; `RateAppService`
 * outlives the scenes, feeds it the frame time and shows the prompt through the current scene's
 * `MvcApp`. `SceneLoaded` has to supply the save and the app first. A request made without an app
 * is remembered and tried again when the next main scene loads.
 */
#include "foundation/services/RateAppService.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/platform/Platform.h"
#include "foundation/app/VersionInfo.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/DialogContexts.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"

ENGINE_DESCRIBE(App::RateAppService) {}

namespace App {

namespace {

const RateAppSettings& RatingSettings() { return SettingsManager::GameSettings()->RateAppSettings; }

/// "1.10-7" gives 1, 10, 7, so that it compares greater than "1.9-8".
std::vector<int64_t> VersionNumbers(const std::string& version) {
    // A digit extends the last number and any other character starts a new one, so "1..2" gives 1,
    // 0, 2. The cap keeps a long run of digits from overflowing. Vectors compare number by number
    // and a shorter one that matches so far is less, which puts "1.2" before "1.2.0".
    std::vector<int64_t> numbers{0};
    for (const char c : version)
        if (c >= '0' && c <= '9')
            numbers.back() = std::min<int64_t>(numbers.back() * 10 + (c - '0'), INT32_MAX);
        else
            numbers.push_back(0);
    return numbers;
}

}

// Needs the history save, which `SceneLoaded` passes on before it sets the app that `OnFrame`
// waits for.
void RateAppController::Update(float unscaledDelta) {
    RateAppStateInfo& state = m_HistorySaveEntity->rateAppStateInfo;
    const float goal = float(RatingSettings().PlayDurationInSeconds());
    if (!state.IsActive() || state.PlayTime() >= goal || state.RepeatCount() > RatingSettings().MaxRepeat()) return;
    state.SetPlayTime(state.PlayTime() + unscaledDelta);
    m_StepElapsed += unscaledDelta;
    // Saving waits until more than one time step has passed, so a sudden end loses little more
    // than a step. Reaching the goal saves at once, because the check above stops the counting
    // from the next call on.
    if (m_StepElapsed <= RatingSettings().SaveTimeStep() && state.PlayTime() < goal) return;
    m_StepElapsed = 0;
    m_HistorySaveEntity->SaveRateStateInfo();
}

bool RateAppController::CanShowRateMyApp() const {
    if (!m_HistorySaveEntity) return false;
    const RateAppStateInfo& state = m_HistorySaveEntity->rateAppStateInfo;
    // A rating holds for its version and older ones. After rating "1.9-8", version "1.10-7" counts
    // as not yet rated.
    const bool isRated =
        !state.VersionLastRated().empty() &&
        VersionNumbers(VersionInfo::GetAppVersionWithBuildNumber()) <= VersionNumbers(state.VersionLastRated());
    return state.IsActive() && !isRated && state.RepeatCount() < RatingSettings().MaxRepeat() &&
           state.PlayTime() >= float(RatingSettings().PlayDurationInSeconds());
}

bool RateAppController::IsLastPrompt() const {
    // With a maximum of 3, prompts come at repeat counts 0, 1 and 2, and the one at 2 is the last.
    return m_HistorySaveEntity->rateAppStateInfo.RepeatCount() >= RatingSettings().MaxRepeat() - 1;
}

void RateAppController::DidClickOnRemindLaterButton() {
    RateAppStateInfo& state = m_HistorySaveEntity->rateAppStateInfo;
    // The whole play time must be earned again before the next prompt, and the raised count brings
    // the last one nearer.
    state.SetPlayTime(0);
    state.SetRepeatCount(state.RepeatCount() + 1);
    m_StepElapsed = 0;
    m_HistorySaveEntity->SaveRateStateInfo();
}

void RateAppController::DidClickOnCancelButton() {
    m_HistorySaveEntity->rateAppStateInfo.SetPlayTime(0);
    // An inactive state stops both the counting in `Update` and the prompt.
    m_HistorySaveEntity->rateAppStateInfo.SetIsActive(false);
    m_HistorySaveEntity->SaveRateStateInfo();
}

void RateAppController::DidClickOnOkButton() {
    m_HistorySaveEntity->rateAppStateInfo.SetIsActive(false);
    // The version is kept apart from the active flag, so `CanShowRateMyApp` still knows of the
    // rating if the state becomes active again.
    m_HistorySaveEntity->rateAppStateInfo.SetVersionLastRated(VersionInfo::GetAppVersionWithBuildNumber());
    m_HistorySaveEntity->SaveRateStateInfo();
}

void RateAppService::OnObjectCreated() {
    if (DontDestroyOnLoadManager::HasInstance<RateAppService>()) return Sceneling()->Destroy();
    Sceneling()->SetParent({});
    DontDestroyOnLoadManager::DontDestroyOnLoad(this);
}

void RateAppService::SceneLoaded(const LoadedSceneData& data) {
    // Additive scenes and those without saves change nothing, and a remembered request goes on
    // waiting.
    if (data.IsAdditive || !data.Scene || !data.Scene->Saves()) return;
    HistorySaveEntity& history = data.Scene->Saves()->historySave;
    m_Controller.Initialize(&history);
    m_MvcApp = data.Scene->GetSceneObject<MvcApp>();
    m_GameConfig = data.Scene->GameData()->GameConfig();
    if (!history.rateAppStateInfo.IsActive() && RatingSettings().IsResetOnChangeAppVersion()) {
        history.rateAppStateInfo.Reset();
        history.SaveRateStateInfo();
    }
    // The flag is cleared before the call, since `TryReview` sets it again if this scene has no
    // app either.
    if (std::exchange(m_IsRequestTryReview, false)) TryReview(true);
}

void RateAppService::SceneUnloading(const SceneData& data) {
    // The app goes with its scene. Without it the play time stands still and a request is put off.
    if (!data.IsAdditive) m_MvcApp = {};
}

void RateAppService::OnFrame(float) {
    if (m_MvcApp) m_Controller.Update(engine::Time::UnscaledDelta());
}

bool RateAppService::TryReview(bool isShowNested) {
    // Only a missing app puts a request off. One refused because the prompt is already open or not
    // yet due is forgotten.
    m_IsRequestTryReview = !m_MvcApp;
    if (!m_MvcApp || m_MvcApp->ViewsManager()->CompareActiveViewType(PanelType::RateAppPrompt) ||
        !m_Controller.CanShowRateMyApp())
        return false;
    ShowPrompt(isShowNested);
    return true;
}

void RateAppService::ShowPrompt(bool isNested) {
    // With the dialog switched off, a due prompt counts as a yes and leads straight to the review
    // page.
    if (!RatingSettings().ShowPromptDialog()) return OnAnswer(DialogResult::Yes);
    const bool isLast = m_Controller.IsLastPrompt();
    const auto context = std::make_shared<RateAppPromptViewContext>(3001, isLast, !isLast);
    context->OnViewResult.Add(this,
                              [this](engine::Ref<RateAppPromptViewContext> answered) { OnAnswer(answered->Result); });
    const auto views = m_MvcApp->ViewsManager();
    if (isNested) return void(views->ShowNestedView(PanelType::RateAppPrompt, context));
    // A menu has no gameplay screen to fall back to.
    context->SetShowViewAfterClosing(views->DefaultViewType(), {}, false);
    views->ShowView(PanelType::RateAppPrompt, context);
}

// A result other than these three changes nothing, so the prompt remains due.
void RateAppService::OnAnswer(DialogResult result) {
    if (result == DialogResult::Yes) ShowReviewWindow(true);
    if (result == DialogResult::No) m_Controller.DidClickOnCancelButton();
    if (result == DialogResult::Later) m_Controller.DidClickOnRemindLaterButton();
}

void RateAppService::ShowReviewWindow(bool isRequiredCallController) {
    if (!m_GameConfig) return;
    // The answer is saved before the link opens, so it is kept even if the player does not come
    // back to the game. It is also saved when there is no address to open.
    if (isRequiredCallController) m_Controller.DidClickOnOkButton();
    if (const std::string url = m_GameConfig->RateAppDataSettings().URL(); !url.empty())
        engine::Platform::OpenLink(url);
}

}
