#include "world/player/camera/ClimbCameraFix.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActionsProvider.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/CharacterControl.h"
#include "world/player/ClimbController.h"
#include "world/player/FlyController.h"
#include "world/player/GlideController.h"
#include "world/player/PlayerAnimatorHandler.h"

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

/// Who looked up while he climbed, or aimed his rope, would not see himself behind the edge of the roof.
void ClimbCameraFix::LookOverEdge(const PlayerAgent& player, float deltaTime) {
    constexpr float Down = 12, Speed = 90, LongEnough = 1.5f; // degrees, and a second; seconds
    const bool isOnWay = player.ClimbController()->Running() || player.PlayerAnimatorHandler()->PullToRope();
    if (isOnWay)
        m_SinceClimb = 0;
    else if (touched)
        m_SinceClimb = LongEnough;
    if (m_SinceClimb >= LongEnough || isOnWay) return;
    m_SinceClimb += deltaTime;
    const auto view = Sceneling()->Parent();
    const engine::Vector3 angles = view->EulerAngles();
    const float pitch = engine::DeltaAngle(0, angles.x);
    if (pitch < Down && player.CharacterControl()->Grounded())
        view->SetEulerAngles({engine::MoveTowards(pitch, Down, Speed * deltaTime), angles.y, angles.z});
}

/// Who dived or fell looks at the ground before his feet, until the player looks elsewhere.
void ClimbCameraFix::LookUpAfterDive(const PlayerAgent& player, float deltaTime) {
    constexpr float Down = 20, Speed = 60, LongEnough = 1.5f; // degrees, and a second; seconds
    constexpr float Falling = -15;                            // metres a second: no jump
    const auto isOn = [](const auto& mode) { return mode && mode->Running(); };
    if (isOn(player.FlyController()) || isOn(player.GlideController()) || player.Rigidbody()->Velocity().y < Falling)
        m_SinceDive = 0;
    else if (player.CharacterControl()->Grounded())
        m_SinceDive += deltaTime;
    else
        return;
    if (input->ScreenPadOrStick.GetAxes() != engine::Vector2() && m_SinceDive > 0) m_SinceDive = LongEnough;
    if (m_SinceDive == 0 || m_SinceDive >= LongEnough) return;
    const auto view = Sceneling()->Parent();
    const engine::Vector3 angles = view->EulerAngles();
    if (const float pitch = engine::DeltaAngle(0, angles.x); pitch > Down)
        view->SetEulerAngles({engine::MoveTowards(pitch, Down, Speed * deltaTime), angles.y, angles.z});
}

bool ClimbCameraFix::CanUpdate() const {
    return isInitialized && input && gameplayDirector && gameplayDirector->IsGameRunning() &&
           gameplayDirector->Player() && gameplayDirector->Player()->ClimbController();
}

void ClimbCameraFix::Update(float deltaTime) {
    const bool isTouched = input->ScreenPadOrStick.Touched();
    if (isTouched && !touched) blocked = true;
    touched = isTouched;
    const auto player = gameplayDirector->Player();
    LookOverEdge(*player, deltaTime);
    LookUpAfterDive(*player, deltaTime);
    if (std::exchange(firstFrame, false) || !player->ClimbController()->Running()) return;
    if (!touched && input->Joystick.GetAxes() != engine::Vector2()) blocked = false;
    if (blocked) return badAngleTimer.Stop();

    const auto view = Sceneling()->Parent();
    const engine::Vector3 angles = view->EulerAngles();
    const float wanted = player->Sceneling()->EulerAngles().y;
    if (std::abs(engine::DeltaAngle(angles.y, wanted)) <= maxAngle)
        badAngleTimer.Stop();
    else if (!badAngleTimer.Running())
        badAngleTimer.Run(angleFixDelay);
    else if (badAngleTimer.Done())
        view->SetEulerAngles(
            {angles.x, engine::MoveTowardsAngle(angles.y, wanted, angleFixSpeed * deltaTime), angles.z});
}

}
