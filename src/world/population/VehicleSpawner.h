#pragma once
#include "world/population/vehicles/AIVehicleSpawners.h"
#include "world/population/vehicles/VehicleCacheConfig.h"

namespace App {

class EnemyAgent;
class FiresMonitor;
class HumanSpawner;
class RoadSegment;
class RoadsContainer;
class TrafficManager;
class TrafficRoute;
class TrafficSpawnData;
struct VehicleSpawnScheme;

/// The data for restoring a vehicle in place.
struct VehicleSpawnInfo {
    std::string VehicleID;
    App::VehicleCategory VehicleCategory{};
    engine::Vector3 Position;
    engine::Quaternion Rotation;
    bool HasDriver = false;
    App::EnemyType EnemyType = App::EnemyType::Civil; ///< of the driver
};

/// Spawns vehicles by id or category from a cache of parked instances, and keeps the roads around the player filled
/// with traffic.
class VehicleSpawner final : public VehicleSpawnerBase {
    ENGINE_TYPE(VehicleSpawner)
public:
    static constexpr float MinCheckInterval = 0.7f; ///< seconds between two steps of a traffic spawn
    static constexpr float MaxCheckInterval = 3;    ///< seconds after a refused search

    VehicleSpawner();
    ~VehicleSpawner() override;

    bool CanUpdate() const override { return canSpawn; }
    void SpawnVehicle(std::string_view vehicleID, engine::Vector3 position, engine::Quaternion rotation,
                      OnSpawned onSpawned) override;
    void SpawnRandomVehicleAsync(VehicleCategory category, engine::Vector3 position, engine::Quaternion rotation,
                                 OnSpawned onSpawned);
    /// Puts a bought vehicle beside the player, a moment later in real time.
    void SpawnVehicleFromShopRunlett(const engine::Ref<VehicleSettingsItem>& settings);

    // With a driver, following the road. `reservator` is whoever reserved that driver; it may be empty.
    /// Joins the nearest lane. Nothing is spawned where there is none.
    void SpawnAIVehicle(std::string_view vehicleID, engine::Vector3 position, engine::Quaternion rotation,
                        OnSpawned onSpawned, EnemyType enemyType, const engine::Ref<engine::Object>& reservator);
    void SpawnAIVehicleOnSegment(std::string_view vehicleID, engine::Vector3 position, engine::Quaternion rotation,
                                 const engine::Ref<RoadSegment>& segment, const engine::Ref<TrafficRoute>& route,
                                 OnSpawned onSpawned, EnemyType enemyType,
                                 const engine::Ref<engine::Object>& reservator);
    /// Nothing, and the vehicle goes back to the cache, when no driver can be had.
    engine::Ref<VehicleComponents> SpawnVehicleOnRoad(engine::Ref<VehicleComponents> vehicle, engine::Vector3 position,
                                                      engine::Quaternion rotation,
                                                      const engine::Ref<RoadSegment>& segment,
                                                      const engine::Ref<TrafficRoute>& route, EnemyType enemyType,
                                                      const engine::Ref<engine::Object>& reservator);
    /// A burning car on a road more than `minimalDistance` metres away; nothing when there is no car or no such place.
    engine::Ref<VehicleComponents> SpawnCarInFire(engine::Vector3 origin, float minimalDistance);

    /// Appends the catalogue items that may appear in traffic.
    void GetAvailableVehiclesInCategory(VehicleCategory category, SettingsItems& results) const;
    static engine::Ref<EnemyAgent> SelectHumanToForceSpawn(const engine::List<engine::Ref<EnemyAgent>>& candidates);
    static int GetVehiclesCount(VehicleCategory category, const Vehicles& vehicles);
    /// Those that count for the traffic limit.
    int GetNonStreetVehiclesCount() const;
    static VehicleSpawnInfo CreateVehicleSpawnInfo(const engine::Ref<VehicleComponents>& vehicle);
    /// Sorts the spawned vehicles into those that could be made anew unnoticed and those that could not.
    void CheckSpawnedVehicles(Vehicles& despawned, Vehicles& notDespawned) const;
    void TryCleanCache(float deltaTime);

    TrafficRollTable SpawnConfig;
    bool spawnPremium = false;        ///< premium vehicles appear in traffic
    VehicleCategory fallbackCategory; ///< when the roll yields nothing

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    bool OnGetIsReadyForRun() override { return isPreCacheCompleted || m_IgnorePreCache; }
    void OnRun() override;
    void OnUpdate(float deltaTime) override;
    void OnGetSpawnedVehicles(Vehicles& results) const override;
    void OnReleaseAllVehicles() override;

    // The cache
    engine::Runlet PreCacheAllAtOnce_Runlet();
    void InitializeVehicle(const engine::Ref<VehicleComponents>& vehicle,
                           const engine::Ref<VehicleSettingsItem>& settings);
    /// Hands a parked or newly loaded instance of the item to `use`.
    void TakeVehicle(const engine::Ref<VehicleSettingsItem>& settings, engine::Vector3 position,
                     engine::Quaternion rotation, OnSpawned use);
    /// Prefers a model that is not on the street yet.
    engine::Ref<VehicleComponents> GetRandomCachedVehicle(VehicleCategory category, bool removeFromCache);
    void SetSpawnedVehicle(engine::Ref<VehicleComponents> vehicle, engine::Vector3 position,
                           engine::Quaternion rotation);
    void OnVehicleDespawn(const engine::Ref<VehicleComponents>& vehicle);
    void ReturnToCache(const engine::Ref<VehicleComponents>& vehicle);
    void ReleaseVehicleInstance(engine::Ref<VehicleComponents> vehicle);
    void CleanCache();

    // Traffic
    void ProcessTrafficSpawn();
    bool ChooseCategoryAndDriver();
    bool ChooseVehicle();
    VehicleCategory RollRandomVehicleCategory();
    int GetMinRouteCount() const;

    bool m_IgnorePreCache = false; ///< the scene runs without filling the cache first
    float cleanCacheAfter = 0;     ///< seconds between two clean-ups; 0 is never

    engine::Ref<TrafficManager> trafficManager; ///< this and the next are missing in scenes without roads
    engine::Ref<RoadsContainer> roadsContainer;
    engine::Ref<HumanSpawner> humanSpawner;
    engine::Ref<FiresMonitor> firesMonitor;
    const VehicleSpawnScheme* scheme = nullptr; ///< lives in the quality scheme manager's asset
    engine::Ref<engine::Sceneling> inactiveParent;
    float checkTimer = 0, cleanCacheTimer = 0; ///< seconds left
    std::unique_ptr<TrafficSpawnData> spawnData;
    bool isPreCacheCompleted = false;
    VehicleCacheConfig cachePreset;
    Vehicles spawnedVehicles; ///< in the world
    Vehicles cachedVehicles;  ///< parked under `inactiveParent`, the longest parked first
    Vehicles allVehicles;     ///< initialised and not yet released
    Vehicles workingList;
    SettingsItems settingsWorkingList;
};

}
