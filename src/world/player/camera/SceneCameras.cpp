/*
 * Holds a scene's own camera off until its scene has loaded, and takes VistorCamera out of use
 * where nothing is followed.
 */
#include "world/player/camera/SceneCameras.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/player/camera/VistorCamera.h"

ENGINE_DESCRIBE(App::SceneCamera) {}
ENGINE_DESCRIBE(App::MenuCameraAdjust) {}
ENGINE_DESCRIBE(App::LootSceneCameraAdjust) {}

namespace App {

void SceneCamera::OnObjectCreated() {
    m_camera = FindComponent<engine::Camera>();
    Switch(false);
}

void SceneCamera::Switch(bool isOn) {
    if (m_camera) m_camera->SetEnabled(isOn);
}

void MenuCameraAdjust::OnObjectCreated() {
    if (const auto camera = ServiceLocator::Get<VistorCamera>(false)) camera->SetEnabled(false);
}

void LootSceneCameraAdjust::OnStartInitialize() {
    if (const auto camera = ServiceLocator::Get<VistorCamera>(false)) camera->Deactivate();
    // Set even when no VistorCamera was found, so a caller waiting for this step can go on.
    m_IsOnStartInitialized = true;
}

}
