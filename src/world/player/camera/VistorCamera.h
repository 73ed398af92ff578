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
    void AnchorToVehicle(float deltaTime);
    void MakeRoomForTrailer();
    void LookOverCab();
    void PassBelowBridges(float deltaTime);
    bool IsTouched() const;
    void MakeRoomForGiants();
    bool IsBehindHim(const VehicleComponents& boarded, const PlayerAgent& player) const;
    bool IsInCloseFight(const PlayerAgent& player) const;
    float SideOfOpponent(const PlayerAgent& player) const;
    void LookPastOpponent(const PlayerAgent& player, float deltaTime);
    void ShowDead(bool isDead);
    void FrameShot(float deltaTime);
    void MakeWayForShot(const PlayerAgent& player);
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
    bool m_IsHigh = false;   ///< it looks over the cab of a garbage truck
    engine::Ref<WreckHelper> wreck;
    DurationTimer followMotorTimer, clearYawPitchTimer;
    bool m_ShowsDead = false;
    float m_FightPitch = 0; ///< degrees by which a fist fight has lowered the view
    float m_SideStep = 0;   ///< metres from behind the hero to his right
    DurationTimer m_UntilLook;
    engine::Ref<engine::Sceneling> m_Opponent; ///< the nearest one, as far as guns reach
    /// As authored.
    float minCameraDistance = 0, maxCameraDistance = 0, minPitch = 0, maxPitch = 0, followMotorYawSpeed = 1;
    engine::Ref<engine::Sceneling> wingsuitHips;
    engine::Vector3 defaultOffset; ///< of the main motor, as authored
    bool isActivateClimbing = false;
};

}
