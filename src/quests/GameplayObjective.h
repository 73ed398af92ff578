#pragma once
#include "app/BaseBehaviour.h"

namespace App {

class Agent;
class GameplayDirector;

enum class ObjectiveDeactiveType : int32_t { None, Failed, Abandoned };

/// What the objectives of one quest or job share.
class ObjectiveData {
public:
    void CleanNPC(bool despawn);
    void CleanVehicles(bool despawn);
};

/// One step of a quest or job. Its object is active exactly while it runs. So far it has the states and texts that
/// the police job needs: no time limit, marker effect, quest marks, tutorial, spawn points or decorators.
class GameplayObjective : public BaseBehaviour {
    ENGINE_TYPE(GameplayObjective)
public:
    enum class State : int32_t { Inactive, Active, Finished, Failed };

    void Initialize(const engine::Ref<GameplayDirector>& director, std::string questID);
    /// `objectiveChanged` is told of every change of state until it is deactivated. `data` outlives that.
    void Activate(ObjectiveData& data, std::function<void()> objectiveChanged);
    void Deactivate(ObjectiveDeactiveType deactiveType);
    void Finish();
    void Fail() { SetState(State::Failed); }

    State CurrentState() const { return currentState; }
    bool IsActive() const { return currentState == State::Active; }
    virtual engine::Vector3 GetNavigationPosition() const { return Position(); }
    float RemainingTime() const; ///< seconds

    std::string shortDescription, longDescription;
    bool hideTimeLimit = false;

protected:
    virtual void OnInitialized() {}
    virtual void OnActivated() {}
    virtual void OnDeactivated(ObjectiveDeactiveType) {}

    std::string questID;
    ObjectiveData* data = nullptr;
    engine::Ref<GameplayDirector> gameplayDirector;

private:
    void SetState(State state);

    int shortDescriptionID = 0, longDescriptionID = 0; ///< texts
    State currentState = State::Inactive;
    std::function<void()> stateChanged;
};

}
