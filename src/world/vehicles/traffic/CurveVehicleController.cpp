#include "world/vehicles/traffic/CurveVehicleController.h"
#include "engine/navigation/NavObstacle.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/vehicles/IVehicleController.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/traffic/RoadSeeker.h"

ENGINE_DESCRIBE(App::CurveVehicleController) {
    ENGINE_FIELD(expectedSpeed);
    ENGINE_FIELD(slowSpeed);
    ENGINE_FIELD(speedChangeFactor);
    ENGINE_FIELD(targetAngleFactor);
    ENGINE_FIELD(steerSmoothnes);
    ENGINE_FIELD(minSteerAdjustSpeed);
    ENGINE_FIELD(maxSteerAdjustSpeed);
    ENGINE_FIELD(minSteerAdjustCoeff);
}

namespace App {

using engine::Vector3;

constexpr float OtherLaneDistance = 5; ///< metres
constexpr float OffRoadDistance = 4;   ///< metres from the lane

void CurveVehicleController::OnObjectCreated() {
    m_Body = GetComponentSafe<engine::Body>(ComponentsRoot());
    vehicleController = GetComponentSafe<IVehicleController>(ComponentsRoot());
    roadSeeker = GetComponentSafe<RoadSeeker>(this);
    stuckManager = GetComponentSafe<VehicleStuckManager>(this);
    boxSensor = GetComponentInChildrenSafe<AICarBoxSensor>(ComponentsRoot());
    m_Vehicle = ComponentsRoot()->FindComponent<VehicleComponents>();
}

void CurveVehicleController::Spawn() {
    controlUpdateTimer.FakeDone(UpdateInterval);
    preventStuckEventTimer.Run(2);
    stuckSensor.Clear();
    updateSeekerCounter.PrepareToTrueFetch();
}

void CurveVehicleController::Despawn() {
    nextVehicle = {};
    lastVerticalInput = lastHorizontalInput = Unsent;
    lastBrakeInput = m_BackingSpeed = 0;
    drivingStraight = false;
    stuckSensor.Clear();
    controlUpdateTimer.Stop();
    preventStuckEventTimer.Stop();
    WakeUp();
}

void CurveVehicleController::WakeUp() {
    if (std::exchange(sleeping, false) && stuckManager) stuckManager->MarkWakeUp();
}

void CurveVehicleController::OnPhysicsStep(float deltaTime) {
    constexpr float SafeDistance = 20; // metres to the car ahead
    if (BackOff(deltaTime, ComponentsRoot()->DirectionToLocal(m_Body->Velocity()).z)) return WakeUp();
    if (sleeping && !sleepCounter.Fetch(deltaTime)) return;

    const auto& root = ComponentsRoot();
    const float speed = root->DirectionToLocal(m_Body->Velocity()).z;
    Vector3 remain = roadSeeker->GetSegmentRemainDistance();
    if (updateSeekerCounter.Fetch(deltaTime) || remain.z < 0 || sleeping) remain = roadSeeker->UpdateStates(remain);
    if (std::abs(remain.x) > OffRoadDistance && !preventStuckEventTimer.InProgress() && !RegainLane()) {
        if (sleeping) WakeUp();
        return OnStuck.Raise(); // it can't follow a lane from the pavement, but feel its way back
    }
    const float targetSpeed = GetTargetSpeed(remain);
    if (!UpdateSleep(std::abs(speed), targetSpeed)) return;

    if (nextVehicleFrameCounter.Fetch(deltaTime)) {
        roadSeeker->RejoinRoad(OtherLaneDistance); // somebody may have shoved it onto another street
        RefreshNextVehicle();
    }
    const bool isClose = nextVehicle && Distance(nextVehicle->Position(), root->Position()) < SafeDistance;
    const float angle = roadSeeker->GetDistanceAngle(root->Forward());
    const bool isHazard =
        std::abs(remain.x) > MinSlowSpeedRouteDistance || isClose || std::abs(angle) > MinSlowSpeedAngle;
    Drive(remain.x, angle, speed, FindPedals(speed, targetSpeed, isHazard));
}

constexpr engine::LayerMask Solid =
    LayerMasks::Of({Layers::Impact, Layers::Player, Layers::Enemy, Layers::Climbable, Layers::NotClimb});

/// What lies within so many metres of a bumper, in the width of the car.
static engine::RayHit LookFrom(const VehicleComponents& vehicle, Vector3 direction, float distance) {
    constexpr float Height = 0.8f, HalfWidth = 0.8f;
    const auto object = vehicle.Sceneling();
    const float halfLength = vehicle.NavmeshObstacle ? vehicle.NavmeshObstacle->Size().z / 2 : 0;
    return engine::Physics::CastBox(object->Position() + object->Up() * Height, {HalfWidth, 0.2f, 0.1f},
                                    object->Rotation(), direction, halfLength + distance,
                                    {.layers = Solid, .hitsTriggers = false, .without = object});
}

float CurveVehicleController::GetReverserSpeed() const {
    constexpr float Ahead = 4.5f, Slowest = 0.15f, SameWay = 45; // metres, metres a second, degrees
    const Vector3 forward = ComponentsRoot()->Forward();
    const engine::RayHit hit = LookFrom(*m_Vehicle, forward, Ahead);
    const auto other = hit.body ? hit.body->FindComponent<VehicleComponents>() : nullptr;
    if (!other || Angle(other->Sceneling()->Forward(), forward) > SameWay) return 0;
    const float speed = -Dot(hit.body->Velocity(), forward);
    return speed > Slowest ? speed : 0;
}

bool CurveVehicleController::BackOff(float deltaTime, float speed) {
    constexpr float Standing = 1.5f, Behind = 1.2f; // metres a second, metres
    constexpr float Lead = 2.5f, Fastest = 7;       // metres a second
    if (speed > Standing || !m_Vehicle) return false;
    if (m_LookCounter.Fetch(deltaTime)) {
        const float reverser = GetReverserSpeed();
        const bool isFree = reverser > 0 && !LookFrom(*m_Vehicle, -ComponentsRoot()->Forward(), Behind);
        m_BackingSpeed = isFree ? std::min(reverser + Lead, Fastest) : 0;
    }
    if (m_BackingSpeed == 0) return false;
    SendInputs(0, -speed < m_BackingSpeed ? -1 : 0, 0);
    return true;
}

CurveVehicleController::Pedals CurveVehicleController::FindPedals(float speed, float targetSpeed, bool isHazard) const {
    constexpr float Throttle = 0.8f, LightBrake = -0.4f, FullBrake = -1;
    constexpr float SpeedTolerance = 0.3f; // metres per second
    if ((isHazard && speed > slowSpeed) || boxSensor->Hit()) return {.brake = FullBrake};
    if (std::abs(targetSpeed - speed) < SpeedTolerance) return {};
    return speed < targetSpeed ? Pedals{.throttle = Throttle} : Pedals{.brake = LightBrake};
}

void CurveVehicleController::Drive(float offset, float angle, float speed, Pedals pedals) {
    constexpr float SteeringTolerance = 0.08f;
    const auto [throttle, brake] = pedals;
    float steering = 0;
    bool isForced = false;
    if (drivingStraight && (std::abs(offset) > MaxStraightOffset || std::abs(angle) > MaxStraightAngle)) {
        drivingStraight = false;
        vehicleController->UpdateOldRotation();
    } else if (drivingStraight || (std::abs(offset) < MaxStraightOffset && std::abs(angle) < MinStraightAngle)) {
        isForced = !std::exchange(drivingStraight, true);
        SnapToLaneHeading();
    } else {
        steering = GetSteering(offset, angle, speed);
    }

    stuckSensor.Update(throttle, std::abs(speed));
    if (isForced || vehicleController->MoveEachFrame() || throttle != lastVerticalInput || brake != lastBrakeInput ||
        std::abs(lastHorizontalInput - steering) > SteeringTolerance || controlUpdateTimer.Done())
        SendInputs(steering, throttle, brake);
    if (!drivingStraight) vehicleController->SteerHelper();
}

bool CurveVehicleController::RegainLane() const {
    roadSeeker->UpdateStates();
    return roadSeeker->RejoinRoad(OtherLaneDistance) ||
           std::abs(roadSeeker->GetSegmentRemainDistance().x) <= OffRoadDistance;
}

bool CurveVehicleController::UpdateSleep(float absoluteSpeed, float targetSpeed) {
    constexpr float StandingSpeed = 0.01f, PushedSpeed = 0.05f; // metres per second
    const bool mustStand = targetSpeed == 0 || boxSensor->Hit();
    if (sleeping) {
        if (absoluteSpeed <= PushedSpeed) {
            RefreshNextVehicle();
            nextVehicleFrameCounter.Reset();
            if (mustStand) {
                stuckManager->MarkSleeping(targetSpeed > 0);
                return false;
            }
        }
        WakeUp();
    } else if (absoluteSpeed < StandingSpeed && mustStand) {
        sleepCounter.Reset();
        sleeping = true;
        stuckSensor.Clear();
        stuckManager->MarkSleeping(targetSpeed > 0);
        SendInputs(0, 0, -1);
        return false;
    } else if (!preventStuckEventTimer.InProgress() && stuckSensor.Stuck()) {
        stuckSensor.Clear();
        OnStuck.Raise();
        return false;
    }
    return true;
}

float CurveVehicleController::GetTargetSpeed(Vector3 remain) const {
    const float limit = roadSeeker->GetTresholdSpeed(expectedSpeed),
                nextLimit = roadSeeker->GetNextTresholdSpeed(expectedSpeed);
    if (nextLimit >= limit) return limit;
    const float speed = engine::Clamp(nextLimit + remain.z * speedChangeFactor, nextLimit, limit);
    return speed >= 1 ? speed : remain.z >= 1 ? 1 : 0;
}

float CurveVehicleController::GetSteering(float offset, float angle, float speed) const {
    constexpr float MaxHeading = 80; // degrees
    const float factor =
        engine::Lerp(1, minSteerAdjustCoeff, engine::InverseLerp(minSteerAdjustSpeed, maxSteerAdjustSpeed, speed));
    const float excess = offset - engine::Clamp(offset, -MaxRouteOffset, MaxRouteOffset);
    const float heading = engine::Clamp(-excess * targetAngleFactor * factor, -MaxHeading, MaxHeading);
    return factor * engine::Clamp((heading - angle) / steerSmoothnes, -1, 1);
}

void CurveVehicleController::SnapToLaneHeading() const {
    if (!roadSeeker->Route()) return;
    Vector3 angles = m_Body->Rotation().EulerAngles();
    const float yaw = roadSeeker->Route()->GetRotation(roadSeeker->RoadSegment()).EulerAngles().y;
    if (std::abs(engine::DeltaAngle(angles.y, yaw)) < 0.02f) return;
    angles.y = yaw;
    m_Body->MoveTo(m_Body->Position(), engine::Quaternion::Euler(angles));
}

void CurveVehicleController::RefreshNextVehicle() {
    engine::Ref<RoadSeeker> next;
    nextVehicle = roadSeeker->GetNextVehicle(next);
    // Only the first car of a standing queue reserves the next lane.
    roadSeeker->EnableRouteReservation(!(sleeping && next && next->RoadSegment() == roadSeeker->RoadSegment()));
}

void CurveVehicleController::SendInputs(float steering, float throttle, float brake) {
    lastHorizontalInput = steering;
    lastVerticalInput = throttle;
    lastBrakeInput = brake;
    vehicleController->Move(steering, throttle, brake, 0);
    controlUpdateTimer.Run(UpdateInterval);
}

}
