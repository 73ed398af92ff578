/*
 * Orbits the camera around a target by drag or stick, or glides it to a new place. SetCamera comes
 * first, as OnUpdate returns at once while the target is zero. While a glide lasts, pushes move
 * nothing; otherwise Move turns them into speeds that rotate the camera. Both ways end in
 * ClampHeight, and both run on unscaled time.
 */
#include "world/player/camera/GarageCamera.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActionsProvider.h"
#include "foundation/input/touch/ScreenPad.h"

ENGINE_DESCRIBE(App::GarageCamera) {
    ENGINE_FIELD(m_FarClipPlane);
    ENGINE_FIELD(speed);
    ENGINE_FIELD(lerpPositionSpeed);
    ENGINE_FIELD(lerpRotationSpeed);
    ENGINE_FIELD(deceleration);
    ENGINE_FIELD(verticalAngleLimit);
    ENGINE_FIELD(cameraY_ClampLimit);
}

namespace App {

using engine::Vector3;

void GarageCamera::OnInitialize() { input = ServiceLocator::GetInput(); }
void GarageCamera::OnActivate() { m_FarView.Begin(FindComponent<engine::Camera>(), m_FarClipPlane); }

void GarageCamera::SetCamera(Vector3 target, float distance, bool isGliding) {
    targetPosition = target;
    lookDir = target - Sceneling()->Position();
    // With 4 metres of flat distance y is at most -1, about 14 degrees downwards.
    lookDir.y = std::min(lookDir.y, -0.25f * lookDir.Flat().Length()); // from above, also after a smaller model
    initPosition = target - lookDir.Unit() * distance;
    lerping = isGliding;
    if (isGliding) return;
    Sceneling()->SetPose(initPosition, engine::Quaternion::Look(lookDir));
    // Adds no turn of its own, but brings a pitch beyond the limits back to the nearer one.
    TurnUp(0);
}

void GarageCamera::OnUpdate(float) {
    if (targetPosition == Vector3() || !input) return;
    const float deltaTime = engine::Time::UnscaledDelta();
    engine::Vector2 push = input->ScreenPad.GetAxes() * ScreenPad::DegreesPerPixel;
    isTouched = input->ScreenPad.Touched();
    if (input->Aim.GetButton()) {
        // Sticks set a speed, drags a distance.
        push = input->RightStick.GetAxes() * (10 * 60 * deltaTime);
        isTouched = true;
    }
    if (lerping) return Glide(deltaTime);
    horizontalMove = Move(horizontalMove, push.x, deltaTime);
    verticalMove = Move(verticalMove, -push.y, deltaTime);
    const float frames = deltaTime * 60;
    if (horizontalMove != 0) Sceneling()->RotateAround(targetPosition, Vector3::Up, horizontalMove * frames);
    if (verticalMove != 0) TurnUp(verticalMove * frames);
    ClampHeight();
}

float GarageCamera::Move(float last, float push, float deltaTime) const {
    // OnUpdate multiplies the result by 60 * deltaTime, so the frame rate cancels out. With speed
    // 10 a push of 6 gives 1 at 1/60 s and 0.5 at 1/30 s: one degree either way. A zero deltaTime
    // would divide by zero and takes the other branch.
    return push != 0 && deltaTime > 0 ? speed * push / (60 * 60 * deltaTime)
                                      : engine::MoveTowards(last, 0, deceleration * deltaTime);
}

/// Clamped to the limits; from beyond them it moves back.
void GarageCamera::TurnUp(float degrees) {
    // Made signed first, as an angle of 355 means -5. From pitch 40, a request for 10 more turns
    // only 5 at a limit of 45.
    const float pitch = engine::DeltaAngle(0, Sceneling()->EulerAngles().x);
    const float turn = engine::Clamp(pitch + degrees, verticalAngleLimit.x, verticalAngleLimit.y) - pitch;
    if (turn != 0) Sceneling()->RotateAround(targetPosition, Sceneling()->Right(), turn);
}

void GarageCamera::Glide(float deltaTime) {
    const Vector3 position = Sceneling()->Position();
    // Height is left out: ClampHeight may hold the eye away from the goal's height, and the glide
    // would never end.
    if ((position - initPosition).Flat().Length() > 0.02f) {
        Sceneling()->SetPosition(engine::Lerp(position, initPosition, deltaTime * lerpPositionSpeed));
        Sceneling()->SetForward(engine::RotateTowards(Sceneling()->Forward(), lookDir.Unit(),
                                                      deltaTime * lerpRotationSpeed * engine::ToDegrees));
    } else {
        Sceneling()->SetPosition(initPosition);
        lerping = false;
    }
    ClampHeight();
}

void GarageCamera::ClampHeight() {
    Vector3 position = Sceneling()->Position();
    // With the default limits a height of 301 becomes 299; the rotation stays as it is.
    position.y = engine::Clamp(position.y, cameraY_ClampLimit.x, cameraY_ClampLimit.y);
    Sceneling()->SetPosition(position);
}

}
