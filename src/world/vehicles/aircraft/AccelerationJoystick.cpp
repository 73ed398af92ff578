/*
 * Adds the vertical input of the screen pad or stick to a stored axis on each physics step,
 * clamped to -1..1. Nothing here returns it to zero.
 */
#include "world/vehicles/aircraft/AccelerationJoystick.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/save/SaveEntities.h"

ENGINE_DESCRIBE(App::AccelerationJoystick) { ENGINE_FIELD(maxVerticalDeviceAngle); }

namespace App {

void AccelerationJoystick::OnFirstFrame() {
    input = ServiceLocator::GetInput();
    gameplayDirector = ServiceLocator::Get<GameplayDirector>(false);
}

void AccelerationJoystick::OnPhysicsStep(float) {
    // The last test guards the division below.
    if (!input || !gameplayDirector || !gameplayDirector->Scene() || maxVerticalDeviceAngle == 0) return;
    const auto saves = gameplayDirector->Saves();
    const float sign = saves && saves->settingsSave.invertYAxis ? -1 : 1;
    const float change = input->ScreenPadOrStick.GetAxes().y * sign / maxVerticalDeviceAngle;
    // Subtracted because positive is down: with a divisor of 10, an input of 5 lowers the axis by
    // 0.5, or raises it when the player has inverted the axis.
    verticalAxis = engine::Clamp(verticalAxis - change, -1, 1);
}

}
