/*
 * Drives a car to a fixed point or after a moving object and steers it round what its rays hit.
 * Each physics step turns the target into an angle and a wanted speed, lets either Reverse or
 * DriveForward settle the inputs, and passes them to the vehicle controller when they have changed
 * enough or a timer is due. In the road modes RoadSeeker supplies the lane along which the target
 * is pushed ahead of the car. Without a target the car is held by brake and handbrake.
 */
#include "world/vehicles/traffic/TargettingVehicleController.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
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

// An empty target counts as none. Following an object is always in the default mode, so the lane
// plays no part.
void TargettingVehicleController::SetTarget(const Ref<engine::Sceneling>& target) {
    m_TargetTransform = target;
    m_HasTarget = bool(target);
    m_Target = Vector3::Zero;
    m_TargetMode = TargetMode::Default;
}

// The lane and segment passed in are not used; the road modes take both from roadSeeker.
void TargettingVehicleController::SetTarget(Vector3 target, App::TargetMode targetMode, const Ref<TrafficRoute>&,
                                            const Ref<RoadSegment>&) {
    m_TargetTransform = {};
    m_HasTarget = true;
    m_Target = target;
    m_TargetMode = targetMode;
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

// Callers go on to use the seeker's lane, so a road mode alone is not enough.
bool TargettingVehicleController::HasRoadTarget() const {
    return m_TargetMode != TargetMode::Default && roadSeeker->Route();
}

float TargettingVehicleController::SlowSpeed() const {
    constexpr float OnDetour = 2.2f; // metres per second: who steps out between two casts of the rays is only nudged
    return m_TargetMode == TargetMode::Default ? slowSpeed : std::min(slowSpeed, OnDetour);
}

// Call only with a lane. The seeker moves on first, so that lead and new target are measured from
// the car's present segment. A target 2.5 m ahead jumps to 5 m ahead; one 4 m ahead stays until
// the car has come closer.
void TargettingVehicleController::KeepRoadTargetAhead() {
    constexpr float LeastLead = 3, NewLead = 5; // metres
    roadSeeker->UpdateStates();
    Ref<TrafficRoute> route = roadSeeker->Route();
    Ref<RoadSegment> segment = roadSeeker->RoadSegment();
    if (route->GetRelativeDistance(segment, m_Target, roadSeeker->ReferencePosition()).z < LeastLead)
        m_Target = roadSeeker->GetForwardPosition(NewLead, route, segment);
}

void TargettingVehicleController::OnPhysicsStep(float deltaTime) {
    // A chased object that was destroyed would leave the world's origin as the aim.
    if (!m_TargetTransform.IsEmpty() && !m_TargetTransform) ClearTarget();
    if (HasRoadTarget() && updateSeekerCounter.Fetch(deltaTime)) KeepRoadTargetAhead();

    const auto& root = ComponentsRoot();
    const Vector3 aim =
        root->DirectionToLocal((m_TargetTransform ? m_TargetTransform->Position() : m_Target) - root->Position());
    // Positive to the right: an aim of one metre left and one ahead gives -45 degrees.
    const float angle = Angle(Vector3::Forward, aim) * (aim.x < 0 ? -1.0f : 1.0f);
    const float desiredSpeed =
        m_TargetMode != TargetMode::Default || std::abs(angle) > SlowAngle ? SlowSpeed() : expectedSpeed;
    const float speed = root->DirectionToLocal(m_Body->Velocity()).z;
    const bool isHeld = skidBrake->IsBreaking() || !m_HasTarget;
    // The delay shrinks from 1.2 at a standstill to 0.6 at 7.5 m/s and to 0 from 15 m/s on.
    // Rolling backwards counts as standing.
    raycasts->SetDelay(1.2f * (1 - engine::Clamp01(speed / 15)));

    // With 5 m/s wanted, the car accelerates at 4, coasts at 4.8, where the next line takes the
    // throttle away, and brakes from 5 on.
    Inputs inputs{.throttle = speed < desiredSpeed ? 0.8f : 0, .brake = speed < desiredSpeed ? 0.0f : -1};
    if (std::abs(desiredSpeed - speed) < 0.3f || skidBrake->IsBreaking()) inputs.throttle = 0;

    // A car that stands before an obstacle backs up in a straight line first; Reverse may turn the
    // wheels later.
    if (speed < 0.1f && !reverseTimer.InProgress() && raycasts->frontMiddle.GetHitDistance() < BlockedDistance) {
        reverseTimer.Run(reverseDuration);
        reverseHorizontalInput = 0;
    }
    if (stuckSensor.Stuck()) reverseTimer.Run(reverseDuration);
    if (reverseTimer.InProgress()) {
        // The sensor is fed only while driving forward and emptied while backing up, so each new
        // attempt is judged afresh.
        stuckSensor.Clear();
        Reverse(inputs, speed, deltaTime);
    } else {
        stuckSensor.Update(inputs.throttle, std::abs(speed));
        DriveForward(inputs, angle, speed);
    }
    const bool isHemmedIn = raycasts->backMiddle.Hit() && raycasts->frontMiddle.GetHitDistance() < BlockedDistance;
    stuckManager->UpdateStates(inputs.throttle, std::abs(speed), isHemmedIn);

    const float handbrake = isHeld ? 1 : 0;
    // Steering is compared with the value last sent, not with the last step's, so small changes
    // add up until they pass 0.1 and go out.
    if (inputs.throttle != lastVerticalInput || std::abs(inputs.steering - lastHorizontalInput) > 0.1f ||
        handbrake != lastHandbrakeInput || forceControlTimer.Done()) {
        lastVerticalInput = inputs.throttle;
        lastHorizontalInput = inputs.steering;
        lastHandbrakeInput = handbrake;
        vehicleController->Move(inputs.steering, inputs.throttle, isHeld ? -1 : inputs.brake, handbrake);
        forceControlTimer.Run(ForceControlInterval);
    } else {
        vehicleController->SteerHelper();
    }
    // Raised in each step while the car is close, so listeners must cope with repeats.
    if (IsCloseToRoute()) OnCloseToRoute.Raise();
}

// Something behind stops the car, and above 5 m/s backwards it brakes lightly without throttle.
// Otherwise it backs up with the brake value it was given, which still slows a car that rolls
// forward faster than wanted.
void TargettingVehicleController::Reverse(Inputs& inputs, float speed, float deltaTime) {
    constexpr float MaxReverseSpeed = 5; // metres per second
    if (MathHelper::HitProbabilityPerMinute(reverseSteerPerMinute, deltaTime))
        reverseHorizontalInput = float(engine::Random::Range(-1, 1));
    if (raycasts->backMiddle.Hit())
        inputs = {reverseHorizontalInput, 0, -1};
    else if (speed < -MaxReverseSpeed)
        inputs = {reverseHorizontalInput, 0, -0.3f};
    else
        inputs = {reverseHorizontalInput, -1, inputs.brake};
}

// Within 2.5 m the chosen side is kept in escapeDirection, which the next step prefers, so the car
// does not waver between two ways round.
void TargettingVehicleController::DriveForward(Inputs& inputs, float angle, float speed) {
    constexpr float SwerveDistance = 2.5f, BrakingDistance = 3; // metres
    const float ahead = raycasts->frontMiddle.GetHitDistance();
    bool isBoxedIn = false;
    if (ahead >= SwerveDistance)
        inputs.steering = SteerPastObstacles(angle);
    else
        inputs.steering = escapeDirection = SteerRoundObstacle(angle, isBoxedIn);
    // Closer than 1.2 m the car stops in any case. From there to 3 m, or when boxed in, it brakes
    // only above the slow speed and otherwise creeps on to find a way.
    if (ahead < BlockedDistance || (speed > SlowSpeed() && (isBoxedIn || ahead < BrakingDistance))) {
        inputs.throttle = 0;
        inputs.brake = -1;
    }
}

// Each side counts 0 to 2 hits. Hits on the left with at most one on the right steer right; no
// hits at all, or two on both sides, steer to the target; the rest steers left, even a hit of the
// middle ray alone.
float TargettingVehicleController::SteerPastObstacles(float angle) {
    CarNavigationRaycasts& rays = *raycasts;
    const int left = rays.frontLeft0.Hit() + rays.frontLeft1.Hit(),
              right = rays.frontRight0.Hit() + rays.frontRight1.Hit();
    // Only an outer ray that hits beyond 1.5 m allows the gentler turn. If just the inner ray
    // hits, the obstacle is nearer the car's path and the turn is full.
    const auto strength = [](ClimbRaycast& outer) {
        return outer.Hit() && outer.GetHitDistance() > 1.5f ? 0.6f : 1.0f;
    };
    if (left > 0 && right < 2) {
        escapeDirection = 1;
        return strength(rays.frontLeft1);
    }
    if ((right == 0 && !rays.frontMiddle.Hit()) || left == 2) {
        escapeDirection = 0;
        return engine::Clamp(angle / SharpAngle, -1, 1);
    }
    escapeDirection = -1;
    return -strength(rays.frontRight1);
}

// Prefers the side already chosen, then a free side, then a passable one, each time towards the
// target first. At angle 10 with hits on the right and a free left, and no side chosen before, the
// sixth rule steers left. The caller must pass isBoxedIn as false, as it is only ever set.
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
    // Without a usable side the roomier one is taken: nearest hits at 2 m right and 1 m left steer
    // right. With 0.8 m or less on both sides the wheels stay straight.
    constexpr float LeastRoom = 0.8f; // metres
    isBoxedIn = true;
    return right.nearest > left.nearest && right.nearest > LeastRoom ? 1 : left.nearest > LeastRoom ? -1 : 0;
}

// In the Road mode reaching the lane is enough; in the other road modes the car must also be near
// the target.
bool TargettingVehicleController::IsCloseToRoute() const {
    if (!HasRoadTarget() || std::abs(roadSeeker->GetSegmentRemainDistance().x) >= CloseToRouteDistance) return false;
    return m_TargetMode == TargetMode::Road ||
           Distance(roadSeeker->ReferencePosition(), m_Target) < CloseToRouteDistance;
}

}
