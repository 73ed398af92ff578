#pragma once
#include "world/jobs/JobDispatchingBase.h"

namespace App {

class FireManager;
class VehicleSpawner;

/// The firefighter job: a car burns on a road far away, and pays when it is put out in time.
class FiretruckDispatching final : public JobDispatchingBase {
    ENGINE_TYPE(FiretruckDispatching)
public:
    MissionJobType JobType() const override { return MissionJobType::FireTruck; }
    const engine::Ref<FireManager>& TargetFire() const { return targetFireManager; }

private:
    void OnInitialize() override;
    void OnUpdate(float deltaTime) override;
    void OnOfferMission() override;
    void OnDriven(float) override;
    void SetRewards() override;
    std::string GetJobText(bool) const override;
    void ReleaseBurningCar();

    engine::Ref<VehicleSpawner> vehicleSpawner;
    engine::Ref<FireManager> targetFireManager;
    float m_DistanceDestination = 0; ///< metres to the burning car when the mission started
};

}
