/*
 * Keeps a car in its lane and at the speed the road allows. Each physics step takes the offset and
 * the metres left on the segment from the road seeker, turns them into a target speed, and lets
 * UpdateSleep decide whether the car drives at all. Only then are pedals and steering chosen, and
 * they are sent when they differ enough from the last ones or those have grown old. While asleep
 * the car skips most steps and stands on the brake sent when it fell asleep.
 */
#include "world/vehicles/traffic/CurveVehicleController.h"
#include "engine/physics/Body.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/vehicles/IVehicleController.h"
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

void CurveVehicleController::OnObjectCreated() {
    m_Body = GetComponentSafe<engine::Body>(ComponentsRoot());
    vehicleController = GetComponentSafe<IVehicleController>(ComponentsRoot());
    roadSeeker = GetComponentSafe<RoadSeeker>(this);
    stuckManager = GetComponentSafe<VehicleStuckManager>(this);
    boxSensor = GetComponentInChildrenSafe<AICarBoxSensor>(ComponentsRoot());
}

void CurveVehicleController::Spawn() {
    controlUpdateTimer.FakeDone(UpdateInterval);
    // For the first two seconds no stuck event is raised, since a car that has just appeared is
    // still gathering speed.
    preventStuckEventTimer.Run(2);
    stuckSensor.Clear();
    updateSeekerCounter.PrepareToTrueFetch();
}

void CurveVehicleController::Despawn() {
    nextVehicle = {};
    // No real input equals these values, so the first step driven after the next Spawn sends its
    // inputs whatever they are.
    lastVerticalInput = lastHorizontalInput = Unsent;
    lastBrakeInput = 0;
    drivingStraight = false;
    stuckSensor.Clear();
    controlUpdateTimer.Stop();
    preventStuckEventTimer.Stop();
    WakeUp();
}

void CurveVehicleController::WakeUp() {
    sleeping = false;
    stuckManager->MarkWakeUp();
}

void CurveVehicleController::OnPhysicsStep(float deltaTime) {
    constexpr float SafeDistance = 20; // metres to the car ahead
    if (sleeping && !sleepCounter.Fetch(deltaTime)) return;

    const auto& root = ComponentsRoot();
    // Speed along the car's own forward axis, so it is negative while rolling back.
    const float speed = root->DirectionToLocal(m_Body->Velocity()).z;
    Vector3 remain = roadSeeker->GetSegmentRemainDistance();
    // A negative z means that the segment's end has been passed, which can't wait for the counter.
    // A sleeping car gets here so seldom that it always asks anew.
    if (updateSeekerCounter.Fetch(deltaTime) || remain.z < 0 || sleeping) remain = roadSeeker->UpdateStates(remain);
    const float targetSpeed = GetTargetSpeed(remain);
    if (!UpdateSleep(std::abs(speed), targetSpeed)) return;

    if (nextVehicleFrameCounter.Fetch(deltaTime)) RefreshNextVehicle();
    const bool isClose = nextVehicle && Distance(nextVehicle->Position(), root->Position()) < SafeDistance;
    const float angle = roadSeeker->GetDistanceAngle(root->Forward());
    const bool isHazard =
        std::abs(remain.x) > MinSlowSpeedRouteDistance || isClose || std::abs(angle) > MinSlowSpeedAngle;
    Drive(remain.x, angle, speed, FindPedals(speed, targetSpeed, isHazard));
}

// A hit of the box sensor brakes fully at any speed, while a hazard does so only above slowSpeed,
// so that the car can still creep past or back into its lane. Otherwise, with a target of 10
// metres per second, 9 gives throttle, 9.8 coasts and 11 brakes lightly.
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
    // On leaving straight driving the steering stays zero for this one step. SteerHelper was
    // skipped until now and runs again below, so the old rotation is brought up to date first.
    if (drivingStraight && (std::abs(offset) > MaxStraightOffset || std::abs(angle) > MaxStraightAngle)) {
        drivingStraight = false;
        vehicleController->UpdateOldRotation();
    } else if (drivingStraight || (std::abs(offset) < MaxStraightOffset && std::abs(angle) < MinStraightAngle)) {
        // True only in the step that enters straight driving. The zero steering then goes out even
        // if the last value was within the tolerance, such as 0.05, which would otherwise keep
        // turning the car.
        isForced = !std::exchange(drivingStraight, true);
        SnapToLaneHeading();
    } else {
        steering = GetSteering(offset, angle, speed);
    }

    stuckSensor.Update(throttle, std::abs(speed));
    // Steering is compared with the value last sent, not with the last step's, so small changes
    // add up until they exceed 0.08.
    if (isForced || vehicleController->MoveEachFrame() || throttle != lastVerticalInput || brake != lastBrakeInput ||
        std::abs(lastHorizontalInput - steering) > SteeringTolerance || controlUpdateTimer.Done())
        SendInputs(steering, throttle, brake);
    if (!drivingStraight) vehicleController->SteerHelper();
}

// Falling asleep needs less than 0.01 metres per second, while waking by a push needs more than
// 0.05. The gap keeps a trembling car from switching back and forth.
bool CurveVehicleController::UpdateSleep(float absoluteSpeed, float targetSpeed) {
    constexpr float StandingSpeed = 0.01f, PushedSpeed = 0.05f; // metres per second
    const bool mustStand = targetSpeed == 0 || boxSensor->Hit();
    if (sleeping) {
        if (absoluteSpeed <= PushedSpeed) {
            // This runs while sleeping is still true, which RefreshNextVehicle needs to decide on
            // the reservation.
            RefreshNextVehicle();
            nextVehicleFrameCounter.Reset();
            if (mustStand) {
                stuckManager->MarkSleeping();
                return false;
            }
        }
        WakeUp();
    } else if (absoluteSpeed < StandingSpeed && mustStand) {
        sleepCounter.Reset();
        sleeping = true;
        stuckSensor.Clear();
        stuckManager->MarkSleeping();
        // Drive isn't reached during sleep, so the brake has to be sent here to hold the car.
        SendInputs(0, 0, -1);
        return false;
    } else if (!preventStuckEventTimer.InProgress() && stuckSensor.Stuck()) {
        // Cleared before the event, so that the same standstill isn't reported again in the next
        // step.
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
    // The speed falls towards the next segment's limit with the metres left. With limits of 15 and
    // then 5, 10 metres before the end allow 5 + 10 * 0.5 = 10, and from 20 metres on the full 15.
    const float speed = engine::Clamp(nextLimit + remain.z * speedChangeFactor, nextLimit, limit);
    // Below 1 the car crawls at 1 until the last metre and then gets exactly 0, which UpdateSleep
    // takes as the order to stand.
    return speed >= 1 ? speed : remain.z >= 1 ? 1 : 0;
}

// The offset beyond 0.2 metres becomes a heading back to the lane, and the error from that heading
// becomes steering. At low speed, 0.4 metres off and parallel to the lane, this gives a heading of
// -6 degrees and a steering of -0.3. The factor applies to both steps, so at 25 metres per second
// only 0.2 * 0.2 of that is left, -0.012.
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
    // DeltaAngle copes with the jump from 360 to 0 degrees. Below 0.02 degrees the body is left
    // alone, so it isn't moved in every step; pitch and roll are kept in either case.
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

// Inputs have to go out through here, as the stored values and the restarted timer decide when
// Drive sends again.
void CurveVehicleController::SendInputs(float steering, float throttle, float brake) {
    lastHorizontalInput = steering;
    lastVerticalInput = throttle;
    lastBrakeInput = brake;
    vehicleController->Move(steering, throttle, brake, 0);
    controlUpdateTimer.Run(UpdateInterval);
}

}
