/*
 * Tilts its object with the acceleration joystick and, if enabled, turns it with the screen pad or
 * stick. TakeInput fetches both sources, and until it has found a joystick the physics step
 * changes nothing.
 */
#include "player/camera/CameraPositionRotator.h"
#include "app/messaging/ServiceLocator.h"
#include "engine/core/Describe.h"
#include "input/InputActionsProvider.h"
#include "vehicles/Controllers.h"
#include "vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::CameraPositionRotator) {
    type.Field("maxVerticalAngle", &CameraPositionRotator::maxVerticalAngle);
    type.Field("speed", &CameraPositionRotator::speed);
    type.Field("verticalAngleOffset", &CameraPositionRotator::verticalAngleOffset);
    type.Field("supportYRotation", &CameraPositionRotator::supportYRotation);
}

namespace App {

/// Otherwise its vehicle does.
void CameraPositionRotator::OnObjectCreated() { if (!FindInParents<VehicleComponents>()) TakeInput(); }

void CameraPositionRotator::TakeInput() {
    input = ServiceLocator::GetInput();
    accelerationJoystick = ServiceLocator::Get<AccelerationJoystick>(false);
}

void CameraPositionRotator::OnPhysicsStep(float) {
    if (!accelerationJoystick) return;
    // Yaw builds up from the current angle, step by step; without support or input it is set to 0.
    const float yaw = supportYRotation && input ? Sceneling()->LocalEulerAngles().y + input->ScreenPadOrStick.GetAxes().y : 0;
    // Pitch is absolute, not accumulated: an axis of 0.5, a maximum of 30 and an offset of 10 give
    // 25 degrees.
    Sceneling()->SetLocalEulerAngles({accelerationJoystick->verticalAxis * maxVerticalAngle + verticalAngleOffset, yaw, 0});
}

}
