#pragma once
#include "world/jobs/JobDispatchingBase.h"

namespace App {

class ContainerParameters;
class GarbageTruckManager;
class LandfillController;

/// The garbage job: empty four marked containers, then unload backwards in the nearest landfill.
class GarbageTruckDispatching final : public JobDispatchingBase {
    ENGINE_TYPE(GarbageTruckDispatching)
public:
    GarbageTruckDispatching();
    MissionJobType JobType() const override { return MissionJobType::GarbageTruck; }
    void MissionFailedInTruck() { AbortMission(); }
    /// Marks the nearest container that is full and free.
    void FindOtherContainer();

private:
    void OnInitialize() override;
    void OnUpdate(float deltaTime) override;
    void OnOfferMission() override;
    void OnDriven(float) override;
    float AbortDistance() const override;
    void SetRewards() override;
    std::string GetJobText(bool isStart) const override;
    engine::Ref<ContainerParameters> FindNearestContainer() const;
    void ChooseLandfill();
    void ReleaseTargets();

    engine::Ref<GarbageTruckManager> targetGarbageTruckManager;
    engine::List<engine::Ref<ContainerParameters>> dumpsters;
    engine::List<engine::Ref<LandfillController>> dumps;
    engine::Ref<ContainerParameters> nearestContainer;
    engine::Ref<LandfillController> nearestDump;
    int actualDumpster = -1; ///< the load for which the current container was chosen
    bool goToDump = false;   ///< the landfill has been chosen
};

}
