#include "world/player/camera/RestPlaceCamera.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActionsProvider.h"
#include "foundation/input/touch/ScreenPad.h"
#include "foundation/save/SaveEntities.h"
#include "world/characters/PlayerAgent.h"

ENGINE_DESCRIBE(App::RestPlaceCamera) {
    ENGINE_FIELD(clampVerticalAngle);
    type.Order(engine::Hook::LateFrame, 200);
}

namespace App {

using engine::Quaternion, engine::Vector3;

void RestPlaceCamera::OnInitialize() { input = ServiceLocator::GetInput(); }

void RestPlaceCamera::OnActivate() {
    if (CameraPosition) Sceneling()->SetPose(CameraPosition->Position(), CameraPosition->Rotation());
    constexpr float HeadHeight = 1.3f; // metres, of who sits
    const auto hero = gameplayDirector->Player();
    m_Middle = hero ? hero->Position() + Vector3::Up * HeadHeight : Sceneling()->Position();
    m_Offset = Quaternion::Euler(0, -Sceneling()->EulerAngles().y, 0) * (Sceneling()->Position() - m_Middle);
    const SettingsSaveEntity& settings = gameplayDirector->Saves()->settingsSave;
    horizontalSensitivity = engine::Clamp01(settings.screenSensitivy);
    verticalSensitivity = std::min(settings.screenSensitivy, 1.f) * (settings.invertYAxis ? -1.f : 1.f);
}

void RestPlaceCamera::OnUpdate(float) {
    const engine::Vector2 view =
        input ? input->ScreenPadOrStick.GetAxes() * ScreenPad::DegreesPerPixel : engine::Vector2();
    if (view == engine::Vector2()) return;
    constexpr float MostUp = 16, MostDown = 30; // degrees: the hero's head stays in the picture
    const float up = IsCameraFollow ? clampVerticalAngle : std::min(clampVerticalAngle, MostUp),
                down = IsCameraFollow ? clampVerticalAngle : std::min(clampVerticalAngle, MostDown);
    Vector3 angles = Sceneling()->EulerAngles();
    angles.x = engine::Clamp(engine::DeltaAngle(0, angles.x) - view.y * verticalSensitivity, -up, down);
    const float yaw = angles.y + view.x * horizontalSensitivity;
    if (IsCameraFollow) {
        angles.y = yaw;
    } else if (const auto eye = EyeAt(yaw)) {
        Sceneling()->SetPosition(*eye);
        angles.y = yaw;
    }
    Sceneling()->SetEulerAngles(angles);
}

/// Around the hero, who keeps his place in the picture; nearer before a wall, and nothing where that leaves no room.
std::optional<Vector3> RestPlaceCamera::EyeAt(float yaw) const {
    constexpr float Radius = 0.2f, Nearest = 1.3f, Narrow = 1.2f; // metres; one sees past what is narrow
    const Vector3 offset = Quaternion::Euler(0, yaw, 0) * m_Offset;
    const float length = offset.Length();
    std::array<engine::RayHit, 16> hits;
    const int count =
        engine::Physics::CastSphere(hits, m_Middle, Radius, offset.Unit(), length, {.hitsTriggers = false});
    for (const engine::RayHit& hit : std::span(hits).first(size_t(count))) {
        const Vector3 size = hit.collider->WorldBounds().Size();
        if (hit.body || std::max(size.x, size.z) < Narrow) continue;
        if (hit.distance < std::min(Nearest, length)) return {};
        return m_Middle + offset.Unit() * hit.distance;
    }
    return m_Middle + offset;
}

void RestPlaceCamera::OnLateFrame(float) {
    if (isActive && IsCameraFollow && CameraPosition) Sceneling()->SetPosition(CameraPosition->Position());
}

}
