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
    /// he stands in its way already and gets out of it by going on.
    bool IsAboutToPass(engine::Vector3 place, engine::Vector3 way);
    /// The shortest step aside, in metres, for somebody whom a vehicle in motion is about to touch, also with its tail
    /// or while it cuts a corner. Zero when none is.
    engine::Vector3 GetStepAside(engine::Vector3 place);
    /// The nearest car ahead on the seeker's lane, else on its next lane, within `maxDistance` metres; or nothing.
    engine::Ref<RoadSeeker> GetNext(const engine::Ref<RoadSeeker>& seeker, float maxDistance) const;

private:
    /// A hull in motion, as seen from above.
    struct Mover {
        static constexpr float Step = 0.15f;     ///< seconds
        static constexpr float Foresight = 1.8f; ///< seconds
        static constexpr float Shoulder = 0.45f; ///< metres
        struct Pose {
            engine::Vector3 Right() const { return {heading.z, 0, -heading.x}; }

            engine::Vector3 middle, heading; ///< the latter level, one metre long
        };

        /// The way of a car that keeps turning as it does; negative speeds lead backwards.
        void KeepTurning(float speed, float degreesPerSecond);
        /// The way of a car that follows its lane: its nose does, and its tail cuts the corners.
        void FollowLane(const RoadSeeker& seeker, float speed);
        /// Metres that a place lies inside the hull; negative outside.
        float Depth(engine::Vector3 place, int step) const;
        /// Whether it would hit somebody there.
        bool Touches(engine::Vector3 place, int step) const { return Depth(place, step) > -Shoulder; }
        /// A place as seen from the hull's middle.
        engine::Vector3 ToLocal(engine::Vector3 place, int step) const;

        std::array<Pose, int(Foresight / Step + 0.5f) + 1> way; ///< from now on, one for each step
        float reach = 0;                     ///< metres from the hull's middle to where it may touch somebody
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
