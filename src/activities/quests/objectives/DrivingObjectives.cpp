// What the player does with a vehicle once he has it: drive, follow, deliver, park, get out.
#include "activities/money/garage/GarageManager.h"
#include "activities/quests/GameplayObjective.h"
#include "activities/quests/ObjectiveData.h"
#include "activities/quests/objectives/ObjectiveDecorators.h"
#include "activities/quests/objectives/ScenePath.h"
#include "activities/quests/objectives/VehicleGameplayObjective.h"
#include "engine/behaviour/BehaviourBlackboard.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/ai/BehaviourTree.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/drivers/DroneDriver.h"

namespace App {

using engine::List, engine::Payload, engine::Ref, engine::Vector3;

/// Through its waypoints in the used vehicle; without any, to its own place by any means.
class ObjectiveDriveTo final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveDriveTo)
public:
    bool HighlightEffectVisible() const override { return true; }
    // Its own place also serves for the moment between two waypoints, when the reached one is
    // cleared and the next not yet taken.
    Vector3 GetNavigationPosition() const override {
        return currentWaypoint ? currentWaypoint->Position() : Position();
    }

private:
    void OnInitialized() override {
        allWaypoints.Clear();
        Sceneling()->FindAllInChildren(allWaypoints, true);
    }

    void OnActivated() override {
        if (waypointsProvider) waypointsProvider->TryGetWaypoints(allWaypoints);
        // A working copy that `FollowWaypoints` uses up from the front. The full list stays,
        // because it tells the two modes apart and `OnReset` needs it.
        waypoints = allWaypoints;
    }

    void OnUpdate(float) override {
        // Without waypoints he may also arrive on foot.
        if (allWaypoints.IsEmpty() ? data->UsedVehicle().IsKilled : data->UsedVehicle().IsGone()) return Fail();
        if (allWaypoints.IsEmpty()) {
            // This mode looks at the distance alone, so it does not matter what he came in.
            if (DistanceToPlayer(Position()) < reachDistance) Finish();
        } else if (Player() && data->UsedVehicle().HaveDrive() &&
                   Player()->GetVehicle() == data->UsedVehicle().VehicleComponents()) {
            // Reached only while the player sits in the used vehicle and it can drive. If he gets
            // out, the route pauses and goes on when he is back.
            FollowWaypoints();
        }
    }

    // Does one step per tick: wait for the current waypoint, clear it once reached, or take the
    // next. With waypoints A and B, one tick shows A; reaching it clears A, the tick after that
    // shows B, reaching B clears it, and the following tick finds nothing left and finishes.
    void FollowWaypoints() {
        if (currentWaypoint) {
            if (DistanceToPlayer(currentWaypoint->Position()) > reachDistance) return;
            if (ShowQuestMarks()) RemoveQuestMark(currentWaypoint->Sceneling());
            std::exchange(currentWaypoint, {})->SetActive(false);
        } else if (waypoints.IsEmpty()) {
            Finish();
        } else {
            currentWaypoint = waypoints[0];
            waypoints.RemoveAt(0);
            currentWaypoint->SetActive(true);
            if (ShowQuestMarks()) AddQuestMark(currentWaypoint->Sceneling());
        }
    }

    void OnReset() override {
        // Includes the waypoint he was heading for, which is still switched on when the objective
        // is reset midway.
        for (const auto& waypoint : allWaypoints) waypoint->SetActive(false);
        currentWaypoint = {};
    }

    float reachDistance = 2;                                    ///< metres
    Ref<WaypointsProviderObjectiveDecorator> waypointsProvider; ///< may be missing

    Ref<ObjectiveWaypoint> currentWaypoint;
    List<Ref<ObjectiveWaypoint>> allWaypoints, waypoints;
};

/// Stay behind a car of the traffic until the time limit ends.
class ObjectiveFollowVehicle final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveFollowVehicle)
public:
    Vector3 GetNavigationPosition() const override {
        // May be asked before there is shared data or a car, and then answers with its own place.
        return data && data->FollowedVehicle().IsValid() ? data->FollowedVehicle().GetNavigationPosition() : Position();
    }

private:
    void OnActivated() override {
        // The scene object wins, then the place from the shared data, and last the objective's own
        // object.
        auto place = spawnPoint ? spawnPoint : data->TransformValues.GetValue(spawnpointTransformID);
        if (!place) place = Sceneling();
        const auto follow = [self = Ref(this)](const Ref<VehicleComponents>& vehicle) {
            // The car arrives by callback: there may be none, and the objective may have ended or
            // gone meanwhile. Then nothing is recorded or marked.
            if (!vehicle || !self || !self->IsActive()) return;
            self->data->FollowedVehicle().SetData(vehicle, false);
            WearShopColor(vehicle);
            if (self->ShowQuestMarks()) self->AddQuestMark(vehicle->Sceneling());
        };
        gameplayDirector->GetManager<VehicleSpawner>()->SpawnAIVehicle(
            vehicleToSpawnID, FindRoomForQuestVehicle(*place), place->Rotation(), follow, EnemyType::Civil, {});
    }

    // False without a player, which makes both callers treat him as too far away.
    bool IsWithin(float range) const {
        return Player() && data->FollowedVehicle().InRange(Player()->Position(), range);
    }

    void OnUpdate(float) override {
        const ObjectiveVehicleData& followed = data->FollowedVehicle();
        // Drive and distance are tested only when there is a valid car, so the time it takes to
        // appear is not held against the player.
        if (followed.IsGone() || (followed.IsValid() && !(followed.HaveDrive() && IsWithin(autoFailDistance)))) Fail();
    }
    // The limit here is tighter than the one during the chase: with the defaults, a player 70
    // metres behind may go on, but fails if the time ends at that moment.
    void OnTimeIsUp() override { IsWithin(successDistance) ? Finish() : Fail(); }

    void OnDeactivated(ObjectiveDeactiveType) override {
        if (!data) return;
        // Must come before `ClearData`, while the record still refers to the car.
        data->FollowedVehicle().SetDestroyedEnabledState(true);
        data->FollowedVehicle().ClearData();
    }

    std::string vehicleToSpawnID;
    Ref<engine::Sceneling> spawnPoint;
    float successDistance = 50, autoFailDistance = 100; ///< metres: at time-up, and at any time
    std::string spawnpointTransformID;                  ///< a place of the shared data, used without `spawnPoint`
};

// One kind of vehicle, how many are wanted and how many have come. `Delivered` is run state,
// counted in the objective's working copy and therefore not among the described fields.
struct DeliveryData {
    ENGINE_RECORD(DeliveryData)
    App::VehicleType VehicleType{};
    int Amount = 0, Delivered = 0;
};

/// Bring vehicles of some kinds into the trigger on its object and get out.
class ObjectiveDeliverVehicle final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveDeliverVehicle)
public:
    bool HighlightEffectVisible() const override { return true; }

private:
    void OnActivated() override {
        // Counting happens in this copy, so `deliveryData` keeps its zeros and the next activation
        // starts afresh. The text is built from `list`, so it is refreshed afterwards.
        list = deliveryData;
        m_Inside.Clear();
        OndescriptionChanged();
    }

    /// Followed by a line for each kind that is still missing.
    std::string GetShortDescription() const override {
        std::string text = shortDescriptionOrg;
        // The line break depends on the text so far, so an empty description gets no blank first
        // line. "Bring cars" with one of three delivered becomes "Bring cars" and below it "1/3"
        // with the name of the kind.
        for (const DeliveryData& entry : list)
            text += engine::Format(text.empty() ? "{0}/{1} {2}" : "\n{0}/{1} {2}", entry.Delivered, entry.Amount,
                                   LocalizationManager::GetEnumText(entry.VehicleType));
        return text;
    }

    // A vehicle has several colliders, and is inside as long as one of them is.
    void OnTriggerEnter(const Ref<engine::Collider>& other) override { m_Inside.AddUnique(other); }
    void OnTriggerExit(const Ref<engine::Collider>& other) override { m_Inside.Remove(other); }
    bool IsInside(const Ref<VehicleComponents>& vehicle) const {
        // Goes from each collider up to its vehicle. Entries whose collider no longer exists are
        // skipped.
        return vehicle && m_Inside.Find([&](const Ref<engine::Collider>& part) {
            return part && part->FindInParents<VehicleComponents>() == vehicle;
        });
    }

    // Null when the kind is not wanted or its amount is complete, since `Deliver` removes full
    // entries. The pointer leads into `list`, so don't keep it across a change of that list.
    DeliveryData* OpenEntry(const VehicleComponents& vehicle) {
        return list.Find([&](const DeliveryData& entry) { return entry.VehicleType == vehicle.type; });
    }

    // Delivery takes two steps. A wanted vehicle that the player himself drives into the trigger
    // becomes the candidate; once it has no driver, it is delivered. If it leaves the trigger
    // before that, it is dropped and may qualify again later.
    void OnUpdate(float) override {
        if (!IsInside(candidate)) candidate = {};
        const auto driven = Player() ? Player()->GetVehicle() : nullptr;
        if (!candidate && IsInside(driven) && driven->driver == Player()->Sceneling() && OpenEntry(*driven) &&
            !delivered.Contains(driven))
            candidate = driven;
        if (candidate && !candidate->driver) Deliver(std::exchange(candidate, {}));
        // `Deliver` may just have finished the objective, and then it has already despawned
        // everything.
        if (IsActive()) DespawnDelivered(false);
    }

    void Deliver(const Ref<VehicleComponents>& vehicle) {
        // Keeps the player from getting back into a delivered vehicle; `DespawnDelivered` switches
        // the trigger on again.
        if (vehicle->handleTrigger) vehicle->handleTrigger->SetActive(false);
        delivered.Add(vehicle);
        // The entry exists: a candidate needs an open one, there is one candidate at a time, and
        // entries are removed only after counting. With an amount of 2, the first delivery leaves
        // the entry at 1 and the second removes it.
        ++OpenEntry(*vehicle)->Delivered;
        list.RemoveAll([](const DeliveryData& entry) { return entry.Delivered >= entry.Amount; });
        OndescriptionChanged();
        if (!list.IsEmpty()) return;
        DespawnDelivered(true);
        Finish();
    }

    /// Unless it is forced, only those that the player has left behind and cannot see.
    void DespawnDelivered(bool isForced) {
        // Runs backwards, because removing an entry shifts those behind it.
        for (int i = delivered.Count(); i-- > 0;) {
            const auto vehicle = delivered[i];
            if (vehicle && !isForced) {
                // The distance is taken from the player, the direction from the camera. With the
                // default of 10 metres, a vehicle 12 metres behind the view goes, one 12 metres
                // ahead stays, and one 5 metres behind stays as well.
                const Vector3 away = vehicle->Position() - Player()->Position();
                if (away.Length() < destroyDistance ||
                    Dot(away, gameplayDirector->Camera()->Sceneling()->Forward()) > 0)
                    continue;
            }
            delivered.RemoveAt(i);
            if (!vehicle) continue;
            if (vehicle->handleTrigger) vehicle->handleTrigger->SetActive(true);
            vehicle->Despawn();
        }
    }

    /// Or they would go back to the pool with a door that never opens.
    void OnDeactivated(ObjectiveDeactiveType) override { DespawnDelivered(true); }

    void OnReset() override {
        // `delivered` needs no clearing here, as `OnDeactivated` has a forced pass that empties
        // it.
        candidate = {};
        list.Clear();
    }

    List<DeliveryData> deliveryData;
    float destroyDistance = 10; ///< metres

    List<DeliveryData> list; ///< the entries still open
    List<Ref<VehicleComponents>> delivered;
    // Driven in by the player, who has yet to get out.
    Ref<VehicleComponents> candidate;
    List<Ref<engine::Collider>> m_Inside;
};

/// Park the used vehicle in a garage.
class ObjectiveGarage final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveGarage)
private:
    /// A quest that is a template cannot refer to the scene: it takes the garage at its own place.
    void FindGarage() {
        constexpr float Reach = 20; ///< metres
        OnAutoFix();
        List<Ref<GarageManager>> all;
        // With a garage already known, the list stays empty and the loop below does nothing.
        if (!garage) engine::Scenes::FindAll(all);
        // The last match wins, not the nearest, so the objective should stand where just one
        // garage is within 20 metres.
        for (const auto& other : all)
            if (Distance(other->Position(), Position()) < Reach) garage = other;
    }
    void OnInitialized() override { FindGarage(); }
    void OnActivated() override {
        if (garage) garage->VehicleGaraged.AddUnique(this, &ObjectiveGarage::OnVehicleGaraged);
    }
    void OnDeactivated(ObjectiveDeactiveType) override {
        if (garage) garage->VehicleGaraged.RemoveAll(this);
    }
    void OnVehicleGaraged(const Ref<VehicleComponents>& vehicle) {
        // The garage reports whatever is parked in it; other vehicles are ignored.
        if (vehicle == data->UsedVehicle().VehicleComponents()) Finish();
    }
    void OnUpdate(float) override {
        // Without a garage this fails in the first tick instead of waiting for a report that
        // cannot come.
        if (!garage || data->UsedVehicle().IsGone()) Fail();
    }
    void OnAutoFix() override {
        if (!garage) garage = FindAtScenePath<GarageManager>(sceneItemPath);
    }
    bool OnValidateObjective() override {
        // Searches before it answers, so that a garage found by path or by place counts as well as
        // one that is set.
        FindGarage();
        return GameplayObjective::OnValidateObjective() && garage;
    }

    Ref<GarageManager> garage;
    std::string sceneItemPath; ///< where `AutoFix` looks for it
};

/// Gets the player and the passenger out of the used vehicle, or waits for that, and may despawn it afterwards.
class ObjectiveVehicleLeave final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveVehicleLeave)
private:
    // In automatic mode it stops the driver itself and treats the player as out at once; otherwise
    // it waits for the driver's `AfterStop`.
    void OnActivated() override {
        const auto driver = Player()->GetActiveVehicleDriver();
        // He may have gone on with a second drone. Anything else that he has got into since is his own.
        if (m_IsAutoActive && !data->UsedVehicle().IsValid()) {
            if (driver.Is<DroneDriver>()) data->UsedVehicle().SetData(Player()->GetVehicle(), false);
            // With no used vehicle there is nothing to leave. A player sitting in some other car
            // keeps it, and the objective moves on from the next tick.
            m_HasLeft = !data->UsedVehicle().IsValid();
        }
        if (!data->UsedVehicle().IsValid()) return;
        if (m_IsAutoActive) {
            // Stops him only if he drives the used vehicle; he may be sitting in another one by
            // now.
            if (driver && data->UsedVehicle().IsDriver(Player()->Sceneling())) driver->Stop();
            OnPlayerLeft();
        } else if ((m_AbstractVehicleDriver = driver)) {
            driver->AfterStop().AddUnique(this, &ObjectiveVehicleLeave::OnPlayerLeft);
        }
    }

    void OnPlayerLeft() {
        m_HasLeft = true;
        // The vehicle, its passenger and the agent on that passenger may each be missing. Clearing
        // the variable in the passenger's behaviour tree is what sends him out.
        const auto& vehicle = data->UsedVehicle().VehicleComponents();
        if (const auto passenger =
                vehicle && vehicle->passenger ? vehicle->passenger->FindComponent<EnemyAgent>() : nullptr)
            passenger->BTBlackboard()->SetVariableValue(BTBlackboardVariables::PassengerVehicle, {});
    }

    void OnUpdate(float deltaTime) override {
        // A vehicle that is gone counts as left, so its loss does not block the quest.
        if (!m_HasLeft && !data->UsedVehicle().IsGone()) return;
        if (m_IsDespawnVehicle) {
            // Time runs from leaving: with 2 seconds and ticks of half a second, the fourth tick
            // despawns the vehicle. Without despawning there is no delay at all.
            if ((m_Time += deltaTime) < m_DespawnDelay) return;
            if (const auto vehicle = data->UsedVehicle().VehicleComponents()) vehicle->Despawn();
        }
        Finish();
    }

    void OnDeactivated(ObjectiveDeactiveType) override {
        // Set only when waiting for the player; the driver may live on after the objective and
        // must not call it any more.
        if (const auto driver = std::exchange(m_AbstractVehicleDriver, {})) driver->AfterStop().RemoveAll(this);
    }

    void OnReset() override {
        m_Time = 0;
        m_HasLeft = false;
    }

    bool m_IsAutoActive = true; ///< makes the player get out instead of waiting for it
    bool m_IsDespawnVehicle = true;
    float m_DespawnDelay = 2; ///< seconds

    bool m_HasLeft = false;
    float m_Time = 0; ///< seconds since then
    Ref<AbstractVehicleDriver> m_AbstractVehicleDriver;
};

/// Waits until the player is out of whatever he sits in.
class ObjectiveLeaveCurrentVehicle final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveLeaveCurrentVehicle)
private:
    static constexpr float FirstCheckDelay = 0.25f; ///< seconds

    void OnActivated() override {
        // Subscribed before the check, because the check may finish right away and unsubscribe on
        // its way. The other way round, the subscription would remain after the end.
        ServiceLocator::SubscribeMessage(MessageID::Vehicle::Leave, this,
                                         &ObjectiveLeaveCurrentVehicle::OnVehicleLeave);
        if (!CheckPlayerVehicled()) m_Timer.Run(FirstCheckDelay);
    }

    void OnUpdate(float) override {
        // A second look after the delay, besides the message, in case he is out by then.
        if (m_Timer.Done()) CheckPlayerVehicled();
    }

    /// True when he has none, which counts as leaving.
    bool CheckPlayerVehicled() {
        // No player at all also counts as being out.
        if (Player() && Player()->GetVehicle()) return false;
        OnVehicleLeave({}, {});
        return true;
    }

    void OnVehicleLeave(const Payload&, const Payload&) {
        // Or the pending check could run this a second time.
        m_Timer.Stop();
        StopListening(); // despawning throws him out, which sends the message again
        // Despawns the used vehicle of the quest, which need not be the one he has just left.
        if (const auto vehicle = data->UsedVehicle().VehicleComponents(); vehicle && m_IsDespawnVehicle)
            vehicle->Despawn();
        Finish();
    }

    void OnDeactivated(ObjectiveDeactiveType) override { StopListening(); }
    void StopListening() {
        ServiceLocator::UnsubscribeMessage(MessageID::Vehicle::Leave, this,
                                           &ObjectiveLeaveCurrentVehicle::OnVehicleLeave);
    }

    bool m_IsDespawnVehicle = false;
    DurationTimer m_Timer;
};

}

ENGINE_DESCRIBE(App::ObjectiveDriveTo) {
    ENGINE_FIELD(reachDistance);
    ENGINE_FIELD(waypointsProvider);
}
ENGINE_DESCRIBE(App::ObjectiveFollowVehicle) {
    ENGINE_FIELD(vehicleToSpawnID);
    ENGINE_FIELD(spawnPoint);
    ENGINE_FIELD(successDistance);
    ENGINE_FIELD(autoFailDistance);
    ENGINE_FIELD(spawnpointTransformID);
}
// `Delivered` is left out: it starts at zero and is counted in play.
ENGINE_DESCRIBE(App::DeliveryData) {
    ENGINE_FIELD(VehicleType);
    ENGINE_FIELD(Amount);
}
ENGINE_DESCRIBE(App::ObjectiveDeliverVehicle) {
    ENGINE_FIELD(deliveryData);
    ENGINE_FIELD(destroyDistance);
}
ENGINE_DESCRIBE(App::ObjectiveGarage) {
    ENGINE_FIELD(garage);
    ENGINE_FIELD(sceneItemPath);
}
// The settings alone; whether he has left, and for how long, is set back by `OnReset`.
ENGINE_DESCRIBE(App::ObjectiveVehicleLeave) {
    ENGINE_FIELD(m_IsAutoActive);
    ENGINE_FIELD(m_IsDespawnVehicle);
    ENGINE_FIELD(m_DespawnDelay);
}
ENGINE_DESCRIBE(App::ObjectiveLeaveCurrentVehicle) { ENGINE_FIELD(m_IsDespawnVehicle); }
