#pragma once
#include "engine/navigation/NavFilter.h"
#include "engine/navigation/NavPath.h"
#include "engine/physics/Physics.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/ai/machines/VehicleAI.h"
#include "world/vehicles/traffic/CarPursuit.h"

namespace App {

class CarController;
class SkidBrake;

/// Pursues the player over the navigation mesh while an AI character drives the car.
class CarNavmeshController final : public AI::AIVehicleController {
    ENGINE_TYPE(CarNavmeshController)
public:
    /// Aims at the player; behind a driving player it starts at speed.
    void BoostToPursuitPlayer();
    void ForceBrake();
    float CloseDistance() const { return Pursuit.CloseDistance(); }
    bool IsChasingPlayer() const { return !followedCar && isTargetClose; }
    bool IsChasingCarClose() const;

    engine::Ref<engine::Sceneling> CustomTarget;
    CarPursuit Pursuit;

private:
    static constexpr float UPDATE_FREQUENCY_CLOSE = 0.3f, UPDATE_FREQUENCY_FAR = 0.6f; ///< seconds between paths
    static constexpr float STUCK_UPDATE_FREQUENCY = 1;                                 ///< seconds
    static constexpr float MAX_STUCK_TIME = 1;                     ///< checks without progress that are tolerated
    static constexpr float STUCK_MAGNITUDE = 2.5f;                 ///< metres of progress between two checks
    static constexpr float STUCK_BACKING_UP_TIME = 2;              ///< seconds
    static constexpr float MAX_FWD_ANGLE_DIFF_TO_BRAKE = 35;       ///< degrees between its heading and the chased car's
    static constexpr float SPEED_LIMIT_TO_SHARP_TURN = 25;         ///< miles per hour
    static constexpr float TURN_DIST_MIN = 20, TURN_DIST_MAX = 70; ///< metres that it looks ahead for turns
    static constexpr float ANGLE_SHARP_TURN_DETECTION = 45;        ///< degrees
    static constexpr int AVOIDANCE_CHECK_STEPS_COUNT = 5;
    static constexpr float AVOIDANCE_CHECK_STEPS_SIZE = 1.5f;  ///< metres
    static constexpr float SPAWN_BOOST_MULTIPLIER = 0.8f;      ///< of the chased car's speed
    static constexpr float MIN_DISTANCE_BETWEEN_WAYPOINTS = 3; ///< metres
    static constexpr int NEXT_WAYPOINTS_COUNT = 3;
    static constexpr float CastRadius = 1.35f;  ///< metres
    static constexpr float SampleRadius = 3000; ///< metres

    void OnObjectCreated() override;
    void OnPhysicsStep(float) override;
    void TimedUpdate();
    void CheckProgress();
    /// Where it drives in the end.
    engine::Vector3 Goal() const;
    void Steer();
    void FollowPath();
    void BuildPath();
    void Drive();
    /// Whether the way to the chased car or character is open.
    bool CheckTarget();
    std::span<const engine::RayHit> CastTowards(engine::Vector3 position);
    /// A free place beside a car that blocks the way to the waypoint.
    std::optional<engine::Vector3> FindSidestep(engine::Vector3 waypoint);
    bool IsSharpTurnComing() const;

    engine::List<std::string> NavMeshLayers{"Road", "Walkable"}; ///< area names, or "AllAreas" first
    int MaxSteeringAngle = 70;                                   ///< degrees
    engine::LayerMask raycastMask{engine::LayerMask::Everything};

    engine::Ref<CarController> carController;
    engine::Ref<engine::Sceneling> carFront;
    engine::Ref<SkidBrake> skidBrake;
    engine::Ref<GameplayDirector> gameplayDirector;
    engine::Ref<VehicleComponents> followedCar; ///< the one the player sits in, unless it is over water
    engine::Vector3 m_Below;                    ///< the ground below the player
    std::optional<engine::Vector3> m_Shore;     ///< next to a player over water
    uint32_t navMeshLayerBite = 0;
    engine::NavFilter filter;             ///< keeps to the roads
    engine::NavFilter navmeshQueryFilter; ///< all areas
    engine::NavPath m_Path;
    engine::List<engine::Vector3> waypoints;
    int currentWayPoint = 0;
    engine::Vector3 positionToFollow;
    engine::Vector3 prevPos; ///< at the last progress check
    float SteeringAngle = 0; ///< degrees
    float localMaxSpeed = 0; ///< miles per hour
    float stuckTime = 0;
    bool isBackingUp = false, isBraking = false;
    bool isTargetClose = false, raycastOK = false, fwdAngleDiffOK = false;
    DurationTimer updateTimer, stuckCheckTimer;
    std::array<engine::RayHit, 20> rayHits;
};

}
