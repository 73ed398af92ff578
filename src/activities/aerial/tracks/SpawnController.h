#pragma once
#include "foundation/app/gameplay/GameplayManager.h"

namespace App {
class AirTrackVehicleSpawnPoint;
class CustomVehicleSpawner;
class SpawnPoint;
class VehicleComponents;
}

namespace App::AirTracks {

class TrackManager;

/// One car's place on the starting grid.
struct CarRelativeSpawnPoint {
    const std::string& VehicleSettingsID() const;
    void SpawnCar(bool isMonsterTruck) const;
    /// Makes it sturdy and impossible to leave, with the handling of the courses.
    void InitAirTracksVehicle(const engine::Ref<VehicleComponents>& car, bool isMonsterTruck) const;

    engine::Ref<AirTrackVehicleSpawnPoint> RelativeSpawnPoint; ///< moves with the grid
    engine::Ref<CustomVehicleSpawner> spawner;
};

/// A starting grid that moves to the chosen course, with the player and a car on each of its points.
class SpawnController final : public GameplayManager {
    ENGINE_TYPE(SpawnController)
public:
    void SpawnOnTrack(const TrackManager& track);
    /// Puts him among the cars.
    void PlaceHero();
    void DespawnBack();

private:
    void OnInitialize() override;

    engine::Ref<SpawnPoint> PlayerSpawnPoint; ///< below it, like the next
    engine::List<engine::Ref<AirTrackVehicleSpawnPoint>> VehiclesSpawnPoints;
    engine::Vector3 thisInitPosition;
    engine::Quaternion thisInitRotation;
    engine::Ref<CustomVehicleSpawner> customVehicleSpawner;
    engine::List<CarRelativeSpawnPoint> vehicles;
};

}
