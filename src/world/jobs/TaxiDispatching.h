#pragma once
#include "world/jobs/CustomerSpot.h"
#include "world/jobs/JobDispatchingBase.h"

namespace App {

enum class TaxiType : int32_t { Taxi, Ambulance, Bus };

/// Where passengers are picked up or set down.
class TaxiSpot final : public CustomerSpot {
    ENGINE_TYPE(TaxiSpot)
public:
    void SetMapIcon(bool isActivate);

    bool isWaiter = false; ///< a pickup, not a destination
    engine::Ref<engine::Sceneling> doorHandle;

private:
    bool NeedsCustomer() const override { return isWaiter; }
    void Brief(EnemyBlackboard& blackboard, bool isWaiting) const override;
    void BriefModule(EnemyAgent& customer) override;

    engine::Held<Zt::Map::MapIconDataform> m_icon;
};

class TaxiSpots final : public CustomerSpots {
    ENGINE_TYPE(TaxiSpots)
public:
    engine::Ref<TaxiSpot> TargetSpot() const { return m_TargetSpot.As<TaxiSpot>(); }
    bool TargetIsDestination() const { return m_TargetSpot && !TargetSpot()->isWaiter; }

    /// Both answer nothing, and keep the target, when no spot is far enough away.
    engine::Ref<TaxiSpot> ActivateRandomWaiter(int missionKey, const engine::Ref<VehicleComponents>& vehicle,
                                               const engine::Ref<engine::Sceneling>& doorHandle);
    engine::Ref<TaxiSpot> ActivateRandomDestination(TaxiType type);

private:
    void OnInitialize() override;

    engine::Ref<TaxiSpot> hospitalSpot; ///< where ambulances go
    int m_MissionKey = 0;
};

/// The passenger job of taxis, buses and ambulances. The passenger's own tree finishes the mission at the destination.
class TaxiDispatching final : public JobDispatchingBase {
    ENGINE_TYPE(TaxiDispatching)
public:
    MissionJobType JobType() const override { return MissionJobType::Transport; }
    /// The time limit of a ride of so many metres.
    static float RideSeconds(float distance) { return float(std::ceil(double(distance) * 8 / 1000)) * 30 + 30; }
    /// For the job's achievement, if it has one.
    void CountRide();

    App::TaxiType type = App::TaxiType::Taxi;

private:
    static constexpr float PickupSeconds = 120, SettleSeconds = 2;

    void OnInitialize() override;
    void OnOfferMission() override;
    void OnDriven(float) override;
    void OnNotDriven() override { setDestinationTimer.Stop(); }
    void OnStopMission() override;
    void OnMissionFinished(int key) override;
    void SetRewards() override;
    std::string GetJobText(bool isStart) const override;
    void BeginRide();
    void MarkSpot(const TaxiSpot& spot);

    engine::Ref<TaxiSpots> taxiSpots; ///< missing in scenes without the job
    DurationTimer setDestinationTimer;
    float m_DistanceDestination = 0; ///< metres, in a straight line from the pickup
};

}
