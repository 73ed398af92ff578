/*
 * Turns the player's stick, second axis and device tilt into helicopter flight. In each physics
 * step the controller reads the input and passes a direction and a turn to the controls, which
 * push and yaw the body. The tilt component reads the same stick and tilt on its own, but leans
 * just the model, so the body that flies stays level. Enabling or disabling the controller also
 * switches the guns and the layer of the colliders.
 */
#include "world/vehicles/aircraft/HelicopterController.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "foundation/app/Layers.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/aircraft/AccelerationJoystick.h"
#include "world/weapons/mounted/PlayerGunHandle.h"

ENGINE_DESCRIBE(App::HelicopterControls) {
    ENGINE_FIELD(maxForce);
    ENGINE_FIELD(maxTorque);
}
ENGINE_DESCRIBE(App::HelicopterController) { ENGINE_FIELD(mainColliders); }
ENGINE_DESCRIBE(App::TiltController) {
    ENGINE_FIELD(maxHorizontalAngle);
    ENGINE_FIELD(maxVerticalAngle);
    ENGINE_FIELD(verticalAngleOffset);
    ENGINE_FIELD(speed);
}

namespace App {

using engine::Quaternion, engine::Ref, engine::Vector2, engine::Vector3;

void HelicopterControls::OnInitialize() { _rigidbody = FindComponent<engine::Body>(); }

void HelicopterControls::Move(Vector3 direction, float turn) {
    // Only long vectors are cut: a diagonal (1, 0, 1) shrinks from 1.41 to 1, while a half-pressed
    // stick keeps its half thrust and zero is never normalised.
    if (direction.Length() > 1) direction = direction.Unit();
    // Given as an acceleration, so the body's mass makes no difference.
    _rigidbody->AddLocalForce(direction * maxForce, engine::Push::Acceleration);
    // No step time is involved: a turn of 0.5 adds 5 degrees in each step, so the turning rate
    // depends on the physics rate.
    const float yaw = _rigidbody->Rotation().EulerAngles().y + maxTorque * turn;
    // Pitch and roll are set to 0 here, which undoes any tilt from collisions. The position is
    // passed on unchanged.
    _rigidbody->MoveTo(_rigidbody->Position(), Quaternion::Euler(0, yaw, 0));
}

void HelicopterController::OnInitialize() {
    input = ServiceLocator::GetInput();
    controls = FindComponent<HelicopterControls>();
    accelerationJoystick = ServiceLocator::Get<AccelerationJoystick>();
}

void HelicopterController::OnSpawn() { SetCollidersLayer(Layers::Impact); }

void HelicopterController::SetCollidersLayer(int layer) {
    for (const auto& object : mainColliders)
        if (object) object->SetLayer(layer);
}

// Uses nothing that OnInitialize sets, so it doesn't depend on whether the object is enabled
// before or after that.
void HelicopterController::SetFlown(bool isFlown) {
    engine::List<Ref<PlayerGunHandle>> guns;
    Sceneling()->FindAllInChildren(guns, true);
    for (const auto& gun : guns) gun->SetEnabled(isFlown);
    SetCollidersLayer(isFlown ? Layers::Player : Layers::Impact);
}

void HelicopterController::OnPhysicsStep(float) {
    if (!isInitialized || !vehicle->driver) return;
    const Vector2 stick = input->Joystick.GetAxes();
    // Device tilt counts only while flying forward. With a full forward stick and an axis of 1,
    // the 25 degree turn leaves 0.91 of the thrust forward and puts 0.42 into climb or dive.
    const float angle = stick.y > 0 ? accelerationJoystick->GetVerticalAxis() * MaxVerticalAngle : 0;
    controls->Move(Quaternion::Euler(angle, 0, 0) * Vector3{stick.x, 0, stick.y}, input->ScreenPadOrStick.GetAxes().x);
}

void TiltController::OnObjectCreated() {
    // Under a vehicle, its VehicleComponents is left to call Initialize; a model standing alone
    // does it here.
    if (!FindInParents<VehicleComponents>()) Initialize();
}

void TiltController::Initialize() {
    if (std::exchange(isInitialized, true)) return;
    input = ServiceLocator::GetInput();
    accelerationJoystick = ServiceLocator::Get<AccelerationJoystick>();
}

void TiltController::OnPhysicsStep(float step) {
    if (!input || !accelerationJoystick) return;
    const Vector2 stick = input->Joystick.GetAxes();
    // Has its own maximum, separate from the controller's MaxVerticalAngle, so the visible lean
    // and the real flight angle can be tuned apart.
    const float dive = stick.y > 0 ? accelerationJoystick->GetVerticalAxis() * maxVerticalAngle : 0;
    // Full forward with an axis of 0.5 gives 1 * (10 + 10) = 20 degrees of pitch; full backward
    // gives -10, as dive is then 0.
    const Quaternion target =
        Quaternion::Euler(stick.y * (verticalAngleOffset + dive), 0, -stick.x * maxHorizontalAngle);
    // Turns at a limited rate, so that a jump of the stick doesn't snap the model: at 50 degrees
    // per second, a step of 0.02 seconds moves it by at most 1 degree.
    Sceneling()->SetLocalRotation(engine::RotateTowards(Sceneling()->LocalRotation(), target, speed * step));
}

}
