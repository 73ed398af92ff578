#pragma once
#include "world/player/camera/CameraBase.h"
#include "world/player/camera/FarView.h"

namespace App {

enum class ClothesKind : int32_t;
class DressStand;
class ICarousel;
class PlayerAgent;

/// The main menu.
class MainMenuCamera final : public CameraBase {
    ENGINE_TYPE(MainMenuCamera)
private:
    void OnActivate() override;
    void OnDeactivate() override { m_FarView.End(); }

    float m_FarClipPlane = 1300; ///< metres
    FarView m_FarView;
};

/// Frames the hero on the stand where he tries on clothes: his head, his back, or all of him.
class ClothesShopCamera final : public CameraBase {
    ENGINE_TYPE(ClothesShopCamera)
public:
    bool IsOfScreen() const override { return true; }
    void SetClothesKind(ClothesKind kind, const engine::Ref<PlayerAgent>& hero);

    engine::Ref<App::DressStand> DressStand;

private:
    void OnActivate() override;
    void OnUpdate(float) override;
    void OnDeactivate() override;
    engine::Ref<engine::Sceneling> Point() const;
    void TurnPlayer();

    float m_FarClipPlane = 1300;            ///< metres, in the menu
    float m_DirectionLightRotation_Y = 200; ///< degrees: the menu's sun falls on the hero's face
    float m_DefaultDirectionLightRotation_Y = 0;
    float speed = 5, rotationSpeed = 100; ///< metres and degrees a second
    ClothesKind clothesKind{};
    engine::Ref<PlayerAgent> player;
    engine::Ref<engine::Sceneling> m_Light; ///< while it is turned
    FarView m_FarView;
};

/// Glides along a shelf of guns.
class GunShopCamera final : public CameraBase {
    ENGINE_TYPE(GunShopCamera)
public:
    bool IsOfScreen() const override { return true; }
    engine::Ref<ICarousel> sliderControl;

private:
    void OnActivate() override;
    void OnUpdate(float) override;
    void OnDeactivate() override;

    float speed = 5, rotationSpeed = 20; ///< metres and degrees a second
    engine::Ref<engine::Sceneling> initPosition;
    engine::Ref<engine::Sceneling> m_Lamp; ///< shines on what it shows; may be missing
};

class DogShopCamera final : public CameraBase {
    ENGINE_TYPE(DogShopCamera)
public:
    bool IsOfScreen() const override { return true; }

private:
    void OnActivate() override;
    engine::Ref<engine::Sceneling> initPosition;
};

class HairDressingSaloonCamera final : public CameraBase {
    ENGINE_TYPE(HairDressingSaloonCamera)
public:
    bool IsOfScreen() const override { return true; }
    /// Glides there.
    void SetCamera(engine::Vector3 position, engine::Vector3 direction);
    /// Is there.
    void SetCamera(engine::Vector3 position, engine::Quaternion rotation) { Sceneling()->SetPose(position, rotation); }

private:
    void OnUpdate(float deltaTime) override;

    float speed = 5;                                ///< metres a second
    engine::Vector3 targetPosition, targetRotation; ///< the second is a direction
};

class LockpickingCamera final : public CameraBase {
    ENGINE_TYPE(LockpickingCamera)
public:
    bool IsOfScreen() const override { return true; }
    engine::Ref<engine::Sceneling> CameraPosition;

private:
    void OnActivate() override;
};

/// Approaches a loot box.
class LootCamera final : public CameraBase {
    ENGINE_TYPE(LootCamera)
public:
    bool IsOfScreen() const override { return true; }
    void SetPosition(const engine::Ref<engine::Sceneling>& point) { position = point; }
    /// Only once; the next activation shows the usual angle again.
    void SetFov(float angle);

private:
    void OnInitialize() override;
    void OnActivate() override;
    void OnUpdate(float deltaTime) override;

    engine::Ref<engine::Sceneling> position, startPosition;
    float speed = 10;      ///< metres a second
    float originalFOV = 0; ///< degrees
    bool isChangedFOV = false;
};

}
