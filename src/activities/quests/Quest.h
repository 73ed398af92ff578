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
    bool Activate(std::function<void()> stateChanged);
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

    engine::Ref<ObjectiveCheckpoint> FindLastActivatedCheckpoint() const;
    /// From the checkpoint up to the current objective.
    void ResetObjectiveAfterCheckpoint(const engine::Ref<GameplayObjective>& checkpoint);
    void ActivateCheckPoint(const engine::Ref<ObjectiveCheckpoint>& checkpoint);
    void ReturnToCheckPoint(const engine::Ref<ObjectiveCheckpoint>& checkpoint);

    void MakeQuestAvailable() { isFinished = false; }
    void CleanQuestData() { objectiveData.OnQuestFinished(); }
    void DestroyQuestObjects() { objectiveData.DestroyRelatedObjects(); }
    void SetNextObjective() { ++objectiveIndex; }
    void SetIsActive(bool isActive) { SetActive(isActive); }

    const std::string& QuestID() const { return questID; }
    /// Who speaks in its dialogues: the giver, unless it names another one.
    engine::Ref<QuestProvider> Teller() const;
    const std::string& TutorialOnFinish() const { return tutorialOnFinish; }
    ObjectiveData& Data() { return objectiveData; }

    // For authors
    bool Validate();
    void AutoFix();

    engine::Ref<QuestSettingsItem> Settings;
    engine::Ref<QuestProvider> Provider;
    const App::QuestLine* QuestLine = nullptr; ///< in the provider's settings; null for a single quest

private:
    void ActivateCurrentObjective();
    void OnCurrentObjectiveChanged();
    void ProcessSuccess();
    void ProcessFailure() { Deactivate(ObjectiveDeactiveType::None); }
    void OnQuestVehicleDestroyed(const engine::Payload&, const engine::Payload&);
    bool NeedsUsedVehicle() const;
    engine::List<engine::Ref<GameplayObjective>> AllObjectives() const;

    std::string questID;          ///< of its record in the quest settings
    std::string tutorialOnFinish; ///< shown after the completion screen; may be empty
    std::string m_Teller;         ///< another giver who speaks in its dialogues; may be empty

    ObjectiveData objectiveData;
    engine::List<engine::Ref<GameplayObjective>> objectives; ///< built at the first activation
    int objectiveIndex = 0;
    std::function<void()> stateChanged;
    bool isInitialized = false, isFinished = false;
    engine::Ref<GameplayDirector> gameplayDirector;
};

}
