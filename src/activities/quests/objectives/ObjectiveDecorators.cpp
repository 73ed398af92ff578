/*
 * Attaches extra behaviour to an objective: writing shared values, spawning vehicles, keeping
 * scenery after the end, or failing when the player gets out. The decorators hook into the steps
 * around activation and pass results on through the shared data, where a number written by one can
 * select a place for another and that place can position a vehicle. Order therefore matters: a
 * value has to be written before the decorator that reads it runs. Vehicles may arrive later, so
 * their callback checks that the shared data still belongs to the same run.
 */
#include "activities/quests/objectives/ObjectiveDecorators.h"
#include "activities/quests/GameplayObjective.h"
#include "activities/quests/ObjectiveData.h"
#include "activities/quests/QuestManager.h"
#include "activities/quests/objectives/VehicleGameplayObjective.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/util/physics/PhysicsUtils.h"
#include "world/characters/PlayerAgent.h"
#include "world/population/PlainView.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

using engine::List, engine::Ref, engine::Vector3;

void BaseGameplayObjectiveDecorator::Initialize(const Ref<GameplayDirector>& director,
                                                const Ref<GameplayObjective>& objective) {
    // Both are stored before the hook runs, so `OnInitialized` may use them.
    _gameplayDirector = director;
    _objective = objective;
    OnInitialized();
}

bool WaypointsProviderObjectiveDecorator::TryGetWaypoints(List<Ref<ObjectiveWaypoint>>& waypoints) const {
    const int index = _data->IntValues.GetValue(_indexValueID);
    // The number selects one child as the route. With 3 children 0 to 2 are valid; for -1 or 3 it
    // returns false and leaves the caller's list as it was.
    if (index < 0 || index >= Sceneling()->ChildCount()) return false;
    waypoints.Clear();
    Sceneling()->Child(index)->FindAllInChildren(waypoints, true);
    return true;
}

Vector3 FindRoomForQuestVehicle(const engine::Sceneling& place) {
    constexpr float Radius = 2.5f, FirstRing = 1, LastRing = 10, StepDegrees = 15;
    constexpr engine::LayerMask Blocking =
        LayerMasks::Of({Layers::Enemy, Layers::Impact, Layers::Player, Layers::Climbable, Layers::IgnoreRaycast});
    // The place itself is preferred. If it is blocked, the search runs from 1 to 10 around it in
    // steps of 15 degrees, of which 24 make a full circle, starting from its forward direction.
    if (PhysicsUtils::IsValidPosition(place.Position(), Radius, Blocking)) return place.Position();
    return PhysicsUtils::GetValidSpherePosition(place.Position(), place.Forward(), Radius, FirstRing, LastRing,
                                                StepDegrees, Blocking);
}

enum class HandlePhase : int32_t { PrepareObjectiveActivation, AfterObjectiveActivation };

/// What the last objective of a quest shows below this stays behind, and goes once nobody sees it.
class StaysToTheEndObjectiveDecorator final : public BaseGameplayObjectiveDecorator {
    ENGINE_TYPE(StaysToTheEndObjectiveDecorator)
private:
    void OnDeactivated() override {
        const auto quest = _objective->FindInParents<Quest>(true);
        // Acts when the objective ends together with its quest. In the middle of a quest the
        // decorator stays where it is, and one that has already been left behind is not moved
        // twice.
        if (m_IsLeft || !quest || !quest->IsFinished()) return;
        m_IsLeft = true;
        // Moved beside the quest, out of the objective's branch, so that it no longer depends on
        // whether that branch is shown.
        Sceneling()->SetParent(quest->Sceneling()->Parent());
        StartRunlet(GoUnseen(quest));
    }
    /// The quest begins again.
    void OnReset() override { Return(); }

    // Waits a second before the first test, then repeats it every second. The decorator goes back
    // when its quest is no longer the current one and the place is out of view; either alone is
    // not enough.
    engine::Runlet GoUnseen(Ref<Quest> quest) {
        constexpr float Interval = 1, HalfWidth = 5; // seconds, metres
        // Read once: the first child marks what can be seen, and without children the decorator's
        // own position serves.
        const Vector3 place = Sceneling()->ChildCount() > 0 ? Sceneling()->Child(0)->Position() : Position();
        const auto quests = _gameplayDirector->GetManager<QuestManager>();
        do co_await engine::Seconds(Interval);
        while (quests->CurrentQuest() == quest || IsInPlainView(_gameplayDirector, place, HalfWidth));
        Return();
    }
    void Return() {
        // Called by the reset and by the runlet. The exchange makes the second of them do nothing
        // if the first has already put it back.
        if (std::exchange(m_IsLeft, false)) Sceneling()->SetParent(_objective->Sceneling());
    }

    bool m_IsLeft = false;
};

/// Writes a value of the shared data, before or after the objective's own activation.
class ValueObjectiveDecorator : public BaseGameplayObjectiveDecorator {
    ENGINE_TYPE(ValueObjectiveDecorator)
private:
    virtual void Write() const = 0;
    // This hook and the next are both final and test for different phases, so one activation
    // writes at most once. Derived classes supply `Write` alone.
    void OnPrepareObjectiveActivation() final {
        if (_invokePhase == HandlePhase::PrepareObjectiveActivation) Write();
    }
    void OnActivated() final {
        if (_invokePhase == HandlePhase::AfterObjectiveActivation) Write();
    }

    HandlePhase _invokePhase{};
};

class SetRandomIntValueObjectiveDecorator final : public ValueObjectiveDecorator {
    ENGINE_TYPE(SetRandomIntValueObjectiveDecorator)
private:
    void Write() const override {
        // `Range` leaves out its upper end, hence the + 1: for 0 and 2 it draws from 0 up to 3 and
        // gives 0, 1 or 2. Without a name nothing is written.
        if (!_valueID.empty()) _data->IntValues.SetValue(_valueID, engine::Random::Range(_minValue, _maxValue + 1));
    }

    std::string _valueID;
    int _minValue = 0, _maxValue = 0; ///< both included
};

class SetRandomTransformObjectiveDecorator final : public ValueObjectiveDecorator {
    ENGINE_TYPE(SetRandomTransformObjectiveDecorator)
private:
    void Write() const override {
        // The list is tested first because there is nothing to draw from an empty one. The count
        // is the excluded upper end, so the last place can be drawn too.
        if (!_objectiveTransformID.empty() && !_transforms.IsEmpty())
            _data->TransformValues.SetValue(_objectiveTransformID,
                                            _transforms[engine::Random::Range(0, _transforms.Count())]);
    }

    std::string _objectiveTransformID;
    List<Ref<engine::Sceneling>> _transforms;
};

/// Stores the place that an integer of the shared data selects.
class SetTransformObjectiveDecorator final : public ValueObjectiveDecorator {
    ENGINE_TYPE(SetTransformObjectiveDecorator)
private:
    void Write() const override {
        if (_indexValueID.empty() || _objectiveTransformID.empty()) return;
        const int index = _data->IntValues.GetValue(_indexValueID);
        // With 4 places 0 to 3 are valid. Any other number leaves the stored place untouched, so
        // one from an earlier write remains.
        if (index >= 0 && index < _transforms.Count())
            _data->TransformValues.SetValue(_objectiveTransformID, _transforms[index]);
    }

    // The number must be in the shared data before this decorator writes. If another one draws it
    // in the same phase, it has to run first.
    std::string _indexValueID, _objectiveTransformID;
    List<Ref<engine::Sceneling>> _transforms;
};

struct SpawnVehicleData {
    ENGINE_RECORD(SpawnVehicleData)
    std::string ObjectiveVehicleID;             ///< the slot to fill; without one it is traffic like any other
    std::string SpawnpointObjectiveTransformID; ///< a place of the shared data, used without `Spawnpoint`
    std::string VehicleToSpawnID;
    Ref<engine::Sceneling> Spawnpoint;
    bool AI = false; ///< with a driver, on the nearest road
};

class SpawnVehicleObjectiveDecorator final : public BaseGameplayObjectiveDecorator {
    ENGINE_TYPE(SpawnVehicleObjectiveDecorator)
private:
    // Runs before the objective's own activation, so requests are already under way when it
    // begins. It need not find the vehicle in its slot yet, as the callback may come later.
    void OnPrepareObjectiveActivation() override {
        const auto spawner = _gameplayDirector->GetManager<VehicleSpawner>();
        for (const SpawnVehicleData& entry : _vehiclesData) {
            auto place = entry.Spawnpoint ? entry.Spawnpoint
                                          : _data->TransformValues.GetValue(entry.SpawnpointObjectiveTransformID);
            // Last resort after the entry's own point and the one in the shared data: the
            // decorator itself.
            if (!place) place = Sceneling();
            const Vector3 position = FindRoomForQuestVehicle(*place);
            // Slot and generation are captured as they are now, since the vehicle may arrive after
            // the shared data has moved on to another generation.
            const auto store = [self = Ref(this), slot = entry.ObjectiveVehicleID,
                                generation = _data->VehicleGeneration()](const Ref<VehicleComponents>& vehicle) {
                // A vehicle without a slot leaves here, before the generation is compared, so it
                // stays in the world even if the quest has ended.
                if (!self || !vehicle || slot.empty()) return;
                WearShopColor(vehicle); // as in the pictures of it
                if (generation == self->_data->VehicleGeneration())
                    self->_data->VehicleValues.SetValue(slot, vehicle);
                else
                    vehicle->Despawn(); // the quest ended while it was loading
            };
            // Both ways share the callback and take the rotation of the place, even when the
            // position had to move aside.
            if (entry.AI)
                spawner->SpawnAIVehicle(entry.VehicleToSpawnID, position, place->Rotation(), store, EnemyType::Civil,
                                        {});
            else
                spawner->SpawnVehicle(entry.VehicleToSpawnID, position, place->Rotation(), store);
        }
    }

    List<SpawnVehicleData> _vehiclesData;
};

/// Fails the objective when the player gets out of any vehicle.
class LeaveUsedVehicleFailObjectiveDecorator final : public BaseGameplayObjectiveDecorator {
    ENGINE_TYPE(LeaveUsedVehicleFailObjectiveDecorator)
private:
    // Subscribed just while the objective runs. Message and handler must match those in
    // `OnDeactivated`, or the subscription would remain.
    void OnActivated() override {
        ServiceLocator::SubscribeMessage(MessageID::Vehicle::Leave, this,
                                         &LeaveUsedVehicleFailObjectiveDecorator::OnVehicleLeave);
    }
    void OnDeactivated() override {
        ServiceLocator::UnsubscribeMessage(MessageID::Vehicle::Leave, this,
                                           &LeaveUsedVehicleFailObjectiveDecorator::OnVehicleLeave);
    }
    void OnVehicleLeave(const engine::Payload&, const engine::Payload&) {
        // Neither payload is looked at; what counts is that the player still has a vehicle when
        // the message arrives.
        if (const auto player = _gameplayDirector->Player(); player && player->GetVehicle()) _objective->Fail();
    }
};

}

ENGINE_DESCRIBE(App::StaysToTheEndObjectiveDecorator) {}
ENGINE_DESCRIBE(App::BaseGameplayObjectiveDecorator) {}
ENGINE_DESCRIBE(App::ObjectiveWaypoint) {}
ENGINE_DESCRIBE(App::WaypointsProviderObjectiveDecorator) { ENGINE_FIELD(_indexValueID); }
// The values repeat the order of `HandlePhase`, so both have to change together.
ENGINE_DESCRIBE_ENUM(App::HandlePhase) {
    type.values = {{"PrepareObjectiveActivation", 0}, {"AfterObjectiveActivation", 1}};
}
ENGINE_DESCRIBE(App::ValueObjectiveDecorator) { ENGINE_FIELD(_invokePhase); }
ENGINE_DESCRIBE(App::SetRandomIntValueObjectiveDecorator) {
    ENGINE_FIELD(_valueID);
    ENGINE_FIELD(_minValue);
    ENGINE_FIELD(_maxValue);
}
ENGINE_DESCRIBE(App::SetRandomTransformObjectiveDecorator) {
    ENGINE_FIELD(_objectiveTransformID);
    ENGINE_FIELD(_transforms);
}
ENGINE_DESCRIBE(App::SetTransformObjectiveDecorator) {
    ENGINE_FIELD(_indexValueID);
    ENGINE_FIELD(_objectiveTransformID);
    ENGINE_FIELD(_transforms);
}
ENGINE_DESCRIBE(App::SpawnVehicleData) {
    ENGINE_FIELD(ObjectiveVehicleID);
    ENGINE_FIELD(SpawnpointObjectiveTransformID);
    ENGINE_FIELD(VehicleToSpawnID);
    ENGINE_FIELD(Spawnpoint);
    ENGINE_FIELD(AI);
}
ENGINE_DESCRIBE(App::SpawnVehicleObjectiveDecorator) { ENGINE_FIELD(_vehiclesData); }
ENGINE_DESCRIBE(App::LeaveUsedVehicleFailObjectiveDecorator) {}
