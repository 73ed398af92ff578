#pragma once
#include "activities/money/garage/GarageSaveEntity.h"
#include "foundation/app/gameplay/GameplayObject.h"
#include "foundation/app/gameplay/IGameplayManager.h"
#include "world/population/SpawnPoint.h"

namespace App {

class GarageControlZone;
class GarageDoors;
class GarageInterior;
class VehicleComponents;
class VehicleItemsManager;
class VehicleSettingsItem;
struct DurationSettings;
enum class VehicleType : int32_t;

/// An entry of the withdrawal list.
struct VehicleData {
    engine::Ref<VehicleSettingsItem> Settings;
    std::optional<StolenData> Stolen; ///< empty for one that is kept for good
};

/// A garage as its screens and its zone see it.
class IGarageManagerContext {
public:
    virtual ~IGarageManagerContext() = default;
    virtual float CloseDoorsDistance() const = 0; ///< metres
    /// Appends all that can be withdrawn.
    virtual void GetGaragedVehicles(engine::List<VehicleData>& result) = 0;
    virtual bool IsEmpty() = 0;
    /// May move other reservations to make room.
    virtual bool CanWithdrawVehicle(const VehicleData& vehicle) = 0;
    virtual void PrepareVehicleWithdraw(const VehicleData& vehicle) = 0;
    virtual void CancelVehicleWithdraw(const VehicleData& vehicle) = 0;
    /// All that are reserved.
    virtual void SpawnVehicles() = 0;
    virtual void StartDeposit() = 0;
    virtual bool HasMoney(int amount) const = 0;
    // Both only for a stolen one.
    virtual bool Buy(VehicleData& vehicle) = 0;
    virtual bool Rent(VehicleData& vehicle, const DurationSettings& rentExtensionDuration) = 0;
};

class GarageSpawnPoint : public SpawnPoint {
    ENGINE_TYPE(GarageSpawnPoint)
public:
    bool IsReserved() const { return bool(ReservedVehicle); }
    bool Contains(VehicleType type) const { return types.Contains(type); }
    void Clean() { ReservedVehicle = {}; }
    engine::Ref<VehicleSettingsItem> ReservedVehicle;

private:
    engine::List<VehicleType> types;
};

/// Large enough for lorries and tanks.
class OversizeGarageSpawnPoint final : public GarageSpawnPoint {
    ENGINE_TYPE(OversizeGarageSpawnPoint)
};

/// Takes in what stands inside when its door has closed, and hands it out again. Bought vehicles are in every garage.
class GarageManager final : public GameplayObject, public IUpdatableComponent, public IGarageManagerContext {
    ENGINE_TYPE(GarageManager)
public:
    static constexpr int RENT_DURATION_HOURS = 6; ///< that a stolen premium vehicle is held
    GarageManager();

    int GarageID() const { return garageNum; }
    GarageSaveEntity& GarageSave();
    bool IsPlayerInside() const;
    engine::Event<const engine::Ref<VehicleComponents>&> VehicleGaraged;

    float CloseDoorsDistance() const override { return closeDoorDistanceFromControlZoneCollider; }
    void GetGaragedVehicles(engine::List<VehicleData>& result) override;
    bool IsEmpty() override;
    bool CanWithdrawVehicle(const VehicleData& vehicle) override { return bool(TryFindSpawnPoint(vehicle.Settings)); }
    void PrepareVehicleWithdraw(const VehicleData& vehicle) override;
    void CancelVehicleWithdraw(const VehicleData& vehicle) override;
    void SpawnVehicles() override;
    void StartDeposit() override;
    bool HasMoney(int amount) const override;
    bool Buy(VehicleData& vehicle) override;
    bool Rent(VehicleData& vehicle, const DurationSettings& rentExtensionDuration) override;

    bool CanUpdate() const override { return !isDisabled && IsActiveAndEnabled(); }
    void Update(float) override;

private:
    void OnInitialize() override;
    void OnRun() override;
    void OnDeinitialize() override;
    VehicleItemsManager& Owned() const;
    void LoadStoredVehicles();
    void ValidateStolenVehicles();
    engine::Ref<GarageSpawnPoint> FindFreePoint(const VehicleSettingsItem& settings) const;
    engine::Ref<GarageSpawnPoint> TryFindSpawnPoint(const engine::Ref<VehicleSettingsItem>& settings);
    void OnClosed();
    bool IsOwned(const VehicleComponents& vehicle); ///< in any of its forms
    void TakeIn(const engine::Ref<VehicleComponents>& vehicle);

    int garageNum = 0;
    bool isDisabled = false;
    float closeDoorDistanceFromControlZoneCollider = 15; ///< metres
    engine::List<VehicleType> notAllowedVehicleTypes;    ///< never listed

    engine::Ref<GarageDoors> doors;
    engine::Ref<GarageControlZone> controlZone;
    engine::Ref<GarageInterior> interior, exterior; ///< the second may be missing
    engine::List<engine::Ref<GarageSpawnPoint>> spawnPoints;
    engine::List<VehicleData> storedVehicles;
};

}
