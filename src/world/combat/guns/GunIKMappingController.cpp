/*
 * Aims and fires a rider's weapon while a fire button of his vehicle is held. `OnFrame` turns
 * rider and weapon to the virtual target and launches the weapon; `OnInverseKinematics` moves the
 * matching hand there. Both start from `PressedButton` and `SetCurrentWeapon`, and so share the
 * current weapon and its mapping point. Once no button is held, `ReleaseWeapon` gives the weapon
 * its old pose back.
 */
#include "world/combat/guns/GunIKMappingController.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "foundation/app/Tags.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/vehicles/VehicleManagerBase.h"
#include "world/weapons/IWeapon.h"
#include "world/weapons/mounted/WeaponController.h"

ENGINE_DESCRIBE_ENUM(App::WeaponLocationType) {
    type.values = {{"Default", 0}, {"LeftHand", 1}, {"RightHand", 2}, {"Head", 3}};
}
ENGINE_DESCRIBE(App::AttackButtonMappingInfo) {
    ENGINE_FIELD(m_WeaponLocationType);
    ENGINE_FIELD(m_ButtonName);
    ENGINE_FIELD(m_WeaponController);
}
ENGINE_DESCRIBE(App::GunIKMappingPoint) { ENGINE_FIELD(m_GunTypes); }
ENGINE_DESCRIBE(App::GunIKMappingController) { ENGINE_FIELD(m_GunIKMappingPoints); }

namespace App {

void GunIKMappingController::OnObjectCreated() {
    m_Animator = FindComponent<engine::Animator>();
    m_VehicleManagerBase = FindInParents<VehicleManagerBase>();
    m_VirtualTargetTransform = ServiceLocator::GetSceneling(Tags::VirtualTarget);
    EnableWeaponLists(false);
}

void GunIKMappingController::EnableWeaponLists(bool isEnabled) const {
    const auto* infos = m_VehicleManagerBase ? m_VehicleManagerBase->GetWeaponButtonMappingInfos() : nullptr;
    if (!infos) return;
    for (const AttackButtonMappingInfo& info : *infos)
        if (info.WeaponController()) info.WeaponController()->SetEnabled(isEnabled);
}

const AttackButtonMappingInfo* GunIKMappingController::PressedButton() const {
    // A result other than null also means that the virtual target exists, so the callers use it
    // unchecked.
    return m_VehicleManagerBase && m_VehicleManagerBase->IsActive() && m_VirtualTargetTransform
               ? m_VehicleManagerBase->FindPressedFireButton()
               : nullptr;
}

bool GunIKMappingController::SetCurrentWeapon(const AttackButtonMappingInfo& info) {
    const auto weapon = info.WeaponController() ? info.WeaponController()->GetCurrentWeapon() : nullptr;
    if (!weapon) return false;
    // Must come before the assignment: `ReleaseWeapon` writes the remembered pose to the weapon
    // that is still current.
    if (m_CurrentWeaponTransform != weapon->GetSceneling()) ReleaseWeapon();
    m_CurrentWeaponTransform = weapon->GetSceneling();
    const GunType type = weapon->GetGunType();
    // Keeps the pose remembered at first. Reading it again after `LookAt` would take the aimed
    // pose for the resting one.
    if (m_CurrentMappingPoint && m_CurrentMappingPoint->ContainsGunType(type)) return true;
    const auto* point =
        m_GunIKMappingPoints.Find([type](const auto& each) { return each && each->ContainsGunType(type); });
    // With no point for this type the weapon still aims and fires, but no hand reaches out and no
    // pose is restored.
    m_CurrentMappingPoint = point ? *point : nullptr;
    if (m_CurrentMappingPoint) {
        m_CurrentMappingPoint->InitPosition = m_CurrentWeaponTransform->LocalPosition();
        m_CurrentMappingPoint->InitRotation = m_CurrentWeaponTransform->LocalRotation();
    }
    return true;
}

void GunIKMappingController::ReleaseWeapon() {
    // Clearing the point lets this run on every idle frame and restore the pose just once. The
    // weapon itself stays current.
    const auto point = std::exchange(m_CurrentMappingPoint, {});
    if (!point || !m_CurrentWeaponTransform) return;
    m_CurrentWeaponTransform->SetLocalPosition(point->InitPosition);
    m_CurrentWeaponTransform->SetLocalRotation(point->InitRotation);
}

void GunIKMappingController::OnFrame(float) {
    const bool isHumanoid = m_Animator && m_Animator->IsHuman();
    const auto* info = PressedButton();
    if (!info) return ReleaseWeapon();
    // For a humanoid, the first weapon is chosen in `OnInverseKinematics`, and this method waits
    // for that. Other riders choose it right here.
    if ((isHumanoid && !m_CurrentWeaponTransform) || !SetCurrentWeapon(*info)) return;
    const engine::Vector3 target = m_VirtualTargetTransform->Position();
    // Without the height the rider turns only about the vertical axis; the weapon alone tilts up
    // or down.
    Sceneling()->SetForward((target - Sceneling()->Position()).Flat());
    m_CurrentWeaponTransform->LookAt(target);
    // A humanoid's first aimed frame only turns him and the weapon, and launching begins with the
    // next.
    if (!isHumanoid || m_CanShot) info->WeaponController()->LaunchWeapon();
    m_CanShot = true;
}

void GunIKMappingController::OnInverseKinematics(int) {
    const auto* info = PressedButton();
    if (!info || !SetCurrentWeapon(*info) || !m_CurrentMappingPoint) return;
    // `Default` and `Head` move no hand.
    if (info->WeaponLocationType() == WeaponLocationType::LeftHand)
        m_Animator->SetLimbPosition(engine::Limb::LeftHand, m_VirtualTargetTransform->Position());
    if (info->WeaponLocationType() == WeaponLocationType::RightHand)
        m_Animator->SetLimbPosition(engine::Limb::RightHand, m_VirtualTargetTransform->Position());
}

}
