/*
 * Both components here find a WeaponController among their children, switch it off at first and
 * then let its enabled state follow their own. The gun handle also polls the vehicle's weapon
 * buttons every frame. While one is held, it turns its object to the director's virtual target and
 * then launches the controller's current weapon, so the shot leaves along the new direction.
 */
#include "world/weapons/mounted/PlayerGunHandle.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/interaction/VehicleInputUtils.h"
#include "world/vehicles/VehicleManagerBase.h"
#include "world/weapons/VirtualTarget.h"
#include "world/weapons/mounted/WeaponController.h"

ENGINE_DESCRIBE(App::PlayerGunHandle) {
    ENGINE_FIELD(buttonName);
    ENGINE_FIELD(secondaryButtonName);
    ENGINE_FIELD(VehicleType);
    ENGINE_FIELD(limitFixAngle);
    ENGINE_FIELD(maxFixAngle);
}
ENGINE_DESCRIBE(App::TransformerWeaponIKHand) {}

namespace App {

namespace {

void EnableWeaponList(const engine::Ref<WeaponController>& controller, bool isEnabled) {
    if (controller) controller->SetEnabled(isEnabled);
}

}

engine::Ref<engine::Sceneling> PlayerGunHandle::VirtualTargetTransform() const {
    return ObjectOf(gameplayDirector->VirtualTarget());
}

void PlayerGunHandle::OnInitialize() {
    weaponController = GetComponentInChildrenSafe<WeaponController>(this, true);
    m_VehicleManagerBase = GetComponentInParentsSafe<VehicleManagerBase>(this);
    EnableWeaponList(weaponController, false);
}

void PlayerGunHandle::OnObjectEnabled() { EnableWeaponList(weaponController, true); }
void PlayerGunHandle::OnObjectDisabled() { EnableWeaponList(weaponController, false); }

void PlayerGunHandle::OnUpdate(float) {
    const auto aimPoint = VirtualTargetTransform();
    if (!m_VehicleManagerBase || !m_VehicleManagerBase->IsActive() || !aimPoint) return;
    const auto isHeld = [this](const std::string& button) {
        // An empty name counts as not held, which is how a gun goes without a secondary button.
        return !button.empty() && VehicleInputUtils::GetWeaponButton(VehicleType, button);
    };
    if (!isHeld(buttonName) && !isHeld(secondaryButtonName)) return;
    Sceneling()->LookAt(aimPoint->Position());
    // LookAt may have turned the gun by any angle. Turning from identity towards that result by at
    // most maxFixAngle clamps it: with a limit of 5, an aim 20 degrees off rest ends at 5, and one
    // 3 degrees off stays at 3.
    if (limitFixAngle)
        Sceneling()->SetLocalRotation(
            engine::RotateTowards(engine::Quaternion::Identity, Sceneling()->LocalRotation(), maxFixAngle));
    weaponController->LaunchWeapon();
}

void TransformerWeaponIKHand::OnObjectCreated() {
    m_WeaponController = GetComponentInChildrenSafe<WeaponController>(this);
    EnableWeaponList(m_WeaponController, false);
}

void TransformerWeaponIKHand::OnObjectEnabled() { EnableWeaponList(m_WeaponController, true); }
void TransformerWeaponIKHand::OnObjectDisabled() { EnableWeaponList(m_WeaponController, false); }

}
