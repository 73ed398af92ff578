/*
 * Holds the descriptions and some method bodies of both WeaponBase and VirtualTarget. No fields
 * are listed, and the bodies go straight to engine::NotBuiltYet.
 */
#include "weapons/VirtualTarget.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "weapons/WeaponBase.h"

ENGINE_DESCRIBE(App::WeaponBase) {}
ENGINE_DESCRIBE(App::VirtualTarget) {}

namespace App {

GunType WeaponBase::GunType() const { return engine::NotBuiltYet(); }
engine::Ref<WeaponSettingsItem> WeaponBase::Settings() const { return engine::NotBuiltYet(); }
void VirtualTarget::Initialize(const engine::Ref<engine::Camera>&, const engine::Ref<engine::Sceneling>&) { engine::NotBuiltYet(); }

}
