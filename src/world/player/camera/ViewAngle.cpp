#include "world/player/camera/ViewAngle.h"
#include "engine/render/Camera.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/player/camera/ThirdPersonCamera.h"

namespace App {

using engine::Ref;

static Ref<engine::Camera> s_Camera;
static float s_Angle = 0;                  ///< degrees, as set last
static float s_ForSpeed = 0, s_ForAim = 0; ///< degrees of it

/// The main camera, while the rig has it: a shot has a view of its own.
static Ref<engine::Camera> Take() {
    const auto rig = ServiceLocator::Get<ThirdPersonCamera>(false);
    const auto camera = rig && rig->IsEnabled() ? ServiceLocator::GetCamera() : nullptr;
    if (!camera) return nullptr;
    if (s_Camera != camera || camera->FieldOfView() != s_Angle) s_ForSpeed = s_ForAim = 0; // somebody else set it
    s_Camera = camera;
    s_Angle = camera->FieldOfView();
    return camera;
}

static void Change(float& part, float degrees) {
    if (degrees == part) return;
    s_Camera->SetFieldOfView(s_Angle + degrees - part);
    s_Angle = s_Camera->FieldOfView();
    part = degrees;
}

void ViewAngle::FollowSpeed(float speed, float deltaTime) {
    constexpr float From = 4, To = 27, Most = 27, Rate = 14; // metres a second, degrees, degrees a second
    if (Take())
        Change(s_ForSpeed,
               engine::MoveTowards(s_ForSpeed, Most * engine::InverseLerp(From, To, speed), Rate * deltaTime));
}

void ViewAngle::FollowAim(bool isAiming, float deltaTime) {
    constexpr float Narrower = 15, Rate = 70; // degrees, and a second
    if (Take()) Change(s_ForAim, engine::MoveTowards(s_ForAim, isAiming ? -Narrower : 0, Rate * deltaTime));
}

void ViewAngle::Reset() {
    if (!s_Camera || s_Camera->FieldOfView() != s_Angle) return;
    Change(s_ForSpeed, 0);
    Change(s_ForAim, 0);
}

}
