#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

class AirplaneController;
class SpawnPoint;
class VehicleComponents;

struct SpawnInAirSettings {
    ENGINE_RECORD(SpawnInAirSettings)
    std::string sceneID;
    float alt = 0; ///< world height
};

/// The airfield: puts the player's airplanes on the stands below it or into the air, and hides parked ones far away.
class AirplaneSpawner final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(AirplaneSpawner)
public:
    using Airplanes = engine::List<engine::Ref<AirplaneController>>;

    const engine::List<engine::Ref<AirplaneSettingsItem>>& Settings() const { return settings; }
    // None of these does anything unless `CanSpawn`.
    void SpawnVehicle(const std::string& vehicleID, bool isSpawnAsync) { Spawn(vehicleID, isSpawnAsync, false); }
    void SpawnVehicleInAir(const std::string& vehicleID) { Spawn(vehicleID, true, true); }
    void RespawnInAir(const std::string& vehicleID);
    /// Puts the airplane of that id back, or spawns it.
    void Respawn(const std::string& id, bool isSpawnInAir, float alt);
    bool IsSpawned(std::string_view id) const;
    /// Also in the air it takes a free stand. One that was put on the ground goes back to its own.
    bool CanSpawn(std::string_view id, bool isInAir) const;
    float GetAlt() const;
    /// The first free stand; nothing when all are taken.
    engine::Ref<SpawnPoint> FindSpawnPoistion(const BoxSettings& bounds) const;
    bool IsValidPosition(const engine::Ref<SpawnPoint>& spawnPoint, const BoxSettings& bounds) const;
    static engine::Ref<AirplaneController> GetAirplane(std::string_view id, const Airplanes& list);

    bool CanUpdate() const override { return IsInitialized() && Sceneling()->IsActive(); }
    void Update(float) override;

private:
    void OnInitialize() override;
    void OnRun() override;
    void OnDeinitialize() override;
    engine::Ref<AirplaneSettingsItem> FindRecord(std::string_view id) const;
    engine::Ref<SpawnPoint> FindStand(std::string_view id) const;
    void Spawn(const std::string& id, bool isAsync, bool isInAir);
    void SpawnHub(const engine::Ref<VehicleComponents>& hub, const engine::Ref<VehicleSettingsItem>& record);
    void CheckDistances(Airplanes airplanes);
    void OnVehicleDespawn(const engine::Ref<VehicleComponents>& vehicle);

    float deactivationDistance = 200, destroyDistance = 400; ///< metres from the hero
    float distanceCheckInterval = 5;                         ///< seconds
    engine::List<SpawnInAirSettings> spawnInAirSettings;

    engine::List<engine::Ref<SpawnPoint>> spawnPoints;
    Airplanes spawned;
    Airplanes airplanesInDock; ///< authored below it
    DurationTimer distanceCheckTimer;
    engine::List<engine::Ref<AirplaneSettingsItem>> settings;
};

}
