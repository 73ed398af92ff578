/*
 * Moves a ship by forces on its rigid body and holds it when it should stay. An engine turns
 * throttle into smoothed revolutions and those into thrust at a point of the hull; a rudder only
 * turns a transform, which an engine may share to aim its thrust. These units step by the physics
 * delta and expect one update per physics step, with the engine bound beforehand and its Submerged
 * flag set. The anchor is a component with a physics step of its own, and pulls like a spring that
 * gives way at a limit.
 */
#include "world/vehicles/boats/ShipUnits.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"

ENGINE_DESCRIBE_ENUM(App::RotationDirection) { type.values = {{"Left", 0}, {"Right", 1}}; }
ENGINE_DESCRIBE_ENUM(App::ThrusterPosition) { type.values = {{"BowThruster", 0}, {"SternThruster", 1}}; }
ENGINE_DESCRIBE(App::Engine) {
    ENGINE_FIELD(name);
    ENGINE_FIELD(startOnThrottle);
    ENGINE_FIELD(isOn);
    ENGINE_FIELD(minRPM);
    ENGINE_FIELD(maxRPM);
    ENGINE_FIELD(maxThrust);
    ENGINE_FIELD(spinUpTime);
    ENGINE_FIELD(startingRPM);
    ENGINE_FIELD(startDuration);
    ENGINE_FIELD(stopDuration);
    ENGINE_FIELD(thrustPosition);
    ENGINE_FIELD(thrustDirection);
    ENGINE_FIELD(applyThrustWhenAboveWater);
    ENGINE_FIELD(reverseThrustCoefficient);
    ENGINE_FIELD(maxSpeed);
    ENGINE_FIELD(thrustCurve);
    ENGINE_FIELD(rudderTransform);
    ENGINE_FIELD(propellerTransform);
    ENGINE_FIELD(propellerRpmRatio);
    ENGINE_FIELD(rotationDirection);
    ENGINE_FIELD(runningSource);
    ENGINE_FIELD(startingSource);
    ENGINE_FIELD(stoppingSource);
    ENGINE_FIELD(volume);
    ENGINE_FIELD(pitch);
    ENGINE_FIELD(volumeRange);
    ENGINE_FIELD(pitchRange);
}
ENGINE_DESCRIBE(App::Rudder) {
    ENGINE_FIELD(name);
    ENGINE_FIELD(rudderTransform);
    ENGINE_FIELD(maxAngle);
    ENGINE_FIELD(rotationSpeed);
    ENGINE_FIELD(localRotationAxis);
}
ENGINE_DESCRIBE(App::Thruster) {
    ENGINE_FIELD(thrusterPosition);
    ENGINE_FIELD(name);
    ENGINE_FIELD(position);
    ENGINE_FIELD(maxThrust);
    ENGINE_FIELD(spinUpSpeed);
    ENGINE_FIELD(propellerTransform);
    ENGINE_FIELD(propellerRotationDirection);
    ENGINE_FIELD(propellerRotationSpeed);
}
ENGINE_DESCRIBE(App::Anchor) {
    ENGINE_FIELD(dropOnStart);
    ENGINE_FIELD(forceCoefficient);
    ENGINE_FIELD(zeroForceRadius);
    ENGINE_FIELD(dragForce);
    ENGINE_FIELD(localAnchorPoint);
}

namespace App {

using engine::Clamp, engine::Ref, engine::Time, engine::Vector3;

static void SpinPropeller(const Ref<engine::Sceneling>& propeller, RotationDirection direction,
                          float degreesPerSecond) {
    const float sign = direction == RotationDirection::Right ? -1 : 1;
    if (propeller) propeller->Rotate({0, 0, sign * degreesPerSecond * Time::PhysicsDelta()});
}

void Engine::Bind() {
    // The switch isOn is overwritten below and during the ride, so the first call keeps the
    // authored value and later calls start from that.
    if (!m_IsOnAtFirst) m_IsOnAtFirst = isOn;
    _wasOn = *m_IsOnAtFirst;
    _engineState = _wasOn ? State::On : State::Off;
    SoundInit();
    // An engine authored as off now differs from _wasOn, so its next update enters Starting. One
    // authored as on is already in State::On and skips that phase.
    isOn = true;
}

void Engine::SoundInit() const {
    for (const auto& source : {runningSource, startingSource, stoppingSource}) {
        if (!source) continue;
        source->SetLooping(source == runningSource);
        source->SetPlayingByItself(false);
    }
}

Vector3 Engine::ThrustPosition(const engine::Body& hull) const {
    return hull.Position() + hull.Rotation() * thrustPosition;
}

Vector3 Engine::ThrustDirection(const engine::Body& hull) const {
    // Made a unit vector so that the length of thrustDirection has no say in the force: {0, 0, 2}
    // pushes as hard as {0, 0, 1}.
    return (rudderTransform ? rudderTransform : hull.Sceneling())->DirectionToWorld(thrustDirection).Unit();
}

void Engine::StopAll() const {
    for (const auto& source : {runningSource, startingSource, stoppingSource})
        if (source) source->Stop();
}

// Unscaled, so starting and stopping take the same real time when the game runs slowly.
float Engine::PhaseTime() const { return float(Time::UnscaledNow() - m_PhaseStart); }

void Engine::UpdateState(float throttle) {
    // Can switch on but not off: a throttle of 0.6 either way starts the engine, and letting go
    // leaves it running.
    isOn |= startOnThrottle && std::abs(throttle) > 0.5f;
    // A start that is broken off goes straight to Off, without the stopping phase and its sound.
    if (_engineState == State::Starting && !isOn) {
        _engineState = State::Off;
    } else if (isOn != _wasOn) {
        _engineState = isOn ? State::Starting : State::Stopping;
        m_PhaseStart = Time::UnscaledNow();
    }
    if (_engineState == State::Starting && PhaseTime() > startDuration) _engineState = State::On;
    if (_engineState == State::Stopping && PhaseTime() > stopDuration) _engineState = State::Off;
    _wasOn = isOn;
}

void Engine::Update(engine::Body& hull, float throttle, float forwardSpeed) {
    UpdateState(throttle);
    const float pace = maxSpeed != 0 ? std::abs(forwardSpeed) / maxSpeed : 0;
    // With the default limits, full throttle gives 4200 revolutions at rest and 6000 at maxSpeed.
    // A throttle of 0.1 at rest would give 420 and is raised to the idle 800.
    const float loaded = Clamp(std::abs(throttle) * (0.7f + 0.3f * pace) * maxRPM, minRPM, maxRPM);
    // Out of the water a running engine has no load and races to maxRPM, whatever the throttle.
    const float target = _engineState == State::Starting ? startingRPM
                         : _engineState != State::On     ? 0
                         : Submerged                     ? loaded
                                                         : maxRPM;
    _rpm = engine::SmoothDamp(_rpm, target, _spinVelocity, spinUpTime, Time::PhysicsDelta());
    if (_engineState == State::On) {
        Thrust = 0;
        // An idling engine gives no thrust: with minRPM at 800 it has to turn faster than 801. The
        // zero tests keep the division below and the curve's pace meaningful.
        if ((Submerged || applyThrustWhenAboveWater) && maxRPM != 0 && maxSpeed != 0 && throttle != 0 &&
            std::min(_rpm, maxRPM) > minRPM + 1) {
            // The throttle counts here by its sign alone; its size is already in the revolutions.
            // By default, 4200 revolutions at rest give 0.7 * 1 * 5000 = 3500 newton ahead, and
            // 0.3 of that, 1050, astern.
            Thrust = (throttle > 0 ? 1 : -reverseThrustCoefficient) * _rpm / maxRPM * thrustCurve.At(pace) * maxThrust;
            hull.AddForceAt(ThrustDirection(hull) * Thrust, ThrustPosition(hull));
        }
        // One revolution a minute is 6 degrees a second, so 6000 with a ratio of 0.1 turn the
        // propeller about ten times a second.
        SpinPropeller(propellerTransform, rotationDirection, _rpm * propellerRpmRatio * 6.0012f);
    }
    SoundUpdate();
}

void Engine::SoundUpdate() const {
    // Without a starting sound, the running sound fades in over startDuration instead.
    const bool isStarting = _engineState == State::Starting, isFadingIn = isStarting && !startingSource;
    if (runningSource) {
        const float load = maxRPM != 0 ? engine::Clamp01((Clamp(_rpm, minRPM, maxRPM) - minRPM) / maxRPM) : 0;
        runningSource->SetPitch(std::max(pitch + pitchRange * load, 0.01f));
        runningSource->SetVolume(isFadingIn ? volume * engine::InverseLerp(0, startDuration, PhaseTime())
                                            : volume + volumeRange * load);
    }
    SetPlaying(runningSource, _engineState == State::On || isFadingIn);
    // Left alone once the engine is on, so that a starting sound longer than startDuration can
    // play to its end.
    if (_engineState != State::On) SetPlaying(startingSource, isStarting);
    SetPlaying(stoppingSource, _engineState == State::Stopping);
}

void Rudder::Update(float steering) {
    if (!rudderTransform) return;
    // Full steering to the right aims for -45 degrees by default and gets there from the middle in
    // 2.25 seconds.
    Angle = engine::MoveTowardsAngle(Angle, -steering * maxAngle, rotationSpeed * Time::PhysicsDelta());
    rudderTransform->SetLocalEulerAngles(localRotationAxis * Angle);
}

Vector3 Thruster::WorldPosition(const engine::Body& hull) const { return hull.Position() + hull.Rotation() * position; }

void Thruster::Update(engine::Body& hull, float throttle) {
    // Builds up from nothing to maxThrust in 1 / spinUpSpeed seconds, and takes twice as long from
    // full left to full right.
    thrust = engine::MoveTowards(thrust, -throttle * maxThrust, maxThrust * spinUpSpeed * Time::PhysicsDelta());
    hull.AddForceAt(hull.Rotation() * Vector3::Right * thrust, WorldPosition(hull));
    SpinPropeller(propellerTransform, propellerRotationDirection, propellerRotationSpeed * throttle);
}

// --- Anchor

void Anchor::OnFirstFrame() {
    ParentRigidbody = FindInParents<engine::Body>();
    if (!ParentRigidbody)
        engine::Log::Error(
            "No rigidbody found on object {0} or its parents. Anchor script needs rigidbody to function.",
            Sceneling()->Name());
    if (dropOnStart) Drop();
}

void Anchor::Drop() {
    // Dropping an anchor that is already down keeps the old place; to move it, weigh it first.
    if (std::exchange(m_Dropped, true)) return;
    AnchorPosition = AnchorPoint();
    // Dragging uses the change since the last step, so a distance left from an earlier place would
    // make the new one jump.
    _distance = {};
}

void Anchor::OnPhysicsStep(float) {
    if (!m_Dropped || !ParentRigidbody) return;
    const Vector3 previous = std::exchange(_distance, (AnchorPoint() - AnchorPosition).Flat());
    const float excess = _distance.Length() - zeroForceRadius;
    if (excess < 0) return;
    // Grows with the square of the excess. By default 0.5 metres beyond the radius pull with 250
    // newton, and the limit of 500 is reached at about 0.71 metres.
    const float force = excess * excess * 100 * forceCoefficient;
    m_IsDragging = force > dragForce;
    // Follows the ship by what the distance grew in this step: if it went from 2.8 to 3 metres,
    // the anchor moves 0.2 and the gap is 2.8 again.
    if (m_IsDragging) AnchorPosition += _distance - previous;
    // Acts at the anchor point and not at the centre of mass, so it can also turn the ship towards
    // its anchor.
    ParentRigidbody->AddForceAt(_distance.Unit() * -std::min(force, dragForce), AnchorPoint());
}

}
