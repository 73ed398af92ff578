/*
 * Follows a skateboard from behind, with the player's own look added on top. Connect must supply
 * the board before activation. Each late frame sets the rotator's local look, eases its parent
 * helper towards the heading that suits the ride, then probes for obstacles behind and places the
 * camera at the distance found. The helper carries the board's position and the eased heading, the
 * rotator only the player's offset, so either can change without disturbing the other.
 */
#include "world/player/camera/SkateboardCamera.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActionsProvider.h"
#include "foundation/input/touch/ScreenPad.h"
#include "foundation/save/SaveEntities.h"
#include "world/player/camera/VistorInputSource.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/boards/PlayerSkateboardController.h"

ENGINE_DESCRIBE(App::SkateboardCamera) {
    ENGINE_FIELD(minDistance);
    ENGINE_FIELD(maxDistance);
    ENGINE_FIELD(changeDistanceSpeed);
    ENGINE_FIELD(mask);
    ENGINE_FIELD(castRadius);
    ENGINE_FIELD(yOffset);
    ENGINE_FIELD(maxAirYDirection);
    ENGINE_FIELD(maxYSpeed);
    ENGINE_FIELD(maxSpeed);
    ENGINE_FIELD(rotationSpeed);
    ENGINE_FIELD(inputSource);
    ENGINE_FIELD(maxXAngle);
    ENGINE_FIELD(minXAngle);
    type.Order(engine::Hook::LateFrame, 200);
}

namespace App {

using engine::Clamp01, engine::Lerp, engine::Quaternion, engine::Vector3;

void SkateboardCamera::OnInitialize() {
    input = ServiceLocator::GetInput();
    targetHelper = engine::Sceneling::Create("_AdaptiveCameraHelper_");
    // A child of the helper, so its local angles are the player's look relative to the followed
    // heading.
    rotator = engine::Sceneling::Create("_Rotator_", targetHelper);
    if (inputSource) inputSource->Initialize(gameplayDirector->Saves());
}

void SkateboardCamera::Connect(const engine::Ref<engine::Sceneling>& skateboard) {
    target = skateboard;
    // Cleared first, so that colliders of an earlier board are not ignored by the probe.
    targetColliders.Clear();
    const auto modes = skateboard->FindComponent<StreetVehicleModesHelper>();
    if (modes && modes->playerStateColliders) modes->playerStateColliders->FindAllInChildren(targetColliders, true);
    skateboardController = skateboard->FindComponent<PlayerSkateboardController>();
    // The board must have both this body and the controller, or OnLateFrame leaves the camera
    // still.
    targetRigidbody = skateboard->FindComponent<engine::Body>();
}

void SkateboardCamera::OnActivate() {
    if (!target) return;
    // Starts from the camera's present rotation and distance, so the view eases over from there.
    targetHelper->SetPose(target->Position(), Sceneling()->Rotation());
    rotator->SetLocalRotation({});
    currentDistance = (Sceneling()->Position() - LookPoint()).Length();
}

// A point yOffset above the rotator and the given distance behind it, in the rotator's own axes.
Vector3 SkateboardCamera::LookPoint(float behind) const { return rotator->PointToWorld({0, yOffset, -behind}); }

void SkateboardCamera::OnLateFrame(float deltaTime) {
    if (!isActive || !target || !skateboardController || !targetRigidbody) return;
    // The order matters: the probe and the final pose both use the rotator's world pose, so its
    // look and the helper's must be set before them.
    UpdateRotator(deltaTime);
    targetHelper->SetPose(target->Position(),
                          engine::Slerp(targetHelper->Rotation(), WantedRotation(), rotationSpeed * deltaTime));
    const float distance = ProbeDistance();
    // Comes closer at once, so that an obstacle does not hide the board, but moves away again
    // gradually.
    currentDistance = distance < currentDistance
                          ? distance
                          : engine::MoveTowards(currentDistance, distance, changeDistanceSpeed * deltaTime);
    Sceneling()->SetPose(LookPoint(currentDistance), rotator->Rotation());
}

Quaternion SkateboardCamera::WantedRotation() const {
    if (skateboardController->IsVertJumping) return Quaternion::Look(Vector3::Down, skateboardController->VertNormal);
    const Vector3 ahead = target->Forward() * float(skateboardController->Direction);
    // Halving the rise and doubling the upright part soften slopes: a climb of 45 degrees is
    // viewed at about 27.
    Vector3 up = target->Up(), look{ahead.x, ahead.y * 0.5f, ahead.z};
    up.y *= 2;
    if (skateboardController->InAir) {
        const Vector3 velocity = targetRigidbody->Velocity(), flight = velocity.Unit();
        // Maps vertical speed to 0..1: falling at maxYSpeed gives 0, level flight 0.5, rising at
        // maxYSpeed 1. The 2 * rise - 1 below turns these into -1, 0 and 1.
        const float rise = Clamp01((velocity.y + maxYSpeed) / maxYSpeed * 0.5f),
                    speed = Clamp01(velocity.Length() / maxSpeed);
        // Below this the sideways motion is too small to give a direction, so the board's heading
        // stays the base.
        if (velocity.Flat().Length() >= 0.05f) look = velocity.Flat();
        look = {Lerp(look.x, flight.x, speed), Lerp(look.y, maxAirYDirection * (2 * rise - 1), speed),
                Lerp(look.z, flight.z, speed)};
    }
    return Quaternion::Look(look.Unit(), up.Unit());
}

float SkateboardCamera::ProbeDistance() const {
    // The probe runs this much further than the camera may go, and the same amount is taken off
    // its result. With an offset of 0.5 and a radius of 0.2, a hit at 3 puts the camera at 2.7.
    const float shorter = BackWallOffset - castRadius;
    std::array<engine::RayHit, 15> hits;
    const int count =
        engine::Physics::CastSphere(hits, LookPoint(), castRadius, -rotator->Forward(), maxDistance + shorter,
                                    {.layers = mask, .hitsTriggers = false, .blocksSight = true});
    if (count == 0) return maxDistance;
    float distance = maxDistance + shorter;
    // Goes backwards so that the hit with the lowest index outside the board's colliders has the
    // last word. If all hits are the board's own, the full length stands and maxDistance results.
    for (int i = count; i-- > 0;)
        if (const engine::RayHit& hit = hits[size_t(i)]; !targetColliders.Contains(hit.collider))
            distance = hit.distance;
    // The lower bound is raised by the same amount, so the result is never below minDistance.
    return std::max(distance, minDistance + shorter) - shorter;
}

void SkateboardCamera::UpdateRotator(float deltaTime) {
    const Vector3 angles = rotator->LocalEulerAngles();
    // Brings angles to the signed range, 350 to -10, so that easing to 0 takes the short way and
    // the pitch limits work.
    float pitch = engine::DeltaAngle(0, angles.x), yaw = engine::DeltaAngle(0, angles.y), roll = 0;
    const float share = rotationSpeed * deltaTime;
    // On a keyboard that action is bound to the movement keys, which push and steer the board.
    if (input && input->RightStick.Touched() && !input->KeyboardJoystick.Touched()) {
        const engine::Vector2 stick = input->RightStick.GetAxes();
        // The stick sets an angle to hold, not a turning speed: -1, 0 and 1 aim at -150, 0 and 150
        // degrees.
        yaw = Lerp(yaw, Clamp01((stick.x + 1) / 2) * 300 - 150, share);
        pitch = Lerp(pitch, Lerp(maxXAngle, minXAngle, (stick.y + 1) / 2), share);
    } else if (input && inputSource && input->ScreenPad.Touched()) {
        // Dragging adds to the present angles instead, and only the pitch is limited.
        pitch = engine::Clamp(pitch - inputSource->ViewY() * ScreenPad::DegreesPerPixel, minXAngle, maxXAngle);
        yaw += inputSource->ViewX() * ScreenPad::DegreesPerPixel;
        roll = angles.z;
    } else {
        // Untouched, the view drifts back behind the board.
        pitch = Lerp(pitch, 0, share);
        yaw = Lerp(yaw, 0, share);
    }
    rotator->SetLocalEulerAngles({pitch, yaw, roll});
}

}
