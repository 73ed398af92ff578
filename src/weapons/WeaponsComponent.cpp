/*
 * Describes WeaponsComponent without fields and answers CurrentWeapon through engine::NotBuiltYet.
 */
#include "weapons/WeaponsComponent.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "weapons/WeaponBase.h"

ENGINE_DESCRIBE(App::WeaponsComponent) {}

namespace App {

engine::Ref<WeaponBase> WeaponsComponent::CurrentWeapon() const { return engine::NotBuiltYet(); }

}
