#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/jobs/MissionManager.h"
#include "world/vehicles/VehicleComponent.h"

namespace engine {
class Payload;
}

namespace App {

/// The base of a service vehicle's side job. While the job is switched on and the player drives the vehicle, it offers
/// one mission after another; a concrete job says in `OnOfferMission` what the next one is.
class JobDispatchingBase : public UpdatableVehicleComponent {
    ENGINE_TYPE(JobDispatchingBase)
public:
    /// Switches the job on.
    void StartMission() { OnStartMission(); }
    /// Switches the job off; a running mission goes on.
    void StopMission() { OnStopMission(); }
    bool IsActivated() const { return m_IsActivated; }
    engine::Event<bool>& OnIsActivatedChanged() { return m_OnIsActivatedChanged; }

    virtual MissionJobType JobType() const = 0;
    /// Rises with each success, and is back at 1 after a failure.
    int JobLevel() const { return m_JobLevel; }
    void ResetJobLevel() { m_JobLevel = 1; }
    void LevelUpJobLevel() { ++m_JobLevel; }
    /// Of its last mission; -1 before the first.
    int MissionKey() const { return m_MissionKey; }

protected:
    void OnInitialize() override;
    void OnDeinitialize() override;
    /// Fails the running mission and switches the job off.
    void OnDespawn() override;
    /// The vehicle has exploded, or the job was disabled.
    void OnObjectDisabled() override;
    void OnUpdate(float deltaTime) override;

    /// The offer timer has run out: call `InitMission`, then set target, time limit and reward. Without that call the
    /// offer is repeated later.
    virtual void OnOfferMission() = 0;
    /// Each frame in which the job is on and the player drives.
    virtual void OnDriven(float /*deltaTime*/) {}
    /// Each frame in which the job is on and he does not.
    virtual void OnNotDriven() {}
    /// Metres that the player may leave the vehicle behind during a mission.
    virtual float AbortDistance() const { return 100; }
    /// Fails the running mission and switches the job off.
    virtual void AbortMission();
    virtual void OnBusted(const engine::Payload&, const engine::Payload&) { AbortMission(); }
    virtual bool CanContinue() const { return isInitialized && m_IsActivated; }
    virtual void OnStartMission();
    virtual void OnStopMission();
    /// `afterStopMissionCallback` runs once, however the mission ends.
    virtual void InitMission(const std::string& jobText, std::function<void()> afterStopMissionCallback);
    virtual void OnMissionFinished(int key);
    virtual void SetRewards() = 0;
    virtual std::string GetJobText(bool isStart) const = 0;

    const engine::Ref<App::MissionManager>& MissionManager() const { return m_MissionManager; }
    bool IsMissionRunning() const { return m_MissionManager && m_MissionManager->CompareMission(m_MissionKey); }
    /// For `SetRemainTime`: running out of time switches the job off.
    std::function<void()> StopMissionCallback();
    void SetMapTarget(const engine::Held<Zt::Map::MapIconDataform>& kind, const engine::Ref<engine::Sceneling>& target);
    /// Makes customers walk around the vehicle.
    void SetObstacleCarving(bool isCarving);

    float startFirstMissionDelay = 0.5f, startNextMissionDelay = 4; ///< seconds
    float delay = 0;                                                ///< before the next offer
    Zt::Map::NativeMapIcon targetNativeMapIcon;
    int m_JobLevel = 1;
    bool isTargeted = false; ///< it believes its mission runs
    DurationTimer offerTimer;

private:
    void SetIsActivated(bool isActivated);
    void OnMissionFailed(int key);
    void StopListening();

    engine::Ref<App::MissionManager> m_MissionManager; ///< missing in scenes without jobs
    int m_MissionKey = -1;
    bool m_IsActivated = false;
    engine::Event<bool> m_OnIsActivatedChanged;
};

}
