#pragma once
#include "engine/railroad/Railroad.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/vehicles/trains/SplinoTrainCarManager.h"

namespace engine {
class Spline;
}

namespace App {

class TrainBumper;

/// A train: turns its locomotive's levers into one speed for all cars, and hides those far from the player. It keeps
/// its timetable there.
class SplinoTrainManager final : public GameplayManager, public engine::ITrain {
    ENGINE_TYPE(SplinoTrainManager)
public:
    using Car = engine::Ref<SplinoTrainCarManager>;
    using GameplayManager::Initialize;

    /// Lays the cars out along the track.
    void Initialize();
    /// The locomotive first.
    engine::List<Car>& Cars() { return m_Cars; }
    float Speed() const override { return speed; }
    void SetSpeed(float value) { speed = value; }
    float BrakingDistance() const override;
    void ReverseDirection() override;
    bool IsPushing(const engine::Ref<engine::Locomotive>& locomotive) const override {
        return isReversed && locomotive == MainTrainController;
    }
    /// Finds the station controllers beside the two locomotive controllers.
    void InitializeReferences();
    void StopAllWagons() { Stopping = true; }
    void DestroyAllWagons();
    void Despawn();
    void DespawnCar(const Car& car);

    engine::Ref<engine::Locomotive> MainTrainController;
    engine::Ref<engine::Locomotive> SecondaryTrainController; ///< drives while reversed; may be missing
    engine::Ref<engine::Spline> Spline;
    float MaxSpeed = 20;      ///< metres per second
    float SplinePosition = 0; ///< metres along the track, of the head at the lay-out
    float AxisDistance = 8;   ///< metres between a car's axles
    bool Stopping = false;    ///< for good

private:
    void OnInitialize() override;
    void OnFrame(float deltaTime) override;
    void OnObjectDisabled() override { isSetup = false; }
    void CloseGaps(float limit);
    void UpdateLOD();
    void WagoonDied(const engine::Ref<Health>&, const engine::Ref<engine::Sceneling>&, DamageTypes, float);

    float AccelerationSpeed = 2, BrakeSpeed = 2; ///< share of the gap to the target speed closed in a second
    float CarSize = 10, CarGap = 1;              ///< metres
    float Limit = 0.2f;                          ///< metres of spacing error that are left alone
    float LOD1Distance = 100, LOD2Distance = 500, LOD1Distance_Wagon = 100, LOD2Distance_Wagon = 300; ///< metres
    float LowQuality_LODMultiplier = 0.5f, MediumQuality_LODMultiplier = 1;
    float HighQuality_LODMultiplier = 1.5f, VeryHighQuality_LODMultiplier = 2;
    engine::Ref<engine::Sceneling> m_MapMarker; ///< carries the map icon along with the first car; may be missing

    engine::List<Car> m_Cars;
    engine::List<engine::Ref<TrainBumper>> bumpers;
    engine::Ref<engine::TrainStationController> mainTrainStationController, secondaryTrainStationController;
    DurationTimer lodCheckTimer;
    float speed = 0, currentQualityMultiplier = 1;
    int currentLOD = 0, currentLOD_wagon = 0;
    bool isSetup = false, isReversed = false;
};

}
