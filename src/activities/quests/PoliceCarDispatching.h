#pragma once
#include "world/jobs/JobDispatchingBase.h"

namespace App {

class CrimeObjectives;

/// The job of a police car: one crime objective of the scene after another. It waits while the police want the driver.
class PoliceCarDispatching final : public JobDispatchingBase {
    ENGINE_TYPE(PoliceCarDispatching)
public:
    MissionJobType JobType() const override { return MissionJobType::Police; }
    bool HasWork() const override { return !IsWanted(); }

private:
    static constexpr float TIME_LIMIT = 120; ///< seconds

    void OnInitialize() override;
    float AbortDistance() const override { return 150; }
    /// He may well fly to the crime.
    bool NeedsVehicle() const override { return false; }
    void OnStartMission() override;
    void OnOfferMission() override;
    void SetRewards() override;
    std::string GetJobText(bool isStart) const override;
    void OnObjectiveFinished(bool isSuccess);
    bool IsWanted() const;

    engine::Ref<CrimeObjectives> crimeObjectives; ///< missing in scenes without the job
};

}
