/*
 * Runs a quest as a sequence of objectives that share one `ObjectiveData`. After `Initialize`,
 * `Activate` gathers the objectives and starts the first; each reports its state changes to
 * `OnCurrentObjectiveChanged`, which tells the listener and then moves on, ends the quest or
 * handles the failure. `objectiveIndex` marks the current position, and a return to a checkpoint
 * moves it back. `Deactivate` ends the run for all the objectives together.
 */
#include "activities/quests/Quest.h"
#include "activities/quests/QuestProvider.h"
#include "activities/quests/objectives/ObjectiveCheckpoint.h"
#include "activities/quests/objectives/VehicleGameplayObjective.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputLockerManager.h"
#include "foundation/settings/catalogues/QuestSettings.h"

ENGINE_DESCRIBE(App::Quest) {
    ENGINE_FIELD(questID);
    ENGINE_FIELD(tutorialOnFinish);
    ENGINE_FIELD(m_Teller);
}

namespace App {

using engine::Ref;

void Quest::Initialize(const Ref<QuestProvider>& provider, const App::QuestLine* line,
                       const Ref<QuestSettingsItem>& settings, bool alreadyFinished) {
    // Settings of another quest are ignored, and so is a second call, so the first provider and
    // line stay in force.
    if (!settings || isInitialized || settings->ID() != questID) return;
    Provider = provider;
    QuestLine = line;
    Settings = settings;
    gameplayDirector = provider->GameplayDirector();
    isFinished = alreadyFinished;
    isInitialized = true;
}

// Searches anew on each call and includes disabled objectives, so validation and fixing also work
// on a quest that was never activated.
engine::List<Ref<GameplayObjective>> Quest::AllObjectives() const {
    engine::List<Ref<GameplayObjective>> all;
    Sceneling()->FindAllInChildren(all, true);
    return all;
}

bool Quest::Activate(std::function<void()> onStateChanged) {
    if (!isInitialized || isFinished) return false;
    DestroyQuestObjects();
    // Gathered on the first activation and reused afterwards. Disabled objectives are left out, so
    // indices count only those that take part.
    if (objectives.IsEmpty())
        for (const auto& objective : AllObjectives()) {
            if (objective->IsDisabled()) continue;
            objectives.Add(objective);
            objective->Initialize(gameplayDirector, questID);
        }
    SetIsActive(true);
    for (const auto& objective : objectives) objective->ResetState();
    objectiveIndex = 0;
    if (!CurrentObjective()) return false;
    stateChanged = std::move(onStateChanged);
    ServiceLocator::SubscribeMessage(MessageID::Quest::QuestVehicleDestroyed, this, &Quest::OnQuestVehicleDestroyed);
    ActivateCurrentObjective();
    return true;
}

void Quest::ActivateCurrentObjective() {
    CurrentObjective()->Activate(objectiveData, [this] { OnCurrentObjectiveChanged(); });
}

void Quest::OnCurrentObjectiveChanged() {
    // Called through a copy because the listener may end the quest, and `Deactivate` empties
    // `stateChanged`. The current objective is read only afterwards, so that such changes are
    // seen.
    if (const auto changed = stateChanged) changed();
    const auto current = CurrentObjective();
    if (!current) return;
    if (current->CurrentState() == GameplayObjective::State::Finished)
        ProcessSuccess();
    else if (current->CurrentState() == GameplayObjective::State::Failed)
        ProcessFailure();
}

void Quest::ProcessSuccess() {
    if (CurrentObjective() == LastObjective()) {
        CleanQuestData();
        return Deactivate(ObjectiveDeactiveType::None);
    }
    // The finished objective is deactivated before the quest moves on, since `CurrentObjective`
    // then means the next one. With three objectives, success at index 0 starts index 1, and
    // success at index 2 takes the branch above.
    CurrentObjective()->Deactivate(ObjectiveDeactiveType::None);
    SetNextObjective();
    ActivateCurrentObjective();
}

void Quest::Deactivate(ObjectiveDeactiveType deactiveType) {
    // An empty list means that the quest was never activated, so there is nothing to undo.
    if (objectives.IsEmpty()) return;
    // Goes through the whole list, not just the current objective, so that earlier ones also learn
    // why the quest ends.
    for (const auto& objective : objectives)
        if (objective) objective->Deactivate(deactiveType);
    stateChanged = {};
    ServiceLocator::UnsubscribeMessage(MessageID::Quest::QuestVehicleDestroyed, this, &Quest::OnQuestVehicleDestroyed);
    if (const auto& locker = gameplayDirector->InputLockerManager()) locker->UnlockAllActions();
    SetIsActive(false);
}

void Quest::AbandonQuest() {
    // Objectives are deactivated first: one that detects the hero's exit from his car would fail or finish the quest.
    Deactivate(ObjectiveDeactiveType::Abandoned);
    DestroyQuestObjects();
}

Ref<GameplayObjective> Quest::GetObjectiveAt(int index) const {
    return index >= 0 && index < objectives.Count() ? objectives[index] : nullptr;
}

// Latches: once the last objective has been seen finished, the answer stays true even if that
// objective is reset later, and `Activate` refuses to run the quest again.
bool Quest::IsFinished() {
    const auto current = CurrentObjective();
    if (current && current == LastObjective() && current->CurrentState() == GameplayObjective::State::Finished)
        isFinished = true;
    return isFinished;
}

Ref<QuestProvider> Quest::Teller() const { return m_Teller.empty() ? Provider : QuestProvider::Find(m_Teller); }

bool Quest::IsFailed() const {
    return CurrentObjective() && CurrentObjective()->CurrentState() == GameplayObjective::State::Failed;
}

// Searches backwards from the current objective, which itself counts. With activated checkpoints
// at 1 and 4 and the current index at 6, it returns the one at 4.
Ref<ObjectiveCheckpoint> Quest::FindLastActivatedCheckpoint() const {
    for (int i = objectiveIndex; i >= 0; --i)
        if (const auto checkpoint = GetObjectiveAt(i).As<ObjectiveCheckpoint>();
            checkpoint && checkpoint->IsActivatedCheckPoint)
            return checkpoint;
    return {};
}

void Quest::ResetObjectiveAfterCheckpoint(const Ref<GameplayObjective>& checkpoint) {
    // Covers the checkpoint, the current objective and those between: from checkpoint 2 with index
    // 5, it resets 2, 3, 4 and 5. A checkpoint outside the list gives a negative index, at which
    // `GetObjectiveAt` is empty and the loop ends at once.
    for (int i = objectives.IndexOf(checkpoint); i <= objectiveIndex && GetObjectiveAt(i); ++i) {
        objectives[i]->Deactivate(ObjectiveDeactiveType::Failed);
        objectives[i]->ResetState();
    }
}

void Quest::ActivateCheckPoint(const Ref<ObjectiveCheckpoint>& checkpoint) {
    if (const int index = objectives.IndexOf(checkpoint); index >= 0) objectiveIndex = index;
    // Set before `Activate`, so that the checkpoint can tell a return from its first activation.
    checkpoint->IsRequiredUseCheckPoint = true;
    checkpoint->Activate(objectiveData, [this] { OnCurrentObjectiveChanged(); });
}

void Quest::ReturnToCheckPoint(const Ref<ObjectiveCheckpoint>& checkpoint) {
    // Must come first: it needs the old `objectiveIndex` as its upper end, which
    // `ActivateCheckPoint` sets back to the checkpoint.
    ResetObjectiveAfterCheckpoint(checkpoint);
    ActivateCheckPoint(checkpoint);
}

void Quest::OnQuestVehicleDestroyed(const engine::Payload&, const engine::Payload&) {
    // The loss matters only if a coming objective relies on the shared vehicle. The `IsKilled`
    // test ignores messages about other quest vehicles.
    if (NeedsUsedVehicle() && objectiveData.UsedVehicle().IsKilled) CurrentObjective()->Fail();
}

bool Quest::NeedsUsedVehicle() const {
    // The first vehicle objective after the current one decides alone. If it does not take its
    // vehicle from the data, the answer is false even when a later one does.
    for (int i = objectiveIndex + 1; i < objectives.Count(); ++i)
        if (const auto next = objectives[i].As<VehicleGameplayObjective>()) return next->UseVehicleFromData();
    return false;
}

bool Quest::Validate() {
    bool isValid = !questID.empty();
    if (!isValid) engine::Log::Error("Quest [{0}] QuestID is missing!", Sceneling()->Name());
    // Does not stop at the first invalid objective, so one run logs them all.
    for (const auto& objective : AllObjectives())
        if (!objective->Validate()) {
            engine::Log::Warning("Objective [{0}] is not valid", objective->Sceneling()->Path());
            isValid = false;
        }
    return isValid;
}

void Quest::AutoFix() {
    for (const auto& objective : AllObjectives()) objective->AutoFix();
}

}
