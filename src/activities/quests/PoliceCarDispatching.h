#pragma once
#include "world/jobs/JobDispatchingBase.h"

namespace App {

class CrimeObjectives;

/// The job of a police car: one crime objective of the scene after another.
class PoliceCarDispatching final : public JobDispatchingBase {
    ENGINE_TYPE(PoliceCarDispatching)
public:
    MissionJobType JobType() const override { return MissionJobType::Police; }

private:
    static constexpr float TIME_LIMIT = 120; ///< seconds

    void OnInitialize() override;
    float AbortDistance() const override { return 150; }
    void OnOfferMission() override;
    void SetRewards() override;
    std::string GetJobText(bool isStart) const override;
    void OnObjectiveFinished(bool isSuccess);

    engine::Ref<CrimeObjectives> crimeObjectives; ///< missing in scenes without the job
};

}
