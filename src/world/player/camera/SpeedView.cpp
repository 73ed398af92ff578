#include "world/player/camera/SpeedView.h"
#include "engine/render/Camera.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/player/camera/ThirdPersonCamera.h"

namespace App {

using engine::Ref;

static Ref<engine::Camera> s_Widened;
static float s_Degrees = 0; ///< that its view is wider than at rest

static void Widen(const Ref<engine::Camera>& camera, float degrees) {
    if (s_Widened != camera) s_Degrees = 0; // another scene's
    s_Widened = camera;
    if (camera && degrees != s_Degrees) camera->SetFieldOfView(camera->FieldOfView() + degrees - s_Degrees);
    s_Degrees = degrees;
}

void SpeedView::Follow(float speed, float deltaTime) {
    constexpr float From = 4, To = 21, Most = 20, Rate = 14; // metres a second, degrees, degrees a second
    const auto rig = ServiceLocator::Get<ThirdPersonCamera>(false);
    if (!rig || !rig->IsEnabled()) return; // a shot has a view of its own
    const auto camera = ServiceLocator::GetCamera();
    const float now = s_Widened == camera ? s_Degrees : 0;
    Widen(camera, engine::MoveTowards(now, Most * engine::InverseLerp(From, To, speed), Rate * deltaTime));
}

void SpeedView::Reset() { Widen(s_Widened, 0); }

}
