/*
 * Drives a car after CustomTarget along paths on the navigation mesh. Each physics step turns the
 * wheels towards the point chosen in the step before, picks the next waypoint and sends the
 * pedals. A timer judges the target anew and empties the path, so that the next FollowPath has to
 * build another; a second timer measures progress and makes a stuck car reverse for a while. The
 * Pursuit state ties these together: the kind of target set there decides which distance counts as
 * close and when the car pulls up.
 */
#include "world/vehicles/traffic/CarNavmeshController.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Layers.h"
#include "foundation/app/NavMeshAreas.h"
#include "foundation/app/WhoIs.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/PlayerAgent.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/cars/CarController.h"
#include "world/vehicles/traffic/AICarBoxSensor.h"
#include "world/vehicles/traffic/SkidBrake.h"
#include "world/water/WaterManager.h"

ENGINE_DESCRIBE(App::CarNavmeshController) {
    ENGINE_FIELD(NavMeshLayers);
    ENGINE_FIELD(MaxSteeringAngle);
    ENGINE_FIELD(raycastMask);
    ENGINE_FIELD(CustomTarget);
}

namespace App {

using engine::Ref;
using engine::Vector3;

void CarNavmeshController::OnObjectCreated() {
    gameplayDirector = ServiceLocator::Get<App::GameplayDirector>();
    carController = FindInParents<CarController>();
    carFront = FindInChildren<CarNavigationRaycasts>()->frontMiddle.transform;
    skidBrake = FindInChildren<SkidBrake>();

    // An empty list or "AllAreas" in front starts with every area, and the loop can then only set
    // bits that are set already. A name that matches no area is skipped.
    if (NavMeshLayers.IsEmpty() || NavMeshLayers.First() == "AllAreas") navMeshLayerBite = engine::NavFilter::AllAreas;
    for (const std::string& name : NavMeshLayers)
        if (const int area = engine::Navigation::FindArea(name); area >= 0) navMeshLayerBite |= 1u << area;
    filter.agentType = navmeshQueryFilter.agentType = NavMeshAgents::CarCommon();
    filter.areas = navMeshLayerBite;
    filter.SetCost(NavMeshAreas::Road(), 1);
    navmeshQueryFilter.SetCost(NavMeshAreas::Road(), 1); // it costs more only for who walks
    // The infinite cost keeps the road filter off walkable ground although the mask includes it by
    // default. The other filter leaves that ground usable, and BuildPath falls back on it.
    filter.SetCost(NavMeshAreas::Walkable(), std::numeric_limits<float>::infinity());
    updateTimer.Run(UPDATE_FREQUENCY_CLOSE);
    stuckCheckTimer.Run(STUCK_UPDATE_FREQUENCY);
}

// A followed car at 3 metres per second or less doesn't count as chased. Steering then goes by the
// waypoints, and the check for an open way uses CustomTarget.
bool CarNavmeshController::IsChasingCarClose() const {
    return followedCar && isTargetClose &&
           followedCar->Rigidbody()->Velocity().Length() > CarPursuit::STOPPED_CAR_VELOCITY_MAGNITUDE;
}

void CarNavmeshController::ForceBrake() { skidBrake->ForceBrake(0.5f); }

// The target has to be set before TimedUpdate, which reads it and finds the followed car. Behind a
// car at 20 metres per second this one starts with 16, straight along its own nose; behind a
// player on foot its velocity stays as it was.
void CarNavmeshController::BoostToPursuitPlayer() {
    const auto player = gameplayDirector ? gameplayDirector->Player() : nullptr;
    if (!player) return;
    CustomTarget = player->PelvisTransform();
    TimedUpdate();
    if (!followedCar) return;
    const float speed = followedCar->Rigidbody()->Velocity().Length() * SPAWN_BOOST_MULTIPLIER;
    FindComponent<engine::Body>()->SetVelocity(Sceneling()->Forward() * speed);
}

void CarNavmeshController::OnPhysicsStep(float) {
    if (!vehicle) return Initialize(FindComponent<VehicleComponents>());
    const auto player = gameplayDirector ? gameplayDirector->Player() : nullptr;
    // TimedUpdate and Goal use the player and the target without checking them, so this line has
    // to come first. With the player himself at the wheel no inputs are sent.
    if (!vehicle->driver || !player || vehicle->driver == player->Sceneling() || !CustomTarget) return;
    // The angle is worked out before FollowPath because Drive, at the end of that call, sends it.
    Steer();
    FollowPath();
    if (updateTimer.Done()) {
        TimedUpdate();
        // The interval is chosen after the update, so it already follows the new distance: 0.3
        // seconds near the target, 0.6 farther off.
        updateTimer.Run(isTargetClose ? UPDATE_FREQUENCY_CLOSE : UPDATE_FREQUENCY_FAR);
    }
    if (stuckCheckTimer.Done()) CheckProgress();
}

/// The ground, or the bed of the sea.
static Vector3 GroundBelow(Vector3 place, const Ref<engine::Sceneling>& vehicle) {
    // The ray starts a metre higher, so that a place right on the surface still finds it. The
    // player's own car is left out, or its body would pass for the ground. Without a hit the place
    // itself is returned.
    const engine::RayHit ground =
        engine::Physics::CastRay(place + Vector3::Up, Vector3::Down, engine::Physics::Endless,
                                 {.layers = LayerMasks::Obstacles, .hitsTriggers = false, .without = vehicle});
    return ground ? ground.point : place;
}

// Works out whom to pursue and where to, then starts a new path. The order matters: the ground
// decides about the water, the water about the shore and the followed car, and these about the
// kind of target.
void CarNavmeshController::TimedUpdate() {
    followedCar = gameplayDirector->Player()->GetVehicle();
    m_Shore.reset();
    m_Below = GroundBelow(CustomTarget->Position(), followedCar ? followedCar->Sceneling() : nullptr);
    constexpr float Wading = 1;                                        // metres
    // Testing a metre above the bed lets the car follow through shallow water: half a metre deep,
    // the tested point is in the air and the chase goes on.
    if (WaterManager::IsInsideWater(m_Below + Vector3::Up * Wading)) { // it would sink there
        followedCar = {};
        m_Shore = engine::Navigation::Nearest(CustomTarget->Position(), SampleRadius, navmeshQueryFilter).position;
    }
    // This asks the player again because followedCar has just been emptied for a vehicle over
    // water, which would make its driver look like a swimmer.
    const bool isOnFoot = !gameplayDirector->Player()->GetVehicle();
    using enum CarPursuit::Target;
    Pursuit.SetTarget(followedCar                                                         ? Driver
                      : !m_Shore                                                          ? OnFoot
                      : isOnFoot && WaterManager::IsInsideWater(CustomTarget->Position()) ? Swimmer
                                                                                          : OverWater);
    // CloseDistance depends on the target set just above: 30 metres for a driver or a swimmer, 22
    // for the others.
    isTargetClose = Distance(Position(), Goal()) < CloseDistance();
    raycastOK = isTargetClose && CheckTarget();
    // With no waypoints left, FollowPath builds a path at once instead of driving the old one to
    // its end.
    waypoints.Clear();
    currentWayPoint = 0;
    FollowPath();
}

// The target's position is read even when there is a shore, so CustomTarget must be set in either
// case.
Vector3 CarNavmeshController::Goal() const { return m_Shore.value_or(CustomTarget->Position()); }

// One check with less than 2.5 metres of progress is tolerated; the second in a row starts the
// reversing. The count then returns to zero, so the next check, two seconds later, ends it whether
// or not the car has moved. A car with an open way to its target isn't counted as stuck, since it
// may be standing there on purpose.
void CarNavmeshController::CheckProgress() {
    const bool isStuck = Distance(Position(), prevPos) < STUCK_MAGNITUDE && !raycastOK;
    stuckTime = isStuck ? stuckTime + 1 : 0;
    isBackingUp = stuckTime > MAX_STUCK_TIME;
    if (isBackingUp) stuckTime = 0;
    prevPos = Position();
    stuckCheckTimer.Run(isBackingUp ? STUCK_BACKING_UP_TIME : STUCK_UPDATE_FREQUENCY);
}

// Casts from the car's front to a point 0.75 metres above the position, leaving out the car
// itself. The result is a view into rayHits, which the next cast overwrites, so it must be used up
// before then.
std::span<const engine::RayHit> CarNavmeshController::CastTowards(Vector3 position) {
    const Vector3 origin = carFront->Position(), way = position + Vector3::Up * 0.75f - origin;
    const engine::Filter others{.layers = raycastMask, .hitsTriggers = false, .without = Sceneling()};
    return std::span(rayHits).first(
        engine::Physics::CastSphere(rayHits, origin, CastRadius, way.Unit(), way.Length(), others));
}

bool CarNavmeshController::CheckTarget() {
    const auto target = IsChasingCarClose() ? followedCar->Sceneling() : CustomTarget;
    const auto hits = CastTowards(target->Position());
    // Roots are compared because the sphere may touch any part of the target, and CustomTarget may
    // itself be a part, such as the player's pelvis.
    if (!hits.empty() && hits.front().object->Root() == target->Root()) return true;
    const engine::NavHit edge = engine::Navigation::Ray(Position(), target->Position(), navmeshQueryFilter);
    return edge && edge.distance <= CloseDistance();
}

void CarNavmeshController::Steer() {
    const Vector3 aim = IsChasingCarClose() && raycastOK ? followedCar->Position() : positionToFollow;
    // The sideways share of the direction is the sine of the bearing: a point 30 degrees to the
    // side gives 0.5 * 70 = 35 degrees of lock. In reverse the sign flips, so that the nose still
    // swings towards the aim.
    SteeringAngle =
        Sceneling()->PointToLocal(aim).Flat().Unit().x * float(isBackingUp ? -MaxSteeringAngle : MaxSteeringAngle);
}

void CarNavmeshController::FollowPath() {
    constexpr float ReachedDistance = 2.75f; // metres
    constexpr int MaxWaypoints = 30;
    // A new path is asked for before the old one runs out: with 10 waypoints from index 7 on. A
    // path of three or fewer is extended in every step. If none is found the list stays as it was,
    // and an empty one sends the car straight to the goal.
    if (currentWayPoint >= waypoints.Count() - NEXT_WAYPOINTS_COUNT) BuildPath();
    if (currentWayPoint < waypoints.Count()) {
        // The sidestep goes in front of the blocked waypoint, so the car passes the obstacle first
        // and then returns to its path.
        if (const auto sidestep = FindSidestep(waypoints[currentWayPoint]))
            waypoints.Insert(currentWayPoint, *sidestep);
        positionToFollow = waypoints[currentWayPoint];
    } else {
        positionToFollow = Goal();
    }
    if (Distance(carFront->Position(), positionToFollow) < ReachedDistance) ++currentWayPoint;
    Drive();
    if (currentWayPoint >= 2 && waypoints.Count() > MaxWaypoints) {
        // Dropping the first waypoint moves the others down by one, so the index has to follow to
        // keep pointing at the same place.
        waypoints.RemoveAt(0);
        --currentWayPoint;
    }
}

void CarNavmeshController::BuildPath() {
    const Vector3 target = Goal();
    const auto findPath = [&](const engine::NavFilter& areas, float nearEnough) {
        const engine::NavPoint goal = engine::Navigation::Nearest(target, SampleRadius, areas);
        // Height is left out of the distance, so that a goal above or below the mesh can still be
        // near enough.
        return goal && (goal.position - target).Flat().Length() < nearEnough &&
               engine::Navigation::FindPath(Position(), goal.position, areas, m_Path);
    };
    // Where no road leads near him it drives over other ground.
    if (!findPath(filter, CloseDistance()) && !findPath(navmeshQueryFilter, SampleRadius)) return;
    // A corner is kept only if it is more than 3 metres from both the last one kept and the car.
    // One 2 metres ahead of the car is dropped, as it would be reached at once.
    Vector3 previous;
    for (const Vector3 corner : m_Path.Corners())
        if (std::min(Distance(corner, previous), Distance(corner, Position())) > MIN_DISTANCE_BETWEEN_WAYPOINTS)
            previous = waypoints.Add(corner);
    // The end point leads a followed car by at most 5 * 1.2 = 6 metres, however fast it is. It is
    // added without the distance test, so a path that was found yields at least one waypoint.
    waypoints.Add(followedCar ? followedCar->Position() + ClampLength(followedCar->Rigidbody()->Velocity(), 5) * 1.2f
                              : target);
    currentWayPoint = 0;
}

std::optional<Vector3> CarNavmeshController::FindSidestep(Vector3 waypoint) {
    Ref<engine::Sceneling> blocker;
    for (const engine::RayHit& hit : CastTowards(waypoint)) {
        // Whatever shares the target's root is no obstacle, or the car would dodge what it
        // pursues.
        if (hit.object->Root() == CustomTarget->Root()) continue;
        if (const auto who = WhoIs::Resolve(hit.collider, WhoIs::Entities().Vehicle); !who.IsEmpty())
            blocker = who.transform;
    }
    if (!blocker) return {};
    const Vector3 direction = (waypoint + Vector3::Up * 0.75f - carFront->Position()).Unit();
    // Chance decides which side is tried first at each distance.
    const Vector3 side = engine::Quaternion::Euler(0, engine::Random::Value() > 0.5f ? -90 : 90, 0) * direction.Flat();
    // Over the water beside a bridge nothing is in the way either.
    const auto isFree = [&](Vector3 place) {
        constexpr float Spare = 1, LowestObstacle = 0.2f; // metres; a bridge's deck is an obstacle itself
        constexpr Vector3 Room{CastRadius, 0.6f, CastRadius};
        // The mesh must lie within a metre of the place. The box reaches from 0.2 to 1.4 metres
        // above it, so the road surface and low edges don't count as obstacles.
        return engine::Navigation::Nearest(place, Spare, navmeshQueryFilter) &&
               engine::Physics::IsBoxFree(place + Vector3::Up * (LowestObstacle + Room.y), Room,
                                          engine::Quaternion::Look(side),
                                          {.layers = raycastMask, .hitsTriggers = false});
    };
    // Tries 1.5, 3, 4.5 and 6 metres from the blocker, both sides at each distance, so the
    // smallest detour wins. If none is free the waypoint stays.
    for (int step = 1; step < AVOIDANCE_CHECK_STEPS_COUNT; ++step) {
        for (const float sign : {1.0f, -1.0f}) {
            const Vector3 candidate = blocker->Position() + side * (sign * AVOIDANCE_CHECK_STEPS_SIZE * float(step));
            if (isFree(candidate)) return candidate;
        }
    }
    return {};
}

void CarNavmeshController::Drive() {
    constexpr float LeastPace = 0.15f;                                     // share of the top speed
    constexpr float OnFootLimit = 50, ReverseLimit = 30, CornerLimit = 20; // miles per hour
    const Vector3 heading = Sceneling()->Forward().Flat().Unit();
    // Refreshed in every step, because the next Steer uses it to choose between the chased car and
    // the waypoint.
    raycastOK = isTargetClose && CheckTarget();
    float pace = 1;
    if (isTargetClose) {
        fwdAngleDiffOK = !IsChasingCarClose() ||
                         Angle(heading, followedCar->Sceneling()->Forward().Flat()) < MAX_FWD_ANGLE_DIFF_TO_BRAKE;
        // Close to a moving car that points 35 degrees or more elsewhere, it slows to 15 percent
        // of its top speed to turn in behind.
        if (raycastOK && !fwdAngleDiffOK) pace = LeastPace;
    } else {
        // The pace falls with the angle to the next point: full speed straight ahead, 0.6 at 60
        // degrees, and the least pace from 90 degrees on.
        pace = engine::Clamp(Dot(heading, (positionToFollow - Position()).Flat().Unit()) + 0.1f, LeastPace, 1);
    }
    const float topSpeed = carController->MaxSpeed(), speed = carController->CurrentSpeed();
    localMaxSpeed =
        isBackingUp ? ReverseLimit : engine::Clamp(pace * topSpeed, 0, followedCar ? 1.2f * topSpeed : OnFootLimit);
    isBraking = speed > SPEED_LIMIT_TO_SHARP_TURN && IsSharpTurnComing();
    if (isBraking) localMaxSpeed = CornerLimit;
    float throttle = speed < localMaxSpeed ? 1 : 0;
    const float targetSpeed = followedCar ? followedCar->Rigidbody()->Velocity().Length() : 0;
    // Called in each step even when the result changes nothing here, because Pursuit keeps the
    // state and Judge builds on it.
    if (Pursuit.Approach(isTargetClose, Distance(Position(), m_Below), vehicle->Rigidbody()->Velocity().Length(),
                         targetSpeed) == CarPursuit::State::PullsUp) {
        isBraking = true;
        throttle = 0;
    }
    // The foot brake is asked for with a negative value.
    if (skidBrake->IsBreaking())
        carController->Move(SteeringAngle, 0, -1, 1);
    else
        carController->Move(SteeringAngle, isBackingUp ? -0.4f : throttle, isBraking ? -1 : 0, isBraking ? 1 : 0);
}

bool CarNavmeshController::IsSharpTurnComing() const {
    const float pace = carController->CurrentSpeed() / SPEED_LIMIT_TO_SHARP_TURN;
    const float lookAhead = engine::Lerp(TURN_DIST_MIN, TURN_DIST_MAX, pace * pace * pace);
    const Vector3 heading = Sceneling()->Forward().Flat();
    const auto offset = [&](int index) { return (waypoints[index] - Position()).Flat(); };
    const auto isOffToTheSide = [&](int index) {
        return index < waypoints.Count() && Sceneling()->DirectionToLocal(offset(index)).x > 5 &&
               offset(index).Length() < lookAhead;
    };
    // The loop reads the waypoint after i, so it stops one before the last; the test for i + 2
    // checks its own index.
    for (int i = currentWayPoint; i + 1 < waypoints.Count() && i <= currentWayPoint + NEXT_WAYPOINTS_COUNT; ++i) {
        if (isOffToTheSide(i) || isOffToTheSide(i + 1) || isOffToTheSide(i + 2)) return true;
        if (Angle(heading, offset(i)) > ANGLE_SHARP_TURN_DETECTION) return true;
        // A bend farther along counts only if its two waypoints lie close together and the nearer
        // one is less than 30 metres away.
        if (Angle(heading, offset(i + 1)) > ANGLE_SHARP_TURN_DETECTION &&
            Distance(offset(i), offset(i + 1)) < lookAhead && offset(i).Length() < 30)
            return true;
    }
    return false;
}

}
