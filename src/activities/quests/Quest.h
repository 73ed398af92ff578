#pragma once
#include "activities/quests/GameplayObjective.h"
#include "activities/quests/ObjectiveData.h"

namespace App {

class ObjectiveCheckpoint;
class QuestProvider;
class QuestSettingsItem;
struct QuestLine;

/// Runs the objectives below its object one after another, in hierarchy order. Its object is active while it runs.
class Quest final : public BaseBehaviour {
    ENGINE_TYPE(Quest)
public:
    /// Once; ignored with the settings of another quest. `line` may be null.
    void Initialize(const engine::Ref<QuestProvider>& provider, const App::QuestLine* line,
                    const engine::Ref<QuestSettingsItem>& settings, bool alreadyFinished);
    /// `stateChanged` gets every state change of its objectives. False when it is finished or has none.
    bool Activate(std::function<void()> stateChanged) { return Resume(0, std::move(stateChanged)); }
    /// After it was lost: from the latest step that it can begin again with.
    bool ActivateAgain(std::function<void()> stateChanged);
    /// After a visit to another scene, at the step that it answered as `StepToResume`.
    bool Resume(int step, std::function<void()> stateChanged) { return ActivateFrom(step, std::move(stateChanged)); }
    /// The present one, unless it needs what earlier ones have left in the world, or the police that one has called.
    int StepToResume() const;
    void Deactivate(ObjectiveDeactiveType deactiveType);
    void AbandonQuest();

    engine::Ref<GameplayObjective> CurrentObjective() const { return GetObjectiveAt(objectiveIndex); }
    engine::Ref<GameplayObjective> LastObjective() const { return GetObjectiveAt(objectives.Count() - 1); }
    engine::Ref<GameplayObjective> GetObjectiveAt(int index) const;
    template <class T>
    engine::Ref<T> FindObjective() const {
        for (const auto& objective : objectives)
            if (const auto found = objective.template As<T>()) return found;
        return {};
    }
    /// Stays true once the last objective has finished, until `MakeQuestAvailable`.
    bool IsFinished();
    bool IsFailed() const;

    /// The step that `ActivateAgain` begins with.
    engine::Ref<GameplayObjective> RestartObjective() const { return GetObjectiveAt(RestartIndex()); }
    engine::Ref<ObjectiveCheckpoint> FindLastActivatedCheckpoint() const;
    /// From the checkpoint up to the current objective.
    void ResetObjectiveAfterCheckpoint(const engine::Ref<GameplayObjective>& checkpoint);
    void ActivateCheckPoint(const engine::Ref<ObjectiveCheckpoint>& checkpoint);
    /// Since the last checkpoint.
    bool IsDriveDone() const;
    void ReturnToCheckPoint(const engine::Ref<ObjectiveCheckpoint>& checkpoint);
    /// Whoever was too late, or too slow, tries again from the latest checkpoint, with a word. False without one, and
    /// at the third miss: the quest is lost then, and he is asked whether he wants to go on.
    bool GoBackAfterMiss(int wordTextID);

    void MakeQuestAvailable() { isFinished = false; }
    void CleanQuestData() { objectiveData.OnQuestFinished(); }
    void DestroyQuestObjects() { objectiveData.DestroyRelatedObjects(); }
    void SetNextObjective() { ++objectiveIndex; }
    void SetIsActive(bool isActive) { SetActive(isActive); }

    const std::string& QuestID() const { return questID; }
    const std::string& TutorialOnFinish() const { return tutorialOnFinish; }
    ObjectiveData& Data() { return objectiveData; }

    // For authors
    bool Validate();
    void AutoFix();

    engine::Ref<QuestSettingsItem> Settings;
    engine::Ref<QuestProvider> Provider;
    const App::QuestLine* QuestLine = nullptr; ///< in the provider's settings; null for a single quest

private:
    bool ActivateFrom(int index, std::function<void()> changed);
    int RestartIndex() const;
    void ActivateCurrentObjective();
    void OnCurrentObjectiveChanged();
    void ProcessSuccess();
    void ProcessFailure() { Deactivate(ObjectiveDeactiveType::None); }
    void OnQuestVehicleDestroyed(const engine::Payload&, const engine::Payload&);
    bool NeedsUsedVehicle() const;
    engine::List<engine::Ref<GameplayObjective>> AllObjectives() const;

    std::string questID;          ///< of its record in the quest settings
    std::string tutorialOnFinish; ///< shown after the completion screen; may be empty

    ObjectiveData objectiveData;
    engine::List<engine::Ref<GameplayObjective>> objectives; ///< built at the first activation
    int objectiveIndex = 0;
    int m_Misses = 0; ///< since it began
    std::function<void()> stateChanged;
    bool isInitialized = false, isFinished = false;
    engine::Ref<GameplayDirector> gameplayDirector;
};

}
