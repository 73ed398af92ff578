/*
 * Pitches its object with the tilt of the device at each physics step and can let the player add
 * yaw. Without an AccelerationJoystick the rotation is left alone.
 */
#include "world/player/camera/CameraPositionRotator.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActionsProvider.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/aircraft/AccelerationJoystick.h"

ENGINE_DESCRIBE(App::CameraPositionRotator) {
    ENGINE_FIELD(maxVerticalAngle);
    ENGINE_FIELD(speed);
    ENGINE_FIELD(verticalAngleOffset);
    ENGINE_FIELD(supportYRotation);
}

namespace App {

/// Otherwise its vehicle does.
void CameraPositionRotator::OnObjectCreated() {
    if (!FindInParents<VehicleComponents>()) TakeInput();
}

void CameraPositionRotator::TakeInput() {
    input = ServiceLocator::GetInput();
    accelerationJoystick = ServiceLocator::Get<AccelerationJoystick>(false);
}

void CameraPositionRotator::OnPhysicsStep(float) {
    if (!accelerationJoystick) return;
    // Added to the present yaw, so turns accumulate; without supportYRotation or input it goes
    // back to 0.
    const float yaw =
        supportYRotation && input ? Sceneling()->LocalEulerAngles().y + input->ScreenPadOrStick.GetAxes().y : 0;
    // An axis of 0.5 with a maximum of 50 and an offset of 10 gives 35 degrees.
    Sceneling()->SetLocalEulerAngles(
        {accelerationJoystick->verticalAxis * maxVerticalAngle + verticalAngleOffset, yaw, 0});
}

}
