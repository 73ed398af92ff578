/*
 * Takes one step of a quest through its states and reports the changes. Initialize supplies the
 * director, the quest's id and the texts; Activate then hands over the shared data and the
 * callback, and Finish or Deactivate move it on. These later calls go through SetState, which
 * keeps the object's active flag in step with currentState.
 */
#include "quests/GameplayObjective.h"
#include "app/localization/LocalizationManager.h"
#include "app/messaging/ServiceLocator.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::GameplayObjective) {
    ENGINE_FIELD(shortDescriptionID);
    ENGINE_FIELD(longDescriptionID);
}

namespace App {

void ObjectiveData::CleanNPC(bool) { engine::NotBuiltYet(); }
void ObjectiveData::CleanVehicles(bool) { engine::NotBuiltYet(); }
float GameplayObjective::RemainingTime() const { return engine::NotBuiltYet(); }

void GameplayObjective::Initialize(const engine::Ref<GameplayDirector>& director, std::string quest) {
    gameplayDirector = director;
    questID = std::move(quest);
    // An id of 0 means no text and leaves the description as it is.
    if (shortDescriptionID) shortDescription = LocalizationManager::GetLocalizedText(shortDescriptionID);
    if (longDescriptionID) longDescription = LocalizationManager::GetLocalizedText(longDescriptionID);
    OnInitialized();
}

void GameplayObjective::Activate(ObjectiveData& shared, std::function<void()> objectiveChanged) {
    // Data and callback are stored before the state changes, so the callback already hears of the
    // switch to Active.
    data = &shared;
    stateChanged = std::move(objectiveChanged);
    SetState(State::Active);
    OnActivated();
}

void GameplayObjective::Deactivate(ObjectiveDeactiveType deactiveType) {
    SetState(State::Inactive);
    OnDeactivated(deactiveType);
}

void GameplayObjective::Finish() {
    SetState(State::Finished);
    ServiceLocator::SendMessage(MessageID::Quest::Progressed, this);
}

void GameplayObjective::SetState(State state) {
    SetActive(state == State::Active);
    // The exchange stores the new state and returns the old one, so going from Active to Active
    // ends here without a callback.
    if (std::exchange(currentState, state) == state) return;
    if (const auto changed = stateChanged) changed(); // a copy: the owner may deactivate it in there
    // Cleared only after the call above, so the owner still hears of the switch to Inactive.
    if (state == State::Inactive) stateChanged = {};
}

}
