/*
 * Rides a bicycle made of a frame body, two jointed wheel bodies and perhaps a swing arm. OnFrame
 * turns input into smoothed axes and handles the hop; OnPhysicsStep uses those axes to steer,
 * drive, animate and lean the bike. The order within a step matters: TurnCrank moves the crank,
 * Sway derives the oscillation from it, and Attitude adds that to the roll. ProbeGround settles
 * whether the bike is airborne or in stunt mode before Attitude and Wheelie ask.
 */
#include "world/vehicles/bikes/BicycleController.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Joint.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/hints/HintsBarManager.h"
#include "foundation/input/InputActions.h"
#include "world/vehicles/bikes/BicycleParts.h"
#include "world/vehicles/riding/RideControls.h"

ENGINE_DESCRIBE(App::CycleGeometry) {
    ENGINE_FIELD(handles);
    ENGINE_FIELD(lowerFork);
    ENGINE_FIELD(fWheelVisual);
    ENGINE_FIELD(RWheel);
    ENGINE_FIELD(crank);
    ENGINE_FIELD(lPedal);
    ENGINE_FIELD(rPedal);
    ENGINE_FIELD(fGear);
    ENGINE_FIELD(rGear);
}
ENGINE_DESCRIBE(App::PedalAdjustments) {
    ENGINE_FIELD(crankRadius);
    ENGINE_FIELD(lPedalOffset);
    ENGINE_FIELD(rPedalOffset);
    ENGINE_FIELD(pedalingSpeed);
}
ENGINE_DESCRIBE(App::WheelFrictionSettings) {
    ENGINE_FIELD(fFriction);
    ENGINE_FIELD(rFriction);
}
ENGINE_DESCRIBE(App::AirTimeSettings) {
    ENGINE_FIELD(freestyle);
    ENGINE_FIELD(airTimeRotationSensitivity);
    ENGINE_FIELD(heightThreshold);
    ENGINE_FIELD(groundSnapSensitivity);
}
ENGINE_DESCRIBE(App::BicycleController) {
    ENGINE_FIELD(cycleGeometry);
    ENGINE_FIELD(fPhysicsWheel);
    ENGINE_FIELD(rPhysicsWheel);
    ENGINE_FIELD(wheelFrictionSettings);
    // This curve and leanCurve run over smoothed input axes, -1..1, while steerAngle runs over the
    // speed.
    ENGINE_FIELD(accelerationCurve);
    ENGINE_FIELD(steerAngle);
    ENGINE_FIELD(axisAngle);
    ENGINE_FIELD(leanCurve);
    ENGINE_FIELD(torque);
    ENGINE_FIELD(topSpeed);
    ENGINE_FIELD(relaxedSpeed);
    ENGINE_FIELD(reversingSpeed);
    ENGINE_FIELD(centerOfMassOffset);
    ENGINE_FIELD(oscillationAmount);
    ENGINE_FIELD(oscillationAffectSteerRatio);
    ENGINE_FIELD(pedalAdjustments);
    ENGINE_FIELD(wheelieToggle);
    ENGINE_FIELD(groundConformity);
    ENGINE_FIELD(inelasticCollision);
    ENGINE_FIELD(bunnyHopStrength);
    ENGINE_FIELD(airTimeSettings);
}

namespace App {

using engine::Clamp, engine::Clamp01, engine::Push, engine::Quaternion, engine::ToRadians, engine::Vector3;

// Triggers are ignored. With nothing in reach the result tests as false, and callers check that
// before they use the distance or normal.
static engine::RayHit GroundBelow(Vector3 origin) {
    constexpr engine::LayerMask hitMask = LayerMasks::Of({Layers::Climbable, Layers::Ground});
    return engine::Physics::CastRay(origin, Vector3::Down, 100, {.layers = hitMask, .hitsTriggers = false});
}

/// Follows the input at `rate` a second, and falls back to 0 as fast.
static void CustomInput(float& axis, float input, float rate) {
    // Unscaled time keeps the controls as quick when game time is slowed. At a rate of 5 full
    // input takes 0.2 seconds from 0 to 1; half input also ends at 1, in twice the time.
    const float change = rate * engine::Time::UnscaledDelta();
    axis = input != 0 ? Clamp(axis + input * change, -1, 1) : engine::MoveTowards(axis, 0, change);
}

void BicycleController::OnObjectCreated() {
    // Only the heading is kept, so the bike starts upright.
    Sceneling()->SetEulerAngles({0, Sceneling()->EulerAngles().y, 0});
    Rb = FindComponent<engine::Body>();
    fWheelRb = fPhysicsWheel->FindComponent<engine::Body>();
    rWheelRb = rPhysicsWheel->FindComponent<engine::Body>();
    fWheelRbJoint = fPhysicsWheel->FindComponent<engine::ConfigurableJoint>();
    rWheelRbJoint = rPhysicsWheel->FindComponent<engine::ConfigurableJoint>();
    // A rear wheel jointed to something other than the frame hangs on a swing arm, which then has
    // to be moved along with the frame.
    if (const auto holder = rWheelRbJoint->ConnectedBody(); holder != Rb) m_SwingArm = holder;
    // Lifts the cap on angular speed, which could otherwise hold back a fast wheel.
    for (const auto& body : {Rb, fWheelRb, rWheelRb}) body->SetMaxAngularSpeed(std::numeric_limits<float>::max());
    bicycleSounds = FindInChildren<BicycleSounds>(true);
    input = ServiceLocator::GetInput();
    hintsBarManager = ServiceLocator::Get<HintsBarManager>(false);
    currentTopSpeed = topSpeed;
    initialHandlesRotation = cycleGeometry.handles->LocalRotation();
    if (cycleGeometry.lowerFork) initialLowerForkLocalRotaion = cycleGeometry.lowerFork->LocalRotation();
    // Pedals are placed in their parent's space, so a parent other than the bike has its own
    // position taken out of the offsets. Both use the left pedal's parent, so the two pedals need
    // to share one.
    if (cycleGeometry.lPedal && cycleGeometry.lPedal->Parent() != Sceneling()) {
        pedalAdjustments.lPedalOffset -= cycleGeometry.lPedal->Parent()->LocalPosition();
        pedalAdjustments.rPedalOffset -= cycleGeometry.lPedal->Parent()->LocalPosition();
    }
}

void BicycleController::OnObjectEnabled() {
    if (bicycleSounds) bicycleSounds->Sceneling()->SetActive(true);
    for (const auto& body : {Rb, fWheelRb, rWheelRb}) body->SetKinematic(false);
    // The wheels have just entered the world, at rest.
    for (const auto& part : {fWheelRb, rWheelRb, m_SwingArm})
        if (part) part->SetVelocity(Rb->Velocity());
    // Steering or throttle left from the previous ride would otherwise carry over into this one.
    customSteerAxis = customLeanAxis = customAccelerationAxis = rawCustomAccelerationAxis = 0;
}

void BicycleController::OnObjectDisabled() {
    if (bicycleSounds) bicycleSounds->Sceneling()->SetActive(false);
    // Goes through the setter so that the stunt hint is taken down too.
    SetStuntMode(false);
    isBunnyHopping = false;
}

// --- Input

void BicycleController::ApplyCustomInput() {
    sprint = input->AltGUI_RB.GetButton();
    wheelieInput = input->AltGUI_LB.GetButton();
    float steer = input->VehicleHorizontal.GetAxis();
    // Sprint and wheelie both count as full throttle and override a held brake.
    float throttle = sprint || wheelieInput ? 1 : input->VehicleVertical.GetAxis();
    if (StuntMode && !IsTouchSteering()) {
        // The two sticks are added, so together they can pass 1 and need the clamp. In stunt mode
        // they replace the throttle chosen above, sprint included.
        const engine::Vector2 stick = input->Joystick.GetAxes() + input->DPadJoystick.GetAxes();
        steer = Clamp(stick.x, -1, 1);
        throttle = -Clamp(stick.y, -1, 1);
    }
    CustomInput(customSteerAxis, steer, 5);
    CustomInput(customAccelerationAxis, throttle, 1);
    CustomInput(customLeanAxis, steer, 2);
    // The raw value tells at once which way the rider pushes, while the smoothed one needs up to a
    // second to build up and sets the strength.
    rawCustomAccelerationAxis = throttle;
    // 1 while held, -1 in the frame of release, otherwise 0.
    bunnyHopInputState = input->VehicleJump.GetButton() ? 1 : input->VehicleJump.GetButtonUp() ? -1 : 0;
}

void BicycleController::OnFrame(float deltaTime) {
    constexpr float ChargeRate = 8; // a second; the charge decays at the same rate
    ApplyCustomInput();
    if (bunnyHopInputState != 0) isBunnyHopping = bunnyHopInputState == 1;
    // The hop comes on release, with the charge gathered so far. As a velocity change it doesn't
    // depend on the mass; a full charge gives about 1.3 times bunnyHopStrength.
    if (bunnyHopInputState == -1 && !IsAirborne) {
        Rb->AddForce(Vector3::Up * (BunnyHopAmount * bunnyHopStrength * 1.5f), Push::VelocityChange);
        return;
    }
    // In closed form, so that the hop is as high at every frame rate.
    constexpr float FullCharge = 0.87f;
    const float target = bunnyHopInputState == 1 ? FullCharge : 0;
    // Holding for a quarter of a second from empty gives 0.87 * (1 - e^-2), about 0.75.
    BunnyHopAmount = engine::Lerp(target, BunnyHopAmount, std::exp(-ChargeRate * deltaTime));
}

// --- Physics

void BicycleController::OnPhysicsStep(float step) {
    const float speed = Rb->Velocity().Length();
    const float steer = customSteerAxis * steerAngle.At(speed);
    const Quaternion frame = Rb->Rotation();
    const Vector3 angles = frame.EulerAngles();
    // The front joint leaves every rotation free, so the wheel can be pointed without disturbing its anchor.
    const Quaternion heading = Quaternion::Euler(angles.x, angles.y + steer + oscillationSteerEffect, 0);
    fWheelRb->MoveTo(fWheelRb->Position(), heading);
    fWheelRb->SetAngularVelocity({});

    Drive(speed, step);
    const auto box = StuntMode ? FindComponent<engine::BoxCollider>() : nullptr;
    // In stunt mode the bike turns about the middle of its box, otherwise about the tuned riding
    // point.
    Rb->SetCenterOfMass(box ? box->Center() : centerOfMassOffset);
    ShowSteering(steer);
    TurnCrank(step);
    Sway(speed, step);
    Grip(*fWheelRb, heading, wheelFrictionSettings.fFriction);
    Grip(*rWheelRb, Quaternion::Euler(angles.x, angles.y, 0), wheelFrictionSettings.rFriction);
    DampImpacts(step);
    // This may switch StuntMode, so it comes before the test below: in stunt mode the bike turns
    // freely by torque, otherwise its attitude is set directly.
    ProbeGround();

    if (!StuntMode) {
        // It leans about the line through the axles, which leaves the wheels where their joints want them.
        const Quaternion turn = Attitude(step) * frame.Inverse();
        // Every part makes the same rigid turn about the rear axle, so the distances between them
        // don't change.
        const Vector3 pivot = rWheelRb->Position();
        for (const auto& part : {Rb, m_SwingArm, rWheelRb})
            if (part) part->MoveTo(pivot + turn * (part->Position() - pivot), (turn * part->Rotation()).Normalized());
        // The roll is set by Attitude, so any spin about the forward axis is removed before
        // physics can add to it.
        Rb->SetAngularVelocity(ProjectOnPlane(Rb->AngularVelocity(), frame * Vector3::Forward));
    }
    Wheelie();
}

void BicycleController::Drive(float speed, float step) {
    // The limit eases towards its target, so letting go of sprint doesn't cut the drive at once.
    currentTopSpeed = engine::Lerp(currentTopSpeed, sprint ? topSpeed : topSpeed * relaxedSpeed, step);
    const Vector3 push = Rb->Rotation() * Vector3::Forward * accelerationCurve.At(customAccelerationAxis);
    IsReversing = ForwardSpeed(*Rb) < 0;
    if (rawCustomAccelerationAxis > 0 && speed < currentTopSpeed) {
        // The wheel is spun even in the air, but the frame is pushed only with traction.
        rWheelRb->AddTorque(Rb->Rotation() * Vector3::Right * (torque * customAccelerationAxis));
        if (HasTraction()) Rb->AddForce(push);
    } else if (rawCustomAccelerationAxis < 0 && HasTraction()) {
        // Below reversingSpeed and still rolling forwards both forces apply, 2.5 times the push in
        // all. Faster than that only the brake acts, and once the bike rolls back only the gentle
        // reverse push is left.
        if (speed < reversingSpeed) Rb->AddForce(push * -0.5f);
        if (!IsReversing) Rb->AddForce(push * -2);
    }
}

void BicycleController::ShowSteering(float steer) {
    const CycleGeometry& parts = cycleGeometry;
    // The visible bars swing with five times the sway that the physics wheel gets.
    const float yaw = steer + oscillationSteerEffect * 5, tilt = customSteerAxis * -axisAngle;
    parts.handles->SetLocalRotation(Quaternion::Euler(0, yaw, 0) * initialHandlesRotation);
    if (parts.lowerFork)
        parts.lowerFork->SetLocalRotation(Quaternion::Euler(0, yaw, tilt) * initialLowerForkLocalRotaion);
    // The physics wheels are inactive without the player, so the visible ones cannot be their children.
    const Quaternion spin = Rb->Rotation().Inverse() * rWheelRb->Rotation();
    parts.RWheel->SetLocalRotation(spin);
    parts.fWheelVisual->SetLocalRotation(Quaternion::Euler(0, yaw, tilt));
    // Steering sits on the parent and spin on its child, so the two rotations don't mix. The front
    // wheel shows the rear wheel's spin.
    parts.fWheelVisual->Child(0)->SetLocalRotation(spin);
}

void BicycleController::TurnCrank(float step) {
    const CycleGeometry& parts = cycleGeometry;
    if (parts.crank) {
        const float pitch = parts.RWheel->EulerAngles().x;
        // DeltaAngle takes the short way round, so going from 359 to 1 counts as 2 degrees and not
        // 358.
        const float turned = engine::DeltaAngle(pitch, std::exchange(crankLastQuat, pitch));
        if (customAccelerationAxis > 0 && HasTraction()) {
            // The root tames fast wheels: at full throttle and a pedalingSpeed of 1, a turn of 9
            // degrees moves the crank by 3 and one of 36 by 6.
            const float stroke = std::sqrt(customAccelerationAxis * std::abs(turned * pedalAdjustments.pedalingSpeed));
            crankSpeed = std::fmod(crankSpeed + stroke, 360.0f);
        } else if (restingCrank < std::floor(crankSpeed)) {
            // A coasting crank winds back 6 degrees a step until it is at or below the rest angle,
            // and from below it eases up. From 100 to a rest of 10 takes 15 steps.
            crankSpeed -= 6;
        } else if (restingCrank > std::floor(crankSpeed)) {
            crankSpeed = engine::Lerp(crankSpeed, restingCrank, step * 5);
        }
        parts.crank->SetLocalEulerAngles({crankSpeed, 0, 0});
        if (parts.fGear) parts.fGear->SetRotation(parts.crank->Rotation());
    }
    // The arm points up at angle 0. Taking it from one pedal and adding it to the other keeps them
    // half a turn apart.
    const Vector3 arm = Quaternion::Euler(crankSpeed, 0, 0) * Vector3::Up * pedalAdjustments.crankRadius;
    if (parts.lPedal) parts.lPedal->SetLocalPosition(pedalAdjustments.lPedalOffset - arm);
    if (parts.rPedal) parts.rPedal->SetLocalPosition(pedalAdjustments.rPedalOffset + arm);
    if (parts.rGear) parts.rGear->SetRotation(rPhysicsWheel->Rotation());
}

void BicycleController::Sway(float speed, float step) {
    // Sway grows when the bike is slow for its limit: with a limit of 10 a speed of 8 gives 1.25,
    // and near standstill it stays at 1.5. The small floor avoids a division by zero.
    const auto effort = [&](float limit) { return Clamp(limit / std::max(speed, 1e-3f), 1, 1.5f); };
    const bool isStanding = (speed > 5 && sprint && !IsReversing) || !HasTraction();
    pickUpSpeed = Clamp(pickUpSpeed + (isStanding ? 2 : -2) * step, 0.1f, 1);
    // The sine equals minus the cosine of the crank angle, so the bike leans furthest with a pedal
    // at the top or bottom and passes upright when the arms are level.
    CycleOscillation =
        pickUpSpeed * oscillationAmount * effort(currentTopSpeed) * std::sin(-(crankSpeed + 90) * ToRadians);
    // Leaning fades in with speed and is complete from 10 upwards; at 4 it is 0.4 of the curve.
    turnLeanAmount = std::min(speed * 0.1f, 1.0f) * -leanCurve.At(customLeanAxis);
    oscillationSteerEffect =
        CycleOscillation * Clamp01(customAccelerationAxis) * oscillationAffectSteerRatio * effort(topSpeed);
}

void BicycleController::Grip(engine::Body& wheel, Quaternion heading, engine::Vector2 friction) const {
    const auto ground = GroundBelow(wheel.Position());
    // The two friction values count only as a sum, and a sum of 1 or less removes nothing.
    if (!ground || ground.distance > 0.5f || friction.x + friction.y <= 1) return;
    const Vector3 sideways = Project(wheel.Velocity(), heading * Vector3::Right);
    // Takes away part of the slide across the heading: a sum of 4 removes three quarters of it
    // each step. For the front wheel this is what turns the bike, as its heading includes the
    // steering.
    wheel.SetVelocity(wheel.Velocity() - sideways * (1 - 1 / (friction.x + friction.y)));
}

void BicycleController::DampImpacts(float step) {
    const Vector3 deceleration = (fWheelRb->Velocity() - lastVelocity) / step;
    lastVelocity = fWheelRb->Velocity();
    // A hard upward jolt right after falling counts as a landing. The count starts at 30 but is
    // capped at 15 on the next step, so a landing lasts 16 steps. It runs even when
    // inelasticCollision is off, as ProbeGround reads it.
    impactFrames = deceleration.y > 200 && lastDeceleration.y < -1 ? 30 : std::clamp(impactFrames - 1, 0, 15);
    lastDeceleration = deceleration;
    if (impactFrames == 0 || !inelasticCollision) return;
    for (const auto& wheel : {fWheelRb, rWheelRb}) {
        const Vector3 velocity = wheel->Velocity();
        // Upward speed is turned downwards, which keeps the wheels from bouncing.
        wheel->SetVelocity({velocity.x, -std::abs(velocity.y), velocity.z});
    }
}

void BicycleController::ProbeGround() {
    // The ray starts one unit above the body, so the distances below include that unit. With no
    // ground in reach the previous state stands.
    const auto ground = GroundBelow(Rb->Position() + Vector3::Up);
    if (!ground) return;
    // A landing still counts as airborne until its steps run out. Holding the jump also keeps the
    // flag from clearing, so a jump held from the air through touchdown gives no hop on release.
    if (ground.distance > 2 || impactFrames > 0)
        IsAirborne = true;
    else if (!isBunnyHopping)
        IsAirborne = false;
    // Near 10 the crank arm stands almost upright; near 100 the pedals are almost level.
    restingCrank = HasTraction() ? 10 : 100;
    SetStuntMode(airTimeSettings.freestyle && ground.distance > airTimeSettings.heightThreshold);
    if (!StuntMode) return;
    // Yaw turns about the world's up axis and uses the smoothed steering, while pitch turns about
    // the bike's own right axis and answers the raw stick at once.
    const Vector3 spin =
        Vector3::Up * (customSteerAxis * 4) + Rb->Rotation() * Vector3::Right * (rawCustomAccelerationAxis * -3);
    Rb->AddTorque(spin * airTimeSettings.airTimeRotationSensitivity, Push::Impulse);
}

void BicycleController::SetStuntMode(bool isOn) {
    // ProbeGround calls this each time it finds ground, so only a real change may touch the hints.
    // The flag is stored even when there is no hints manager.
    if (std::exchange(StuntMode, isOn) == isOn || !hintsBarManager) return;
    HintDefinition stuntHintDefinition;
    stuntHintDefinition.InputActionName = "Joystick";
    stuntHintDefinition.UseCustomLocalizationID = true;
    stuntHintDefinition.CustomLocalizationID = 23502;
    stuntHintDefinition.VisibleWithKeyboard = false;
    if (isOn)
        hintsBarManager->AddHint(TargetHintBar::Top, stuntHintDefinition);
    else
        hintsBarManager->RemoveHint(TargetHintBar::Top, stuntHintDefinition);
}

Quaternion BicycleController::Attitude(float step) {
    const Vector3 angles = Rb->Rotation().EulerAngles();
    if (const auto ground = groundConformity ? GroundBelow(Rb->Position() + Vector3::Up) : engine::RayHit()) {
        // With the bike's heading turned out of the normal, x is the slope across the bike. A
        // normal of 0.5 across and 0.866 up gives a groundZ of -30 degrees. Without ground the
        // last slope is kept.
        const Vector3 normal = Quaternion::Euler(0, -angles.y, 0) * ground.normal;
        groundZ = -std::atan2(normal.x, normal.y) * engine::ToDegrees;
    }
    const float roll = turnLeanAmount + CycleOscillation + groundZ;
    // Without freestyle the roll is taken over at once and the pitch is left to the physics.
    if (!airTimeSettings.freestyle) return Quaternion::Euler(angles.x, angles.y, roll);
    // With freestyle it eases there, ten times faster on the ground: at a step of 0.02 and a
    // sensitivity of 1 it covers 20 percent of the way, against 2 percent in the air, where the
    // nose also levels out.
    return Lerp(Rb->Rotation(), Quaternion::Euler(IsAirborne ? 0 : angles.x, angles.y, roll),
                step * (IsAirborne ? 1 : 10) * airTimeSettings.groundSnapSensitivity);
}

void BicycleController::Wheelie() {
    const bool isPulling = !IsAirborne && wheelieInput && rawCustomAccelerationAxis > 0;
    // The higher drag holds the lift back from spinning the bike over, and goes back to 1 as soon
    // as the pull ends.
    Rb->SetAngularDrag(isPulling ? 15 : 1);
    if (!isPulling || !wheelieToggle) return;
    const float wheeliePower = customAccelerationAxis * 150;
    const Vector3 forward = Rb->Rotation() * Vector3::Forward;
    // The vector part of this rotation is its axis times the sine of half its angle, so the torque
    // weakens as the nose rises and vanishes at about 49 degrees, where forward.y is 0.75.
    const Quaternion lift = Quaternion::FromTo(forward, {forward.x, 0.75f, forward.z});
    Rb->AddTorque(Vector3{lift.x, lift.y, lift.z} * wheeliePower, Push::Acceleration);
}

}
