#pragma once
#include "engine/behaviour/BehaviourTree.h"
#include "foundation/records/EnemyData.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/population/AgentSpawner.h"
#include "world/population/Citizens.h"

namespace engine {
class Collider;
struct NavPoint;
}

namespace App {

class AIActivityManager;
class AIBehaviourSettingsItem;
class Agent;
class DayNightProvider;
class EnemyAgent;
class EnemySettingsItem;
class VehicleComponents;
class VehicleSpawner;

/// Keeps the streets around the player full of people. All are made when the scene starts; they appear where he is not,
/// and return to the pool when he is far away.
class HumanSpawner final : public AgentSpawner {
    ENGINE_TYPE(HumanSpawner)
public:
    enum class SpawnedSex : int32_t { Random, Male, Female };
    using Agents = engine::List<engine::Ref<EnemyAgent>>;
    using OnSpawned = std::function<void(const engine::Ref<EnemyAgent>&)>;
    using OnVehicle = std::function<void(const engine::Ref<VehicleComponents>&)>;
    /// Chooses one of those who may be moved, the nearest first.
    using Selector = std::function<engine::Ref<EnemyAgent>(const Agents&)>;

    struct AIBehaviourData {
        engine::Held<engine::BehaviourTree> Behaviour;
        engine::Ref<AIBehaviourSettingsItem> Settings;
    };

    int GetOrder() const override { return InitOrder::EnemySpawner; }
    bool CanUpdate() const override { return canSpawn; }
    /// Citizens and police on foot.
    bool CanSpawn() const { return canSpawn; }
    void SetCanSpawn(bool value) { canSpawn = value; }
    int MaxHumanCount() const { return maxHumanCount; }
    TrafficRollTable& StreetTrafficRollTable() { return m_StreetTrafficRollTable; }
    /// All who are out, alive or dead.
    const Agents& SpawnedEnemies() const { return spawned; }
    /// Every tree of the settings, kept loaded so that no switch has to wait for one.
    const engine::List<AIBehaviourData>& AIBehaviors() const { return m_Behaviours; }
    /// Those who count for the limit: not the drivers of cars.
    int GetHumanCount() const;

    /// A place on the navigation mesh around `origin`, or around the player. Not near others, unless the test is
    /// skipped.
    bool TryFindPosition(engine::Vector3& position, engine::NavPoint& hit, const engine::Ref<engine::Sceneling>& origin,
                         int areaMask, float extraDistance, bool useMinimalDistance, bool skipCollisionTest);
    /// Somewhere to go; zero when there is nothing around.
    engine::Vector3 GetRandomTargetPoint(const engine::Ref<engine::Sceneling>& origin);

    // The random choices: each returns whether it has spawned somebody
    /// Rolls his activity.
    void SpawnCitizen(EnemyType type, engine::Vector3 position, int area);
    bool SpawnWalker(EnemyType type, engine::Vector3 position);
    bool TrySpawnChattingCouple(EnemyType type, engine::Vector3 position);
    bool TrySpawnActivity(engine::Vector3 position, EnemyType type);
    void SpawnHumanOnVehicle(EnemyType type, VehicleCategory category, engine::Vector3 position, SpawnedSex sex);
    bool SpawnHumanOnVehicle(EnemyType type, VehicleCategory category, std::string_view vehicleID,
                             engine::Vector3 position, engine::Quaternion rotation, OnVehicle callback, SpawnedSex sex);

    // Out of the pool and back
    engine::Ref<EnemyAgent> SpawnHuman(EnemyType type, engine::Vector3 position, engine::Quaternion rotation,
                                       bool isDriver, SpawnedSex sex);
    engine::Ref<EnemyAgent> SpawnHuman(const engine::Ref<EnemyAgent>& agent, engine::Vector3 position,
                                       engine::Quaternion rotation, bool isDriver);
    void Respawn(const engine::Ref<EnemyAgent>& agent, engine::Vector3 position, engine::Quaternion rotation);
    void Despawn(const engine::Ref<EnemyAgent>& agent, bool despawnRelatedVehicle);
    void Despawn(const engine::Ref<engine::Sceneling>& object, bool despawnRelatedVehicle);
    void DespawnAll();
    bool IsEnemyAvailable(EnemyType type) const;
    bool IsEnemyInCache(EnemyType type) const { return IsEnemyAvailable(type); }

    /// With `force` and an empty pool somebody without a quest is moved here, the farthest unless `selector` says
    /// another; he stays who he is.
    engine::Ref<EnemyAgent> Spawn(EnemyType type, engine::Vector3 position, bool force, bool isDriver,
                                  const Selector& selector, SpawnedSex sex);
    /// Somebody of exactly that id, made now if need be.
    void SpawnForce(std::string_view settingsID, engine::Vector3 position, engine::Quaternion rotation, bool isDriver,
                    const OnSpawned& callback);
    /// The same, but nobody when all of that id are out.
    engine::Ref<EnemyAgent> SpawnFree(std::string_view settingsID, engine::Vector3 position,
                                      engine::Quaternion rotation);
    engine::Ref<EnemyAgent> CreateEnemy(const engine::Ref<EnemySettingsItem>& settings);

    // Drivers are reserved before their vehicle has a place. Somebody who returns to the pool goes to the oldest
    // request.
    void ReserveEnemy(EnemyType type, const engine::Ref<engine::Object>& reservator);
    bool ReserveFreeRandomEnemy(const engine::Ref<engine::Object>& reservator, EnemyType& type);
    int GetNumberOfReservations(EnemyType type, const engine::Ref<engine::Object>& reservator) const;
    bool IsReservedEnemyReady(EnemyType type, const engine::Ref<engine::Object>& reservator) const {
        return FindFulfilled(type, reservator) >= 0;
    }
    engine::Ref<EnemyAgent> SpawnReserved(const engine::Ref<engine::Object>& reservator, EnemyType type,
                                          engine::Vector3 position, engine::Quaternion rotation, bool isDriver);
    void CleanReservations(const engine::Ref<engine::Object>& reservator);
    /// Adds up all reservations by type, whoever made them.
    void GetReservationInfo(const engine::Ref<engine::Object>& reservator, engine::Map<EnemyType, int>& counts) const;

private:
    struct ReservationData {
        EnemyType Type{};
        engine::Ref<engine::Object> Reservator;
        engine::Ref<EnemyAgent> Agent; ///< nobody while it waits
    };

    static constexpr float CheckInterval = 0.4f; ///< seconds
    static constexpr float POLICE_CHANCE = 17;   ///< per cent
    static constexpr int MaxSamplingCount = 8;

    /// Takes somebody out of the pool once his vehicle is there: one that never comes would keep him for good.
    OnVehicle Rider(EnemyType type, engine::Vector3 position, OnVehicle callback, SpawnedSex sex);

    void OnInitialize() override;
    bool OnGetIsReadyForRun() override { return enemiesCreated && AgentSpawner::OnGetIsReadyForRun(); }
    void OnRun() override;
    void OnDeinitialize() override;
    void OnUpdate(float) override;
    /// By people or vehicles.
    bool IsTaken(engine::Vector3 place, float radius);
    engine::Runlet CreateEnemies();
    engine::Ref<EnemyAgent> Prepare(const engine::Ref<engine::Sceneling>& object,
                                    const engine::Ref<EnemySettingsItem>& settings);
    static EnemyType RollType();
    bool IsSpecificEnemy(int areaMask, EnemyType& type) const;
    bool CanSpawnSpecific(EnemyType type, CitizenType& kind) const;
    engine::Vector3 InitPosition() const;

    template <class Test>
    engine::Ref<EnemyAgent> TakeCached(Test test);
    engine::Ref<EnemyAgent> GetCachedAgent_Internal(EnemyType type, SpawnedSex sex, bool isQuestOnly);
    engine::Ref<EnemyAgent> GetCachedAgent_Internal(std::string_view settingsID);
    /// Those without a quest, the nearest to the player first.
    Agents FindMovable() const;
    bool CleanRunningVehicle(const engine::Ref<EnemyAgent>& agent);
    void DespawnAgent_Callback(const engine::Ref<App::Agent>& agent);
    void ReturnEnemyToCache(const engine::Ref<EnemyAgent>& agent);
    int FindFulfilled(EnemyType type, const engine::Ref<engine::Object>& reservator) const;

    engine::Ref<engine::Sceneling> humanInitPosition; ///< where they are made; may be missing
    int maxHumanCount = 10;                           ///< from the quality scheme, like the next
    int maxDistance = 80;                             ///< metres
    CitizensRollTable m_CitizensRollTable;
    TrafficRollTable m_StreetTrafficRollTable; ///< for those who ride
    engine::List<SpecificAISpawnSettings> m_SpecificSpawnSettings;
    engine::List<Population::EnemyData> enemyData;

    bool canSpawn = true, enemiesCreated = false, isInitialized = false;
    engine::Ref<VehicleSpawner> vehicleSpawner;
    engine::Ref<AIActivityManager> activityManager;
    engine::Ref<DayNightProvider> dayNightProvirder;
    DurationTimer checkTimer;
    Agents cached, spawned;
    engine::List<ReservationData> reservations; ///< the oldest first
    std::array<engine::Ref<engine::Collider>, 512> colliders;
    int walkersNavmeshMask = 1;
    engine::List<AIBehaviourData> m_Behaviours;
};

}
