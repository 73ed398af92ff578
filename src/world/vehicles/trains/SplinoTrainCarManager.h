#pragma once
#include "engine/railroad/Railroad.h"
#include "engine/scene/Blueprint.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/interaction/IRestContext.h"

namespace engine {
class SplineFollower;
}

namespace App {

class CreateNativeAds;
class GameplayDirector;
class Health;
class InteractiveObject;
class MovingPlatformGeneric;
class SplinoTrainManager;
class VehicleComponents;
enum class DamageTypes : int32_t;

/// On the model of a locomotive or wagon: the parts that the spawner hands to the car.
class TrainReferences final : public engine::Component {
    ENGINE_TYPE(TrainReferences)
public:
    engine::Held<engine::Blueprint> BurnedVehicleBlueprint;
    engine::Ref<engine::Sceneling> EngineFire1, EngineFire2;
    engine::Ref<engine::Sceneling> CharFollowBumperPoint, VehicleFollowBumperPoint; ///< locomotives only
    engine::List<engine::Ref<engine::Sceneling>> AnimatedWheels;
};

/// One locomotive or wagon of a train.
class SplinoTrainCarManager final : public engine::Component, public IRestPlaceProvider, public engine::ITrainCar {
    ENGINE_TYPE(SplinoTrainCarManager)
public:
    /// Its hub must be initialised by the spawner.
    void Initialize(const engine::Ref<SplinoTrainManager>& train, const engine::Ref<GameplayDirector>& director);
    void InitializeInteractives(const engine::Ref<GameplayDirector>& director);
    /// Answers whether it was added.
    bool InitializeInteractive(const engine::Ref<InteractiveObject>& interactive,
                               const engine::Ref<GameplayDirector>& director);
    void InitializeColliders();
    /// Puts its followers on the train's track.
    void Setup(const engine::Ref<SplinoTrainManager>& train);
    void Deinitialize();

    /// Metres along the track.
    float Position() const;
    void SetPosition(float position);
    void UpdateSpeed();
    void ReverseDirection();
    void SetMainCollidersActivity(bool isEnabled) override;
    void SetInnerColliders(bool areEnabled);
    const engine::Ref<engine::Sceneling>& WagonObject() const { return m_WagonObject; }
    void SetWagonObject(const engine::Ref<engine::Sceneling>& model) { m_WagonObject = model; }

    // A seat on a train is only a seat
    bool CanHeal() const override { return false; }
    bool CanReduceCrime() const override { return false; }
    bool IsSpawnPositionSet() const override { return false; }
    void SetSpawnPosition() override {}
    void CleanSpawnPosition() override {}

    engine::Ref<engine::SplineFollower> Waggon, FrontAxis, BackAxis;
    engine::Ref<App::Health> Health;
    float Size = 13; ///< metres of track
    engine::List<engine::Ref<engine::Sceneling>> AnimatedWheels;
    engine::Ref<VehicleComponents> Vehicle;
    bool IsLocomotive = false;

private:
    void OnLateFrame(float deltaTime) override;
    void OnDie(const engine::Ref<App::Health>&, const engine::Ref<engine::Sceneling>&, DamageTypes, float);
    bool HasRiders() const;
    void ReleaseRiders(bool kill);
    void ProcessInnerColliders();
    /// Each may be missing.
    std::array<engine::Ref<engine::SplineFollower>, 3> Followers() const { return {Waggon, FrontAxis, BackAxis}; }

    std::string FurnitureSettingsID;
    engine::Ref<engine::Sceneling> m_WagonObject;
    engine::Ref<SplinoTrainManager> mTrain;
    engine::Ref<MovingPlatformGeneric> movingPlatformScript; ///< may be missing
    engine::Ref<GameplayDirector> m_Director;
    engine::List<engine::Ref<CreateNativeAds>> m_Billboards;
    engine::List<engine::Ref<InteractiveObject>> m_interactives;
    engine::List<engine::Ref<engine::Collider>> m_innerColliders, m_mainColliders;
    DurationTimer m_despawnTimer;
    bool m_InnerColliders_enabled = true, m_MainColliders_enabled = true;
};

}
