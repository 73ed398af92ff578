/*
 * Links a motorbike to its player and its looks. In the physics step the player's axes become
 * throttle or brake and go to whichever bike implements IMotorbikeControl. The simple bike's
 * wheels, handlebar and lean are then posed from its wheel colliders. On the rider, OnLateFrame
 * turns the bike's state into smoothed animator values, and OnInverseKinematics uses the stored
 * speed and foot blend to place hands and feet. The rider's limbs are placed only on a bike with a
 * BikeController; a simple one just gets its speed passed on.
 */
#include "world/vehicles/bikes/MotorbikeParts.h"
#include "engine/core/Describe.h"
#include "engine/physics/Wheel.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/bikes/BikeController.h"
#include "world/vehicles/riding/RideControls.h"

ENGINE_DESCRIBE(App::PlayerMotorbikeController) {}
ENGINE_DESCRIBE(App::MotorbikeModesHelper) {}
ENGINE_DESCRIBE(App::MotorbikeAnimator) {
    ENGINE_FIELD(tiltObject);
    ENGINE_FIELD(maxTiltAngle);
    ENGINE_FIELD(tiltCoeff);
    ENGINE_FIELD(tiltSpeed);
    ENGINE_FIELD(backWheelCollider);
    ENGINE_FIELD(frontWheelCollider);
    ENGINE_FIELD(frontWheel);
    ENGINE_FIELD(backWheel);
    ENGINE_FIELD(handles);
    ENGINE_FIELD(backWheelSuspension);
}
ENGINE_DESCRIBE(App::BikeAnimator) {}

namespace App {

using engine::Limb;

void PlayerMotorbikeController::OnFirstFrame() {
    input = ServiceLocator::GetInput();
    motorbikeControl = GetComponentSafe<IMotorbikeControl>(this);
    _rigidbody = GetComponentSafe<engine::Body>(this);
}

void PlayerMotorbikeController::OnPhysicsStep(float) {
    constexpr float RollingSpeed = 2; // metres per second
    // Repeated in each step, so a bike that was set up for AI gets its full behaviour back as soon
    // as the player drives it.
    motorbikeControl.As<IVehicleController>()->SetOptimizedForAI(false);
    const auto [horizontal, vertical] = ReadVehicleAxes(*input);
    const float speed = ForwardSpeed(*_rigidbody);
    // Input against the motion brakes first. At 5 m/s, vertical -0.6 gives no throttle and brake
    // 0.6; once the bike is down to 2 m/s the same input goes through as reverse throttle.
    if ((vertical < 0 && speed > RollingSpeed) || (vertical > 0 && speed < -RollingSpeed))
        motorbikeControl->Control(horizontal, 0, std::abs(vertical), 0);
    else // a turn brakes lightly, which cuts a simple motor: not before it rolls, or it would never start
        motorbikeControl->Control(horizontal, vertical,
                                  std::abs(speed) > RollingSpeed ? std::abs(horizontal * 0.5f) : 0, 0);
}

void MotorbikeModesHelper::OnObjectCreated() {
    playerMotorbikeController = GetComponentSafe<PlayerMotorbikeController>(this);
}

void MotorbikeAnimator::SetSpeed(float speed, float steerAngle, float deltaTime, bool force) {
    // The wheels are placed upright, and then lean and steer with their parents.
    tiltObject->SetLocalRotation({});
    // The handlebar follows the collider's real angle; `steerAngle` only shapes the lean, so
    // passing 0 straightens the body but not the bars.
    handles->SetLocalEulerAngles({0, frontWheelCollider->SteerAngle(), 0});
    for (const auto& [shown, collider] :
         {std::pair(backWheel, backWheelCollider), std::pair(frontWheel, frontWheelCollider)}) {
        engine::Vector3 position;
        engine::Quaternion rotation;
        collider->WorldPose(position, rotation);
        shown->SetPose(position, rotation);
    }
    if (backWheelSuspension) backWheelSuspension->LookAt(backWheel->Position());
    // Speed counts squared, so backing leans the same way as riding forward. With tiltCoeff 10 and
    // 10 degrees of steering, 3 m/s gives 9 degrees, and 10 m/s gives 100, cut to maxTiltAngle. A
    // tiltCoeff of 0 turns the lean off and avoids the division.
    const float lean = tiltCoeff > 0 ? speed * steerAngle * speed / tiltCoeff : 0;
    const float tilt = -engine::Clamp(lean, -maxTiltAngle, maxTiltAngle);
    // The last angle is kept in a field because the object's own rotation was reset above. At 100
    // degrees per second, a step of 0.02 s moves it by 2 degrees at most.
    lastTiltAngle = force ? tilt : engine::MoveTowards(lastTiltAngle, tilt, tiltSpeed * deltaTime);
    tiltObject->SetLocalEulerAngles({0, 0, lastTiltAngle});
}

// --- The rider

void BikeAnimator::OnObjectCreated() {
    animator = FindComponent<engine::Animator>();
    animatorHandler = FindComponent<PlayerAnimatorHandler>();
}

// The driver check keeps a rider who is linked to a vehicle but not driving it from being posed.
bool BikeAnimator::IsRiding() const { return Vehicle && Vehicle->driver == Sceneling() && animator->IsEnabled(); }

void BikeAnimator::OnLateFrame(float deltaTime) {
    if (!IsRiding()) return;
    const auto& bike = Vehicle->bikeController;
    // Without a speed, the rider of a simple motorbike would drag his feet.
    if (!bike) return animatorHandler->SetBikeSpeed(ForwardSpeed(*Vehicle->Rigidbody()) * 3.6f);
    // Slow or airborne, the steering fades out instead of snapping: from 1 to 0 in a tenth of a
    // second.
    steer = bike->speed > 14 && bike->grounded ? bike->steer : engine::MoveTowards(steer, 0, 10 * deltaTime);
    // Starts at 2 and falls by 10 per second, so the rider counts as on the ground for 0.2 s after
    // take-off and short hops do not flicker.
    groundedTime = bike->grounded ? 2 : engine::MoveTowards(groundedTime, 0, 10 * deltaTime);
    speed = bike->Backward ? -bike->speed : bike->speed;
    // The speed is signed, so the foot stays down while backing as well as while standing; the
    // move takes 0.2 s.
    footDown = engine::MoveTowards(footDown, speed < 1 ? 1 : 0, 5 * deltaTime);
    animatorHandler->SetBikeSpeed(speed);
    animatorHandler->SetTurn(steer);
    animatorHandler->SetOnGround(groundedTime > 0);
}

void BikeAnimator::OnInverseKinematics(int) {
    if (!IsRiding() || !Vehicle->bikeController || !animatorHandler->BikeDrivingMachine().Running()) return;
    const IKPointsClass& points = Vehicle->bikeController->IKPoints;
    const auto& ground = Vehicle->bikeController->BackingIKPoints;
    const bool isBacking = speed < -1, isStanding = std::abs(speed) < 1;
    typedef engine::Ref<engine::Sceneling> Target;
    // A missing `target` leaves the limb to the animation. Without `other` both ends are the same
    // point, so `share` has no effect.
    const auto place = [&](Limb limb, const Target& target, const Target& other = {}, float share = 0) {
        if (!target) return;
        const engine::Sceneling& end = other ? *other : *target;
        animator->SetLimbPosition(limb, Lerp(target->Position(), end.Position(), share));
        animator->SetLimbRotation(limb, Slerp(target->Rotation(), end.Rotation(), share));
    };
    if (ground) ground->Sceneling()->SetActive(isBacking);
    place(Limb::LeftHand, points.leftHand);
    place(Limb::RightHand, points.rightHand);
    // Blends from peg to ground by footDown. The ground point is also read while the bike stands,
    // although its object is active only when backing.
    place(Limb::LeftFoot, points.leftFoot, ground ? ground->LeftIKPoint : Target(), footDown);
    // The right foot is left to the animation while standing. Otherwise it switches without a
    // blend: the ground point at -3 km/h, the peg at 5.
    if (!isStanding) place(Limb::RightFoot, ground && isBacking ? ground->RightIKPoint : points.rightFoot);
}

}
