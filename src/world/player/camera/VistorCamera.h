#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/player/camera/CameraBase.h"

namespace App {

class AimAssist;
class AnimationSimulator;
class CameraAnchor;
class CameraMotor;
class InputActions;
class PlayerAgent;
class ThirdPersonCamera;
class VehicleComponents;
class WeaponSettingsItem;
class WreckHelper;

enum class VistorCameraMode : int32_t { Player, Vehicle, Wreck, WingSuit, PlayerAimingShooting };

/// How the picture moves over the hero's shoulder when he aims.
struct CameraAimingShootingSettings {
    ENGINE_RECORD(CameraAimingShootingSettings)
    float Duration() const { return m_Duration; }

    float m_Duration = 1; ///< seconds
    float ElapsedTime = 0;
    engine::Vector3 Offset;     ///< metres: right, up and ahead of his middle
    bool IsSetOffest = false;   ///< it has arrived
    float DistanceByWeapon = 0; ///< metres behind that point
};

/// Follows the hero: on foot, aiming, in most vehicles, in the air. It tells the third-person camera whom to look at
/// and how.
class VistorCamera final : public CameraBase {
    ENGINE_TYPE(VistorCamera)
public:
    void SetPlayer();
    /// For whoever comes from a view that he did not choose: it may have looked straight down.
    void LevelView();
    /// Without a weapon he aims with his hands.
    void SetPlayerAimingShooting(const engine::Ref<WeaponSettingsItem>& weapon);
    void SetVehicle(const engine::Ref<VehicleComponents>& vehicle);
    void SetWreck(const engine::Ref<WreckHelper>& wreck);
    void SetWingsuit(const engine::Ref<engine::Sceneling>& target);
    void ClearVehicle();
    void ResetFollowYaw();
    /// In its next frame it stands behind the hero, as after a respawn.
    void MoveBehindPlayer() { firstFrame = true; }

    VistorCameraMode Mode() const { return mode; }
    const engine::Ref<VehicleComponents>& Vehicle() const { return vehicle; } ///< nothing on foot
    bool TargetingWreck() const { return mode == VistorCameraMode::Wreck; }
    bool IsZoomingAimingCamera() const { return !m_CameraAimingShootingSettings.IsSetOffest; }
    void EnableAimAssist();
    void DisableAimAssist();

protected:
    void OnInitialize() override;
    void OnActivate() override;
    void OnDeactivate() override;
    void OnUpdate(float deltaTime) override;

private:
    void UpdateAnchor(float deltaTime);
    /// True while a fight move is shown from the side.
    bool AnchorToPlayer(const engine::Ref<PlayerAgent>& player);
    void AnchorToVehicle();
    void FrameShot(float deltaTime);
    /// From one motor to another; from any other nothing happens.
    void Switch(const engine::Ref<CameraMotor>& from, const engine::Ref<CameraMotor>& to);

    CameraAimingShootingSettings m_CameraAimingShootingSettings;
    engine::Ref<ThirdPersonCamera> cameraController; ///< without it nothing moves
    float followMotorDelay = 1.5f; ///< seconds after the player let go until it turns behind a vehicle
    float vehicleMinPitch = -7, vehicleMaxPitch = 30; ///< degrees

    engine::Ref<CameraMotor> aimingMotor, mainMotor, followMotor, kinematicMotor, targetingMotor, targetInMotor,
        targetOutMotor;
    engine::Ref<CameraAnchor> anchor;
    engine::Ref<InputActions> input;
    engine::Ref<AnimationSimulator> animationSimulator;
    engine::Ref<AimAssist> simpleAimAssist;
    VistorCameraMode mode = VistorCameraMode::Player;
    bool firstFrame = true, wasAiming = false, lastTouched = false;
    engine::Ref<VehicleComponents> vehicle;
    bool m_HasMoved = false; ///< the vehicle, since the hero got in
    engine::Ref<WreckHelper> wreck;
    DurationTimer followMotorTimer, clearYawPitchTimer;
    /// As authored.
    float minCameraDistance = 0, maxCameraDistance = 0, minPitch = 0, maxPitch = 0, followMotorYawSpeed = 1;
    engine::Ref<engine::Sceneling> wingsuitHips;
    engine::Vector3 defaultOffset; ///< of the main motor, as authored
    bool isActivateClimbing = false;
};

}
