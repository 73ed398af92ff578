#pragma once
#include "engine/core/DateTime.h"
#include "foundation/save/EntityManagers.h"
#include "foundation/save/activities/ActivitySaveEntity.h"

namespace App {

class GarageManager;

/// A premium vehicle that a garage holds only for a while.
struct StolenData {
    std::string ID;
    engine::DateTime Duration; ///< the moment it is lost, UTC
    bool operator==(const StolenData& other) const { return ID == other.ID && Duration.ticks == other.Duration.ticks; }
};

/// The vehicles in one of the player's garages.
class GarageSaveEntity final : public ActivitySaveEntity<GarageSaveEntity> {
public:
    static constexpr const char *VehiclesKey = "vehicles", *StolenVehiclesKey = "stolenVehicles";

    GarageSaveEntity(std::string_view parentKey, int garageID, std::function<void()> onSavedAction);

    void AddVehicleID(const std::string& vehicleID) { Vehicles.Add(vehicleID), NotifyChanged(); }
    void RemoveVehicleID(const std::string& vehicleID) { Vehicles.Remove(vehicleID), NotifyChanged(); }
    void AddTemporaryVehicles(const StolenData& stolen) { StolenVehicles.Add(stolen), NotifyChanged(); }
    void RemoveTemporaryVehicles(StolenData stolen) { StolenVehicles.Remove(stolen), NotifyChanged(); }

    bool CanSave() const override { return IsLoaded() && IsChanged(); }
    bool IsForCloud() const override { return !Vehicles.IsEmpty() || !StolenVehicles.IsEmpty(); }
    void Dump() override {}

    const int GarageID;
    engine::List<std::string> Vehicles; ///< one entry for each vehicle, so ids may repeat
    engine::List<StolenData> StolenVehicles;

private:
    void LoadStolenVehicles();
    void SaveStolenVehicles();
    void TryMergeOldData();
    void OnCreateMockData() override;
};

class GarageSaveEntitiesManager final : public SaveEntitiesManagerBase<GarageSaveEntity, int> {
public:
    static constexpr int GaragesCount = 11; ///< unless the title says otherwise
    using SaveEntitiesManagerBase::SaveEntitiesManagerBase;

    /// Adds the title's garages, then those of the scene that are not among them.
    void LoadGarageIDs(const engine::List<engine::Ref<GarageManager>>& garages, engine::List<int>& ids) const;

private:
    using Entity = std::shared_ptr<GarageSaveEntity>;
    void Load_Internal() override { LoadGarages(); }
    void LoadGarages();
    Entity FindSaveEntity(const int& id) const override;
    Entity CreateSaveEntity(const int& id) override;
    void OnCloudDataMerge(engine::List<Entity>& cloudItems) override;
};

}
