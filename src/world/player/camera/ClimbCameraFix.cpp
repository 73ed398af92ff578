/*
 * Turns this object's parent around the vertical axis towards the climbing player's heading, once
 * the two have differed by more than maxAngle for angleFixDelay. CanUpdate has to hold before
 * Update runs, which uses the input, director and player unchecked. A new touch blocks the turning
 * until the joystick moves without one.
 */
#include "world/player/camera/ClimbCameraFix.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActionsProvider.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/ClimbController.h"

ENGINE_DESCRIBE(App::ClimbCameraFix) {
    ENGINE_FIELD(maxAngle);
    ENGINE_FIELD(angleFixSpeed);
    ENGINE_FIELD(angleFixDelay);
}

namespace App {

void ClimbCameraFix::Initialize(const engine::Ref<GameplayDirector>& director) {
    gameplayDirector = director;
    input = ServiceLocator::GetInput();
    isInitialized = true;
}

bool ClimbCameraFix::CanUpdate() const {
    return isInitialized && input && gameplayDirector && gameplayDirector->IsGameRunning() &&
           gameplayDirector->Player() && gameplayDirector->Player()->ClimbController();
}

void ClimbCameraFix::Update(float deltaTime) {
    const bool isTouched = input->ScreenPadOrStick.Touched();
    // Noted even while he isn't climbing, so a touch begun before the climb blocks too.
    if (isTouched && !touched) blocked = true;
    touched = isTouched;
    const auto player = gameplayDirector->Player();
    if (std::exchange(firstFrame, false) || !player->ClimbController()->Running()) return;
    if (!touched && input->Joystick.GetAxes() != engine::Vector2()) blocked = false;
    if (blocked) return badAngleTimer.Stop();

    const auto view = Sceneling()->Parent();
    const engine::Vector3 angles = view->EulerAngles();
    const float wanted = player->Sceneling()->EulerAngles().y;
    // The difference wraps: a view at 350 and a hero at 60 are 70 degrees apart, within the
    // default 85.
    if (std::abs(engine::DeltaAngle(angles.y, wanted)) <= maxAngle)
        badAngleTimer.Stop();
    else if (!badAngleTimer.Running())
        badAngleTimer.Run(angleFixDelay);
    else if (badAngleTimer.Done())
        view->SetEulerAngles(
            {angles.x, engine::MoveTowardsAngle(angles.y, wanted, angleFixSpeed * deltaTime), angles.z});
}

}
