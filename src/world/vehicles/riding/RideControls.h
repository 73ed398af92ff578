#pragma once
// What the controllers of small vehicles share.
#include "engine/math/Vector.h"

namespace engine {
class Body;
}

namespace App {

class InputActions;

/// On a touch screen without a gamepad.
bool IsTouchSteering();
/// Steering (x) and throttle (y) from the vehicle axes and the D-pad, each -1..1.
engine::Vector2 ReadVehicleAxes(const InputActions& input);
/// The same, but the throttle comes from the movement stick where there is one.
engine::Vector2 ReadStickAxes(const InputActions& input);
/// Metres per second along the body's forward axis.
float ForwardSpeed(const engine::Body& body);
/// In a physics step: sets the roll in degrees and removes the roll rate, which would make the tyres slide.
void HoldRoll(engine::Body& body, float roll = 0);

}
