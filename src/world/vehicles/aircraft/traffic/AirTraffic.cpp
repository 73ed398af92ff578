/*
 * Takes one airplane at a time along a spline and removes it once the player is far away.
 * Initalize has to come first, since OnFrame does nothing before it; Run then passes the airplane
 * its route, and the airplane reports the end through OnAirplanePathFinished. That clears
 * IsRunning, after which OnFrame checks the player's distance until the airplane can be despawned
 * and the owner told. The derived routes shift these moments: boarding holds the start back,
 * letting passengers out keeps IsRunning set, and circling ends by a timer.
 */
#include "world/vehicles/aircraft/traffic/AirTraffic.h"
#include "engine/core/Describe.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/util/data/Ranges.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/ai/AICharacterController.h"
#include "world/ai/BehaviourTree.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/population/HumanSpawner.h"
#include "world/population/SpawnPoint.h"
#include "world/vehicles/aircraft/traffic/AirplaneAIController.h"

namespace App {

using engine::List, engine::Ref, engine::Vector3;

// The centre is added in world axes while the box itself turns with the object: at x = 10 with a
// centre of x = 2 it is tested around x = 12 at any rotation. Triggers do not block it.
bool BoundsValidator::Validate(engine::LayerMask layerMask) const {
    return engine::Physics::IsBoxFree(Sceneling()->Position() + bounds.center, bounds.extents, Sceneling()->Rotation(),
                                      {.layers = layerMask, .hitsTriggers = false});
}

// A second call changes nothing, so the director and callback of the first one stay. OnInitialize
// comes last because the derived routes read gameplayDirector there.
void AirTraffic::Initalize(const Ref<GameplayDirector>& director, Callback onFinished) {
    if (std::exchange(isInitialized, true)) return;
    gameplayDirector = director;
    finished = std::move(onFinished);
    layerMask = LayerMasks::Of({Layers::Impact});
    Spline = FindInChildren<engine::Spline>(true);
    Sceneling()->FindAllInChildren(validators, true);
    Spline->Sceneling()->SetActive(false);
    OnInitialize();
}

// A route without validators passes, as all_of is true for an empty list.
bool AirTraffic::Validate() const {
    return std::ranges::all_of(validators, [this](const auto& validator) { return validator->Validate(layerMask); });
}

void AirTraffic::Run(const Ref<AirplaneAIController>& newAirplane) {
    Spline->Sceneling()->SetActive(true);
    airplane = newAirplane;
    airplane->Sceneling()->SetRotation({});
    airplane->SetActive(true);
    IsRunning = true;
    airplane->Run(this, [self = Ref(this)](const auto&) {
        if (self) self->OnAirplanePathFinished();
    });
    // Comes after the airplane's own Run, which enables its follower. TakeOffAirTraffic pauses the
    // airplane in here, and the other order would undo that.
    OnRun();
}

// Without force the airplane stays set, and OnFrame despawns it when the player is far enough
// away. A forced stop does not call `finished`, so the caller has to clear its own state.
void AirTraffic::Stop(bool force) {
    OnStop();
    IsRunning = false;
    if (airplane && force) std::exchange(airplane, {})->Despawn();
    Spline->Sceneling()->SetActive(false);
}

void AirTraffic::OnAirplanePathFinished() {
    IsRunning = false;
    Spline->Sceneling()->SetActive(false);
}

// Needs an airplane. Infinity lets a route without a player despawn its airplane, and fails any
// passenger distance limit that is set.
float AirTraffic::PlayerDistance() const {
    const auto player = gameplayDirector->Player();
    return player ? Distance(player->Position(), airplane->Position()) : std::numeric_limits<float>::infinity();
}

void AirTraffic::TryDespawnAirplane() {
    if (PlayerDistance() < airplaneDespawnDistance) return;
    // Emptied before `finished`, so the route no longer counts as occupied when the owner hears of
    // it.
    std::exchange(airplane, {})->Despawn();
    finished(this);
}

void AirTraffic::OnFrame(float deltaTime) {
    if (!isInitialized) return;
    if (!IsRunning && airplane) TryDespawnAirplane();
    // Also runs on idle routes, so an override has to check for itself whether it has work.
    OnUpdate(deltaTime);
}

/// With an empty pool, the citizen farthest from the airplane is moved here.
static Ref<EnemyAgent> SpawnPassenger(HumanSpawner& spawner, Vector3 position, Vector3 airplanePosition) {
    // Of equal distances the later candidate wins: 30, 80 and 80 metres give the third. Without
    // candidates the result is empty.
    const auto farthest = [airplanePosition](const HumanSpawner::Agents& candidates) {
        Ref<EnemyAgent> chosen;
        for (const auto& one : candidates)
            if (!chosen ||
                Distance(one->Position(), airplanePosition) >= Distance(chosen->Position(), airplanePosition))
                chosen = one;
        return chosen;
    };
    return spawner.Spawn(EnemyType::Civil, position, true, false, farthest, HumanSpawner::SpawnedSex::Random);
}

/// Waits for passengers, who walk up from the spawn points below it, while the player is near.
class TakeOffAirTraffic final : public AirTraffic {
    ENGINE_TYPE(TakeOffAirTraffic)
private:
    static constexpr float BoardingDistance = 10, NavigationReach = 20; ///< metres from the airplane

    void OnInitialize() override {
        spawner = gameplayDirector->GetManager<HumanSpawner>();
        Sceneling()->FindAllInChildren(spawnPoints);
    }

    // Each early return leaves the airplane flying without passengers, because Run has already set
    // it going.
    void OnRun() override {
        takeOffTimer.Stop(); // a forced stop may have cut the last boarding short
        passengers.Clear();
        if (!spawnPassengers || !spawner || spawnPoints.IsEmpty()) return;
        if (maxPassengerSpawnDistance > 0 && PlayerDistance() >= maxPassengerSpawnDistance) return;
        const engine::NavPoint door = engine::Navigation::Nearest(airplane->Position(), NavigationReach);
        if (!door) return;
        goToPosition = door.position;
        airplane->Pause(true);
        // The running timer also marks that boarding is on; OnUpdate does nothing without it.
        takeOffTimer.Run(waitForPassengers);
        spawnTimer.Run(passengerSpawnDelay.GetRandomValue());
        // Whole-number half: a maximum of 15 gives 7 passengers, the last one called after about
        // 3.5 to 7 seconds with the default delays.
        agentsToSpawn = spawner->MaxHumanCount() / 2;
    }

    void OnUpdate(float) override {
        if (!IsRunning || !takeOffTimer.Running()) return;
        if (spawnTimer.Done()) SpawnNextPassenger();
        // Backwards, so that RemoveAt does not shift an entry still to be visited. Empty entries
        // are dropped along with the passengers who have arrived.
        for (int i = passengers.Count() - 1; i >= 0; --i) {
            const auto passenger = passengers[i];
            if (passenger && Distance(passenger->Position(), airplane->Position()) > BoardingDistance) continue;
            passengers.RemoveAt(i);
            if (passenger) passenger->Despawn();
        }
        if (!takeOffTimer.Done()) return;
        takeOffTimer.Stop();
        // Latecomers are told to stop walking but are not despawned. The loop above has removed
        // the empty entries, so these can be used without a check.
        for (const auto& late : passengers) late->AICharacterController()->AbortMovement();
        passengers.Clear();
        airplane->Pause(false);
    }

    void SpawnNextPassenger() {
        if (agentsToSpawn == 0) return spawnTimer.Stop();
        // Counted before the spawn, so a failed one uses up a place too and the attempts stay
        // limited.
        --agentsToSpawn;
        spawnTimer.Run(passengerSpawnDelay.GetRandomValue());
        const auto passenger =
            SpawnPassenger(*spawner, GetRandomElement(spawnPoints)->Position(), airplane->Position());
        if (!passenger) return;
        if (const auto blackboard = passenger->BTBlackboard())
            blackboard->SetVariableValue(BTBlackboardVariables::Destination, goToPosition);
        // The spawner may move a citizen who is already in the list, hence AddUnique.
        passengers.AddUnique(passenger);
    }

    bool spawnPassengers = true;
    float waitForPassengers = 20;          ///< seconds
    float maxPassengerSpawnDistance = 100; ///< metres from the player; 0 is no limit
    FloatRange passengerSpawnDelay{0.5f, 1};

    List<Ref<SpawnPoint>> spawnPoints;
    Ref<HumanSpawner> spawner;
    int agentsToSpawn = 0;
    DurationTimer takeOffTimer, spawnTimer;
    List<Ref<EnemyAgent>> passengers;
    Vector3 goToPosition;
};

/// Lets passengers out at the end of the route while the player is near.
class LandingAirTraffic final : public AirTraffic {
    ENGINE_TYPE(LandingAirTraffic)
private:
    void OnInitialize() override { humanSpawner = gameplayDirector->GetManager<HumanSpawner>(); }
    // The runlet reads the airplane's position, and a forced stop takes the airplane away right
    // after this.
    void OnStop() override { StopAllRunlets(); }

    // IsRunning stays true while passengers come out, which keeps OnFrame from despawning the
    // airplane. The base version is not called, so the spline's object stays active until Stop.
    void OnAirplanePathFinished() override {
        StopAllRunlets();
        if (spawnPassengers && humanSpawner &&
            (maxPassengerSpawnDistance <= 0 || PlayerDistance() <= maxPassengerSpawnDistance))
            StartRunlet(SpawnPassengers_Runlet());
        else
            IsRunning = false;
    }

    engine::Runlet SpawnPassengers_Runlet() {
        for (int left = humanSpawner->MaxHumanCount(); left > 0; --left) {
            SpawnPassenger(*humanSpawner, airplane->Position(), airplane->Position());
            co_await engine::Seconds(passengerSpawnDelay.GetRandomValue());
        }
        IsRunning = false;
    }

    bool spawnPassengers = true;
    float maxPassengerSpawnDistance = 100; ///< metres from the player; 0 is no limit
    FloatRange passengerSpawnDelay{0.5f, 2};
    Ref<HumanSpawner> humanSpawner;
};

/// Circles for a while.
class LoopAirTraffic final : public AirTraffic {
    ENGINE_TYPE(LoopAirTraffic)
public:
    bool IsFallback() const override { return true; }
    bool IsLoop() const override { return true; }

private:
    void OnRun() override { timer = duration; }
    void OnStop() override { timer = 0; }
    void OnUpdate(float deltaTime) override {
        // A timer of 0 is off, which covers a duration of 0. With 0.01 left and a frame of 0.016
        // it falls to -0.006 and the flight ends; the reset to 0 makes that happen once.
        if (timer == 0 || (timer -= deltaTime) > 0) return;
        timer = 0;
        // A looping airplane does not report an end by itself, so the timer does it. The airplane
        // is kept until the player is far enough away.
        OnAirplanePathFinished();
    }

    float duration = 0; ///< seconds; 0 is until it is stopped
    float timer = 0;    ///< seconds left
};

}

ENGINE_DESCRIBE(App::BoundsValidator) { ENGINE_FIELD(bounds); }
// The spline and the validators are not listed, as Initalize finds them among the children.
ENGINE_DESCRIBE(App::AirTraffic) { ENGINE_FIELD(airplaneDespawnDistance); }
ENGINE_DESCRIBE(App::FlybyAirTraffic) {}
ENGINE_DESCRIBE(App::LoopAirTraffic) { ENGINE_FIELD(duration); }
ENGINE_DESCRIBE(App::TakeOffAirTraffic) {
    ENGINE_FIELD(spawnPassengers);
    ENGINE_FIELD(waitForPassengers);
    ENGINE_FIELD(maxPassengerSpawnDistance);
    ENGINE_FIELD(passengerSpawnDelay);
}
ENGINE_DESCRIBE(App::LandingAirTraffic) {
    ENGINE_FIELD(spawnPassengers);
    ENGINE_FIELD(maxPassengerSpawnDistance);
    ENGINE_FIELD(passengerSpawnDelay);
}
