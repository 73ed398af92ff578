#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

class EmptyVehicleSpawner;
class FireManager;
class VehicleComponents;
class VehicleSpawner;

/// Lists the burning vehicles every four seconds. A fire that was put out stays listed until then.
class FiresMonitor final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(FiresMonitor)
public:
    void RegisterFire(const engine::Ref<FireManager>& fire) { fires.Add(fire); }
    bool IsFireInPlayerProximity(float maxDistance) const;
    /// The first listed one, not the nearest.
    engine::Ref<FireManager> FindFireWithinDistance(engine::Vector3 origin, float maxDistance) const;

    bool CanUpdate() const override { return true; }
    void Update(float) override;

private:
    static constexpr float CheckInterval = 4; ///< seconds

    void OnInitialize() override;
    void OnRun() override { checkTimer.Run(CheckInterval); }

    DurationTimer checkTimer;
    engine::List<engine::Ref<FireManager>> fires;
    engine::List<engine::Ref<VehicleComponents>> spawnedVehicles; ///< scratch
    engine::Ref<VehicleSpawner> vehicleSpawner;
    engine::List<engine::Ref<EmptyVehicleSpawner>> emptyCarSpawners;
};

}
