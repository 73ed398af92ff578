#pragma once
#include "world/population/vehicles/VehicleSpawnerBase.h"
#include "world/vehicles/transforming/TransformableObjectsCache.h"

namespace App {

/// Spawns the hidden forms of transformable vehicles and keeps them in their schemas.
class TransformableObjectsSpawner final : public VehicleSpawnerBase {
    ENGINE_TYPE(TransformableObjectsSpawner)
public:
    struct BlueprintHolder {
        engine::Held<engine::Blueprint> Blueprint;
        engine::Ref<VehicleSettingsItem> Settings;
        TransformableID ParentID = 0;
    };

    TransformableObjectsCache& Cache() { return m_Cache; }
    /// Forms that are requested from now on join the schema of this vehicle.
    void SetParentID(TransformableID parentID) { m_ParentID = parentID; }
    void SpawnVehicle(std::string_view vehicleID, engine::Vector3 position, engine::Quaternion rotation,
                      OnSpawned onSpawned) override;
    void SpawnVehicleImmediately(std::string_view vehicleID, engine::Vector3 position, engine::Quaternion rotation,
                                 const OnSpawned& onSpawned);
    /// Moves a form of the same schema as `from` there and shows it; nothing when there is none.
    engine::Ref<VehicleComponents> GetOrInstaceBlueprint(std::string_view vehicleID, engine::Vector3 position,
                                                         engine::Quaternion rotation,
                                                         const engine::Ref<TransformableObject>& from);
    /// Loads a template without instantiating it, and keeps it.
    void LoadAsset(std::string_view vehicleID, std::function<void(const BlueprintHolder&)> onLoaded,
                   TransformableID parentID);
    const BlueprintHolder* FindBlueprintHolder(std::string_view vehicleID) const;

private:
    void OnDeinitialize() override;
    void OnGetSpawnedVehicles(Vehicles& results) const override;
    void OnReleaseAllVehicles() override;
    void SetVehicle(const engine::Ref<VehicleComponents>& form, const engine::Ref<VehicleSettingsItem>& settings,
                    TransformableID parentID, const OnSpawned& onSpawned);

    TransformableObjectsCache m_Cache;
    TransformableID m_ParentID = 0;
    engine::List<BlueprintHolder> LoadedBlueprints;
};

}
