#include "activities/quests/Quest.h"
#include "activities/quests/QuestProvider.h"
#include "activities/quests/objectives/ObjectiveCheckpoint.h"
#include "activities/quests/objectives/VehicleGameplayObjective.h"
#include "engine/behaviour/BehaviourBlackboard.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputLockerManager.h"
#include "foundation/settings/catalogues/QuestSettings.h"
#include "world/ai/BehaviourTree.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/crime/CrimeManager.h"

ENGINE_DESCRIBE(App::Quest) {
    ENGINE_FIELD(questID);
    ENGINE_FIELD(tutorialOnFinish);
}

namespace App {

using engine::Ref;

void Quest::Initialize(const Ref<QuestProvider>& provider, const App::QuestLine* line,
                       const Ref<QuestSettingsItem>& settings, bool alreadyFinished) {
    if (!settings || isInitialized || settings->ID() != questID) return;
    Provider = provider;
    QuestLine = line;
    Settings = settings;
    gameplayDirector = provider->GameplayDirector();
    isFinished = alreadyFinished;
    isInitialized = true;
}

engine::List<Ref<GameplayObjective>> Quest::AllObjectives() const {
    engine::List<Ref<GameplayObjective>> all;
    Sceneling()->FindAllInChildren(all, true);
    return all;
}

int Quest::StepToResume() const {
    if (objectiveData.HoldsAnybody()) return 0;
    int step = objectiveIndex;
    if (objectiveData.CalledStars > 0)
        while (step > 0 && !(GetObjectiveAt(step) && GetObjectiveAt(step)->SetsStars())) --step;
    return step;
}

int Quest::RestartIndex() const {
    for (int i = std::min(objectiveIndex, objectives.Count() - 1); i > 0; --i)
        if (objectives[i]->RestartPlace()) return i;
    return 0;
}

bool Quest::ActivateAgain(std::function<void()> onStateChanged) {
    objectiveData.IsNextTry = true;
    const bool isActive = ActivateFrom(RestartIndex(), std::move(onStateChanged));
    objectiveData.IsNextTry = false;
    return isActive;
}

bool Quest::ActivateFrom(int index, std::function<void()> onStateChanged) {
    if (!isInitialized || isFinished) return false;
    DestroyQuestObjects();
    if (objectives.IsEmpty())
        for (const auto& objective : AllObjectives()) {
            if (objective->IsDisabled()) continue;
            objectives.Add(objective);
            objective->Initialize(gameplayDirector, questID);
        }
    SetIsActive(true);
    for (const auto& objective : objectives) objective->ResetState();
    objectiveIndex = GetObjectiveAt(index) ? index : 0;
    m_Misses = 0;
    objectiveData.CalledStars = 0;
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
        Deactivate(ObjectiveDeactiveType::None);
        return ServiceLocator::SendMessage(MessageID::Tutorials::CloseTutorialView, this); // its tip is done, too
    }
    CurrentObjective()->Deactivate(ObjectiveDeactiveType::None);
    SetNextObjective();
    ActivateCurrentObjective();
}

void Quest::Deactivate(ObjectiveDeactiveType deactiveType) {
    if (objectives.IsEmpty()) return;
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
    const auto hero = gameplayDirector->Player();
    if (!hero || !objectiveData.VehicleValues.ContainsVehicleComponents(hero->GetVehicle()))
        return DestroyQuestObjects();
    if (const auto passenger = objectiveData.NPC().As<EnemyAgent>())
        passenger->BTBlackboard()->SetVariableValue(BTBlackboardVariables::PassengerVehicle, {}); // gets out
    CleanQuestData();                                                                             // he goes on driving
}

Ref<GameplayObjective> Quest::GetObjectiveAt(int index) const {
    return index >= 0 && index < objectives.Count() ? objectives[index] : nullptr;
}

bool Quest::IsFinished() {
    const auto current = CurrentObjective();
    if (current && current == LastObjective() && current->CurrentState() == GameplayObjective::State::Finished)
        isFinished = true;
    return isFinished;
}

bool Quest::IsFailed() const {
    return CurrentObjective() && CurrentObjective()->CurrentState() == GameplayObjective::State::Failed;
}

Ref<ObjectiveCheckpoint> Quest::FindLastActivatedCheckpoint() const {
    for (int i = objectiveIndex; i >= 0; --i)
        if (const auto checkpoint = GetObjectiveAt(i).As<ObjectiveCheckpoint>();
            checkpoint && checkpoint->IsActivatedCheckPoint)
            return checkpoint;
    return {};
}

bool Quest::IsDriveDone() const {
    for (int i = objectiveIndex - 1; GetObjectiveAt(i) && !GetObjectiveAt(i).Is<ObjectiveCheckpoint>(); --i)
        if (objectives[i]->EndsDrive()) return true;
    return false;
}

void Quest::ResetObjectiveAfterCheckpoint(const Ref<GameplayObjective>& checkpoint) {
    for (int i = objectives.IndexOf(checkpoint); i <= objectiveIndex && GetObjectiveAt(i); ++i) objectives[i]->Rewind();
}

void Quest::ActivateCheckPoint(const Ref<ObjectiveCheckpoint>& checkpoint) {
    if (const int index = objectives.IndexOf(checkpoint); index >= 0) objectiveIndex = index;
    checkpoint->IsRequiredUseCheckPoint = true;
    checkpoint->Activate(objectiveData, [this] { OnCurrentObjectiveChanged(); });
}

void Quest::ReturnToCheckPoint(const Ref<ObjectiveCheckpoint>& checkpoint) {
    // Pursuers beside the checkpoint would decide the next try.
    if (const auto crimes = gameplayDirector->GetManager<CrimeManager>()) crimes->CloseCase();
    ResetObjectiveAfterCheckpoint(checkpoint);
    ActivateCheckPoint(checkpoint);
}

bool Quest::GoBackAfterMiss(int wordTextID) {
    constexpr int Patience = 3; // misses
    const auto checkpoint = FindLastActivatedCheckpoint();
    if (!checkpoint || ++m_Misses >= Patience) return false;
    ServiceLocator::SendMessage(MessageID::GUI::ShowText, this, LocalizationManager::GetLocalizedText(wordTextID));
    ReturnToCheckPoint(checkpoint);
    return true;
}

void Quest::OnQuestVehicleDestroyed(const engine::Payload&, const engine::Payload&) {
    if (NeedsUsedVehicle() && objectiveData.UsedVehicle().IsKilled) CurrentObjective()->Fail(FailReason::VehicleLost);
}

bool Quest::NeedsUsedVehicle() const {
    for (int i = objectiveIndex + 1; i < objectives.Count(); ++i)
        if (const auto next = objectives[i].As<VehicleGameplayObjective>()) return next->UseVehicleFromData();
    return false;
}

bool Quest::Validate() {
    bool isValid = !questID.empty();
    if (!isValid) engine::Log::Error("Quest [{0}] QuestID is missing!", Sceneling()->Name());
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
