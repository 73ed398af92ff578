/*
 * Switches the scene's camera from one mode to another and passes updates to the chosen one alone.
 * OnInitialize has to run first, since it collects the modes that ActivateCamera searches. Each
 * Set method goes through ActivateCamera, which picks a mode by its class; the target is handed
 * over just before or just after the mode starts. Views of the hero, his vehicle, a wreck or a
 * wingsuit share one VistorCamera and differ in what it is told to follow. The pose held before a
 * screen is kept and put back afterwards.
 */
#include "world/player/camera/CameraManager.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/SoundSettings.h"
#include "foundation/sound/CameraSounds.h"
#include "foundation/sound/ShopSounds.h"
#include "world/player/camera/ChaseCameras.h"
#include "world/player/camera/ClimbCameraFix.h"
#include "world/player/camera/GarageCamera.h"
#include "world/player/camera/RestPlaceCamera.h"
#include "world/player/camera/ShopCameras.h"
#include "world/player/camera/SkateboardCamera.h"
#include "world/player/camera/VistorCamera.h"
#include "world/weapons/RecoilWithCamera.h"

ENGINE_DESCRIBE(App::CameraManager) { ENGINE_FIELD(weatherHolder); }

namespace App {

using engine::Ref;

void CameraManager::OnInitialize() {
    // Emptied first, so that initializing again does not list a camera twice. The order in the
    // list matters: GetCamera returns the first match, ActivateCamera takes the last.
    cameras.Clear();
    Sceneling()->FindAllInChildren(cameras);
    climbCameraFix = FindComponent<ClimbCameraFix>();
    if (climbCameraFix) climbCameraFix->Initialize(m_GameplayDirector);
    for (const auto& camera : cameras) camera->Initialize(m_GameplayDirector);
    shopSounds = FindInChildren<App::ShopSounds>();
    cameraSounds = FindComponent<App::CameraSounds>();
    // The pose that SetMenuCamera goes back to, wherever the modes have moved the camera since.
    initialPosition = Position();
    initialRotation = Sceneling()->Rotation();
}

void CameraManager::OnDeinitialize() {
    for (const auto& camera : cameras) camera->Deinitialize();
}

void CameraManager::Update(float deltaTime) {
    if (activeCamera) activeCamera->UpdateCamera(deltaTime);
}

// When the scene has no T, the other modes are still deactivated and activeCamera stays empty, so
// Update does nothing until the next choice. `prepare` is not kept after the call, so it may
// capture by reference.
template <class T>
Ref<T> CameraManager::ActivateCamera(const std::function<void(T&)>& prepare) {
    const auto next = GetCamera<T>();
    const auto recoil = next && next->IsOfScreen() ? ServiceLocator::Get<RecoilWithCamera>(false) : nullptr;
    if (recoil) recoil->Deactivate(); // while the game stands still it would go on turning the camera
    const auto before = std::exchange(activeCamera, {});
    // Going from one screen straight to another skips this, so the pose from before the first
    // screen survives until a mode without a screen returns.
    if (before && !before->IsOfScreen()) {
        m_ViewPosition = Sceneling()->LocalPosition();
        m_ViewRotation = Sceneling()->LocalRotation();
    }
    Ref<T> chosen;
    for (const auto& camera : cameras) {
        const auto found = camera.As<T>();
        if (!found) {
            camera->Deactivate();
            continue;
        }
        if (prepare) prepare(*found);
        chosen = found;
    }
    if (chosen) {
        // Put back before Activate, so that the mode starts from the view the player left and not
        // from where the screen had the camera.
        if (before && before->IsOfScreen() && !chosen->IsOfScreen()) {
            Sceneling()->SetLocalPosition(m_ViewPosition);
            Sceneling()->SetLocalRotation(m_ViewRotation);
        }
        activeCamera = chosen;
        chosen->Activate();
    }
    return chosen;
}

Ref<VistorCamera> CameraManager::ActivateFollowCamera() { return vistorCamera = ActivateCamera<VistorCamera>(); }

void CameraManager::SetPlayerCamera() {
    // Has to be read first: ActivateFollowCamera replaces activeCamera.
    const bool wasDirected = activeCamera.As<SkateboardCamera>() || activeCamera.As<ChaseCamera>();
    if (!ActivateFollowCamera()) return;
    vistorCamera->SetPlayer();
    if (wasDirected) vistorCamera->LevelView();
}

void CameraManager::SetPlayerAimingShootingCamera(const Ref<WeaponSettingsItem>& weapon) {
    if (ActivateFollowCamera()) vistorCamera->SetPlayerAimingShooting(weapon);
}

void CameraManager::SetVehicleCamera(const Ref<VehicleComponents>& vehicle) {
    if (ActivateFollowCamera()) vistorCamera->SetVehicle(vehicle);
}

void CameraManager::SetWreckCamera(const Ref<WreckHelper>& wreck) {
    if (ActivateFollowCamera()) vistorCamera->SetWreck(wreck);
}

void CameraManager::SetWingsuitCamera(bool isOn, const Ref<engine::Sceneling>& target) {
    if (!ActivateFollowCamera()) return;
    if (isOn && target) return vistorCamera->SetWingsuit(target);
    vistorCamera->ResetFollowYaw();
    SetPlayerCamera();
}

void CameraManager::SetMenuCamera() {
    ActivateCamera<MainMenuCamera>();
    // Only after the switch, because ActivateCamera may still have to save the pose that this
    // overwrites.
    Sceneling()->SetPose(initialPosition, initialRotation);
}

void CameraManager::SetGunShopCamera(const Ref<ICarousel>& carousel) {
    if (const auto camera = ActivateCamera<GunShopCamera>()) camera->sliderControl = carousel;
}

void CameraManager::SetClothesShopCamera() { ActivateCamera<ClothesShopCamera>(); }
void CameraManager::SetDogShopCamera() { ActivateCamera<DogShopCamera>(); }
void CameraManager::SetHairDressingSaloonCamera() { ActivateCamera<HairDressingSaloonCamera>(); }

void CameraManager::SetHelicopterCamera(const Ref<engine::Sceneling>& target) {
    if (const auto camera = ActivateCamera<HelicopterCamera>()) camera->targetPosition = target;
}

void CameraManager::SetAircraftCamera(const Ref<engine::Sceneling>& target) {
    if (const auto camera = ActivateCamera<AirplaneCamera>()) camera->Target = target;
}

void CameraManager::SetDroneCameraModeCamera(const Ref<engine::Sceneling>& target) {
    if (const auto camera = ActivateCamera<DroneCameraModeCamera>()) camera->Target = target;
}

void CameraManager::SetSkateboardCamera(const Ref<engine::Sceneling>& skateboard) {
    // Connected through `prepare`, so that the camera has its skateboard by the time Activate
    // runs.
    ActivateCamera<SkateboardCamera>([&](SkateboardCamera& camera) { camera.Connect(skateboard); });
}

void CameraManager::SetRestPlaceCamera(const Ref<engine::Sceneling>& point, bool isFollowing) {
    ActivateCamera<RestPlaceCamera>([&](RestPlaceCamera& camera) {
        camera.IsCameraFollow = isFollowing;
        camera.CameraPosition = point;
    });
}

void CameraManager::SetLockpickingCamera(const Ref<engine::Sceneling>& point) {
    ActivateCamera<LockpickingCamera>([&](LockpickingCamera& camera) { camera.CameraPosition = point; });
}

void CameraManager::SetLootCamera(const Ref<engine::Sceneling>& box, std::optional<float> fieldOfView) {
    const auto camera = ActivateCamera<LootCamera>();
    if (!camera) return;
    if (box) camera->SetPosition(box);
    // Asks whether a value was given, not which: 0 is passed on too.
    if (fieldOfView) camera->SetFov(*fieldOfView);
}

Ref<GarageCamera> CameraManager::SetGarageCamera(const Ref<engine::Sceneling>& point) {
    const auto camera = ActivateCamera<GarageCamera>();
    // The point must exist whenever the scene has a GarageCamera.
    if (camera) camera->Sceneling()->SetPose(point->Position(), engine::Quaternion::Look(point->Forward()));
    return camera;
}

// Changes state as well: with another mode active it empties vistorCamera, and VISTORCamera()
// returns nothing until the follow camera is chosen again.
bool CameraManager::RunningWreckCamera() {
    vistorCamera = activeCamera.As<VistorCamera>();
    return vistorCamera && vistorCamera->TargetingWreck();
}

void CameraManager::PlaySlideSound() {
    if (cameraSounds) cameraSounds->PlayOneShot(SettingsManager::SoundSettings()->ShopSettings.Slide, 1);
}

}
