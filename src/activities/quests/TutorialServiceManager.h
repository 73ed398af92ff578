#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/app/startup/TutorialChecks.h"

namespace App {

enum class PanelType : int32_t;
class Quest;
class QuestManager;

/// Runs the first-run tutorial, a chain of ordinary quests that the game configuration lists.
class TutorialServiceManager final : public GameplayManager, public TutorialChecks {
    ENGINE_TYPE(TutorialServiceManager)
public:
    static constexpr const char *ID_QUEST_USE_ABILITY = "Use_Ability",
                                *ID_QUEST_USE_ABILITY_MOBILE = "Use_Ability_Mobile";

    /// The quest that follows the first level-up, for this platform.
    static const char* QUEST_USE_ABILITY();
    /// Records that it is done, once all its quests are.
    static void CheckTutorialState(const Director& director);

    // For the intro camera
    void OnCameraStart(engine::Ref<engine::Sceneling> camera);
    void OnCameraFinished();

private:
    using Payload = engine::Payload;
    static constexpr float m_RestartDuration = 1; ///< seconds before a failed tutorial quest starts again

    void OnInitialize() override;
    void OnDeinitialize() override { Listen(false); }
    void OnFrame(float deltaTime) override;
    void Listen(bool isListening);
    void StartTutorialQuest(bool repositionPlayer);
    void TryActivateTutorialQuests();
    /// To the last checkpoint, or to the beginning.
    void BringBack(Quest& quest) const;
    void TryRepositionPlayer(const std::string& questID) const;
    void OnQuestCompleted(const Payload&, const Payload& settings);
    void OnQuestFailed(const Payload& manager, const Payload&);
    void OnPlayerSpawned(const Payload&, const Payload&) { TryActivateTutorialQuests(); }
    void OnSkipTutorial(const Payload&, const Payload&);
    void OnViewChanged(const Payload&, const Payload& view);

    float m_AutoStartDelay = 60; ///< seconds between one tutorial quest and the next

    engine::Ref<QuestManager> m_QuestManager;
    bool m_IsRequiredRestartTutorialQuest = false;
    float m_RestartTime = 0; ///< seconds since the failure
    bool m_IsRequiredDestroy = false;
    bool m_IsRequiredStartTutorial = false; ///< a quest is due and waits for the gameplay screen
    PanelType m_CurrentPanelType{};
    float m_AutoStartElapsed = 0;
    bool m_IsAutoStartQuest = false;
};

}
