#pragma once
#include "foundation/app/gameplay/GameplayManager.h"

namespace App {

enum class VehicleCategory : int32_t;
class VehicleComponents;
class VehicleSettingsItem;

/// The base of every manager that puts vehicles into the world.
class VehicleSpawnerBase : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(VehicleSpawnerBase)
public:
    using OnSpawned = std::function<void(const engine::Ref<VehicleComponents>&)>;
    using Vehicles = engine::List<engine::Ref<VehicleComponents>>;
    using SettingsItems = engine::List<engine::Ref<VehicleSettingsItem>>;

    int GetOrder() const override { return InitOrder::VehicleSpawners; }
    bool CanUpdate() const override { return true; }
    void Update(float deltaTime) final { OnUpdate(deltaTime); }
    virtual bool CanSpawn() const { return canSpawn; }
    virtual void SetCanSpawn(bool value) { canSpawn = value; }
    /// `onSpawned` may be empty. It is called at once or some frames later, and never for an unknown id.
    virtual void SpawnVehicle(std::string_view vehicleID, engine::Vector3 position, engine::Quaternion rotation,
                              OnSpawned onSpawned) = 0;
    /// Appends those that are in the world now.
    void GetSpawnedVehicles(Vehicles& results) const { OnGetSpawnedVehicles(results); }
    void ReleaseAllVehicles() { OnReleaseAllVehicles(); }
    /// Vehicles are then set up without deformation.
    bool IsLowQuality() const;

    /// Instantiates the item's template in a later frame. `onLoaded` gets nothing when that fails, and is not called
    /// once the scene's gameplay has ended.
    void LoadVehicle(const engine::Ref<VehicleSettingsItem>& settings, engine::Vector3 position,
                     engine::Quaternion rotation, OnSpawned onLoaded);
    /// Deinitialises the hub and destroys the instance.
    static void ReleaseInstance(const engine::Ref<VehicleComponents>& vehicle);
    /// Empty for a category that the catalogue does not list.
    static const SettingsItems& GetCategoryItems(VehicleCategory category);
    /// Empty for an unknown id.
    static engine::Ref<VehicleSettingsItem> FindSettings(std::string_view vehicleID);

protected:
    void OnRun() override { isRunning = true; }
    virtual void OnGetSpawnedVehicles(Vehicles& results) const = 0;
    virtual void OnReleaseAllVehicles() = 0;
    virtual void OnUpdate(float) {}
    /// From the last to the first; each despawn may change the list.
    static void DespawnAll(Vehicles& vehicles);

    bool canSpawn = true;
    bool isRunning = false;
};

/// Whether a vehicle can appear at this pose on a road without touching a person, a vehicle or a prop.
bool IsRoadPlaceFree(engine::Vector3 position, engine::Quaternion rotation);

}
