/*
 * Tells which weapon a pickup stands for. Settings assigned directly in m_Settings win; otherwise
 * the described m_GunType is the key into the weapon catalogue. The description of WeaponInfo is
 * kept here as well.
 */
#include "weapons/CollectableGunLoad.h"
#include "engine/core/Describe.h"
#include "settings/SettingsManager.h"
#include "settings/catalogues/WeaponSettings.h"
#include "weapons/WeaponInfo.h"

ENGINE_DESCRIBE(App::CollectableGunLoad) { type.Field("m_GunType", &CollectableGunLoad::m_GunType); }
ENGINE_DESCRIBE(App::WeaponInfo) {
    type.Field("gunType", &WeaponInfo::gunType);
    type.Field("icon", &WeaponInfo::icon);
}

namespace App {

engine::Ref<WeaponSettingsItem> CollectableGunLoad::Settings() const {
    return m_Settings ? m_Settings : SettingsManager::WeaponSettings()->FindWeaponSettingsItemByGunType(m_GunType);
}
// Same precedence as Settings(), but without a catalogue search, so it answers even for a type
// that has no entry.
GunType CollectableGunLoad::GunType() const { return m_Settings ? m_Settings->m_GunType : m_GunType; }

}
