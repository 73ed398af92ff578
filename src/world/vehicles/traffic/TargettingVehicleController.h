#pragma once
#include "foundation/util/time/FrameCounter.h"
#include "world/vehicles/traffic/VehicleStuckManager.h"

namespace App {

class IVehicleController;
class RoadSeeker;
class RoadSegment;
class SkidBrake;
class TrafficRoute;

enum class TargetMode : int32_t {
    Default,  ///< a free point or an object
    Road,     ///< a point on the road that moves on ahead of the car
    RoadPoint ///< the same; the detour ends only near the point
};

/// Drives straight at a target without a path: dodges what its probes see, and backs up when it is blocked.
class TargettingVehicleController final : public AbstractAIScript {
    ENGINE_TYPE(TargettingVehicleController)
public:
    static constexpr float ForceControlInterval = 2; ///< seconds after which unchanged inputs are sent again
    static constexpr float SharpAngle = 30;          ///< degrees to the target that give full lock
    static constexpr float SlowAngle = 30;           ///< degrees to the target above which it drives slowly
    static constexpr float CloseToRouteDistance = 5; ///< metres

    /// Without an object the car brakes and holds.
    void SetTarget(const engine::Ref<engine::Sceneling>& target);
    void SetTarget(engine::Vector3 target, App::TargetMode targetMode, const engine::Ref<TrafficRoute>& targetRoute,
                   const engine::Ref<RoadSegment>& targetSegment);
    void ClearTarget();
    bool HasTarget() const { return m_HasTarget; }
    const engine::Ref<engine::Sceneling>& TargetTransform() const { return m_TargetTransform; }
    engine::Vector3 Target() const { return m_Target; }
    App::TargetMode TargetMode() const { return m_TargetMode; }

    void Spawn();
    void Despawn();

    /// A road target has brought the car back near its lane.
    engine::Event<> OnCloseToRoute;

private:
    static constexpr float Unsent = 999; ///< differs from every input

    struct Inputs {
        float steering = 0, throttle = 0, brake = 0;
    };

    void OnObjectCreated() override;
    void OnObjectEnabled() override { Spawn(); }
    void OnObjectDisabled() override;
    void OnPhysicsStep(float deltaTime) override;
    bool HasRoadTarget() const;
    float SlowSpeed() const; ///< metres per second
    void KeepRoadTargetAhead();
    void Reverse(Inputs& inputs, float speed, float deltaTime);
    void DriveForward(Inputs& inputs, float angle, float speed);
    /// With nothing close ahead.
    float SteerPastObstacles(float angle);
    /// Picks a side of something close ahead; `isBoxedIn` when neither is passable.
    float SteerRoundObstacle(float angle, bool& isBoxedIn) const;
    bool IsCloseToRoute() const;

    float expectedSpeed = 14;         ///< metres per second towards a free target ahead
    float slowSpeed = 6;              ///< metres per second on road targets and in sharp turns
    float reverseDuration = 2.5f;     ///< seconds
    float reverseSteerPerMinute = 30; ///< how often the reversing steering is drawn anew

    bool m_HasTarget = false;
    engine::Ref<engine::Sceneling> m_TargetTransform;
    engine::Vector3 m_Target;
    App::TargetMode m_TargetMode = App::TargetMode::Default;

    engine::Ref<engine::Body> m_Body;
    engine::Ref<IVehicleController> vehicleController;
    engine::Ref<CarNavigationRaycasts> raycasts;
    engine::Ref<SkidBrake> skidBrake;
    engine::Ref<RoadSeeker> roadSeeker;
    engine::Ref<VehicleStuckManager> stuckManager;
    float lastVerticalInput = Unsent, lastHorizontalInput = Unsent, lastHandbrakeInput = 0;
    float reverseHorizontalInput = 0;
    float escapeDirection = 0; ///< the side last chosen to pass: 1 right, -1 left
    DurationTimer forceControlTimer{TimeType::Fixed}, reverseTimer{TimeType::Fixed};
    StuckSensor stuckSensor;
    FrameCounter updateSeekerCounter{0.48f, 0};
};

}
