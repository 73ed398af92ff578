/*
 * Plays authored shots with the scene's camera and hands it back afterwards. Play stores the
 * camera's state if no other shot runs, starts the clock and applies a first step; later steps
 * come from the late frame, or from physics for a moving-target shot that asks for it. The
 * subclasses place the camera, while the base turns it, zooms and keeps ThirdPersonCamera
 * disabled. Stop is the common end for the timer, the message, the disabling of the component and
 * the clock. All shots share one count, and the last to stop restores the camera.
 */
#include "world/player/camera/CameraAnimations.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/render/Camera.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/player/camera/ViewAngle.h"
#include "world/player/camera/VistorCamera.h"
#include "world/population/SpawnPoint.h"

ENGINE_DESCRIBE(App::CameraAnimationBase) {
    ENGINE_FIELD(Loop);
    ENGINE_FIELD(Duration);
    ENGINE_FIELD(LookAtTarget);
    ENGINE_FIELD(PlayOnEnable);
    ENGINE_FIELD(dynamicZooming);
    ENGINE_FIELD(dynamicZoomingDistanceMultiplier);
    ENGINE_FIELD(minFov);
    type.Event("OnAnimationFinished", &CameraAnimationBase::OnAnimationFinished);
    type.Operation("Play", &CameraAnimationBase::Play);
    type.Operation("Stop", &CameraAnimationBase::Stop);
    type.Order(engine::Hook::LateFrame, 210); // after all other cameras
}
ENGINE_DESCRIBE(App::CameraSimpleLerp) {
    ENGINE_FIELD(pointA);
    ENGINE_FIELD(pointB);
    ENGINE_FIELD(animationCurve);
}
ENGINE_DESCRIBE(App::CameraMovingTargetLerp) {
    ENGINE_FIELD(targetStart);
    ENGINE_FIELD(targetFinish);
    ENGINE_FIELD(targetCurve);
    ENGINE_FIELD(useFixedUpdate);
}
ENGINE_DESCRIBE(App::CameraRotateAround) {
    ENGINE_FIELD(pivotPoint);
    ENGINE_FIELD(distanceFromPivot);
    ENGINE_FIELD(cameraHeight);
    ENGINE_FIELD(rotationSpeed);
}

namespace App {

using engine::Lerp, engine::Vector3;

CameraAnimationBase::Before CameraAnimationBase::s_Before;

void CameraAnimationBase::OnObjectCreated() {
    ServiceLocator::SubscribeMessage(MessageID::GameEvents::StopAllCamerasAnimations, this,
                                     &CameraAnimationBase::StopByMessage);
}

void CameraAnimationBase::OnObjectEnabled() {
    if (PlayOnEnable && !isPlaying) Play();
}

void CameraAnimationBase::Play() {
    if (!IsActiveAndEnabled()) return; // nothing would move or restore the camera
    camera = ServiceLocator::GetCamera();
    cameraController = ServiceLocator::Get<ThirdPersonCamera>(false);
    ViewAngle::Reset();
    // A shot counts once, however often Play restarts it. With two shots running the count is 2;
    // the second must not save the camera, as it would store a pose the first has already changed.
    if (!std::exchange(isPlaying, true) && s_Before.shots++ == 0 && camera)
        s_Before = {1, camera->Sceneling()->LocalPosition(), camera->Sceneling()->LocalRotation(),
                    camera->FieldOfView()};
    initFov = s_Before.fieldOfView;
    time = 0;
    // Without this a restart would be cut short by the timer of the run before.
    m_End.Cancel();
    if (!Loop) m_End = CallLater(Duration, [this] { Stop(); });
    // A step of zero shows the first pose at once. It may already end the shot, as with a Duration
    // of 0, hence the test that follows.
    UpdateAnimation(0);
    if (isPlaying) LookAt(1); // from where it now stands, as time may stand still from here on
}

void CameraAnimationBase::LookAt(float share) {
    if (!camera || !LookAtTarget) return;
    engine::Sceneling& eye = *camera->Sceneling();
    const Vector3 way = LookAtTarget->Position() - eye.Position();
    // Below 0.6 the target lies more than about 53 degrees off the line of sight; the view then
    // snaps to it instead of turning by the share.
    const bool isFarOff = engine::Dot(eye.Forward(), way.Unit()) < 0.6f;
    eye.SetRotation(engine::Slerp(eye.Rotation(), engine::Quaternion::Look(way), isFarOff ? 1 : share));
}

void CameraAnimationBase::UpdateAnimation(float deltaTime) {
    if (!camera || !cameraController) return;
    // Repeated in each step, in case other code has enabled the controller again during the shot.
    cameraController->SetEnabled(false);
    // In a dialogue time all but stands still, and whatever else has turned the camera is undone at once.
    LookAt(engine::Time::Scale() < 0.1f ? 1 : 2 * deltaTime);
    if (!Loop) time += deltaTime;
    if (!Loop && time >= Duration) return Stop();
    if (dynamicZooming && LookAtTarget) Zoom(deltaTime);
}

// The angle shrinks with the square of the distance: from 60 degrees, with a multiplier of 0.2, a
// target 10 m away asks for 60 - 100 * 0.2 = 40. The lens only eases towards that, and never gets
// narrower than minFov.
void CameraAnimationBase::Zoom(float deltaTime) {
    const float away = (LookAtTarget->Position() - camera->Sceneling()->Position()).LengthSquared();
    const float angle =
        Lerp(camera->FieldOfView(), initFov - away * dynamicZoomingDistanceMultiplier, 0.3f * deltaTime);
    camera->SetFieldOfView(engine::Clamp(angle, minFov, 90));
}

void CameraAnimationBase::GiveBack() {
    if (camera) {
        camera->Sceneling()->SetLocalPosition(s_Before.position);
        camera->Sceneling()->SetLocalRotation(s_Before.rotation);
        camera->SetFieldOfView(s_Before.fieldOfView);
    }
    // The active camera may have changed meanwhile.
    const auto follow = ServiceLocator::Get<VistorCamera>(false);
    if (!cameraController) return;
    // If another camera mode has taken over, the follow controller stays off, or both would move
    // the camera.
    cameraController->SetEnabled(!follow || follow->IsActive());
    if (cameraController->IsActiveAndEnabled()) cameraController->ShowNow();
}

// Several ends may meet in one shot; the exchange lets only the first through, so the shared count
// drops once. Listeners are told last, when a new Play can start from a restored camera.
void CameraAnimationBase::Stop() {
    if (!std::exchange(isPlaying, false)) return;
    m_End.Cancel();
    if (--s_Before.shots == 0) GiveBack();
    OnAnimationFinished.Raise();
}

void CameraSimpleLerp::Play() {
    CameraAnimationBase::Play();
    if (isPlaying && camera && !LookAtTarget && pointA) camera->Sceneling()->SetRotation(pointA->Rotation());
}

// The caller must have checked the camera. At 1.5 s of a 6 s shot the curve is read at 0.25; the
// lower bound on Duration avoids a division by zero.
void CameraSimpleLerp::Move() {
    if (pointA && pointB)
        camera->Sceneling()->SetPosition(
            Lerp(pointA->Position(), pointB->Position(), animationCurve.At(time / std::max(Duration, 0.001f))));
}

void CameraSimpleLerp::UpdateAnimation(float deltaTime) {
    CameraAnimationBase::UpdateAnimation(deltaTime);
    // The base may just have stopped the shot and restored the camera, which a further move would
    // spoil.
    if (isPlaying && camera) Move();
}

// Does not call the base step, so dynamic zooming has no effect here, and the clock also runs in a
// looping shot, which starts over once Duration has passed.
void CameraMovingTargetLerp::UpdateAnimation(float deltaTime) {
    if (!camera) return;
    if (cameraController) cameraController->SetEnabled(false);
    time += deltaTime;
    if (!pointA)
        if (const auto spawn = ServiceLocator::Get<PlayerAgentSpawnPoint>(false)) pointA = spawn->Sceneling();
    Move();
    if (LookAtTarget && targetStart && targetFinish)
        LookAtTarget->SetPosition(
            Lerp(targetStart->Position(), targetFinish->Position(), targetCurve.At(time / std::max(Duration, 0.001f))));
    // Comes after both the camera and the target have moved, so the view fits their new places.
    LookAt(1);
    if (time <= Duration) return;
    if (Loop)
        time = 0;
    else
        Stop();
}

// The point must exist before the base's Play, whose first step would otherwise stop the shot. It
// is placed anew each time, by default 5 m above the pivot and 10 m behind.
void CameraRotateAround::Play() {
    if (!pivotPoint) return;
    if (!cameraPoint) cameraPoint = engine::Sceneling::Create("CameraPoint", pivotPoint);
    cameraPoint->SetLocalPosition({0, cameraHeight, -distanceFromPivot});
    if (!LookAtTarget) LookAtTarget = pivotPoint;
    CameraAnimationBase::Play();
}

void CameraRotateAround::UpdateAnimation(float deltaTime) {
    if (!pivotPoint || !cameraPoint) return Stop();
    // The camera follows the point but is no child of it, so that it survives the pivot's destruction.
    if (camera) camera->Sceneling()->SetPosition(cameraPoint->Position());
    CameraAnimationBase::UpdateAnimation(deltaTime);
    // The point turns along as the pivot's child, and the camera takes its new place in the next
    // step. At 5 degrees a second a circle lasts 72 s.
    if (isPlaying) pivotPoint->Rotate({0, rotationSpeed * deltaTime, 0}, false);
}

}
