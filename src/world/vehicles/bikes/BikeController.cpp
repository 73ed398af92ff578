/*
 * Simulates a motorised bike on two wheel colliders, from throttle and steering to torque, grip,
 * sound and pose. Move is the drive step: it reads the inputs, picks the gear, brakes the wheels,
 * places them on the ground, then sets rear grip, torque, front steering and engine sound. The
 * stages share speed, slip, wantedRPM and curTorque, so their order matters. The physics step
 * turns the resulting steering, speed and nitro state into lean and wheelie, and the frame step
 * keeps the engine loops running or stops them. Speeds are in km/h.
 */
#include "world/vehicles/bikes/BikeController.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/physics/Wheel.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/riding/RideControls.h"

ENGINE_DESCRIBE(App::BikeController) {
    ENGINE_FIELD(driftAudioSource);
    ENGINE_FIELD(bikeWheels);
    ENGINE_FIELD(bikeSounds);
    ENGINE_FIELD(bikeParticles);
    ENGINE_FIELD(bikeSetting);
    ENGINE_FIELD(IKPoints);
}

namespace App {

using engine::Clamp, engine::Clamp01, engine::Lerp, engine::Quaternion, engine::Ref, engine::Time, engine::Vector3;

/// The share of the torque that the engine gives.
static float BikeEfficiency(float rpm) {
    // One entry for each 250 rpm: 1900 rpm falls in entry 7 and gives 1.0, the peak, which lasts
    // until 2250. The index is clamped, so 5250 rpm and more stay at the last entry, 0.05.
    static constexpr std::array efficiencyTable{0.6f, 0.65f, 0.7f, 0.75f, 0.8f, 0.85f, 0.9f,  1.0f, 1.0f, 0.95f, 0.8f,
                                                0.7f, 0.6f,  0.5f, 0.45f, 0.4f, 0.36f, 0.33f, 0.3f, 0.2f, 0.1f,  0.05f};
    constexpr float efficiencyTableStep = 250;
    return efficiencyTable[std::clamp(int(rpm / efficiencyTableStep), 0, int(efficiencyTable.size()) - 1)];
}

// Covers a share of the remaining gap, so repeated calls slow down as they near the target.
static void EaseVolume(engine::AudioSource& source, float target, float share) {
    source.SetVolume(Lerp(source.Volume(), target, share));
}

static void KeepPlaying(engine::AudioSource& source) {
    if (!source.IsPlaying()) source.Play();
}

void BikeController::OnObjectCreated() {
    if (bikeSetting.automaticGear) NeutralGear = false;
    myRigidbody = FindComponent<engine::Body>();
    input = ServiceLocator::GetInput();
    vehicle = FindComponent<VehicleComponents>();
    BackingIKPoints = FindInChildren<App::BackingIKPoints>(true);
    if (BackingIKPoints) BackingIKPoints->Sceneling()->SetActive(false);
    // The rest rotation of the handlebar, onto which Animate multiplies the steering; without it
    // the bar would lose its built-in tilt.
    if (bikeSetting.bikeSteer) SteerRotation = bikeSetting.bikeSteer->LocalRotation();
    while (lastShiftUpSpeed.Count() < bikeSetting.gears.Count()) lastShiftUpSpeed.Add(0);
    // The front wheel must stay first and the rear second: Move steers index 0 and drives index 1.
    ConnectWheel& parts = bikeWheels.wheels;
    wheels = {MakeWheel(parts.wheelFrontRenderer, parts.wheelFrontCollider, parts.AxleFront, false),
              MakeWheel(parts.wheelBackRenderer, parts.wheelBackCollider, parts.AxleBack, true)};
    // Needs the colliders that MakeWheel has just found or created.
    RefreshWheels();
    // Physics may not roll the bike over; roll is corrected through HoldRoll, and the lean in
    // turns is shown on MainBody alone.
    myRigidbody->SetFrozen(engine::Freeze::RotationZ);
    myRigidbody->SetCenterOfMass(bikeSetting.shiftCentre);
}

// Uses the given collider or creates one at the visible wheel's place. The collider is taken by
// reference, so a new one is also stored in bikeWheels.
BikeController::WheelComponent BikeController::MakeWheel(const Ref<engine::Sceneling>& shown,
                                                         Ref<engine::Wheel>& collider,
                                                         const Ref<engine::Sceneling>& axle, bool isDriven) {
    if (!collider) {
        const auto object = engine::Sceneling::Create(shown->Name() + "WheelCollider", Sceneling());
        object->SetPosition(shown->Position());
        collider = object->AddComponent<engine::Wheel>();
    }
    // Puts the collider on the bike's centre line by dropping its sideways offset.
    collider->Sceneling()->SetLocalPosition(collider->Sceneling()->LocalPosition() * Vector3{0, 1, 1});
    // The visible wheel's own box would otherwise collide alongside the wheel collider.
    if (const auto staticCollider = shown->FindComponent<engine::BoxCollider>()) staticCollider->SetEnabled(false);
    return {shown, axle, collider, axle->LocalPosition(), isDriven};
}

// Writes the settings to both colliders but keeps the suspension target and the friction peak
// values that the colliders already have.
void BikeController::RefreshWheels() {
    const BikeSetting& s = bikeSetting;
    for (const WheelComponent& one : wheels) {
        engine::Wheel& wheel = *one.collider;
        wheel.SetTravel(bikeWheels.setting.Distance);
        wheel.SetRadius(bikeWheels.setting.Radius);
        wheel.SetMass(s.mass);
        wheel.SetSuspension({s.springs, s.dampers, wheel.Suspension().target});
        wheel.SetForwardFriction({s.forwardExtremumSlip * s.normalSlipMultiplier, wheel.ForwardFriction().extremumValue,
                                  s.forwardAsymptoteSlip, s.forwardAsymptoteValue, s.stiffness});
        wheel.SetSidewaysFriction({s.sidewaysExtremumSlip * s.normalSlipMultiplier,
                                   wheel.SidewaysFriction().extremumValue, s.sidewaysAsymptoteSlip,
                                   s.sidewaysAsymptoteValue, s.stiffnessSidewaysMin});
    }
}

// Keeps only the heading, so a bike that was lying down comes back upright.
void BikeController::OnSpawn() {
    Sceneling()->SetEulerAngles({0, Sceneling()->EulerAngles().y, 0});
    motorRPM = steer2 = MotorRotation = Wheelie = 0;
    bikeSetting.MainBody->SetLocalRotation({});
    Move(0, 0, 0, 0);
    // Comes after Move, which changes the rear wheel's stiffness, so that the bike starts with the
    // plain settings.
    RefreshWheels();
}

bool BikeController::IsDrivingPlayer() const {
    const auto driver = vehicle->GetCurrentDriver();
    return driver && driver->IsPlayer();
}

float BikeController::CurrentAcceleration() const { return vehicle->driver ? acceleration : 0; }

// --- Gears

void BikeController::ShiftUp() {
    // Refuses while the last shift's delay runs and in the top gear, which also keeps the index
    // below in range.
    if (Time::Now() < shiftDelay || currentGear >= bikeSetting.gears.Count() - 1) return;
    bikeSounds.switchGear->Play();
    // Gear 0 is reverse. By hand, the first shift up from it only enters neutral, with currentGear
    // still 0, and the next one reaches gear 1.
    if (!bikeSetting.automaticGear && currentGear == 0 && !NeutralGear) {
        NeutralGear = true;
    } else {
        // Stored under the gear being left. After a shift from 2 to 3 at 50 km/h,
        // ShiftAutomatically goes back to 2 once the speed is under 48.
        lastShiftUpSpeed[currentGear++] = speed;
        NeutralGear = false;
    }
    shiftDelay = Time::Now() + 1;
    shiftTime = 1;
}

void BikeController::ShiftDown() {
    if (Time::Now() < shiftDelay || (currentGear == 0 && !NeutralGear)) return;
    bikeSounds.switchGear->Play();
    if (currentGear > 0) --currentGear;
    // By hand, leaving gear 1 gives neutral; another shift down finds neutral already set and
    // clears it, which is reverse. An automatic gearbox goes straight from 1 to reverse.
    NeutralGear = !bikeSetting.automaticGear && currentGear == 0 && !NeutralGear;
    shiftDelay = Time::Now() + 0.1;
    shiftTime = 2;
}

void BikeController::ShiftAutomatically() {
    // The first two cases swap between reverse and gear 1 near standstill, by the sign of the
    // throttle. The last one is limited to gears above 1, so low rpm alone cannot put the bike
    // into reverse.
    if (currentGear == 0 && acceleration > 0 && speed < 5)
        ShiftUp();
    else if (currentGear == 1 && acceleration < 0 && speed < 1)
        ShiftDown();
    else if (motorRPM > bikeSetting.shiftUpRPM && acceleration > 0 && speed > 2 && !brake)
        ShiftUp();
    else if (currentGear > 1 && (motorRPM < bikeSetting.shiftDownRPM || speed < lastShiftUpSpeed[currentGear - 1] - 2))
        ShiftDown();
}

// --- The drive step

void BikeController::ReadInputs(float steering, float accel) {
    // Without a driver, or while paralysed, the inputs are zero and the brake is on. Other drivers
    // steer and accelerate but have neither handbrake nor nitro.
    const bool isDriven = vehicle->driver && !paralyzeTimer.InProgress(), isPlayer = isDriven && IsDrivingPlayer();
    steer = isDriven ? steering : 0;
    lastAccel = acceleration = isDriven ? accel : 0;
    brake = !isDriven || (isPlayer && input->VehicleJump.GetButton());
    shift = isPlayer && input->AltGUI_LB.GetButton();
}

void BikeController::Move(float steering, float accel, float, float) {
    if (movementIsForcePaused) return;
    const BikeSetting& s = bikeSetting;
    const float deltaTime = Time::IsInPhysicsStep() ? Time::PhysicsDelta() : Time::Delta();
    ReadInputs(steering, IsEnabled() ? accel : 0); // disabled under water
    // Horizontal speed from m/s to km/h, so 10 m/s gives 36; falling does not count, and the value
    // is never negative.
    speed = myRigidbody->Velocity().Flat().Length() * 3.6f;
    if (s.automaticGear) ShiftAutomatically();
    // Set in gear 0 once the bike has almost stopped, then kept until the gear changes, however
    // fast it reverses.
    Backward = currentGear == 0 && (Backward || speed < 1);
    // Holds only for a negative reverse ratio: with -2 it applies below 20 km/h. A throttle of -1
    // becomes 1, which passes ApplyTorque, and the negative ratio turns the torque backwards. Must
    // follow the shifting, which needs the sign as it was entered.
    if (Backward && speed < -10 * s.gears[0]) acceleration = -acceleration;
    // Builds up under throttle: full throttle gives 550, then 1045, and settles at 5500.
    wantedRPM = acceleration * 550 + wantedRPM * 0.9f;

    engine::Wheel& rear = *wheels[1].collider;
    const float sample = NeutralGear ? 0 : brake && currentGear < 2 ? acceleration * s.idleRPM : rear.Rpm();
    for (WheelComponent& wheel : wheels) {
        BrakeWheel(wheel);
        // Six degrees per second for each rpm. A wheel held at full brakePower stops turning
        // visibly, which is why BrakeWheel has to run first.
        if (wheel.collider->BrakeTorque() < s.brakePower)
            wheel.rotation = engine::Repeat(wheel.rotation + deltaTime * wheel.collider->Rpm() * 6, 360);
        wheel.wheel->SetLocalEulerAngles({wheel.rotation, 0, 0});
        if (!AiOptimized) UpdateGround(wheel, deltaTime);
    }
    if (AiOptimized)
        grounded = true;
    else
        UpdateNitro(deltaTime);
    auto along = rear.ForwardFriction(), across = rear.SidewaysFriction();
    // More slip means less grip: a slip of 2 halves both stiffnesses.
    along.stiffness = s.stiffness / slip;
    // Sideways grip grows with speed and reaches its maximum setting at 100 km/h for the player
    // and at 75 for others, before slip divides it.
    across.stiffness =
        Lerp(s.stiffnessSidewaysMin, s.stiffnessSidewaysMax, (IsDrivingPlayer() ? 1.8f : 2.4f) * speed / 180) / slip;
    rear.SetForwardFriction(along);
    rear.SetSidewaysFriction(across);

    // Moves 5 percent of the way to the geared wheel speed in each step, which smooths shifts; at
    // 1000 rpm with a target of 2000 the next value is 1050.
    motorRPM = motorRPM * 0.95f + std::abs(sample * s.gears[currentGear]) * 0.05f;
    if (motorRPM > 5500) motorRPM = 5200;
    // Must follow BrakeWheel, which would otherwise overwrite the brake torque set above the speed
    // limit.
    ApplyTorque(rear);
    // With a limit of 30 degrees, 90 km/h gives a pace of 3 and a full steering angle of about
    // 29.1. The lower bound of 1 avoids dividing by zero and keeps the clamp's range valid.
    const float pace = Clamp(speed / std::max(s.maxSteerAngle, 1.0f), 1, std::max(s.maxSteerAngle, 1.0f));
    wheels[0].collider->SetSteerAngle(steer * s.maxSteerAngle / (1 + 0.01f * pace));
    UpdateEngineSound();
}

void BikeController::BrakeWheel(WheelComponent& wheel) {
    const BikeSetting& s = bikeSetting;
    // Negative throttle brakes both wheels, the handbrake only the driven one. Any other wheel
    // rolls freely under throttle and is slowed moderately without it.
    if (acceleration >= 0 && !(brake && wheel.drive)) {
        constexpr float WithoutThrottle = 3000; // newton metres
        wheel.collider->SetBrakeTorque(acceleration == 0 ? WithoutThrottle : 0);
        // Under the handbrake the front wheel still comes through here and must not undo the slip
        // that the rear wheel is building up.
        if (!brake) slip = Lerp(slip, 1, 0.02f);
        return;
    }
    slip = acceleration > 0 ? Lerp(slip, s.slipBrake, acceleration * 0.01f)
                            : Lerp(slip, s.normalSlipMultiplier, speed > 1 ? 0.002f : 0.02f);
    // After braking, the wanted rpm has to build up again from zero.
    wantedRPM = 0;
    wheel.collider->SetBrakeTorque(s.brakePower);
}

void BikeController::ApplyTorque(engine::Wheel& wheel) const {
    const BikeSetting& s = bikeSetting;
    // No drive once the wheel outruns the wanted rpm, so a light throttle holds a lower speed than
    // a full one.
    if (std::abs(wheel.Rpm()) > std::abs(wantedRPM) || brake || acceleration <= 0 || NeutralGear)
        return wheel.SetMotorTorque(0);
    // Nine tenths of the last torque is carried over, so a steady contribution of 100 climbs
    // towards 1000 instead of jumping there.
    if (speed < (currentGear > 0 ? s.LimitForwardSpeed : s.LimitBackwardSpeed))
        return wheel.SetMotorTorque(s.gears[currentGear] * curTorque * BikeEfficiency(motorRPM) +
                                    0.9f * wheel.MotorTorque());
    constexpr float AboveTheLimit = 2000; // newton metres
    wheel.SetMotorTorque(0);
    wheel.SetBrakeTorque(AboveTheLimit);
}

void BikeController::UpdateNitro(float deltaTime) {
    engine::AudioSource& sound = *bikeSounds.nitro;
    shifting = shift && speed > 15 && shifmotor;
    // A full charge of 100 lasts 5 s and takes 10 s to refill.
    powerShift = engine::MoveTowards(powerShift, shifting ? 0 : 100, (shifting ? 20 : 10) * deltaTime);
    if (shifting) {
        shifmotor = powerShift > 0;
        EaseVolume(sound, 1, 20 * deltaTime);
        KeepPlaying(sound);
    } else {
        // Once emptied, nitro stays locked until the charge is above 20, about 2 s later, so
        // holding the button does not make it stutter.
        shifmotor |= powerShift > 20;
        sound.SetVolume(sound.Volume() - 4 * deltaTime);
        if (sound.Volume() == 0) sound.Stop();
    }
    const bool isBurning = shifting && powerShift > 0;
    curTorque = isBurning ? bikeSetting.shiftPower : bikeSetting.bikePower;
    for (const auto& flame : {bikeParticles.shiftParticle1, bikeParticles.shiftParticle2})
        if (flame) flame->m_Rate = Lerp(flame->m_Rate, isBurning ? 50 : 0, 20 * deltaTime);
}

void BikeController::UpdateGround(const WheelComponent& wheel, float deltaTime) {
    const float travel = bikeWheels.setting.Distance;
    Vector3 position = wheel.startPos;
    // In a wheelie the front wheel counts as lifted even if its collider still touches. The rear
    // wheel is updated last, so its result is what remains in `grounded`.
    grounded = wheel.collider->IsGrounded() && (wheel.drive || Wheelie == 0);
    if (grounded) {
        if (!Backward) UpdateTyreSound(wheel, deltaTime);
        // From the collider, not from the visible wheel: that one leans and lags a frame behind.
        Vector3 centre;
        Quaternion rotation;
        wheel.collider->WorldPose(centre, rotation);
        // With a travel of 0.2 and a target of 0.5, a centre 0.1 below the collider's origin adds
        // nothing, and the axle sits at its start position.
        position.y +=
            wheel.collider->Sceneling()->PointToLocal(centre).y + travel * wheel.collider->Suspension().target;
    } else {
        position.y -= travel / 2;
    }
    // An axle that is the visible wheel itself is not moved.
    if (wheel.axle != wheel.wheel) wheel.axle->SetLocalPosition(position);
}

void BikeController::UpdateTyreSound(const WheelComponent& wheel, float deltaTime) {
    if (!driftAudioSource || bikeSetting.hitGround.IsEmpty()) return;
    engine::AudioSource& source = *driftAudioSource;
    // The last surface in the list is used; the empty check above keeps this index valid.
    const HitGround& surface = bikeSetting.hitGround[bikeSetting.hitGround.Count() - 1];
    const float slide = std::abs(wheel.collider->GroundContact().sidewaysSlip);
    // The skid clip replaces whatever is playing, while the rolling clip waits for the source to
    // fall silent.
    if ((brake || slide > 0.2f) && speed > 1) {
        if (source.Clip() != surface.brakeSound) source.SetClip(surface.brakeSound);
    } else if (!source.IsPlaying()) {
        source.SetClip(surface.groundSound);
    }
    if (surface.grounded && !brake && (speed > 5 || MotorRotation > bikeSetting.maxSteerAngle * 1.1f)) {
        source.SetVolume(0.5f);
        KeepPlaying(source);
    } else if ((!brake && slide <= 0.25f) || speed <= 1) {
        EaseVolume(source, 0, 10 * deltaTime);
    } else if (acceleration < 0 || wheel.drive) {
        // Skids grow louder with speed: 9 km/h gives half volume.
        source.SetVolume(speed / 18);
        KeepPlaying(source);
    }
}

void BikeController::UpdateEngineSound() {
    const BikeSetting& s = bikeSetting;
    // Gives 1.2 at idle and 2.2 at shiftUpRPM; well below idle it is clamped to exactly 1, which
    // the test below uses.
    const float pitch = Clamp((motorRPM - s.idleRPM) / (s.shiftUpRPM - s.idleRPM) + 1.2f, 1, 10);
    // Falls by 0.1 per call, so the high loop stays down for 10 calls after a shift up and 20
    // after a shift down.
    shiftTime = engine::MoveTowards(shiftTime, 0, 0.1f);
    if (pitch == 1 || currentGear == 0) {
        EaseVolume(*bikeSounds.IdleEngine, 1, 0.1f);
        EaseVolume(*bikeSounds.LowEngine, 0.5f, 0.1f);
        return EaseVolume(*bikeSounds.HighEngine, 0, 0.1f);
    }
    const bool isPulling = (pitch > PitchDelay || acceleration > 0) && shiftTime == 0;
    EaseVolume(*bikeSounds.IdleEngine, 1.8f - pitch, 0.1f);
    EaseVolume(*bikeSounds.HighEngine, isPulling ? 1 : 0, 0.2f);
    EaseVolume(*bikeSounds.LowEngine, isPulling ? 0 : 1, 0.2f);
    bikeSounds.HighEngine->SetPitch(pitch);
    bikeSounds.LowEngine->SetPitch(pitch);
    PitchDelay = pitch;
}

// --- Pose

void BikeController::Animate(float) {
    if (!animated || movementIsForcePaused || !bikeSetting.bikeSteer || !IsDrivingPlayer()) return;
    bikeSetting.bikeSteer->SetLocalRotation(SteerRotation * Quaternion::Euler(0, wheels[0].collider->SteerAngle(), 0));
}

void BikeController::OnFrame(float deltaTime) {
    if (!vehicle->driver) motorRPM = Lerp(motorRPM, 0, 4 * deltaTime);
    for (const auto& loop : {bikeSounds.IdleEngine, bikeSounds.LowEngine, bikeSounds.HighEngine})
        vehicle->driver && loop->Clip() ? KeepPlaying(*loop) : loop->Stop();
    if (driftAudioSource && myRigidbody->IsAsleep()) driftAudioSource->Stop(); // nobody moves it on to fade it out
}

void BikeController::OnPhysicsStep(float step) {
    const BikeSetting& s = bikeSetting;
    if (!IsDrivingPlayer()) {
        Wheelie = 0;
        MotorRotation = Lerp(MotorRotation, 0, 5 * step);
        s.MainBody->SetLocalEulerAngles({0, 0, MotorRotation});
        // Signed, so a roll of 350 degrees counts as -10 and is eased the short way back.
        const float roll = engine::DeltaAngle(0, myRigidbody->Rotation().EulerAngles().z);
        if (vehicle->driver && std::abs(roll) > 2) HoldRoll(*myRigidbody, Lerp(roll, 0, 2 * step));
        return;
    }
    steer2 = engine::LerpAngle(steer2, -steer * s.maxSteerAngle, 10 * step);
    // The lean grows with speed up to 180 km/h: 30 degrees of steering with a maxTurn of 1 aims at
    // 15 degrees at 90 km/h.
    MotorRotation =
        Clamp(engine::LerpAngle(MotorRotation, steer2 * s.maxTurn * Clamp01(speed / 180), 5 * step), -45, 45);
    // Nitro lifts the front, less so at higher speed: the rate is 2 at 25 km/h and 1 at 50.
    // Otherwise the wheelie sinks back to 0.
    const float rate = shifting ? 50 / std::max(speed, 15.0f) : -2.6f;
    Wheelie = Clamp(Wheelie + s.speedWheelie * rate * step, 0, s.maxWheelie);
    const float roll = myRigidbody->Rotation().EulerAngles().z;
    // A bike rolled past its side is held at 180 degrees, not forced through half a turn.
    HoldRoll(*myRigidbody, roll > 90 && roll < 270 ? 180 : 0);
    s.MainBody->SetLocalEulerAngles({-Wheelie, 0, MotorRotation});
}

}
