#pragma once
#include "foundation/app/loading/ISceneLoaderListener.h"

namespace App {

class HistorySaveEntity;
class MvcApp;
enum class DialogResult : int32_t;

/// Counts the play time and keeps the player's answers.
class RateAppController {
public:
    void Initialize(const engine::Ref<HistorySaveEntity>& history) { m_HistorySaveEntity = history; }
    void Update(float unscaledDelta);
    bool CanShowRateMyApp() const;
    /// The prompt that comes next is the last: it offers never instead of later.
    bool IsLastPrompt() const;
    void DidClickOnRemindLaterButton();
    void DidClickOnCancelButton();
    void DidClickOnOkButton();

private:
    engine::Ref<HistorySaveEntity> m_HistorySaveEntity;
    float m_StepElapsed = 0; ///< seconds since the last save
};

/// Asks the player for a rating, rarely. Kept across scenes.
class RateAppService final : public engine::Component, public ISceneLoaderListener {
    ENGINE_TYPE(RateAppService)
public:
    /// False when there is no reason to ask now; nobody is asked before he has succeeded at something in this run.
    bool TryReview(bool isShowNested);
    /// Asks over the screen that follows a success, if it is time.
    bool TryReviewAfterSuccess();
    void AskForReviewNow() { ShowPrompt(false); }
    /// The page of the shop; `isRequiredCallController` also counts as a yes to the question.
    void ShowReviewWindow(bool isRequiredCallController);

    void SceneLoading(const SceneData&) override {}
    void SceneLoaded(const LoadedSceneData& data) override;
    void SceneUnloading(const SceneData& data) override;
    void SceneUnloaded(const SceneData& data) override { SceneUnloading(data); }

private:
    void OnObjectCreated() override;
    void OnFrame(float) override;
    void ShowPrompt(bool isNested);
    void OnAnswer(DialogResult result);

    RateAppController m_Controller;
    engine::Ref<MvcApp> m_MvcApp; ///< nothing between scenes
    engine::Ref<IGameConfig> m_GameConfig;
    bool m_IsRequestTryReview = false; ///< waits for a scene with an interface
    bool m_HasSucceeded = false;       ///< since the game was started, or since the last question
};

}
