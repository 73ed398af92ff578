#pragma once
#include "engine/core/Event.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/map/IMapItem.h"
#include "world/population/vehicles/VehicleSpawnerBase.h"
#include "world/vehicles/VehicleComponent.h"

namespace App {

class RandomVehicleSpawnPoint;
class RandomVehicleSpawner;

/// Despawns the vehicle of a spawn point when the player is far from it, and tells the point where that was.
class RandomVehicleDestroyer : public UpdatableVehicleComponent {
    ENGINE_TYPE(RandomVehicleDestroyer)
public:
    engine::Ref<RandomVehicleSpawnPoint> SpawnPoint; ///< without one it does nothing

private:
    void OnUpdate(float deltaTime) override;

    float destroyDistance = 300; ///< metres
    float checkTimer = 0;        ///< seconds left
};

class DistantTankDestroyer final : public RandomVehicleDestroyer {
    ENGINE_TYPE(DistantTankDestroyer)
};

/// Where a special vehicle waits. Its object is active while it is one of its spawner's chosen points.
class RandomVehicleSpawnPoint : public BaseBehaviour, public IMapItem, public IMapItemDiscoverable {
    ENGINE_TYPE(RandomVehicleSpawnPoint)
public:
    void Initialize(const engine::Ref<RandomVehicleSpawner>& owner) { spawner = owner; }
    bool Activated() const { return Sceneling()->IsActiveSelf(); }
    void Activate(const engine::Ref<VehicleSettingsItem>& settings);
    /// Metres; 0 without a player.
    float GetPlayerDistance() const;
    /// Its vehicle was despawned there for being too far from the player.
    void SetLostDistant(engine::Vector3 position);
    /// Unless the player drives it.
    void DespawnVehicle();
    const engine::Ref<VehicleComponents>& Vehicle() const { return vehicle; }

    float Distance() const override { return 600; }
    const App::MapItemSettings& MapItemSettings() const override { return mapItemSettings; }
    engine::Ref<engine::Sceneling> Sceneling() const override { return Component::Sceneling(); }
    bool UpdatePosition() const override { return false; }
    bool IsAlwaysVisible() const override { return mapItemSettings.m_IsAlwaysVisible; }

    engine::Event<const engine::Ref<RandomVehicleSpawnPoint>&> OnActivated, OnDeactivated;

protected:
    virtual float SpawnDistance() const { return 250; } ///< metres
    virtual void OnVehicleSpawned(const engine::Ref<VehicleComponents>&) {}
    virtual engine::Ref<RandomVehicleDestroyer> GetDistantDestroyer(const engine::Ref<engine::Sceneling>& object) const;

private:
    void OnObjectCreated() override;
    void OnObjectDisabled() override;
    void OnFrame(float) override;
    void OnVehicleLoaded(const engine::Ref<VehicleComponents>& loaded);

    App::MapItemSettings mapItemSettings;

    engine::Ref<RandomVehicleSpawner> spawner;
    engine::Ref<VehicleSettingsItem> vehicleSettings; ///< chosen at activation
    engine::Ref<VehicleComponents> vehicle;
    bool isSpawned = false;
    bool m_IsLoading = false;
    bool lostDistant = false;
    engine::Vector3 lostDistantPosition;
    DurationTimer checkTimer;
};

/// Its vehicle needs no destroyer of its own, and does not despawn like traffic.
class SpecialVehicleSpawnPoint final : public RandomVehicleSpawnPoint {
    ENGINE_TYPE(SpecialVehicleSpawnPoint)
private:
    void OnVehicleSpawned(const engine::Ref<VehicleComponents>& spawned) override;
    engine::Ref<RandomVehicleDestroyer>
    GetDistantDestroyer(const engine::Ref<engine::Sceneling>& object) const override;
};

/// Keeps a few of its points active, chosen at random among those far from the player.
class RandomVehicleSpawner : public VehicleSpawnerBase {
    ENGINE_TYPE(RandomVehicleSpawner)
public:
    /// For other features; such a vehicle belongs to no point.
    void SpawnVehicle(std::string_view vehicleID, engine::Vector3 position, engine::Quaternion rotation,
                      OnSpawned onSpawned) override;

    engine::List<engine::Ref<RandomVehicleSpawnPoint>> points;
    engine::Event<const engine::Ref<RandomVehicleSpawnPoint>&> OnSpawnPointActivated, OnSpawnPointDeactivated;

protected:
    virtual VehicleCategory Category() const;
    virtual int MaxVehicleCount() const { return 2; }
    virtual float MinActivationDistance() const { return 200; } ///< metres from the player
    virtual const SettingsItems& GetVehiclesSettings() { return GetCategoryItems(Category()); }

private:
    static constexpr float CheckInterval = 1.9f; ///< seconds

    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnRun() override;
    void OnUpdate(float) override;
    void OnGetSpawnedVehicles(Vehicles& results) const override;
    void OnReleaseAllVehicles() override { DespawnAll(spawned); }
    void ActivateRandomPosition();

    DurationTimer checkTimer;
    Vehicles spawned;
};

/// Draws from a list of ids instead of a category.
class SpecialVehicleSpawner : public RandomVehicleSpawner {
    ENGINE_TYPE(SpecialVehicleSpawner)
protected:
    VehicleCategory Category() const override;
    const SettingsItems& GetVehiclesSettings() override;

    engine::List<std::string> m_VehicleIDs;
    SettingsItems vehicleSettingsItems;
    bool m_IsInitialized = false; ///< the ids are resolved
};

/// The same, with a list that code can extend.
class CustomVehicleSpawner final : public SpecialVehicleSpawner {
    ENGINE_TYPE(CustomVehicleSpawner)
public:
    void AddVehicle(std::string_view vehicleID);
};

// A spawner and a point for each kind: name, catalogue category, metres from the player at which a point may activate.
#define APP_RANDOM_VEHICLE_KINDS(X) \
    X(Tank, Tank, 200)              \
    X(Mech, Mech, 200)              \
    X(Helicopter, Helicopters, 200) \
    X(Glider, Glider, 200)          \
    X(Mount, Mount, 0)

#define APP_RANDOM_VEHICLE_KIND(Kind, category, distance)                 \
    class Kind##Spawner final : public RandomVehicleSpawner {             \
        ENGINE_TYPE(Kind##Spawner)                                        \
        VehicleCategory Category() const override;                        \
        float MinActivationDistance() const override { return distance; } \
    };                                                                    \
    class Kind##SpawnPoint final : public RandomVehicleSpawnPoint {       \
        ENGINE_TYPE(Kind##SpawnPoint)                                     \
    };
APP_RANDOM_VEHICLE_KINDS(APP_RANDOM_VEHICLE_KIND)
#undef APP_RANDOM_VEHICLE_KIND

}
