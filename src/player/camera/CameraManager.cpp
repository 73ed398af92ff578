/*
 * Keeps the cameras found among its children and lets one at a time be the active one, which
 * Update then drives. The setters for player, aiming, vehicle, wreck and wingsuit all activate the
 * follow camera first and then tell it what to follow. OnInitialize must have filled the camera
 * list before any of them can find a camera.
 */
#include "player/camera/CameraManager.h"
#include "agents/CameraSounds.h"
#include "app/gameplay/GameplayDirector.h"
#include "engine/core/Describe.h"
#include "player/camera/VistorCamera.h"
#include "settings/SettingsManager.h"
#include "settings/catalogues/SoundSettings.h"
#include "shop/ShopSounds.h"

ENGINE_DESCRIBE(App::CameraManager) { type.Field("weatherHolder", &CameraManager::weatherHolder); }

namespace App {

using engine::Ref;

void CameraManager::OnInitialize() {
    // Drops the cameras of an earlier initialization before the search fills the list.
    cameras.Clear();
    Sceneling()->FindAllInChildren(cameras);
    for (const auto& camera : cameras) camera->Initialize(m_GameplayDirector);
    shopSounds = FindInChildren<App::ShopSounds>();
    cameraSounds = FindComponent<App::CameraSounds>();
    initialPosition = Position();
    initialRotation = Sceneling()->Rotation();
}

void CameraManager::OnDeinitialize() {
    for (const auto& camera : cameras) camera->Deinitialize();
}

void CameraManager::Update(float deltaTime) {
    if (activeCamera) activeCamera->UpdateCamera(deltaTime);
}

template <class T>
Ref<T> CameraManager::ActivateCamera(const std::function<void(T&)>& prepare) {
    // Cleared first, so that without a match Update drives no camera at all.
    activeCamera = {};
    Ref<T> chosen;
    for (const auto& camera : cameras) {
        const auto found = camera.As<T>();
        if (!found) {
            camera->Deactivate();
            continue;
        }
        // Runs before Activate, so the camera starts with its settings already in place.
        if (prepare) prepare(*found);
        // If several cameras match, the last one in the list is activated.
        chosen = found;
    }
    if (chosen) {
        activeCamera = chosen;
        chosen->Activate();
    }
    return chosen;
}

// Also stores the result, which is null when no VistorCamera exists; the setters below test it
// before use.
Ref<VistorCamera> CameraManager::ActivateFollowCamera() { return vistorCamera = ActivateCamera<VistorCamera>(); }

void CameraManager::SetPlayerCamera() { if (ActivateFollowCamera()) vistorCamera->SetPlayer(); }

void CameraManager::SetPlayerAimingShootingCamera(const Ref<WeaponSettingsItem>& weapon) {
    if (ActivateFollowCamera()) vistorCamera->SetPlayerAimingShooting(weapon);
}

void CameraManager::SetVehicleCamera(const Ref<VehicleComponents>& vehicle) { if (ActivateFollowCamera()) vistorCamera->SetVehicle(vehicle); }

void CameraManager::SetWreckCamera(const Ref<WreckHelper>& wreck) { if (ActivateFollowCamera()) vistorCamera->SetWreck(wreck); }

void CameraManager::SetWingsuitCamera(bool isOn, const Ref<engine::Sceneling>& target) {
    if (!ActivateFollowCamera()) return;
    // Being on without a target counts as off and falls through to the player camera.
    if (isOn && target) return vistorCamera->SetWingsuit(target);
    vistorCamera->ResetFollowYaw();
    SetPlayerCamera();
}

bool CameraManager::RunningWreckCamera() {
    // Refreshes the stored pointer as well: it becomes null if the active camera is of another
    // type.
    vistorCamera = activeCamera.As<VistorCamera>();
    return vistorCamera && vistorCamera->TargetingWreck();
}

void CameraManager::PlaySlideSound() { if (cameraSounds) cameraSounds->PlayOneShot(SettingsManager::SoundSettings()->ShopSettings.Slide, 1); }

}
