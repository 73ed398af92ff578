#pragma once
#include "foundation/app/gameplay/GameplayManager.h"

namespace App {

enum class VehicleCategory : int32_t;
class AIMechSpawner;
class AITankSpawner;
class RoadSeeker;
class VehicleComponents;
class VehicleSettingsItem;
class VehicleSpawner;
class VehicleSpawnerBase;

/// Knows the scene's vehicle spawners and the road seekers of all AI cars.
class VehiclesManager final : public GameplayManager {
    ENGINE_TYPE(VehiclesManager)
public:
    using Vehicles = engine::List<engine::Ref<VehicleComponents>>;

    const engine::Ref<App::VehicleSpawner>& VehicleSpawner() const { return vehicleSpawner; }
    /// Nothing when the scene lacks the spawner of that category.
    engine::Ref<VehicleSpawnerBase> GetVehicleSpawner(VehicleCategory category) const;
    /// Appends to the list.
    void GetAllSpawnedVehiles(Vehicles& result) const;
    /// Appends, then keeps only the player's own vehicles of this settings entry in the list.
    void GetPlayerSpawnedVehicles(const engine::Ref<VehicleSettingsItem>& settings, Vehicles& result) const;
    /// One that the player has called from the garage or the mobile shop, or nothing.
    engine::Ref<VehicleComponents> GetAlreadySpawnedGaragedVehicle(const engine::Ref<VehicleSettingsItem>& settings);
    void ReleaseAllVehicles(bool disableSpawners);
    void EnableAllSpawners(bool isEnabled);

    void Register(const engine::Ref<RoadSeeker>& seeker) { seekers.AddUnique(seeker); }
    void Unregister(const engine::Ref<RoadSeeker>& seeker) { seekers.Remove(seeker); }
    /// Whether a vehicle in motion is about to pass over `way`, which somebody at `place` wants to go next. Not while
    /// he stands in its way already: then he had better go on.
    bool IsAboutToPass(engine::Vector3 place, engine::Vector3 way);
    /// The shortest step aside, in metres, for somebody whom a vehicle in motion is about to touch, also with its tail
    /// or while it cuts a corner. Zero when none is.
    engine::Vector3 GetStepAside(engine::Vector3 place);
    /// The nearest car ahead on the seeker's lane, else on its next lane, within `maxDistance` metres; or nothing.
    engine::Ref<RoadSeeker> GetNext(const engine::Ref<RoadSeeker>& seeker, float maxDistance) const;

private:
    /// A hull in motion, as seen from above.
    struct Mover {
        /// Where a place will lie, seen from the hull's middle.
        engine::Vector3 ToLocal(engine::Vector3 place, float seconds) const;
        bool Covers(engine::Vector3 place, float seconds, float shoulder) const;

        engine::Vector3 middle;              ///< of the hull
        float yaw = 0, speed = 0, turn = 0;  ///< degrees; metres and degrees per second; backwards it is negative
        float halfWidth = 0, halfLength = 0; ///< metres
    };

    void OnInitialize() override;
    void FindMovers();

    engine::Ref<App::VehicleSpawner> vehicleSpawner;
    engine::Ref<AITankSpawner> aiTankSpawner;
    engine::Ref<AIMechSpawner> aiMechSpawner;
    engine::List<engine::Ref<VehicleSpawnerBase>> spawners; ///< those of the three that exist
    Vehicles vehicles;                                      ///< empty between calls
    engine::List<engine::Ref<RoadSeeker>> seekers;
    std::vector<Mover> m_Movers;
    double m_MoversTime = -1; ///< game time at which they were found
};

}
