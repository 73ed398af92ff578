#pragma once
#include "foundation/util/time/FrameCounter.h"
#include "world/vehicles/traffic/VehicleStuckManager.h"

namespace App {

class IVehicleController;
class RoadSeeker;

/// Follows the lane of the car's road seeker: keeps to its centre line and speed limits, brakes for what is ahead and
/// sleeps while the car has to stand.
class CurveVehicleController final : public AbstractAIScript {
    ENGINE_TYPE(CurveVehicleController)
public:
    static constexpr float MinSlowSpeedAngle = 40;           ///< degrees off the lane at which a fast car brakes
    static constexpr float MinSlowSpeedRouteDistance = 2.5f; ///< metres off the lane at which it does
    static constexpr float UpdateInterval = 2;               ///< seconds after which unchanged inputs are sent again
    static constexpr float MaxStraightOffset = 0.35f;        ///< metres off the lane while it drives straight
    static constexpr float MinStraightAngle = 1.5f;          ///< degrees below which straight driving starts
    static constexpr float MaxStraightAngle = 1.5f;          ///< and above which it ends
    static constexpr float MaxRouteOffset = 0.2f;            ///< metres off the lane that are not corrected

    void Spawn();
    void Despawn();
    void TryInvokeDistantStuck() { OnStuck.Raise(); }

    engine::Event<> OnStuck;

private:
    static constexpr float Unsent = 999; ///< differs from every input
    struct Pedals {
        float throttle = 0, brake = 0; ///< the brake is negative
    };

    void OnObjectCreated() override;
    void OnObjectEnabled() override { Spawn(); }
    void OnObjectDisabled() override {
        if (sleeping) WakeUp();
    }
    void OnPhysicsStep(float deltaTime) override;
    /// Falls asleep, sleeps on or wakes up; true when the car drives in this step.
    bool UpdateSleep(float absoluteSpeed, float targetSpeed);
    void WakeUp();
    Pedals FindPedals(float speed, float targetSpeed, bool isHazard) const;
    /// `offset` in metres and `angle` in degrees off the lane.
    void Drive(float offset, float angle, float speed, Pedals pedals);
    float GetTargetSpeed(engine::Vector3 remain) const;
    /// -1..1; `angle` is the heading error in degrees.
    float GetSteering(float offset, float angle, float speed) const;
    void SnapToLaneHeading() const;
    void RefreshNextVehicle();
    void SendInputs(float steering, float throttle, float brake);

    float expectedSpeed = 25;         ///< metres per second, before road limits
    float slowSpeed = 6;              ///< metres per second above which hazards make it brake hard
    float speedChangeFactor = 0.5f;   ///< speed for each metre left when it slows for the next segment
    float targetAngleFactor = 30;     ///< degrees of heading for each metre off the lane
    float steerSmoothnes = 20;        ///< degrees of heading error that give full lock
    float minSteerAdjustSpeed = 1.5f; ///< metres per second from which steering is damped
    float maxSteerAdjustSpeed = 25;   ///< and at which it is damped fully
    float minSteerAdjustCoeff = 0.2f; ///< share of the steering that is left then

    engine::Ref<engine::Body> m_Body;
    engine::Ref<IVehicleController> vehicleController;
    engine::Ref<RoadSeeker> roadSeeker;
    engine::Ref<VehicleStuckManager> stuckManager;
    engine::Ref<AICarBoxSensor> boxSensor;
    float lastVerticalInput = Unsent, lastHorizontalInput = Unsent, lastBrakeInput = 0;
    bool drivingStraight = false; ///< held on the lane's heading
    bool sleeping = false;
    DurationTimer controlUpdateTimer{TimeType::Fixed}, preventStuckEventTimer;
    StuckSensor stuckSensor;
    engine::Ref<engine::Sceneling> nextVehicle;
    FrameCounter nextVehicleFrameCounter{1.6f, 1.6f}, sleepCounter{3, 0}, updateSeekerCounter{0.2f, 0.2f};
};

}
