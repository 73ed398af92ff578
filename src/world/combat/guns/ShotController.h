#pragma once
#include "engine/assets/Asset.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/combat/guns/AgentWeaponController.h"
#include "world/weapons/IKTargetData.h"

namespace App {

struct AimingShootingSettings;
struct GunIKMapping;
class GunIKMappingsDataform;
class MeleeWeaponController;
class PlayerAnimatorHandler;
class RecoilWithCamera;
class VirtualTarget;
class WeaponHolder;

enum class AimState : int32_t { UppingGun, UpGun, LoweringGun, LowGun, Disarmed };

/// Raises, aims, fires and lowers the gun in a character's hand. The hand IK is in ShotControllerIK.cpp.
class ShotController final : public AgentWeaponController, public IUpdatableAgentComponent {
    ENGINE_TYPE(ShotController)
public:
    static constexpr float RAY_DIST_ADDITION = 2; ///< metres behind the aim point at which body and muzzles look

    ShotController();
    ~ShotController() override;

    bool IsSupported(const engine::Ref<Agent>& owner) override;
    bool CanUpdate() const override { return isSpawned && IsEnabled(); }
    void Update(float deltaTime) override;

    App::AimState AimState() const { return aimState; }
    void SetAimState(App::AimState state);
    void SetStartAimState() { SetAimState(isPlayer ? App::AimState::UpGun : App::AimState::LowGun); }
    bool IsIdle() const { return aimState != App::AimState::UpGun; }
    bool IsRequiredCheckTransition() const { return m_IsRequiredCheckTransition; }
    /// Drops a pending shot request.
    void ResetShooting();
    void SetDefaultWeaponHolderValues();
    void DisableWeapons();
    void HideDefaultWeapon();
    void ShowDefaultWeapon();

    bool aimOnVirtualTarget = true;       ///< shots and body turn toward the crosshair; off for AI characters
    float minShootDistance = 10;          ///< metres; beyond it an AI character shoots instead of fighting
    bool IsWeaponRotationBlocked = false; ///< hand and head follow the camera's pitch, not the aim point
    double LastShootingTime = -1000;      ///< game time of the last shot request

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnDespawned() override;
    void OnDied(const engine::Ref<engine::Sceneling>& killer, DamageTypes kind) override;
    void OnRun() override;
    void OnStop() override;
    void OnControl(bool attackPressed, bool attackDownPressed, bool isAimingShooting) override;
    App::GunType GetGunType() const override;

    void UpdateAimState(const engine::Ref<IWeapon>& weapon, bool canUseIdleState);
    void UpdateUpGun(const engine::Ref<IWeapon>& weapon, bool canUseIdleState);
    void CheckRunnigMode();
    void BlendTo(App::AimState state);
    void TryPrepareShootPosition();
    void SetIdleAnimation(bool value);
    void FadeOutLayer();
    engine::Vector3 LookAtTarget();
    void SetLookAtTargetWhenShooting(const engine::Ref<IWeapon>& weapon);
    void SetDefaultWeapon();
    /// Of the hero, whoever holds the gun: people raise theirs when he aims.
    bool IsActiveAimingShooting() const;
    bool IsMeleeRunning() const;

    // Inverse kinematics
    struct HandGoal {
        engine::Vector3 position;
        engine::Quaternion rotation;
    };
    void OnInverseKinematics(int layer) override;
    void SetIKMappings();
    void SetIKTarget();
    void SetIKAnimator(const GunIKMapping& mapping, float rightHandWeight, float leftHandWeight);
    void SetIKPositionByVirtualTarget(HandGoal& hand) const;
    /// Tilts the hand and turns the head; returns the point that the weapon has to look at.
    engine::Vector3 SetAngleByAiming(HandGoal& hand) const;
    void ReachRightHand(const HandGoal& hand, float weight) const;
    void ReachLeftHand(const HandGoal& hand, float weight) const;
    /// Null for anybody but the hero, and without a weapon.
    const AimingShootingSettings* HeroAimSettings() const;
    bool CanUseLookAtTarget() const;
    bool CanUseCustomIK() const;
    float CameraPitch() const;

    bool Debugging = false; ///< the two debug targets replace the mappings
    IKTargetData DebugIKLeftHand, DebugIKRightHand;
    engine::Held<GunIKMappingsDataform> ikMappings; ///< without it there is no hand IK
    engine::Ref<engine::Sceneling> rightHandIkTarget;
    float layerBlendDuration = 0.25f;  ///< seconds to raise, lower or fade
    float m_TransitionDuration = 0.5f; ///< seconds until the right hand's IK has its full weight
    float m_AttackDuration = 5;        ///< seconds that the gun stays up after the last shot

    engine::Ref<PlayerAnimatorHandler> animatorHandler;
    engine::Ref<VirtualTarget> virtualTarget;
    engine::Ref<RecoilWithCamera> m_RecoilWithCamera;                        ///< the hero's; may be missing
    engine::Ref<MeleeWeaponController> meleeController;                      ///< may be missing
    const GunIKMapping *gunIKMapping = nullptr, *gunIKMappingIdle = nullptr; ///< into `ikMappings`
    App::GunType lastGunType{};
    App::AimState aimState = App::AimState::LowGun;
    DurationTimer layerBlendTimer, m_AttackTimer, m_TransitionTimer;
    bool m_IsShooting = false;     ///< a shot request is pending or continuing
    bool m_IsConfirmedShot = true; ///< the weapon has fired since the last request
    bool m_IsReloading = false;
    bool m_IsSetIdle = false, m_IsSetAim = false, m_IsRequiredReset = false;
    bool m_IsRequiredCheckTransition = false; ///< the idle flag changed and its cross-fade has not ended
};

}
