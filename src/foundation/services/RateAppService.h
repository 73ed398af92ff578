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
    /// Asks whoever has played long enough; false when there is no reason to ask now.
    bool TryReview(bool isShowNested);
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
};

}
