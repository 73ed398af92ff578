#pragma once
#include "engine/core/List.h"
#include "foundation/app/BaseBehaviour.h"

namespace App {

class GameplayDirector;
class GameplayObjective;
class ObjectiveData;

/// Adds behaviour to the objective above it. Decorators and objectives talk only through the shared `ObjectiveData`.
class BaseGameplayObjectiveDecorator : public BaseBehaviour {
    ENGINE_TYPE(BaseGameplayObjectiveDecorator)
public:
    void Initialize(const engine::Ref<GameplayDirector>& director, const engine::Ref<GameplayObjective>& objective);
    void SetData(ObjectiveData& data) { _data = &data; }
    /// Before the objective's `OnActivated`; `Activate` follows it.
    void PrepareObjectiveActivation() { OnPrepareObjectiveActivation(); }
    void Activate() { OnActivated(); }
    void Deactivate() { OnDeactivated(); }
    void Reset() { OnReset(); }
    void StateChanged() { OnStateChanged(); }

protected:
    virtual void OnInitialized() {}
    virtual void OnPrepareObjectiveActivation() {}
    virtual void OnActivated() {}
    virtual void OnDeactivated() {}
    virtual void OnReset() {}
    virtual void OnStateChanged() {}

    engine::Ref<GameplayDirector> _gameplayDirector;
    engine::Ref<GameplayObjective> _objective;
    ObjectiveData* _data = nullptr; ///< nothing before the first activation
};

/// One point of a route. Its object, with whatever marks it, is active only while it is the next one.
class ObjectiveWaypoint final : public BaseBehaviour {
    ENGINE_TYPE(ObjectiveWaypoint)
};

/// Each of its children is a route; an integer of the shared data chooses one.
class WaypointsProviderObjectiveDecorator final : public BaseGameplayObjectiveDecorator {
    ENGINE_TYPE(WaypointsProviderObjectiveDecorator)
public:
    /// Leaves the list alone when there is no such child.
    bool TryGetWaypoints(engine::List<engine::Ref<ObjectiveWaypoint>>& waypoints) const;

private:
    std::string _indexValueID;
};

/// The place's own position, or the nearest one around it with room for a car.
engine::Vector3 FindRoomForQuestVehicle(const engine::Sceneling& place);

}
