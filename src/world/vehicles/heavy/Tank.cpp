/*
 * Drives a tank on tracks, with its sound and visible wheels, and switches tanks between parked
 * and piloted. `TankManager::Active` gates the player's input and the engine sound. In each
 * physics step the input reaches `TankController::Move`, which sets a torque on every wheel,
 * counts those on the ground and turns the hull directly if enough of them touch it. `SpinWheels`
 * then updates one rotation per track, which `TankWheel` copies to the wheels one sees. A tank
 * with `HasTires` has no track controller in its manager and is driven through its vehicle modes
 * instead.
 */
#include "world/vehicles/heavy/Tank.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Contact.h"
#include "engine/physics/Wheel.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "world/characters/damage/Health.h"
#include "world/vehicles/ITankTowerControl.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/drivers/CabinDrivers.h"

namespace App {

using engine::Quaternion, engine::Ref, engine::Vector3;

// --- Manager

void TankManager::OnObjectCreated() {
    if (!HasTires) tankController = FindComponent<TankController>();
    towerControl = FindInChildren<ITankTowerControl>();
    m_Rigidbody = FindComponent<engine::Body>();
    // Comes last because it uses the controller and the tower found above.
    Deactivate(); // a parked tank neither rolls nor follows the crosshair
}

void TankManager::OnPhysicsStep(float) { LastVelocity = m_Rigidbody->Velocity(); }

void TankManager::Activate() {
    Active = true;
    if (HasTires)
        vehicle->VehicleModesHandler->SetMode(VehicleMode::Player);
    else
        tankController->SetEnabled(true);
    towerControl->SetState(TankTowerState::PlayerControl);
}

void TankManager::Deactivate() {
    Active = false;
    if (!HasTires) tankController->SetEnabled(false);
    towerControl->SetState(TankTowerState::Stay);
}

Ref<TransformableObject> TankManager::TransformableObject() const { return FindComponent<App::TransformableObject>(); }

void TankManager::Initialize(const Object& owner, const Ref<VehicleComponents>& hub) {
    const auto transformable = TransformableObject();
    if (!transformable) return;
    const auto onPlayEffect = [this](const std::string&) {
        SetActive(false);
        Deactivate();
    };
    // Holds its own copy of `owner`, since the effect ends after this call has returned and the
    // parameter is gone.
    const auto onEffectEnd = [owner] { owner->FindComponent<TankDriver>()->SetTransformableDriver(false, true, {}); };
    transformable->Initialize(onPlayEffect, onEffectEnd, hub, owner);
}

void TankManager::Activate(const Object& owner, const Ref<VehicleComponents>& hub, const TransformableSettings&) {
    const auto driver = owner->FindComponent<TankDriver>();
    // The driver gets its vehicle first, so that `ActivateDriver` already has it to work with.
    driver->SetTransformableDriver(true, true, hub);
    driver->ActivateDriver();
}

// --- Tracks

void TankController::OnObjectCreated() {
    tankManager = FindComponent<TankManager>();
    m_vehicle = FindComponent<VehicleComponents>();
    _rigidbody = FindComponent<engine::Body>();
    leftWheelCollidersParent->FindAllInChildren(leftWheelColliders, true);
    rightWheelCollidersParent->FindAllInChildren(rightWheelColliders, true);
    // Circumference in world units, hence the scale: a radius of 0.5 at scale 1 gives about 3.14.
    wheelPerimeter = referenceWheel->Radius() * 2 * engine::Pi * referenceWheel->Sceneling()->Scale().x;
    _rigidbody->SetCenterOfMass(centerOfMass->LocalPosition());
    _rigidbody->SetInertia(innertiaTensor);
    // Parked from the start, before any input arrives.
    SetParkingBrake(maxBrakeTorque);
}

void TankController::OnObjectDisabled() {
    SetParkingBrake(maxBrakeTorque);
    if (m_MovementAudio) m_MovementAudio->Stop();
}

void TankController::SetParkingBrake(float torque) {
    for (const Wheels& wheels : {leftWheelColliders, rightWheelColliders, Wheels{leftIdlerWheel, rightIdlerWheel}})
        for (const auto& wheel : wheels)
            if (wheel) wheel->SetMotorTorque(0); // or it would drive on alone
    for (const auto& wheel : leftWheelColliders) wheel->SetBrakeTorque(torque);
}

// Expects `v` and `h` from -1 to 1 and one call per physics step. The wheels only push; the turn
// is a torque on the hull.
void TankController::Move(float v, float h) {
    constexpr float ReferenceStep = 0.04f; // seconds
    if (m_vehicle->health->Dead()) return;
    EngineAudio(v, h);
    // Signed speed along the hull in km/h: 10 m/s forward is 36, and reversing is negative.
    const float speed = Dot(_rigidbody->Velocity(), _rigidbody->Rotation() * Vector3::Forward) * 3.6f;
    const float expectedRpm = (wheelPerimeter > 0 ? speed / wheelPerimeter * 60 : 0) + 500;
    // Both tracks are driven here, and the counts of their grounded wheels are sorted, so the test
    // below need not ask which side is which.
    const auto [fewer, more] = std::minmax({DriveTrack(leftWheelColliders, v, speed, expectedRpm),
                                            DriveTrack(rightWheelColliders, v, speed, expectedRpm)});
    ProccessWheel(*leftIdlerWheel, v, speed, expectedRpm);
    ProccessWheel(*rightIdlerWheel, v, speed, expectedRpm);
    // Turning needs a grounded wheel on both sides and three on one of them. Counts of 4 and 2
    // turn with half the grip, 3 and 3 with all of it, and 5 and 0 not at all.
    if (fewer >= 1 && more >= 3) {
        const float grip = fewer >= 3 ? 1 : 0.5f;
        const float steer = engine::Lerp(minimalSteerSpeed, steerSpeed, SteerFactor(speed));
        // Scaled by the step length, so the turn per second does not depend on the physics rate: a
        // step of 0.02 seconds adds half as much as one of 0.04, twice as often.
        _rigidbody->AddLocalTorque(Vector3::Up * (steer * h * grip * engine::Time::PhysicsDelta() / ReferenceStep),
                                   engine::Push::VelocityChange);
    }
    SpinWheels(speed, h);
}

// Applies no force: it only plays the sound and spins the wheels to match a movement made
// elsewhere. Here `v` is in m/s, as the conversion to km/h shows.
void TankController::MoveAI(float v, float h) {
    EngineAudio(v, h);
    SpinWheels(v * 3.6f, h);
}

int TankController::DriveTrack(const Wheels& wheels, float v, float speed, float expectedRpm) const {
    int grounded = 0;
    for (const auto& wheel : wheels) {
        grounded += wheel->IsGrounded();
        ProccessWheel(*wheel, v, speed, expectedRpm);
    }
    return grounded;
}

void TankController::ProccessWheel(engine::Wheel& wheel, float v, float speed, float expectedRpm) const {
    constexpr float SlipRange = 3000; // rpm over which a spinning wheel loses its torque
    // The limit cuts the motor but does not brake, so a tank may still roll faster downhill.
    const bool isTooFast = v > 0 ? speed > maxSpeed : speed < -maxBackwardSpeed;
    // With 700 rpm expected, a wheel at 2200 is 1500 over and loses half its torque; at 3700 it
    // has none left. Reversing has no such limit.
    const float slip = v > 0 ? engine::Clamp01((wheel.Rpm() - expectedRpm) / SlipRange) : 0;
    wheel.SetMotorTorque(isTooFast ? 0 : maxMotorTorque * v * (1 - slip));
    // Without throttle the tank coasts until it is slower than `autoBrakeSpeed`, then the brake
    // holds it, also on a slope.
    wheel.SetBrakeTorque(v == 0 && std::abs(speed) < autoBrakeSpeed ? maxBrakeTorque : 0);
}

// 1 at a standstill, falling to 0 at `maxSpeed`: with a maximum of 40, a speed of 10 gives 0.75.
// Both the steering and the difference between the tracks fade with it.
float TankController::SteerFactor(float speed) const { return engine::InverseLerp(maxSpeed, 0, std::abs(speed)); }

// Takes km/h. At a standstill with `h` at 1 the speed part is 0, so the left wheels spin forwards
// and the right ones backwards, as on a tank that turns on the spot.
void TankController::SpinWheels(float speed, float h) {
    const float difference = SteerFactor(speed) * h * asymetricSpeedDistance;
    LeftWheelRotationSpeed = wheelRotationRatio * (speed + difference);
    RightWheelRotationSpeed = wheelRotationRatio * (speed - difference);
    const auto spin = [](Quaternion& rotation, float rate) {
        // Normalized each time, or rounding errors would add up over many steps and distort the
        // rotation.
        rotation = (rotation * Quaternion::Euler(engine::Time::PhysicsDelta() * rate, 0, 0)).Normalized();
    };
    spin(LeftWheelRotation, LeftWheelRotationSpeed);
    spin(RightWheelRotation, RightWheelRotationSpeed);
}

void TankController::EngineAudio(float v, float h) const {
    engine::AudioSource& source = *m_MovementAudio;
    if (!tankManager->Active) return source.Stop();
    const float amount = v > h ? std::abs(v) : std::abs(h);
    const bool isIdle = std::max(std::abs(v), std::abs(h)) < 0.1f;
    if (const auto& clip = isIdle ? m_EngineIdling : m_EngineDriving; source.Clip() != clip) source.SetClip(clip);
    // `m_PitchRange` is the share of the gap closed by each call. While driving, a pitch of 1 with
    // a goal of 1.5 and a share of 0.1 moves to 1.05.
    source.SetPitch(isIdle ? engine::Lerp(source.Pitch() - amount, m_OriginalPitch, m_PitchRange)
                           : engine::Lerp(source.Pitch(), m_OriginalPitch + amount, m_PitchRange));
    if (!source.IsPlaying()) source.Play();
}

/// Feeds the steering keys, the stick and the D-pad to the tracks.
class PlayerTankController final : public engine::Component {
    ENGINE_TYPE(PlayerTankController)
private:
    void OnObjectCreated() override {
        tankManager = FindComponent<TankManager>();
        tankController = FindComponent<TankController>();
    }

    void OnPhysicsStep(float) override {
        // Disabling `TankController` does not stop direct calls to it, and `Move` would overwrite
        // the parking brake.
        if (!tankManager->Active) return;
        const auto input = ServiceLocator::GetInput();
        const engine::Vector2 pad = input->DPadJoystick.GetAxes();
        float v = input->VehicleVertical.GetAxis() + pad.y;
        if (!InputModeProvider::IsMobilePlatform() || InputHelperManager::IsGamepad()) v += input->Joystick.GetAxes().y;
        // Several devices add up, so a key and the D-pad together could give 2; the clamp brings
        // that back to 1.
        tankController->Move(engine::Clamp(v, -1, 1), engine::Clamp(input->VehicleHorizontal.GetAxis() + pad.x, -1, 1));
    }

    Ref<TankManager> tankManager;
    Ref<TankController> tankController;
};

/// A visible road wheel: it follows the suspension of its collider and spins with its track.
class TankWheel final : public engine::Component {
    ENGINE_TYPE(TankWheel)
private:
    void OnPhysicsStep(float) override {
        // A wheel without a collider keeps its place and just spins.
        if (wheelCollider) {
            Vector3 position;
            Quaternion rotation;
            wheelCollider->WorldPose(position, rotation);
            Sceneling()->SetPosition(position + Sceneling()->Parent()->DirectionToWorld(offset));
        }
        // The collider's own rotation is ignored, so the wheels of one side turn in step even when
        // some of them slip or hang in the air.
        Sceneling()->SetLocalRotation(isLeft ? tankController->LeftWheelRotation : tankController->RightWheelRotation);
    }

    bool isLeft = false;
    Ref<TankController> tankController;
    Ref<engine::Wheel> wheelCollider; ///< may be missing
    Vector3 offset;                   ///< metres, in its parent's axes
};

}

ENGINE_DESCRIBE(App::TankManager) {
    ENGINE_FIELD(HasMinigun);
    ENGINE_FIELD(HasRockets);
    ENGINE_FIELD(HasTires);
}
ENGINE_DESCRIBE(App::TankController) {
    ENGINE_FIELD(leftWheelCollidersParent);
    ENGINE_FIELD(rightWheelCollidersParent);
    ENGINE_FIELD(leftIdlerWheel);
    ENGINE_FIELD(rightIdlerWheel);
    ENGINE_FIELD(maxMotorTorque);
    ENGINE_FIELD(maxBrakeTorque);
    // In km/h, like `maxBackwardSpeed` and `autoBrakeSpeed`, because they are compared with a
    // converted speed. The backward limit is given as a positive number.
    ENGINE_FIELD(maxSpeed);
    ENGINE_FIELD(maxBackwardSpeed);
    ENGINE_FIELD(autoBrakeSpeed);
    ENGINE_FIELD(referenceWheel);
    ENGINE_FIELD(wheelRotationRatio);
    ENGINE_FIELD(asymetricSpeedDistance);
    ENGINE_FIELD(steerSpeed);
    ENGINE_FIELD(minimalSteerSpeed);
    ENGINE_FIELD(centerOfMass);
    ENGINE_FIELD(innertiaTensor);
    ENGINE_FIELD(m_MovementAudio);
    ENGINE_FIELD(m_EngineIdling);
    ENGINE_FIELD(m_EngineDriving);
    ENGINE_FIELD(m_PitchRange);
    ENGINE_FIELD(m_OriginalPitch);
}
ENGINE_DESCRIBE(App::PlayerTankController) {}
ENGINE_DESCRIBE(App::TankWheel) {
    ENGINE_FIELD(isLeft);
    ENGINE_FIELD(tankController);
    ENGINE_FIELD(wheelCollider);
    ENGINE_FIELD(offset);
}
