/*
 * Sums up the shakes of a frame, moves the main camera by them after the late phase and puts it
 * back at the sound phase. Apply stores the resting local pose in shared state, and Undo needs it.
 */
#include "engine/effects/CameraShake.h"
#include "engine/loop/Loop.h"
#include "engine/render/Camera.h"

namespace engine {

namespace {

Vector3 s_Offset, s_Degrees;
Ref<Sceneling> s_Shaken;
Vector3 s_RestPosition; ///< local, like the next
Quaternion s_RestRotation;

void Apply(float) {
    // Taken out before the early returns, so shakes without a camera do not pile up.
    const Vector3 offset = std::exchange(s_Offset, {}), degrees = std::exchange(s_Degrees, {});
    if (offset == Vector3::Zero && degrees == Vector3::Zero) return;
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return;
    s_Shaken = camera->Sceneling();
    s_RestPosition = s_Shaken->LocalPosition();
    s_RestRotation = s_Shaken->LocalRotation();
    s_Shaken->SetPose(s_Shaken->Position() + offset, s_Shaken->Rotation() * Quaternion::Euler(degrees));
}

void Undo(float) {
    // Empty when nothing was shaken; then the camera is left alone.
    if (const Ref<Sceneling> camera = std::exchange(s_Shaken, {}))
        camera->SetLocalPose(s_RestPosition, s_RestRotation, camera->LocalScale());
}

const AtPhase s_Apply(Phase::AfterLate, "camera shake", Apply, 1000);
const AtPhase s_Undo(Phase::Sound, "camera shake undone", Undo, -2000);

}

void CameraShake::Add(Vector3 offset, Vector3 degrees) {
    s_Offset += offset;
    s_Degrees += degrees;
}

}
