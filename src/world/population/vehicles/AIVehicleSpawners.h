#pragma once
#include "engine/core/Event.h"
#include "world/ai/NavMeshUtils.h"
#include "world/population/vehicles/VehicleSpawnerBase.h"

namespace engine {
class Payload;
}

namespace App {

class HumanSpawner;
class VehicleSpawner;

/// Sends vehicles after the player that drive and fight by themselves.
class AIVehicleSpawner : public VehicleSpawnerBase {
    ENGINE_TYPE(AIVehicleSpawner)
public:
    struct SpawnConfig {
        ENGINE_RECORD(SpawnConfig)
        float MinSpawnDistance = 30, MaxSpawnDistance = 40; ///< metres from the player
    };

    App::VehicleCategory VehicleCategory() const { return GetCategory(); }
    int SpawnedAICount() const { return spawnedVehicles.Count(); }
    /// The zero position lets the spawner find one near the player; false when there is none.
    bool SpawnVehicleAI(const engine::Ref<VehicleSettingsItem>& settings, engine::Vector3 position,
                        OnSpawned onSpawned);
    bool SpawnRandomAI(OnSpawned onSpawned);
    /// The vehicle faces the player, whatever the rotation.
    void SpawnVehicle(std::string_view vehicleID, engine::Vector3 position, engine::Quaternion,
                      OnSpawned onSpawned) override;

    SpawnConfig Config;
    engine::Event<> Spawned; ///< never raised
    engine::Event<> Despawned;

protected:
    virtual App::VehicleCategory GetCategory() const = 0;
    virtual void SpawnVehicle_Runlet(const engine::Ref<VehicleSettingsItem>& settings, engine::Vector3 position,
                                     engine::Quaternion rotation, OnSpawned onSpawned);
    /// Zero when there is none.
    virtual engine::Vector3 FindPosition(NavMeshUtils::ScanInput input, bool isAirborne) const;
    void OnInitialize() override;
    void OnDeinitialize() override { DespawnAll(spawnedVehicles); }

private:
    void OnGetSpawnedVehicles(Vehicles& results) const override;
    void OnReleaseAllVehicles() override { DespawnAll(spawnedVehicles); }
    void OnDespawn(const engine::Ref<VehicleComponents>& vehicle);

    NavMeshUtils::ScanInput scanInput;
    Vehicles spawnedVehicles;
};

class AITankSpawner final : public AIVehicleSpawner {
    ENGINE_TYPE(AITankSpawner)
public:
    /// Nothing solid within 3 m.
    static bool CheckSpawnPosition(engine::Vector3 position);

private:
    App::VehicleCategory GetCategory() const override;
    engine::Vector3 FindPosition(NavMeshUtils::ScanInput input, bool isAirborne) const override;
};

class AIMechSpawner final : public AIVehicleSpawner {
    ENGINE_TYPE(AIMechSpawner)
public:
    /// The first thing that a falling mech meets is the ground.
    static bool CheckLandingPath(engine::Vector3 from, engine::Vector3 to);

    float AirborneOffset = 30; ///< metres above its landing place

private:
    App::VehicleCategory GetCategory() const override;
    engine::Vector3 FindPosition(NavMeshUtils::ScanInput input, bool isAirborne) const override;
    bool ValidateCandidateCallback(engine::Vector3 position) const;
};

/// Sends police cars, which then belong to the traffic spawner.
class AIPursuitPoliceSpawner final : public AIVehicleSpawner {
    ENGINE_TYPE(AIPursuitPoliceSpawner)
public:
    /// On a road near the player, behind him when he drives. False while no driver or no such road is to be had.
    bool TrySpawnPursuitVehicle(OnSpawned onSpawned);

private:
    App::VehicleCategory GetCategory() const override;
    void OnInitialized() override;
    void OnDeinitialize() override;
    void OnCrimeRemoved(const engine::Payload&, const engine::Payload&);

    engine::Ref<VehicleSpawner> vehicleSpawner;
    engine::Ref<HumanSpawner> humanSpawner;
    float minSpawnDistance = 0, maxSpawnDistance = 0; ///< metres
};

}
