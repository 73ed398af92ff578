// What the player does with a vehicle once he has it: drive, follow, deliver, park, get out.
#include "activities/money/garage/GarageManager.h"
#include "activities/quests/GameplayObjective.h"
#include "activities/quests/ObjectiveData.h"
#include "activities/quests/QuestManager.h"
#include "activities/quests/objectives/ObjectiveCheckpoint.h"
#include "activities/quests/objectives/ObjectiveDecorators.h"
#include "activities/quests/objectives/ScenePath.h"
#include "activities/quests/objectives/VehicleGameplayObjective.h"
#include "engine/behaviour/BehaviourBlackboard.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/ai/BehaviourTree.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/map/MapIcon.h"
#include "world/population/VehicleSpawner.h"
#include "world/projectiles/EffectsManager.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehiclesManager.h"
#include "world/vehicles/drivers/AbstractVehicleDriver.h"

namespace App {

using engine::List, engine::Payload, engine::Ref, engine::Vector3;

/// Through its waypoints in the used vehicle; without any, to its own place by any means.
class ObjectiveDriveTo final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveDriveTo)
public:
    bool HighlightEffectVisible() const override { return true; }
    /// Only the quest's vehicle counts at the waypoints: whoever has left it is led back to it.
    Vector3 GetNavigationPosition() const override {
        if (allWaypoints.IsEmpty()) return Position();
        if (data && data->UsedVehicle().IsValid() && Player() && !data->UsedVehicle().IsDriver(Player()->Sceneling()))
            return data->UsedVehicle().GetNavigationPosition();
        return currentWaypoint ? currentWaypoint->Position() : m_LastPlace;
    }

private:
    void OnInitialized() override {
        allWaypoints.Clear();
        Sceneling()->FindAllInChildren(allWaypoints, true);
    }

    void OnActivated() override {
        m_LastPlace = Player() ? Player()->Position() : Position();
        if (waypointsProvider) waypointsProvider->TryGetWaypoints(allWaypoints);
        waypoints = allWaypoints;
        ClearRoute();
        DrawRoute();
    }

    /// On the maps, a line of dots for each leg that is left: nobody knows the way on his first lap.
    void DrawRoute() {
        constexpr float Step = 12; // metres
        if (!m_RouteIcon) return;
        Vector3 from = m_LastPlace;
        for (const auto& waypoint : waypoints) {
            const auto leg = m_Legs.Add(engine::Sceneling::Create("leg", Sceneling()));
            const Vector3 way = waypoint->Position() - from;
            for (float along = Step; along < way.Length() - Step / 2; along += Step) {
                const auto dot = engine::Sceneling::Create("dot", leg);
                dot->SetActive(false);
                dot->SetPosition(from + way.Unit() * along);
                dot->AddComponent<Zt::Map::MapIcon>()->Initialize(m_RouteIcon);
                dot->SetActive(true);
            }
            from = waypoint->Position();
        }
    }

    void EraseLeg() {
        if (m_Legs.IsEmpty()) return;
        if (const auto leg = m_Legs[0]) leg->Destroy();
        m_Legs.RemoveAt(0);
    }

    /// Whatever somebody left on its roads is towed away, so that neither it nor a jam behind it decides. What belongs
    /// to the player or to a quest stays.
    void ClearRoute() const {
        const auto manager = gameplayDirector->GetManager<VehiclesManager>();
        if (!manager || allWaypoints.IsEmpty()) return;
        VehiclesManager::Vehicles vehicles;
        manager->GetAllSpawnedVehiles(vehicles);
        for (const auto& vehicle : vehicles)
            if (IsNobodys(vehicle) && IsInTheWay(vehicle->Position())) vehicle->Despawn();
    }

    /// On a crossing, or in a lane on the way there; not at the kerb.
    bool IsInTheWay(Vector3 place) const {
        constexpr float Crossing = 9, Lanes = 3.3f, Height = 4; // metres from a waypoint, and from the way there
        constexpr float Start = 8;                              // metres behind him
        Vector3 from = m_LastPlace - (allWaypoints[0]->Position() - m_LastPlace).Unit() * Start;
        for (const auto& waypoint : allWaypoints) {
            const Vector3 to = waypoint->Position(), way = to - from;
            const float along = engine::Clamp(Dot(place - from, way) / std::max(1.0f, Dot(way, way)), 0, 1);
            const Vector3 away = place - (from + way * along);
            if (std::abs(away.y) < Height &&
                (away.Flat().Length() < Lanes || Distance(to.Flat(), place.Flat()) < Crossing))
                return true;
            from = to;
        }
        return false;
    }

    void OnUpdate(float) override {
        // Without waypoints he may also arrive on foot.
        if (allWaypoints.IsEmpty() ? data->UsedVehicle().IsKilled : data->UsedVehicle().IsGone())
            return Fail(FailReason::VehicleLost);
        if (allWaypoints.IsEmpty()) {
            if (DistanceToPlayer(Position()) < reachDistance) Finish();
        } else if (Player() && data->UsedVehicle().HaveDrive() &&
                   Player()->GetVehicle() == data->UsedVehicle().VehicleComponents()) {
            FollowWaypoints();
        }
    }

    void FollowWaypoints() {
        KeepPoliceAway(*gameplayDirector); // somebody who jumps before his bonnet does not decide
        if (currentWaypoint) {
            const float metres = DistanceToPlayer(currentWaypoint->Position());
            if (metres < TurnDistance()) ShowTurn(true);
            if (metres > reachDistance) return;
            if (ShowQuestMarks()) RemoveQuestMark(currentWaypoint->Sceneling());
            m_LastPlace = currentWaypoint->Position();
            std::exchange(currentWaypoint, {})->SetActive(false);
            ShowTurn(false);
            ShowNext(false);
            EraseLeg();
        } else if (waypoints.IsEmpty()) {
            Finish();
        } else {
            currentWaypoint = waypoints[0];
            waypoints.RemoveAt(0);
            currentWaypoint->SetActive(true);
            if (ShowQuestMarks()) AddQuestMark(currentWaypoint->Sceneling());
            ShowNext(true);
        }
    }

    /// The one after it, so that he sees where the corner leads before he is there.
    void ShowNext(bool isShown) {
        if (const auto mark = std::exchange(m_Next, {})) mark->Deactivate();
        if (!isShown || !m_NextMarker || waypoints.IsEmpty() || !EffectManager()) return;
        if ((m_Next = EffectManager()->GetEffect(m_NextMarker))) m_Next->Activate(waypoints[0]->Position());
    }

    /// In time to brake, but not while the waypoint itself is still what he looks for.
    float TurnDistance() const {
        constexpr float Least = 16, Seconds = 2.5f; // metres
        return std::max(Least, Player()->GetVehicle()->Rigidbody()->Velocity().Length() * Seconds);
    }

    /// Above a waypoint where the route bends: who learns it only there is past the corner.
    void ShowTurn(bool isShown) {
        constexpr float Height = 5.2f, Bend = 30; // metres, degrees
        if (isShown && m_Turn) return;
        if (const auto arrow = std::exchange(m_Turn, {})) arrow->Deactivate();
        if (!isShown || !m_TurnArrow || waypoints.IsEmpty() || !EffectManager()) return;
        const Vector3 place = currentWaypoint->Position(), next = (waypoints[0]->Position() - place).Flat();
        if (Angle((place - m_LastPlace).Flat(), next) < Bend) return;
        if (!(m_Turn = EffectManager()->GetEffect(m_TurnArrow))) return;
        m_Turn->Activate(place + Vector3::Up * Height);
        m_Turn->Sceneling()->SetRotation(engine::Quaternion::Look(next));
    }

    void OnDeactivated(ObjectiveDeactiveType) override {
        ShowTurn(false);
        ShowNext(false);
        while (!m_Legs.IsEmpty()) EraseLeg();
    }

    void OnReset() override {
        for (const auto& waypoint : allWaypoints) waypoint->SetActive(false);
        currentWaypoint = {};
    }

    float reachDistance = 2;                                    ///< metres
    engine::Held<engine::Blueprint> m_TurnArrow;                ///< points to the next waypoint; may be missing
    engine::Held<engine::Blueprint> m_NextMarker;               ///< at the waypoint after the present; may be missing
    engine::Held<Zt::Map::MapIconDataform> m_RouteIcon;         ///< of a dot on the maps; may be missing
    Ref<WaypointsProviderObjectiveDecorator> waypointsProvider; ///< may be missing

    Ref<ObjectiveWaypoint> currentWaypoint;
    List<Ref<ObjectiveWaypoint>> allWaypoints, waypoints;
    Vector3 m_LastPlace; ///< from where the route comes
    Ref<GameplayEffect> m_Turn, m_Next;
    List<Ref<engine::Sceneling>> m_Legs; ///< of the line on the maps, from the present one on
};

/// Stay behind a car of the traffic until the time limit ends, and near it then. Who loses it is back at the checkpoint
/// before, if any.
class ObjectiveFollowVehicle final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveFollowVehicle)
public:
    Vector3 GetNavigationPosition() const override {
        return data && data->FollowedVehicle().IsValid() ? data->FollowedVehicle().GetNavigationPosition() : Position();
    }
    bool EndsDrive() const override { return true; }
    float RemainingTime() const override { return m_Extra + (m_IsTimeUp ? 0 : GameplayObjective::RemainingTime()); }

private:
    void OnActivated() override {
        m_IsTimeUp = false;
        m_Waited = m_Extra = 0;
        auto place = spawnPoint ? spawnPoint : data->TransformValues.GetValue(spawnpointTransformID);
        if (!place) place = Sceneling();
        const auto follow = [self = Ref(this)](const Ref<VehicleComponents>& vehicle) {
            if (!vehicle || !self || !self->IsActive()) return;
            self->data->FollowedVehicle().SetData(vehicle, false);
            WearShopColor(vehicle);
            if (self->ShowQuestMarks()) self->AddQuestMark(vehicle->Sceneling());
        };
        gameplayDirector->GetManager<VehicleSpawner>()->SpawnAIVehicle(
            vehicleToSpawnID, FindRoomForQuestVehicle(*place), place->Rotation(), follow, EnemyType::Civil, {});
    }

    bool IsWithin(float range) const {
        return Player() && data->FollowedVehicle().InRange(Player()->Position(), range);
    }

    void OnUpdate(float) override {
        KeepPoliceAway(*gameplayDirector); // he has to wait where it waits
        const ObjectiveVehicleData& followed = data->FollowedVehicle();
        if (followed.IsGone() || (followed.IsValid() && !followed.HaveDrive()))
            Fail(FailReason::TargetGone);
        else if (followed.IsValid() && !IsHeroDown())
            IsWithin(autoFailDistance) ? Go() : Lose();
    }

    void Go() {
        Wait();
        Warn();
        if (m_IsTimeUp && m_Extra <= 0 && IsWithin(successDistance)) Arrive();
    }

    /// The time stands still with the vehicle, but not for good: the hero himself may block it.
    void Wait() {
        constexpr float Standing = 1, Most = 20; // metres per second, seconds
        const auto body = data->FollowedVehicle().VehicleComponents()->Rigidbody();
        const float passed = engine::Time::Delta();
        if (body && body->Velocity().Length() < Standing && m_Waited < Most) {
            m_Waited += passed;
            if (!m_IsTimeUp) m_Extra += passed;
        } else if (m_IsTimeUp) {
            m_Extra = std::max(0.0f, m_Extra - passed);
        }
    }

    /// Whoever still follows may catch up.
    void OnTimeIsUp() override { m_IsTimeUp = true; }

    /// What the next step puts there stands for it.
    void Arrive() {
        const auto followed = data->FollowedVehicle().VehicleComponents();
        Finish();
        if (const auto quests = followed ? gameplayDirector->GetManager<QuestManager>() : nullptr)
            quests->TakeAwayUnseen(followed);
    }

    /// Once each time that it draws away.
    void Warn() {
        constexpr int CloserTextID = 70039;
        constexpr float CloseAgain = 0.8f; // of the distance that would be too much in the end
        if (IsWithin(successDistance * CloseAgain))
            m_IsWarned = false;
        else if (!IsWithin(successDistance) && !std::exchange(m_IsWarned, true))
            ServiceLocator::SendMessage(MessageID::GUI::ShowText, this, GetText(CloserTextID));
    }

    void Lose() {
        constexpr int OnceMoreTextID = 70040;
        const auto quest = gameplayDirector->GetManager<QuestManager>()->CurrentQuest();
        if (!quest || !quest->GoBackAfterMiss(OnceMoreTextID)) Fail(FailReason::TargetEscaped);
    }

    void OnDeactivated(ObjectiveDeactiveType) override {
        if (!data) return;
        data->FollowedVehicle().SetDestroyedEnabledState(true);
        data->FollowedVehicle().ClearData();
    }

    std::string vehicleToSpawnID;
    Ref<engine::Sceneling> spawnPoint;
    float successDistance = 50, autoFailDistance = 100; ///< metres: at time-up, and at any time
    std::string spawnpointTransformID;                  ///< a place of the shared data, used without `spawnPoint`
    float m_Waited = 0, m_Extra = 0;                    ///< seconds that it has stood, and what is left of them
    bool m_IsWarned = false, m_IsTimeUp = false;
};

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
        list = deliveryData;
        m_Inside.Clear();
        OndescriptionChanged();
    }

    /// A text with places for them counts the vehicles of all kinds; otherwise each kind has a line.
    std::string GetShortDescription() const override {
        std::string text = shortDescriptionOrg;
        if (text.find("{0}") != std::string::npos) {
            int all = 0, missing = 0;
            for (const DeliveryData& entry : deliveryData) all += entry.Amount;
            for (const DeliveryData& entry : list) missing += entry.Amount - entry.Delivered;
            return engine::Format(text, all - missing, all);
        }
        for (const DeliveryData& entry : list)
            text += engine::Format(text.empty() ? "{0}/{1} {2}" : "\n{0}/{1} {2}", entry.Delivered, entry.Amount,
                                   engine::EnumText(entry.VehicleType));
        return text;
    }

    // A vehicle has several colliders, and is inside as long as one of them is.
    void OnTriggerEnter(const Ref<engine::Collider>& other) override { m_Inside.AddUnique(other); }
    void OnTriggerExit(const Ref<engine::Collider>& other) override { m_Inside.Remove(other); }
    bool IsInside(const Ref<VehicleComponents>& vehicle) const {
        return vehicle && m_Inside.Find([&](const Ref<engine::Collider>& part) {
            return part && part->FindInParents<VehicleComponents>() == vehicle;
        });
    }

    DeliveryData* OpenEntry(const VehicleComponents& vehicle) {
        return list.Find([&](const DeliveryData& entry) { return entry.VehicleType == vehicle.type; });
    }

    void OnUpdate(float) override {
        if (!IsInside(candidate)) candidate = {};
        const auto driven = Player() ? Player()->GetVehicle() : nullptr;
        if (!candidate && IsInside(driven) && driven->driver == Player()->Sceneling() && OpenEntry(*driven) &&
            !delivered.Contains(driven))
            candidate = driven;
        if (candidate && !candidate->driver) Deliver(std::exchange(candidate, {}));
        if (IsActive()) DespawnDelivered(false);
    }

    void Deliver(const Ref<VehicleComponents>& vehicle) {
        if (vehicle->handleTrigger) vehicle->handleTrigger->SetActive(false);
        delivered.Add(vehicle);
        ++OpenEntry(*vehicle)->Delivered;
        list.RemoveAll([](const DeliveryData& entry) { return entry.Delivered >= entry.Amount; });
        OndescriptionChanged();
        if (!list.IsEmpty()) return;
        DespawnDelivered(true);
        Finish();
    }

    /// Unless it is forced, only those that the player has left behind and cannot see.
    void DespawnDelivered(bool isForced) {
        for (int i = delivered.Count(); i-- > 0;) {
            const auto vehicle = delivered[i];
            if (vehicle && !isForced) {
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
        candidate = {};
        list.Clear();
    }

    List<DeliveryData> deliveryData;
    float destroyDistance = 10; ///< metres

    List<DeliveryData> list; ///< the entries still open
    List<Ref<VehicleComponents>> delivered;
    Ref<VehicleComponents> candidate;
    List<Ref<engine::Collider>> m_Inside;
};

/// Park the used vehicle in a garage. From then on it belongs to the hero, as if he had bought it.
class ObjectiveGarage final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveGarage)
private:
    /// A quest that is a template cannot refer to the scene: it takes the garage at its own place.
    void FindGarage() {
        constexpr float Reach = 20; ///< metres
        OnAutoFix();
        List<Ref<GarageManager>> all;
        if (!garage) engine::Scenes::FindAll(all);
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
        if (vehicle != data->UsedVehicle().VehicleComponents()) return;
        garage->GiveAway(*vehicle);
        Finish();
    }
    void OnUpdate(float) override {
        if (!garage || data->UsedVehicle().IsGone()) return Fail(FailReason::VehicleLost);
        // The hero need not go far: the door closes behind him.
        const auto vehicle = data->UsedVehicle().VehicleComponents();
        if (vehicle && !vehicle->driver && Player() && !Player()->GetVehicle()) garage->CloseOn(vehicle);
    }
    void OnAutoFix() override {
        if (!garage) garage = FindAtScenePath<GarageManager>(sceneItemPath);
    }
    bool OnValidateObjective() override {
        FindGarage();
        return GameplayObjective::OnValidateObjective() && garage;
    }

    Ref<GarageManager> garage;
    std::string sceneItemPath; ///< where `AutoFix` looks for it
};

/// Gets the player and the passenger out of the used vehicle, or waits for that, and may despawn it afterwards.
class ObjectiveVehicleLeave final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveVehicleLeave)
public:
    bool EndsDrive() const override { return true; }

private:
    void OnActivated() override {
        // He may have gone on with another one, such as a second drone.
        if (m_IsAutoActive && !data->UsedVehicle().IsValid()) {
            data->UsedVehicle().SetData(Player()->GetVehicle(), false);
            m_HasLeft = !data->UsedVehicle().IsValid();
        }
        if (!data->UsedVehicle().IsValid()) return;
        const auto driver = Player()->GetActiveVehicleDriver();
        if (m_IsAutoActive) {
            if (!driver || !data->UsedVehicle().IsDriver(Player()->Sceneling())) return OnPlayerLeft();
            m_RollsOutFrom = data->UsedVehicle().VehicleComponents()->Rigidbody()->Velocity().Flat().Length();
        } else if ((m_AbstractVehicleDriver = driver)) {
            driver->AfterStop().AddUnique(this, &ObjectiveVehicleLeave::OnPlayerLeft);
        }
    }

    void OnPlayerLeft() {
        m_HasLeft = true;
        const auto& vehicle = data->UsedVehicle().VehicleComponents();
        if (const auto passenger =
                vehicle && vehicle->passenger ? vehicle->passenger->FindComponent<EnemyAgent>() : nullptr)
            passenger->BTBlackboard()->SetVariableValue(BTBlackboardVariables::PassengerVehicle, {});
    }

    /// Nobody is thrown out of a vehicle that moves: it stops first, whatever the player does.
    void RollOut(float deltaTime) {
        constexpr float Braking = 14, SteppingSpeed = 0.5f; // m/s², m/s
        const auto body = data->UsedVehicle().VehicleComponents()->Rigidbody();
        const Vector3 velocity = body->Velocity(), flat = velocity.Flat();
        m_RollsOutFrom = std::max(0.0f, m_RollsOutFrom - Braking * deltaTime);
        if (flat.Length() > m_RollsOutFrom) {
            const Vector3 slower = flat.Unit() * m_RollsOutFrom;
            body->SetVelocity({slower.x, velocity.y, slower.z});
        }
        if (m_RollsOutFrom > SteppingSpeed) return;
        if (const auto driver = Player()->GetActiveVehicleDriver()) driver->Stop();
        OnPlayerLeft();
    }

    void OnUpdate(float deltaTime) override {
        const bool isGone = data->UsedVehicle().IsGone();
        if (m_IsAutoActive && !m_HasLeft && !isGone) RollOut(deltaTime);
        if (!m_HasLeft && !isGone) return;
        if (m_IsDespawnVehicle) {
            if ((m_Time += deltaTime) < m_DespawnDelay) return;
            if (const auto vehicle = data->UsedVehicle().VehicleComponents()) vehicle->Despawn();
        }
        Finish();
    }

    void OnDeactivated(ObjectiveDeactiveType) override {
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
    float m_Time = 0;         ///< seconds since then
    float m_RollsOutFrom = 0; ///< metres a second that the vehicle may still have
    Ref<AbstractVehicleDriver> m_AbstractVehicleDriver;
};

/// Waits until the player is out of whatever he sits in.
class ObjectiveLeaveCurrentVehicle final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveLeaveCurrentVehicle)
private:
    static constexpr float FirstCheckDelay = 0.25f; ///< seconds

    void OnActivated() override {
        ServiceLocator::SubscribeMessage(MessageID::Vehicle::Leave, this,
                                         &ObjectiveLeaveCurrentVehicle::OnVehicleLeave);
        if (!CheckPlayerVehicled()) m_Timer.Run(FirstCheckDelay);
    }

    void OnUpdate(float) override {
        if (m_Timer.Done()) CheckPlayerVehicled();
    }

    /// True when he has none, which counts as leaving.
    bool CheckPlayerVehicled() {
        if (Player() && Player()->GetVehicle()) return false;
        OnVehicleLeave({}, {});
        return true;
    }

    void OnVehicleLeave(const Payload&, const Payload&) {
        m_Timer.Stop();
        StopListening(); // despawning throws him out, which sends the message again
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
    ENGINE_FIELD(m_TurnArrow);
    ENGINE_FIELD(m_NextMarker);
    ENGINE_FIELD(m_RouteIcon);
    ENGINE_FIELD(waypointsProvider);
}
ENGINE_DESCRIBE(App::ObjectiveFollowVehicle) {
    ENGINE_FIELD(vehicleToSpawnID);
    ENGINE_FIELD(spawnPoint);
    ENGINE_FIELD(successDistance);
    ENGINE_FIELD(autoFailDistance);
    ENGINE_FIELD(spawnpointTransformID);
}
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
ENGINE_DESCRIBE(App::ObjectiveVehicleLeave) {
    ENGINE_FIELD(m_IsAutoActive);
    ENGINE_FIELD(m_IsDespawnVehicle);
    ENGINE_FIELD(m_DespawnDelay);
}
ENGINE_DESCRIBE(App::ObjectiveLeaveCurrentVehicle) { ENGINE_FIELD(m_IsDespawnVehicle); }
