// The shot controller's inverse kinematics: both hands on the gun, and the gun on the aim point.
#include "engine/animation/Reach.h"
#include "engine/math/Math.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/characters/Agent.h"
#include "world/combat/guns/GunIKMapping.h"
#include "world/combat/guns/ShotController.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/camera/CameraManager.h"
#include "world/weapons/VirtualTarget.h"
#include "world/weapons/WeaponBase.h"
#include "world/weapons/WeaponHolder.h"
#include "world/weapons/WeaponsComponent.h"

namespace App {

using engine::HumanBone;
using engine::Quaternion;
using engine::Vector3;

namespace {

// The number that OnInverseKinematics compares its layer with. It must be the same layer that the
// state path below names, or the reload check reads the wrong states.
constexpr int TorsoGunLayer = 1;

/// 0..1: how much of the torso layer shows the reload clip.
float ReloadShare(const engine::Animator& animator) {
    static const engine::Name reload = "TorsoGunLayer.GunReload";
    // During a cross-fade the current state loses what the next one gains. At a fade of 0.25, a
    // reload that is starting counts 0.25 and one that is ending counts 0.75.
    const float fade = animator.TransitionTime(TorsoGunLayer);
    return (animator.CurrentState(TorsoGunLayer).path == reload ? 1 - fade : 0) +
           (animator.NextState(TorsoGunLayer).path == reload ? fade : 0);
}

}

// Loads both poses when the gun type changes. The reset flag stays true until the next call, which
// lets SetIKTarget write the same pose again for the new gun.
void ShotController::SetIKMappings() {
    m_IsRequiredReset = false;
    const auto gun = GetGunType();
    if (Debugging || !ikMappings || gun == lastGunType) return;
    m_IsRequiredReset = true;
    // Inside the class this calls the inherited accessor; it is not an empty enum value.
    lastGunType = GunType();
    gunIKMapping = ikMappings->GetMapping(gun, GunIKMappingsDataform::MappingType::Aim);
    gunIKMappingIdle = ikMappings->GetMapping(gun, GunIKMappingsDataform::MappingType::Idle);
    SetDefaultWeaponHolderValues();
    // Has to precede SetIKTarget, which picks the aim or the idle mapping by the aim state.
    SetStartAimState();
    if (gunIKMapping) SetIKTarget();
}

// Writes a pose's offsets once, when the gun goes up or down. Going up clears m_IsSetIdle and sets
// m_IsSetAim; the next pass finds m_IsSetAim already set and leaves early, unless a reset is
// required.
void ShotController::SetIKTarget() {
    const bool isUp = !IsIdle();
    (isUp ? m_IsSetIdle : m_IsSetAim) = false;
    const bool wasSet = std::exchange(isUp ? m_IsSetAim : m_IsSetIdle, true);
    const GunIKMapping* mapping = isUp ? gunIKMapping : gunIKMappingIdle;
    if (!mapping || (wasSet && !m_IsRequiredReset)) return;
    if (mapping->useRightHandIK && rightHandIkTarget) {
        rightHandIkTarget->SetLocalPosition(mapping->rightHandIKLocalPosition);
        rightHandIkTarget->SetLocalRotation(mapping->rightHandIKLocalRotation);
    }
    if (const auto grip = mapping->useLeftHandIK && GetWeapon() ? GetWeapon()->GetLeftHandPosition() : nullptr) {
        grip->SetLocalPosition(mapping->leftHandIKLocalPosition);
        grip->SetLocalRotation(mapping->leftHandIKLocalRotation);
    }
}

// Debug targets skip the mappings and take the layer's weight. On the normal path that weight only
// decides whether anything is solved at all.
void ShotController::OnInverseKinematics(int layer) {
    if (layer != TorsoGunLayer || !m_IsRunning || !isInitialized) return;
    const float layerWeight = animatorHandler->TorsoGunLayerWeight();
    if (layerWeight <= 0) return;
    if (Debugging) {
        if (const auto& target = DebugIKRightHand.IKTarget; target && DebugIKRightHand.IsEnabled)
            ReachRightHand({target->Position(), target->Rotation()}, layerWeight);
        if (const auto& target = DebugIKLeftHand.IKTarget; target && DebugIKLeftHand.IsEnabled)
            ReachLeftHand({target->Position(), target->Rotation()}, layerWeight);
        return;
    }
    if (!gunIKMapping) return;
    if (aimState == App::AimState::Disarmed) return FadeOutLayer();
    SetIKTarget();
    // The right hand is let go while the idle cross-fade runs, then regains its weight over the
    // timer. Clearing the flag and starting the timer in one pass keeps the weight from jumping to
    // 1 in between.
    if (m_IsRequiredCheckTransition && !owner->Animator()->IsInTransition(TorsoGunLayer)) {
        m_IsRequiredCheckTransition = false;
        m_TransitionTimer.Run(m_TransitionDuration);
    }
    const float rightHandWeight = m_IsRequiredCheckTransition      ? 0
                                  : m_TransitionTimer.InProgress() ? m_TransitionTimer.GetProgress()
                                                                   : 1;
    // With the timer at 0.5 and a reload share of 0.25, the right hand gets 0.5 * 0.75 = 0.375 and
    // the left 0.75.
    const float onGun = 1 - ReloadShare(*owner->Animator()); // the reload clip needs the hands
    if (const GunIKMapping* mapping = IsIdle() ? gunIKMappingIdle : gunIKMapping)
        SetIKAnimator(*mapping, rightHandWeight * onGun, onGun);
}

/// The gun hangs on the right hand and the left hand on the gun, so the right arm is solved first, the holder turned
/// next, and only then the grip is read.
void ShotController::SetIKAnimator(const GunIKMapping& mapping, float rightHandWeight, float leftHandWeight) {
    const auto weapon = CurrentWeapon();
    if (rightHandIkTarget) {
        HandGoal hand{rightHandIkTarget->Position(), rightHandIkTarget->Rotation()};
        // The check must come first: SetIKPositionByVirtualTarget dereferences the hero's settings
        // without testing them.
        if (CanUseCustomIK() && !m_IsReloading) SetIKPositionByVirtualTarget(hand);
        // CanUseLookAtTarget is true only with a weapon in hand, so the weapon is not null where
        // its parents are searched.
        const auto holder =
            !IsIdle() && CanUseLookAtTarget() && !m_IsReloading ? weapon->FindInParents<WeaponHolder>() : nullptr;
        const Vector3 lookPoint = holder ? SetAngleByAiming(hand) : Vector3();
        if (mapping.useRightHandIK) ReachRightHand(hand, rightHandWeight);
        if (holder) m_WeaponsComponent->SetCustomWeaponHolderValues(holder, lookPoint);
    }
    if (const auto grip = mapping.useLeftHandIK && GetWeapon() ? GetWeapon()->GetLeftHandPosition() : nullptr)
        ReachLeftHand({grip->Position(), grip->Rotation()}, leftHandWeight);
}

// In the T-pose the fingers point sideways, a quarter turn from a goal's +z.

void ShotController::ReachRightHand(const HandGoal& goal, float weight) const {
    const engine::Animator& animator = *owner->Animator();
    const auto upper = animator.Bone(HumanBone::RightUpperArm), lower = animator.Bone(HumanBone::RightLowerArm),
               hand = animator.Bone(HumanBone::RightHand);
    if (weight <= 0 || !upper || !lower || !hand) return;
    // The arm comes before the hand's rotation, because turning the arm bones carries the hand
    // along.
    engine::ReachLimb(*upper, *lower, *hand, Lerp(hand->Position(), goal.position, weight), Vector3::Down);
    hand->SetRotation(Slerp(hand->Rotation(), goal.rotation * Quaternion::Euler(0, -90, 0), weight));
}

// Gives the animator a goal and a weight instead of turning the bones here, and turns the opposite
// way from the right hand.
void ShotController::ReachLeftHand(const HandGoal& goal, float weight) const {
    owner->Animator()->SetLimbPosition(engine::Limb::LeftHand, goal.position, weight);
    owner->Animator()->SetLimbRotation(engine::Limb::LeftHand, goal.rotation * Quaternion::Euler(0, 90, 0), weight);
}

// Null makes both checks below false, which keeps characters other than the hero out of the
// crosshair corrections.
const AimingShootingSettings* ShotController::HeroAimSettings() const {
    const auto weapon = isPlayer ? CurrentWeapon() : nullptr;
    return weapon && weapon->Settings() ? &weapon->Settings()->m_AimingShootingSettings : nullptr;
}

// Aiming and recent shooting each have their own permission here, while CanUseCustomIK has one for
// both.
bool ShotController::CanUseLookAtTarget() const {
    const auto* settings = HeroAimSettings();
    return settings && ((IsActiveAimingShooting() && settings->m_IsAlloweLookAtTarget) ||
                        (settings->m_IsAllowedLookAtTargetWithoutAiming && m_AttackTimer.InProgress()));
}

bool ShotController::CanUseCustomIK() const {
    const auto* settings = HeroAimSettings();
    return settings && settings->m_IsAllowedCustomIK && (IsActiveAimingShooting() || m_AttackTimer.InProgress());
}

/// Of the line through the crosshair. Radians; positive looks down.
float ShotController::CameraPitch() const {
    return Quaternion::Look(virtualTarget->GetDirection()).EulerAngles().x * engine::ToRadians;
}

// Needs non-null hero settings. With an offset of 0.4, looking up 30 degrees raises the hand by
// 0.4 * 0.5 = 0.2; looking down lowers it by 0.2, or raises it when the setting keeps the shift
// positive.
void ShotController::SetIKPositionByVirtualTarget(HandGoal& hand) const {
    const AimingShootingSettings& settings = *HeroAimSettings();
    const float rise = std::abs(settings.m_CenterPointOffset_Z) * std::sin(-CameraPitch());
    hand.position.y += settings.m_IsAlwaysPositiveAxisY ? std::abs(rise) : rise;
}

Vector3 ShotController::SetAngleByAiming(HandGoal& hand) const {
    // Taken from the target and not from the hand goal, so the shift made by
    // SetIKPositionByVirtualTarget does not change the angle.
    const Vector3 origin = rightHandIkTarget->Position();
    // The character's heading with the camera's pitch: at 30 degrees down, about 0.87 forward and
    // 0.5 down.
    const Vector3 alongPitch =
        Sceneling()->Forward().Flat() * std::cos(CameraPitch()) + Vector3::Down * std::sin(CameraPitch());
    const Vector3 lookPoint = IsActiveAimingShooting() && !IsWeaponRotationBlocked
                                  ? virtualTarget->Sceneling()->Position()
                                  : origin + alongPitch * 2;
    // Degrees, as Euler takes them, unlike CameraPitch. Only the pitch is added; the target's own
    // yaw and roll stay.
    const float pitch = Quaternion::Look(lookPoint - origin).EulerAngles().x;
    hand.rotation = Quaternion::Euler(rightHandIkTarget->EulerAngles() + Vector3{pitch, 0, 0});
    owner->Animator()->SetLookAt(lookPoint, 1, 0, 1, 1, 0);
    return lookPoint;
}

}
