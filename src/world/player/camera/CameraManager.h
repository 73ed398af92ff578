#pragma once
#include "engine/core/List.h"
#include "foundation/app/gameplay/GameplayManager.h"

namespace App {

class CameraBase;
class CameraSounds;
class ClimbCameraFix;
class GarageCamera;
class ICarousel;
class ShopSounds;
class VehicleComponents;
class VistorCamera;
class WeaponSettingsItem;
class WreckHelper;

/// Owns the scene's camera modes and keeps exactly one of them active: callers choose it when the game's state
/// changes. It is on the object of the scene's camera; the modes are there or on children.
class CameraManager final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(CameraManager)
public:
    void SetPlayerCamera();
    /// Over the hero's shoulder, as his weapon asks for; it may be missing.
    void SetPlayerAimingShootingCamera(const engine::Ref<WeaponSettingsItem>& weapon);
    void SetVehicleCamera(const engine::Ref<VehicleComponents>& vehicle);
    void SetWreckCamera(const engine::Ref<WreckHelper>& wreck);
    /// Off, or without a target, back to the hero.
    void SetWingsuitCamera(bool isOn, const engine::Ref<engine::Sceneling>& target);

    void SetMenuCamera();
    void SetGunShopCamera(const engine::Ref<ICarousel>& carousel);
    void SetClothesShopCamera();
    void SetDogShopCamera();
    void SetHairDressingSaloonCamera();
    void SetHelicopterCamera(const engine::Ref<engine::Sceneling>& target);
    void SetAircraftCamera(const engine::Ref<engine::Sceneling>& target);
    void SetDroneCameraModeCamera(const engine::Ref<engine::Sceneling>& target);
    void SetSkateboardCamera(const engine::Ref<engine::Sceneling>& skateboard);
    /// `isFollowing` for places that move.
    void SetRestPlaceCamera(const engine::Ref<engine::Sceneling>& point, bool isFollowing);
    void SetLockpickingCamera(const engine::Ref<engine::Sceneling>& point);
    /// Both may be left out.
    void SetLootCamera(const engine::Ref<engine::Sceneling>& box, std::optional<float> fieldOfView = {});
    /// Starts at the point.
    engine::Ref<GarageCamera> SetGarageCamera(const engine::Ref<engine::Sceneling>& point);

    /// The wreck of the hero's vehicle is still shown.
    bool RunningWreckCamera();
    /// The first of this class, active or not; nothing when the scene has none.
    template <class T>
    engine::Ref<T> GetCamera() const {
        for (const auto& camera : cameras)
            if (const auto found = camera.template As<T>()) return found;
        return {};
    }

    const engine::Ref<engine::Sceneling>& WeatherHolder() const { return weatherHolder; }
    const engine::Ref<App::ShopSounds>& ShopSounds() const { return shopSounds; }
    const engine::Ref<App::CameraSounds>& CameraSounds() const { return cameraSounds; }
    const engine::Ref<VistorCamera>& VISTORCamera() const { return vistorCamera; }
    /// The slide sound of shops.
    void PlaySlideSound();

    bool CanUpdate() const override { return IsInitialized(); }
    void Update(float deltaTime) override;

protected:
    void OnInitialize() override;
    void OnDeinitialize() override;

private:
    /// `prepare` is called before it becomes active. Of several, the last one is taken.
    template <class T>
    engine::Ref<T> ActivateCamera(const std::function<void(T&)>& prepare = {});
    engine::Ref<VistorCamera> ActivateFollowCamera();

    engine::Ref<engine::Sceneling> weatherHolder; ///< rain and snow fall around it
    engine::Ref<ClimbCameraFix> climbCameraFix;   ///< may be missing
    engine::Vector3 initialPosition;
    engine::Quaternion initialRotation;
    engine::Vector3 m_ViewPosition; ///< this and the next: local, before a screen took the camera
    engine::Quaternion m_ViewRotation;
    engine::Ref<CameraBase> activeCamera; ///< nothing until somebody chooses
    engine::Ref<App::ShopSounds> shopSounds;
    engine::List<engine::Ref<CameraBase>> cameras;
    engine::Ref<App::CameraSounds> cameraSounds;
    engine::Ref<VistorCamera> vistorCamera;
};

}
