/*
 * Drives the wings' animator from the flight parameters, and picks a new random idle state every
 * ten seconds.
 */
#include "world/player/WingsAnimationHandler.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"

ENGINE_DESCRIBE(App::WingsAnimationHandler) { ENGINE_FIELD(wingsAnimator); }

namespace App {

constexpr float RestSeconds = 10;

void WingsAnimationHandler::OnInitialize(const engine::Ref<Agent>&) { RandomTimer.Run(RestSeconds); }

void WingsAnimationHandler::OnUpdate(float) {
    if (RandomTimer.Done()) {
        SetRandomState(engine::Random::Range(0, 2));
        RandomTimer.Run(RestSeconds);
    }
    // Only tells level flight from vertical: FlyY of -0.5 and of 0.5 both give 1.
    SetFlyUpDown(FlyY() == 0 ? 0 : 1);
    const float speed = FlyX() != 0 || FlyY() != 0 || FlyZ() != 0 ? 1.5f : 1;
    if (wingsAnimator->Speed() != speed) wingsAnimator->SetSpeed(speed);
}

}
