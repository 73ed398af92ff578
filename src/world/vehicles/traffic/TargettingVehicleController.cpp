#include "world/vehicles/traffic/TargettingVehicleController.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/NavMeshAreas.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "foundation/util/time/MathHelper.h"
#include "world/vehicles/IVehicleController.h"
#include "world/vehicles/traffic/RoadSeeker.h"
#include "world/vehicles/traffic/SkidBrake.h"

ENGINE_DESCRIBE(App::TargettingVehicleController) {
    ENGINE_FIELD(expectedSpeed);
    ENGINE_FIELD(slowSpeed);
    ENGINE_FIELD(reverseDuration);
    ENGINE_FIELD(reverseSteerPerMinute);
    ENGINE_FIELD(turningRadius);
}

namespace App {

using engine::Ref;
using engine::Vector3;

namespace {

constexpr float BlockedDistance = 1.2f; ///< metres ahead at which the car stops and backs up

}

void TargettingVehicleController::OnObjectCreated() {
    m_Body = GetComponentSafe<engine::Body>(ComponentsRoot());
    vehicleController = GetComponentSafe<IVehicleController>(ComponentsRoot());
    raycasts = GetComponentInChildrenSafe<CarNavigationRaycasts>(ComponentsRoot());
    skidBrake = GetComponentSafe<SkidBrake>(this);
    roadSeeker = GetComponentSafe<RoadSeeker>(this);
    stuckManager = GetComponentSafe<VehicleStuckManager>(this);
}

void TargettingVehicleController::SetTarget(const Ref<engine::Sceneling>& target) {
    m_TargetTransform = target;
    m_HasTarget = bool(target);
    m_Target = Vector3::Zero;
    m_TargetMode = TargetMode::Default;
    m_Manoeuvre.Clear();
}

void TargettingVehicleController::SetTarget(Vector3 target, App::TargetMode targetMode, const Ref<TrafficRoute>&,
                                            const Ref<RoadSegment>&) {
    m_TargetTransform = {};
    m_HasTarget = true;
    m_Target = target;
    m_TargetMode = targetMode;
    m_Manoeuvre.Clear();
    updateSeekerCounter.Reset();
}

void TargettingVehicleController::ClearTarget() {
    m_TargetTransform = {};
    m_HasTarget = false;
    m_Target = Vector3::Zero;
}

void TargettingVehicleController::Spawn() {
    forceControlTimer.Run(ForceControlInterval);
    stuckSensor.Clear();
    lastVerticalInput = Unsent; // the wheels still hold what another controller sent
}

void TargettingVehicleController::Despawn() {
    ClearTarget();
    stuckManager->ClearImobile();
}

void TargettingVehicleController::OnObjectDisabled() {
    if (stuckManager) stuckManager->ClearImobile();
}

bool TargettingVehicleController::HasRoadTarget() const {
    return m_TargetMode != TargetMode::Default && roadSeeker->Route();
}

void TargettingVehicleController::KeepRoadTargetAhead() {
    constexpr float LeastLead = 3, NewLead = 5; // metres
    roadSeeker->UpdateStates();
    if (m_Manoeuvre.CurrentState() != Manoeuvre::State::None) return;
    const bool isOnOtherRoad = roadSeeker->RejoinRoad(CloseToRouteDistance);
    Ref<TrafficRoute> route = roadSeeker->Route();
    Ref<RoadSegment> segment = roadSeeker->RoadSegment();
    if (isOnOtherRoad || route->GetRelativeDistance(segment, m_Target, roadSeeker->ReferencePosition()).z < LeastLead)
        m_Target = roadSeeker->GetForwardPosition(NewLead, route, segment);
}

Manoeuvre::Car TargettingVehicleController::Measures() const {
    constexpr float Gap = 0.15f, SideGap = 0.05f; // metres between the probes and the hull
    const auto& root = ComponentsRoot();
    const auto probeAt = [&](const ClimbRaycast& probe) { return root->PointToLocal(probe.transform->Position()); };
    const float rearAxle = -root->PointToLocal(roadSeeker->ReferencePosition()).z;
    return {.root = root,
            .obstacles = raycasts->fullMask,
            .rearAxle = rearAxle,
            .nose = probeAt(raycasts->frontMiddle).z - Gap - rearAxle,
            .tail = probeAt(raycasts->backMiddle).z + Gap - rearAxle,
            .halfWidth = std::max(probeAt(raycasts->frontRight0).x - SideGap, 0.4f), // a motorbike has no corners
            .turningRadius = turningRadius};
}

Manoeuvre::Goal TargettingVehicleController::FindGoal(const Manoeuvre::Car& car) {
    constexpr float Lead = 20, MostLead = 45, LeadStep = 5; // metres along the lane
    Manoeuvre::Goal goal{.reach = 1.2f, .slack = 20};
    for (float lead = Lead; lead < MostLead; lead += LeadStep) {
        Ref<TrafficRoute> route;
        Ref<RoadSegment> segment;
        goal.position = roadSeeker->GetForwardPosition(lead, route, segment);
        goal.yaw = route->GetRotation(segment).EulerAngles().y;
        if (Manoeuvre::HasRoom(car, goal.position, goal.yaw)) break;
    }
    m_Target = goal.position;
    return FindStage(car).value_or(goal);
}

std::optional<Manoeuvre::Goal> TargettingVehicleController::FindStage(const Manoeuvre::Car& car) {
    constexpr float LongWay = 30, Stage = 15, Step = 2; // metres
    constexpr float OffRoadCost = 3;
    engine::NavFilter filter;
    filter.agentType = NavMeshAgents::CarCommon();
    for (int area = 0; area < engine::Navigation::Areas().Count(); ++area) filter.SetCost(area, OffRoadCost);
    filter.SetCost(NavMeshAreas::Road(), 1);
    const Vector3 start = roadSeeker->ReferencePosition();
    if (!engine::Navigation::FindPath(start, m_Target, filter, m_Path)) return {};
    float length = 0;
    Vector3 last = start;
    for (const Vector3 corner : m_Path.Corners()) length += Distance(std::exchange(last, corner), corner);
    if (length < LongWay) return {};
    float behind = 0;
    last = start;
    for (const Vector3 corner : m_Path.Corners()) {
        const Vector3 way = corner - last;
        const float yaw = engine::Quaternion::Look(way.Flat()).EulerAngles().y;
        for (float along = std::max(Stage - behind, 0.0f); along < way.Length(); along += Step) {
            const Vector3 place = last + way.Unit() * along;
            if (Manoeuvre::HasRoom(car, place, yaw)) return Manoeuvre::Goal{place, yaw, 2, 45};
        }
        behind += way.Length();
        last = corner;
    }
    return {};
}

bool TargettingVehicleController::FollowManoeuvre(Inputs& inputs, float speed) {
    constexpr float Pause = 3, Patience = 2;                            // seconds
    constexpr float StraightSpeed = 5, TurnSpeed = 3, ReverseSpeed = 2; // metres per second
    using State = Manoeuvre::State;
    if (m_PlanPause.InProgress()) return false;
    if (m_Manoeuvre.CurrentState() == State::None) {
        roadSeeker->UpdateStates();
        roadSeeker->RejoinRoad();
        const Manoeuvre::Car car = Measures();
        m_Manoeuvre.Start(car, FindGoal(car));
        m_NoProgress.Run(Patience);
    }
    m_Manoeuvre.Update();
    const bool isSearching = m_Manoeuvre.CurrentState() == State::Searching;
    if (isSearching || std::abs(speed) > StuckSensor::StuckSpeed) m_NoProgress.Run(Patience);
    if (m_Manoeuvre.CurrentState() == State::Impossible || m_NoProgress.Done()) {
        m_Manoeuvre.Clear();
        m_PlanPause.Run(Pause);
        return false;
    }
    inputs = {0, 0, -1};
    if (isSearching) return true;
    bool isReverse = false;
    const bool isBlocked = m_BlockCheck.Fetch(engine::Time::PhysicsDelta()) && m_Manoeuvre.IsBlocked();
    if (isBlocked || !m_Manoeuvre.Steer(inputs.steering, isReverse)) {
        m_Manoeuvre.Clear();
        return true;
    }
    const float wanted = isReverse ? ReverseSpeed : std::abs(inputs.steering) > 0.3f ? TurnSpeed : StraightSpeed;
    const float pace = isReverse ? -speed : speed; // in the direction it has to go
    constexpr float Slack = 0.5f;
    const bool isTooSlow = pace < wanted && pace > -Slack;
    inputs.throttle = !isTooSlow ? 0 : isReverse ? -0.8f : 0.8f;
    inputs.brake = pace < -Slack ? -1 : pace > wanted + Slack ? -0.4f : 0;
    return true;
}

void TargettingVehicleController::OnPhysicsStep(float deltaTime) {
    // A chased object that was destroyed would leave the world's origin as the aim.
    if (!m_TargetTransform.IsEmpty() && !m_TargetTransform) ClearTarget();
    if (HasRoadTarget() && updateSeekerCounter.Fetch(deltaTime)) KeepRoadTargetAhead();

    const auto& root = ComponentsRoot();
    const Vector3 goal = m_TargetTransform ? m_TargetTransform->Position() : m_Target;
    const Vector3 aim = root->DirectionToLocal(goal - root->Position());
    const float angle = Angle(Vector3::Forward, aim) * (aim.x < 0 ? -1.0f : 1.0f);
    const float desiredSpeed =
        m_TargetMode != TargetMode::Default || std::abs(angle) > SlowAngle ? slowSpeed : expectedSpeed;
    const float speed = root->DirectionToLocal(m_Body->Velocity()).z;
    const bool isHeld = skidBrake->IsBreaking() || !m_HasTarget;
    raycasts->SetDelay(1.2f * (1 - engine::Clamp01(speed / 15)));

    Inputs inputs{.throttle = speed < desiredSpeed ? 0.8f : 0, .brake = speed < desiredSpeed ? 0.0f : -1};
    if (std::abs(desiredSpeed - speed) < 0.3f || skidBrake->IsBreaking()) inputs.throttle = 0;

    if (!HasRoadTarget() || isHeld || !FollowManoeuvre(inputs, speed)) DriveByProbes(inputs, angle, speed, deltaTime);
    stuckManager->UpdateStates(inputs.throttle, std::abs(speed));

    const float handbrake = isHeld ? 1 : 0;
    const float steeringTolerance = m_Manoeuvre.CurrentState() == Manoeuvre::State::Ready ? 0.03f : 0.1f;
    if (inputs.throttle != lastVerticalInput || std::abs(inputs.steering - lastHorizontalInput) > steeringTolerance ||
        handbrake != lastHandbrakeInput || forceControlTimer.Done()) {
        lastVerticalInput = inputs.throttle;
        lastHorizontalInput = inputs.steering;
        lastHandbrakeInput = handbrake;
        vehicleController->Move(inputs.steering, inputs.throttle, isHeld ? -1 : inputs.brake, handbrake);
        forceControlTimer.Run(ForceControlInterval);
    } else {
        vehicleController->SteerHelper();
    }
    if (IsCloseToRoute()) OnCloseToRoute.Raise();
}

void TargettingVehicleController::DriveByProbes(Inputs& inputs, float angle, float speed, float deltaTime) {
    const bool isAtEdge = speed > -0.1f && IsAtEdge(raycasts->frontMiddle, speed);
    if (speed < 0.1f && !reverseTimer.InProgress() &&
        (isAtEdge || raycasts->frontMiddle.GetHitDistance() < BlockedDistance)) {
        reverseTimer.Run(reverseDuration);
        reverseHorizontalInput = 0;
    }
    if (stuckSensor.Stuck()) reverseTimer.Run(reverseDuration);
    if (reverseTimer.InProgress()) {
        stuckSensor.Clear();
        return Reverse(inputs, speed, deltaTime);
    }
    stuckSensor.Update(inputs.throttle, std::abs(speed));
    DriveForward(inputs, angle, speed);
    if (isAtEdge) inputs = {inputs.steering, 0, -1};
}

void TargettingVehicleController::Reverse(Inputs& inputs, float speed, float deltaTime) {
    constexpr float MaxReverseSpeed = 5; // metres per second
    if (MathHelper::HitProbabilityPerMinute(reverseSteerPerMinute, deltaTime))
        reverseHorizontalInput = float(engine::Random::Range(-1, 1));
    if (raycasts->backMiddle.Hit() || IsAtEdge(raycasts->backMiddle, -speed))
        inputs = {reverseHorizontalInput, 0, -1};
    else if (speed < -MaxReverseSpeed)
        inputs = {reverseHorizontalInput, 0, -0.3f};
    else
        inputs = {reverseHorizontalInput, -1, inputs.brake};
}

void TargettingVehicleController::DriveForward(Inputs& inputs, float angle, float speed) {
    constexpr float SwerveDistance = 2.5f, BrakingDistance = 3; // metres
    const float ahead = raycasts->frontMiddle.GetHitDistance();
    bool isBoxedIn = false;
    if (ahead >= SwerveDistance)
        inputs.steering = SteerPastObstacles(angle);
    else
        inputs.steering = escapeDirection = SteerRoundObstacle(angle, isBoxedIn);
    if (ahead < BlockedDistance || (speed > slowSpeed && (isBoxedIn || ahead < BrakingDistance))) {
        inputs.throttle = 0;
        inputs.brake = -1;
    }
}

bool TargettingVehicleController::IsAtEdge(const ClimbRaycast& probe, float speed) const {
    constexpr float LeastRoom = 1, BrakingTime = 0.5f; // metres, seconds
    constexpr float Rise = 1, Drop = 3;                // metres from the bumper's height
    const Vector3 place = probe.transform->Position() +
                          probe.transform->Forward().Flat().Unit() * (LeastRoom + std::max(speed, 0.0f) * BrakingTime);
    const auto find = [&](engine::LayerMask layers, bool isWater) {
        return engine::Physics::CastRay(place + Vector3::Up * Rise, Vector3::Down, Rise + Drop,
                                        {.layers = layers, .hitsTriggers = isWater, .without = ComponentsRoot()});
    };
    const engine::RayHit ground = find(LayerMasks::Obstacles, false),
                         water = find(LayerMasks::Of({Layers::Water}), true);
    return !ground || (water && water.distance < ground.distance);
}

float TargettingVehicleController::SteerPastObstacles(float angle) {
    CarNavigationRaycasts& rays = *raycasts;
    const int left = rays.frontLeft0.Hit() + rays.frontLeft1.Hit(),
              right = rays.frontRight0.Hit() + rays.frontRight1.Hit();
    const auto strength = [](ClimbRaycast& outer) {
        return outer.Hit() && outer.GetHitDistance() > 1.5f ? 0.6f : 1.0f;
    };
    if (left > 0 && right < 2) {
        escapeDirection = 1;
        return strength(rays.frontLeft1);
    }
    if ((right == 0 && !rays.frontMiddle.Hit()) || left == 2) {
        escapeDirection = 0;
        return SteerAt(angle);
    }
    escapeDirection = -1;
    return -strength(rays.frontRight1);
}

float TargettingVehicleController::SteerRoundObstacle(float angle, bool& isBoxedIn) const {
    constexpr float Slack = 25; // degrees that the target may lie on the other side
    struct Side {
        Side(ClimbRaycast& inner, ClimbRaycast& outer)
            : isFree(!inner.Hit() && !outer.Hit()),
              isPassable(inner.GetHitDistance() > 4 && outer.GetHitDistance() > 2),
              nearest(std::min(inner.GetHitDistance(), outer.GetHitDistance())) {}
        bool isFree, isPassable;
        float nearest; ///< metres
    };
    const Side right(raycasts->frontRight0, raycasts->frontRight1), left(raycasts->frontLeft0, raycasts->frontLeft1);
    // The first rule that holds decides.
    const std::pair<bool, float> rules[] = {
        {escapeDirection > 0 && right.isPassable, 1},
        {escapeDirection < 0 && left.isPassable, -1},
        {angle > 0 && right.isFree, 1},
        {angle < 0 && left.isFree, -1},
        {angle > -Slack && right.isFree, 1},
        {angle < Slack && left.isFree, -1},
        {angle > 0 && right.isPassable, 1},
        {angle < 0 && left.isPassable, -1},
        {angle > -Slack && right.isPassable, 1},
        {left.isPassable, -1},
        {right.isPassable, 1},
    };
    for (const auto& [holds, steering] : rules)
        if (holds) return steering;
    constexpr float LeastRoom = 0.8f; // metres
    isBoxedIn = true;
    return right.nearest > left.nearest && right.nearest > LeastRoom ? 1 : left.nearest > LeastRoom ? -1 : 0;
}

bool TargettingVehicleController::IsCloseToRoute() const {
    if (!HasRoadTarget()) return false;
    const float offset = std::abs(roadSeeker->GetSegmentRemainDistance().x);
    if (m_Manoeuvre.CurrentState() == Manoeuvre::State::Ready) {
        constexpr float OnLane = 1.5f, Turned = 30; // metres, degrees
        const float turn = std::abs(roadSeeker->GetDistanceAngle(ComponentsRoot()->Forward()));
        if (offset > OnLane || turn > Turned)
            return false; // the lane's controller would not look for obstacles beside it
    }
    return offset < CloseToRouteDistance &&
           (m_TargetMode == TargetMode::Road ||
            Distance(roadSeeker->ReferencePosition(), m_Target) < CloseToRouteDistance);
}

}
