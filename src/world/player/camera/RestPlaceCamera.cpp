/*
 * Lets the player look around from a fixed seat, optionally carried along by a moving anchor.
 * Activation copies the anchor's pose and reads the sensitivity, so changed settings count from
 * the next activation. Updates then turn the view, and the late frame moves only the position,
 * which keeps that turn.
 */
#include "world/player/camera/RestPlaceCamera.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActionsProvider.h"
#include "foundation/input/touch/ScreenPad.h"
#include "foundation/save/SaveEntities.h"

ENGINE_DESCRIBE(App::RestPlaceCamera) {
    ENGINE_FIELD(clampVerticalAngle);
    type.Order(engine::Hook::LateFrame, 200);
}

namespace App {

void RestPlaceCamera::OnInitialize() { input = ServiceLocator::GetInput(); }

void RestPlaceCamera::OnActivate() {
    if (CameraPosition) Sceneling()->SetPose(CameraPosition->Position(), CameraPosition->Rotation());
    const SettingsSaveEntity& settings = gameplayDirector->Saves()->settingsSave;
    horizontalSensitivity = engine::Clamp01(settings.screenSensitivy);
    // A setting of 0.8 with the axis inverted gives 0.8 across and -0.8 up and down.
    verticalSensitivity = std::min(settings.screenSensitivy, 1.f) * (settings.invertYAxis ? -1.f : 1.f);
}

void RestPlaceCamera::OnUpdate(float) {
    const engine::Vector2 view =
        input ? input->ScreenPadOrStick.GetAxes() * ScreenPad::DegreesPerPixel : engine::Vector2();
    if (view == engine::Vector2()) return;
    engine::Vector3 angles = Sceneling()->EulerAngles();
    // DeltaAngle brings 350 to -10 before the clamp; unconverted, it would jump to the upper
    // limit.
    angles.x = engine::Clamp(engine::DeltaAngle(0, angles.x) - view.y * verticalSensitivity, -clampVerticalAngle,
                             clampVerticalAngle);
    angles.y += view.x * horizontalSensitivity;
    Sceneling()->SetEulerAngles(angles);
}

void RestPlaceCamera::OnLateFrame(float) {
    if (isActive && IsCameraFollow && CameraPosition) Sceneling()->SetPosition(CameraPosition->Position());
}

}
