/*
 * Rides the player's skateboard in two loops. The frame update reads the input, sets the wheel's
 * motor and brake, starts ollies and pushes, and passes the state on to the animators of board and
 * rider. The physics step probes the ground, settles InAir, steers, turns the body towards
 * groundNormal and only then damps and presses it down. The loops meet in InAir, fallTimer,
 * groundNormal and groundHelper, so a change to one of these in a frame must still make sense to
 * the next step. Without a rider both loops return at once.
 */
#include "world/vehicles/boards/PlayerSkateboardController.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Wheel.h"
#include "foundation/app/Tags.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/Speech.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/boards/RampTracker.h"
#include "world/vehicles/boards/SkateboardParts.h"
#include "world/vehicles/riding/Crashers.h"

ENGINE_DESCRIBE(App::SkateboardRotationFix) {
    ENGINE_FIELD(maxSpeed);
    ENGINE_FIELD(minFixSpeed);
    ENGINE_FIELD(maxFixSpeed);
    ENGINE_FIELD(speedCoeff);
    ENGINE_FIELD(rampMinFixSpeed);
    ENGINE_FIELD(rampMaxFixSpeed);
    ENGINE_FIELD(rampSpeedCoeff);
}
ENGINE_DESCRIBE(App::PlayerSkateboardController) {
    ENGINE_FIELD(rootBone);
    ENGINE_FIELD(wheel);
    ENGINE_FIELD(motorPower);
    ENGINE_FIELD(brakeTorque);
    ENGINE_FIELD(maxSpeed);
    ENGINE_FIELD(minRotationSpeed);
    ENGINE_FIELD(maxRotationSpeed);
    ENGINE_FIELD(worstSteerSpeed);
    ENGINE_FIELD(jumpRotationSpeed);
    ENGINE_FIELD(minJumpForce);
    ENGINE_FIELD(maxJumpForce);
    ENGINE_FIELD(vertJumpForce);
    ENGINE_FIELD(fixVertAirSpeed);
    ENGINE_FIELD(preventCrashDuration);
    ENGINE_FIELD(durationBeforeFall);
    ENGINE_FIELD(downForce);
    ENGINE_FIELD(changeDirectionDelay);
    ENGINE_FIELD(sideVelocityCoeff);
    ENGINE_FIELD(maxSideVelocityDamp);
    ENGINE_FIELD(rotationFix);
    ENGINE_FIELD(minBigAirSpeed);
    ENGINE_FIELD(maxBigAirSpeed);
    ENGINE_FIELD(bigAirRotationFixSpeed);
}

namespace App {

using engine::Lerp, engine::Quaternion, engine::Random, engine::Vector3;

// Divides the jump forces into metres per second: 100 becomes 4 and 150 becomes 6.
static constexpr float JumpForceUnit = 25;

// The base rate reaches its maximum at an error of 45 degrees, and the factor reaches its
// coefficient at maxSpeed. With the defaults and both flags off, 22.5 degrees at 10 metres per
// second give 35 * 1.5 = 52.5 degrees per second.
float SkateboardRotationFix::GetFixSpeed(float angle, float speed, bool useRampSpeeds, bool useRampSpeedCoeff) const {
    const float rate =
        useRampSpeeds ? Lerp(rampMinFixSpeed, rampMaxFixSpeed, angle / 45) : Lerp(minFixSpeed, maxFixSpeed, angle / 45);
    return rate * Lerp(1, useRampSpeedCoeff ? rampSpeedCoeff : speedCoeff, speed / maxSpeed);
}

void PlayerSkateboardController::OnInitialize() {
    input = ServiceLocator::GetInput();
    _rigidbody = GetComponentSafe<engine::Body>(this);
    skateboardAnimatorHandler = GetComponentSafe<SkateboardAnimatorHandler>(this);
    rampTracker = GetComponentSafe<RampTracker>(this);
    crasher = GetComponentSafe<StreetVehicleCrasher>(this);
    audio = FindComponent<SkateboardAudio>();
    // Kept so that OnObjectDisabled can undo what the animation did to the root bone.
    initialRootPosition = rootBone->LocalPosition();
    initialRootRotation = rootBone->LocalRotation();
}

void PlayerSkateboardController::OnObjectEnabled() {
    if (!isInitialized) return;
    skateboardAnimatorHandler->Animator->SetEnabled(true);
    // Grants a second to find the ground. ProbeGround leaves a running timer alone, so the shorter
    // durationBeforeFall does not replace this.
    fallTimer.Run(1);
    Direction = 1;
    groundNormal = Vector3::Up;
    // OnUpdate measures the velocity against this rotation, possibly before a physics step has
    // worked one out.
    groundHelper = Sceneling()->Rotation();
}

void PlayerSkateboardController::OnObjectDisabled() {
    // Cleared ahead of the guard below, so these flags are reset even if the board was never
    // initialized.
    InAir = IsVertJumping = m_WasUpsideDown = false;
    m_AirTime = 0;
    changeDirectionTimer.Stop();
    if (!isInitialized || !skateboardAnimatorHandler) return;
    // The animator has to get its last state before it is switched off, and the root bone is put
    // back after that.
    skateboardAnimatorHandler->SetInAir(false);
    skateboardAnimatorHandler->GroundedState().RunPrompt();
    skateboardAnimatorHandler->Animator->SetEnabled(false);
    rootBone->SetLocalPose(initialRootPosition, initialRootRotation, rootBone->LocalScale());
    rampTracker->Clear();
}

// Null while the board is uninitialized or has no driver; both loops use this as their test for
// being ridden.
engine::Ref<PlayerAnimatorHandler> PlayerSkateboardController::Rider() const {
    return isInitialized && vehicle->driver ? vehicle->driver->FindComponent<PlayerAnimatorHandler>() : nullptr;
}

// --- Each frame

void PlayerSkateboardController::OnUpdate(float deltaTime) {
    const auto rider = Rider();
    if (!rider) return;
    const float throttle = engine::Clamp(input->VehicleVertical.GetAxis(), -1, 1);
    // In the frame of the ground: z is the speed ahead, x the speed sideways, y the speed off the
    // surface.
    const Vector3 local = groundHelper.Inverse() * _rigidbody->Velocity();
    const float ahead = std::abs(local.z);
    // The board has begun to roll against Direction, for example local.z = -0.5 while Direction is
    // 1. The timer then blocks another flip for changeDirectionDelay, so a board that rocks about
    // zero does not flicker.
    if (!InAir && local.Flat().Length() > 0.1f && local.z * Direction < 0 && !changeDirectionTimer.InProgress()) {
        Direction = -Direction;
        changeDirectionTimer.Run(changeDirectionDelay);
    }
    // Above maxSpeed the motor only stops helping; a slope may still make the board faster.
    // Multiplying by Direction lets a positive throttle speed up a board that rolls backwards,
    // too.
    const bool isCoasting = (throttle > 0 && ahead > maxSpeed) || !wheel->IsGrounded();
    wheel->SetMotorTorque(isCoasting ? 0 : motorPower * throttle * Direction);
    wheel->SetBrakeTorque(throttle < 0 ? brakeTorque : 0);

    // Comes before the animators are told about InAir, so that they hear of an ollie in the same
    // frame.
    if (input->VehicleJump.GetButtonDown() && !InAir &&
        (rider->SkateboardGroundedState().Running() || rider->SkateboardPushState().Running()))
        Ollie(*rider);
    UpdatePush(*rider, throttle > 0 && ahead >= 1);

    skateboardAnimatorHandler->SetInAir(InAir);
    rider->SetSkaterInAir(InAir);
    // Board and rider get the same target and stay in step: 0 at rest without throttle, 1 ahead,
    // -1 backwards.
    for (AutoBlend* blend : {&*skateboardAnimatorHandler->Direction, &rider->SkaterDirection()}) {
        blend->BlendTo(ahead < 0.02f && throttle <= 0 ? 0 : local.z >= 0 ? 1 : -1);
        blend->Update(deltaTime);
    }
}

void PlayerSkateboardController::StartJump(PlayerAnimatorHandler& rider) {
    skateboardAnimatorHandler->JumpState().RunCrossFixed(0.15f);
    rider.SkateboardJumpState().RunCrossFixed(0.15f);
    // The physics step derives InAir afresh from this timer, so setting the flag alone would not
    // outlast the next step.
    fallTimer.FakeDone(durationBeforeFall);
    InAir = true;
    if (audio) audio->OnJump();
}

void PlayerSkateboardController::StartVertJump(const VertJumpData& jump) {
    IsVertJumping = true;
    VertNormal = jump.vertNormal;
    // At most 20 / 25 = 0.8 metres per second, when the jump points straight up. The whole speed
    // is then redirected along the ramp's face: 8 metres per second become 8.8 upwards.
    const float lift = jump.isCorner ? 0 : engine::Clamp01(jump.jumpDirection.y) * vertJumpForce / JumpForceUnit;
    _rigidbody->SetVelocity(jump.jumpDirection * (_rigidbody->Velocity().Length() + lift));
}

void PlayerSkateboardController::Ollie(PlayerAnimatorHandler& rider) {
    const VertJumpData jump = rampTracker->ResolveJump();
    StartJump(rider);
    if (rampTracker->RampTracked()) crasher->PreventCrash(preventCrashDuration);
    // A vertical jump replaces the velocity, so the ordinary jump force below must not be added to
    // it.
    if (jump.isVertJump) return StartVertJump(jump);
    // From here on the body is held to its own attitude at take-off, no longer to the last
    // contact.
    groundNormal = Sceneling()->Up();
    // A faster board jumps higher: at half of maxSpeed the force is 125, which adds 5 metres per
    // second.
    const float force = Lerp(minJumpForce, maxJumpForce, _rigidbody->Velocity().Length() / maxSpeed);
    // At once: a force that waits for the next step would meet a board that believes it stands, and is pressed down.
    _rigidbody->SetVelocity(_rigidbody->Velocity() + Slerp(Vector3::Up, groundNormal, 0.6f) * (force / JumpForceUnit));
}

// Animation only; the motor does the moving. The first push waits a second. After that one in
// three follows quickly, within about a second, and the others after 2.5 to 4.5 seconds. A push
// that falls due in an unsuitable state stays due until the state allows it.
void PlayerSkateboardController::UpdatePush(PlayerAnimatorHandler& rider, bool isPushing) {
    if (!isPushing) return pushTimer.Stop();
    if (!pushTimer.Running()) return pushTimer.Run(1);
    if (!pushTimer.Done() || !rider.SkateboardGroundedState().Running() || rider.Animator()->IsInTransition()) return;
    pushTimer.Run(Random::Range(0.0f, 3.0f) < 1 ? Random::Range(0.9f, 1.1f) : Random::Range(2.5f, 4.5f));
    rider.TriggerSkaterPush();
    skateboardAnimatorHandler->TriggerPush();
}

// --- Each physics step

bool PlayerSkateboardController::ProbeGround(const PlayerAnimatorHandler& rider) {
    if (!wheel->IsGrounded() || rider.SkateboardJumpState().RunningNowOrNext() ||
        rider.SkateboardFallState().RunningNext()) {
        // Started once and not again, so the time counts from the first step without ground. While
        // a jump or fall is animated, a touching wheel does not stop it.
        if (!fallTimer.Running()) fallTimer.Run(durationBeforeFall);
        return wheel->IsGrounded();
    }
    const engine::WheelContact& contact = wheel->GroundContact();
    // A normal this flat belongs to a wall, roughly 89 degrees or steeper. Only a loop may be
    // ridden there and beyond, upside down.
    if (contact.normal.y <= 0.02f && contact.collider->Sceneling()->Tag() != Tags::LoopRamp) return false;
    // Several steps may pass before the animator has seen an ollie.
    if (InAir && Dot(_rigidbody->Velocity(), contact.normal) > 1) return true;
    // The contact now counts as ground. Stopping the timer is what ends InAir, as the physics step
    // asks for Done() right afterwards.
    groundNormal = contact.normal;
    rampTracker->MarkHit(contact);
    fallTimer.Stop();
    return true;
}

void PlayerSkateboardController::OnPhysicsStep(float step) {
    const auto rider = Rider();
    if (!rider) return;
    const bool isGrounded = ProbeGround(*rider), isAboveRamp = rampTracker->IsAboveRamp();
    const Vector3 velocity = _rigidbody->Velocity();
    // Leaving a ramp upwards over its lip counts as air at once, without waiting for fallTimer.
    const bool isVertAir = !isGrounded && isAboveRamp && Angle(velocity, Vector3::Up) < 80 && velocity.y > 1;
    // The old value also tells of an ollie that a frame began since the last step.
    const bool wasInAir = std::exchange(InAir, isVertAir || fallTimer.Done());
    if (wasInAir && !InAir && audio) audio->OnLand();
    if (!InAir) IsVertJumping = false;
    PraiseTrick(isGrounded, step);

    // During a transition the state being entered counts, not the one being left.
    const auto isShown = [&](const AnimatorState& state) {
        return rider->Animator()->IsInTransition() ? state.RunningNext() : state.Running();
    };
    const bool hasGroundAnimation = isShown(rider->SkateboardGroundedState()) ||
                                    isShown(rider->SkateboardPushState()) || isShown(rider->SkateboardLandState());
    Vector3 position = _rigidbody->Position();
    // IsAboveRamp also vouches for the tracked ramp that GetVertAirPosition needs. With the
    // default speed and a step of 0.02 seconds the board drifts by 0.2 metres at most.
    if (IsVertJumping && isAboveRamp)
        position = MoveTowards(position, rampTracker->GetVertAirPosition(), fixVertAirSpeed * step);
    // Steer runs first and may turn the velocity, which UpdateRotation reads. That in turn renews
    // groundHelper for DampSideVelocity below.
    _rigidbody->MoveTo(position, UpdateRotation(*rider, Steer(*rider, step), step));

    if (InAir) {
        // Only the step that leaves the ground may start an animation here. An ollie has already
        // set InAir and started its own, so it ends at this line.
        if (wasInAir || !hasGroundAnimation) return;
        // Rolling over the lip without the jump button still becomes a vertical jump.
        if (const VertJumpData jump = rampTracker->ResolveJump(); isVertAir && jump.isVertJump) {
            StartJump(*rider);
            return StartVertJump(jump);
        }
        rider->SkateboardFallState().RunCrossFixed(0.3f);
        skateboardAnimatorHandler->FallState().RunCrossFixed(0.3f);
        groundNormal = _rigidbody->Rotation() * Vector3::Up;
        return;
    }
    if (isGrounded) DampSideVelocity(step);
    // Above the lip nothing presses the board down, or it could not leave the ramp.
    if (!hasGroundAnimation || (!isGrounded && isAboveRamp)) return;
    const bool isLanding =
        rider->SkateboardLandState().RunningNowOrNext() || rider->SkateboardFallState().RunningNowOrNext();
    // Tenfold while a landing is animated but the wheel does not touch yet, which closes the last
    // gap quickly.
    _rigidbody->AddForce(groundNormal * (-downForce * (!isGrounded && isLanding ? 10 : 1)));
}

void PlayerSkateboardController::PraiseTrick(bool isGrounded, float step) {
    constexpr float LongJump = 1.1f;              // seconds
    constexpr int FirstRemark = 70813, Count = 4; // texts
    constexpr double Silence = 20;                // seconds
    if (InAir) m_AirTime += step;
    if (isGrounded && groundNormal.y < -0.7f) m_WasUpsideDown = true;
    // Judged only on ground within about 45 degrees of level, so the far side of a loop does not
    // count as the end of the trick.
    if (InAir || !isGrounded || groundNormal.y < 0.7f) return;
    if (std::exchange(m_AirTime, 0.0f) >= LongJump || std::exchange(m_WasUpsideDown, false))
        Speech::SayNext(vehicle->driver, FirstRemark, Count, Silence);
    // After a long jump the condition above is already met and never reaches its second half, so
    // the flag would survive into the next landing.
    m_WasUpsideDown = false;
}

Quaternion PlayerSkateboardController::Steer(const PlayerAnimatorHandler& rider, float step) {
    const Quaternion board = _rigidbody->Rotation();
    const float steering = input->VehicleHorizontal.GetAxis();
    if (steering == 0) return board;
    // On the ground the board turns more slowly the faster it goes: 150 degrees per second at
    // rest, 90 at 5 metres per second and 30 at 10.
    const float rate =
        InAir || rider.SkateboardJumpState().RunningNowOrNext()
            ? jumpRotationSpeed
            : Lerp(maxRotationSpeed, minRotationSpeed, _rigidbody->Velocity().Length() / worstSteerSpeed);
    const Quaternion turn = Quaternion::AngleAxis(rate * step * steering, board * Vector3::Up);
    // On the ground the path follows the board. In the air only the board turns and the flight
    // goes on as before.
    if (!InAir) _rigidbody->SetVelocity(turn * _rigidbody->Velocity());
    return (turn * board).Normalized();
}

Quaternion PlayerSkateboardController::UpdateRotation(const PlayerAnimatorHandler& rider, Quaternion board,
                                                      float step) {
    // The board stands almost upright against the ramp: a horizontal normal is raised by about 17
    // degrees.
    if (IsVertJumping) groundNormal = Vector3{VertNormal.x, 0.3f, VertNormal.z}.Unit();
    // Carries the nose over by the shortest turn from the board's up to the normal, so it keeps
    // its heading and lies flat on the ground.
    const Vector3 heading = Quaternion::FromTo(board * Vector3::Up, groundNormal) * (board * Vector3::Forward);
    groundHelper = Quaternion::Look(heading, groundNormal);

    const Vector3 travel = _rigidbody->Velocity().Flat();
    if (InAir && !IsVertJumping && Dot(groundNormal, travel) < 0) { // big air: the nose comes down
        // At 8.5 metres per second the share is (8.5 - 2) / 13 = 0.5. The dot product above is
        // below zero only if travel has a length, so Look gets a usable direction. The changed
        // normal takes effect in the next step.
        const float share = engine::InverseLerp(minBigAirSpeed, maxBigAirSpeed, travel.Length());
        const Vector3 right = Quaternion::Look(travel) * Vector3::Right;
        groundNormal = Quaternion::AngleAxis(step * bigAirRotationFixSpeed * share, right) * groundNormal;
    }

    const bool isLanding =
        rider.SkateboardLandState().RunningNowOrNext() || (!InAir && rider.SkateboardFallState().RunningNowOrNext());
    // Despite its name this asks for rolling below a lip, on plain ground too; the ramp's own
    // speeds need a tracked ramp as well.
    const bool useRampSpeedCoeff = !InAir && !rampTracker->IsAboveRamp();
    const float rate =
        isLanding ? rotationFix.maxFixSpeed * rotationFix.rampSpeedCoeff
                  : rotationFix.GetFixSpeed(Angle(board, groundHelper), _rigidbody->Velocity().Length(),
                                            useRampSpeedCoeff && rampTracker->RampTracked(), useRampSpeedCoeff);
    return RotateTowards(board, groundHelper, rate * step);
}

void PlayerSkateboardController::DampSideVelocity(float step) {
    const Vector3 local = groundHelper.Inverse() * _rigidbody->Velocity();
    // Takes the lost share, but no more than the cap. With 2 metres per second sideways and a step
    // of 0.02 seconds the share is 0.1 and the cap 0.01, so 0.01 is taken.
    const float taken = std::min(std::abs(local.x) * (1 - sideVelocityCoeff), maxSideVelocityDamp * step);
    if (taken < 1e-5f) return;
    // What is taken sideways is added ahead, and the result is scaled to the old length, so
    // carving costs no speed. The z part is at least as large as taken, so Unit has a direction to
    // work with.
    const Vector3 direction{local.x - std::copysign(taken, local.x), 0, local.z + std::copysign(taken, local.z)};
    _rigidbody->SetVelocity(groundHelper * (direction.Unit() * local.Flat().Length() + Vector3::Up * local.y));
}

}
