#pragma once
#include "activities/quests/GameplayObjective.h"

namespace App {

class VehicleComponents;
class VehicleSettingsItem;

/// An objective about one vehicle: the quest's used vehicle, or one that it spawns.
class VehicleGameplayObjective : public GameplayObjective {
    ENGINE_TYPE(VehicleGameplayObjective)
public:
    bool UseVehicleFromData() const { return useVehicleFromData; }
    bool HighlightEffectVisible() const override { return true; }
    engine::Vector3 GetNavigationPosition() const override;

protected:
    using Vehicle = engine::Ref<VehicleComponents>;

    void OnInitialized() override;
    void OnActivated() override;
    void OnStateChanged() override;
    bool OnValidateObjective() override;
    virtual void OnVehicleDestroyed() { UnregisterListeners(); }
    virtual void ConfigureVehicle(const Vehicle& newVehicle);
    /// It has gone back to its pool, and is no longer this objective's.
    virtual void OnVehicleDespawned(const Vehicle& despawned);

    /// Configures it, then calls back; at once or some frames later, and not once the objective is over.
    void SpawnVehicle(std::function<void()> onSpawned);
    void EnableDestroyer(bool isEnabled) const;
    void UnregisterListeners();
    /// Despawns it, unless the player drives it. False when it stays.
    bool TakeBack(Vehicle spawned) const;

    Vehicle vehicle;

private:
    bool enableJobs = false; ///< a taxi goes on offering fares
    bool useVehicleFromData = false;
    std::string vehicleToSpawnID;
    engine::Ref<engine::Sceneling> spawnPosition; ///< the objective itself when missing
    bool repairVehicle = false;                   ///< only the used vehicle
    bool isCheckSpawnPosition = true;             ///< look for free ground first
    bool isCheckSpawnMinRadius = false;

    engine::Ref<VehicleSettingsItem> settings;
};

/// What one step begins and another goes on with looks the same in both.
void WearShopColor(const engine::Ref<VehicleComponents>& vehicle);

}
