#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/util/data/Ranges.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/population/RollTable.h"
#include "world/population/SpawnPoint.h"

namespace engine {
class Payload;
}
namespace Zt::Map {
class MapIcon;
}

namespace App {

enum class LockDifficulty : int32_t;
enum class VehicleCategory : int32_t;
class VehicleComponents;
class VehicleSettingsItem;
class VehicleSpawner;

struct ParkedVehicleRollData {
    ENGINE_RECORD(ParkedVehicleRollData)
    VehicleCategory Category() const { return m_Category; }
    const std::string& Vehicle() const { return m_Vehicle; }
    int Probability() const { return m_Probability; }
    float ReuseTime() const { return m_ReuseTime; }
    LockDifficulty Lock() const { return m_Lock; }

    VehicleCategory m_Category{}; ///< `Unknown` leaves the spot empty
    std::string m_Vehicle;        ///< an id; empty is any of the category
    int m_Probability = 0;
    float m_ReuseTime = 0;   ///< seconds that the entry rests, times the number of its uses
    LockDifficulty m_Lock{}; ///< not read: the lock follows the price
};

struct ParkedVehicleRollTable : RollTable<ParkedVehicleRollData> {
    ENGINE_RECORD(ParkedVehicleRollTable)
};

/// A parking spot below the `EmptyVehicleSpawner`.
class VehicleSpawnPoint final : public SpawnPoint {
    ENGINE_TYPE(VehicleSpawnPoint)
public:
    struct Box {
        ENGINE_RECORD(Box)
        engine::Vector3 center, size; ///< metres
    };

    const ParkedVehicleRollTable& SpawnTable() const { return m_SpawnTable; }
    const std::string& VehicleID() const { return vehicleID; }
    bool MotorbikesOnly() const { return motorbikesOnly; }
    /// The room it needs, around its world position; the spot's rotation turns it.
    const engine::Bounds& BoundsRelative() const { return boundsRelative; }
    const engine::Ref<Zt::Map::MapIcon>& MapIcon() const { return mapIcon; } ///< may be missing

private:
    void OnObjectCreated() override;

    ParkedVehicleRollTable m_SpawnTable;
    std::string vehicleID;
    bool motorbikesOnly = false;
    Box bounds;
    engine::Bounds boundsRelative;
    engine::Ref<Zt::Map::MapIcon> mapIcon;
};

/// Fills the parking spots near the player with locked vehicles, and empties those that he has left behind.
class EmptyVehicleSpawner final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(EmptyVehicleSpawner)
public:
    static constexpr float SCAN_INTERVAL = 2; ///< seconds

    enum class CarType : int32_t { Common, Taxi, Sport };
    struct ProbabilityData {
        ENGINE_RECORD(ProbabilityData)
        CarType Type = CarType::Common;
        float Probability = 0;
    };

    /// Whether it stands in a parking spot.
    bool IsSpawnedVehicle(const engine::Ref<VehicleComponents>& vehicle) const;
    bool IsInSpawnDistance(engine::Vector3 playerPosition, engine::Vector3 spotPosition) const {
        return GetDistance(playerPosition, spotPosition) < m_SpawnDistance;
    }
    LockDifficulty CalculateLockDifficulty(const VehicleSettingsItem& settings) const;

    int GetOrder() const override { return InitOrder::VehicleSpawners; }
    bool CanUpdate() const override { return IsInitialized() && Sceneling()->IsActive(); }
    void Update(float) override;

private:
    enum class EState : int32_t { Ready, RollFailed, Spawning, Occupied, Blocked };

    /// One entry of a spot's table.
    struct SpawnConfigData {
        int Probability() const { return m_Probability; }

        ParkedVehicleRollData Config;
        double NextSpawnTime = 0; ///< level time
        int SpawnCount = 0;
        int m_Probability = 0; ///< in the current roll
    };
    struct SpawnPointData {
        engine::Ref<VehicleSpawnPoint> SpawnPoint;
        engine::Ref<VehicleComponents> Vehicle;
        engine::List<SpawnConfigData> SpawnTable;
        EState State = EState::Ready;
        double BlockedTime = 0, DespawnTime = 0; ///< level time at which a block ends; of the earliest despawn
    };

    static float GetDistance(engine::Vector3 a, engine::Vector3 b) { return (a - b).Flat().Length(); }
    static void EnableDestroyer(const engine::Ref<VehicleComponents>& vehicle, bool enable);
    static void Block(SpawnPointData& spot, float seconds);

    void OnInitialize() override;
    void OnRun() override { m_ScanTimer.Run(SCAN_INTERVAL); }
    void OnDeinitialize() override;
    bool CanSpawn(const VehicleSpawnPoint& point, engine::Vector3 playerPosition) const;
    bool IsPlayerLookingAt(engine::Vector3 position) const;
    void TrySpawn(int spotIndex, engine::Vector3 playerPosition);
    /// Empty when nothing is to stand there.
    engine::Ref<VehicleSettingsItem> Roll(SpawnPointData& spot) const;
    void TryDespawn(SpawnPointData& spot, engine::Vector3 playerPosition);
    SpawnPointData* FindSpot(const engine::Ref<VehicleComponents>& vehicle);
    /// The vehicle is no longer the spot's.
    void Vacate(SpawnPointData& spot);
    void OnVehicleSpawned(const engine::Ref<VehicleComponents>& vehicle, int spotIndex);
    void OnPlayerVehicleEnter(const engine::Payload& sender, const engine::Payload& data);
    void OnVehicleDespawned(const engine::Payload& sender, const engine::Payload& data);
    void Health_OnDie(const engine::Ref<Health>& health);

    float m_SpawnDistance = 100;               ///< metres on the ground
    float m_DespawnDelay = 30;                 ///< seconds that the player must have been farther away
    bool m_IsSpawnSecret = false;              ///< no spawns or despawns in view of the camera
    float m_ReactivationDuration = 5;          ///< seconds that a spot stays empty after the player took its vehicle
    float m_ReactivationKillDuration = 60;     ///< and after that was destroyed
    engine::List<ProbabilityData> probability; ///< not read
    IntRange m_MediumLockPriceRange;           ///< game money

    DurationTimer m_ScanTimer;
    int m_NextSpot = std::numeric_limits<int>::max(); ///< of the running scan; beyond the last between two scans
    engine::Ref<VehicleSpawner> m_Spawner;
    engine::List<SpawnPointData> m_SpawnPointData;
};

}
