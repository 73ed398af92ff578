#include "combat/PlayerWeapons.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::AgentWeaponController) {}
ENGINE_DESCRIBE(App::ShotController) {}
ENGINE_DESCRIBE(App::MeleeWeaponController) {}
ENGINE_DESCRIBE(App::PlayerWeaponsComponent) {}
ENGINE_DESCRIBE(App::WeaponInventory) {}
ENGINE_DESCRIBE(App::GrenadeThrowController) {}
ENGINE_DESCRIBE(App::ExoskeletonComponentBase) {}

namespace App {

engine::Ref<IWeapon> AgentWeaponController::GetWeapon() const { return engine::NotBuiltYet(); }
void WeaponInventory::SwitchGun() { engine::NotBuiltYet(); }
GunType GrenadeThrowController::SelectedType() const { return engine::NotBuiltYet(); }
int GrenadeThrowController::SelectedAmmo() const { return engine::NotBuiltYet(); }
void GrenadeThrowController::SetGrenadeType(App::GunType) { engine::NotBuiltYet(); }
bool ExoskeletonComponentBase::IsWorn() const { return engine::NotBuiltYet(); }
std::string ExoskeletonComponentBase::Name() const { return engine::NotBuiltYet(); }

}
