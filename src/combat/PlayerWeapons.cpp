#include "combat/PlayerWeapons.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::AgentWeaponController) {}
ENGINE_DESCRIBE(App::ShotController) {}
ENGINE_DESCRIBE(App::MeleeWeaponController) {}
ENGINE_DESCRIBE(App::WeaponInventory) {}
ENGINE_DESCRIBE(App::GrenadeThrowController) {
    type.Operation("OnThrowGrenade", &GrenadeThrowController::OnThrowGrenade);
}

namespace App {

void AgentWeaponController::Run() { engine::NotBuiltYet(); }
void AgentWeaponController::Stop() { engine::NotBuiltYet(); }
void AgentWeaponController::Control(bool, bool, bool) { engine::NotBuiltYet(); }
GunType AgentWeaponController::GunType() const {
    const auto weapon = GetWeapon();
    return weapon ? weapon->GetGunType() : App::GunType::Unknown;
}
void ShotController::SetDefaultWeaponHolderValues() { engine::NotBuiltYet(); }
bool MeleeWeaponController::IsInIdleState() const { return engine::NotBuiltYet(); }
bool MeleeWeaponController::IsInAttackState() const { return engine::NotBuiltYet(); }
bool MeleeWeaponController::IsPossibleRotation() const { return engine::NotBuiltYet(); }
void WeaponInventory::SwitchToUnarmed(App::GunType) { engine::NotBuiltYet(); }
void WeaponInventory::SwitchGrenade() { engine::NotBuiltYet(); }
bool GrenadeThrowController::Running() const { return engine::NotBuiltYet(); }
bool GrenadeThrowController::Runnable() const { return engine::NotBuiltYet(); }
void GrenadeThrowController::OnThrowGrenade() { engine::NotBuiltYet(); }
void GrenadeThrowController::Run() { engine::NotBuiltYet(); }
void GrenadeThrowController::Stop() { engine::NotBuiltYet(); }
engine::Ref<IWeapon> AgentWeaponController::GetWeapon() const { return engine::NotBuiltYet(); }
void WeaponInventory::SwitchGun() { engine::NotBuiltYet(); }
GunType GrenadeThrowController::SelectedType() const { return engine::NotBuiltYet(); }
int GrenadeThrowController::SelectedAmmo() const { return engine::NotBuiltYet(); }
void GrenadeThrowController::SetGrenadeType(App::GunType) { engine::NotBuiltYet(); }

}
