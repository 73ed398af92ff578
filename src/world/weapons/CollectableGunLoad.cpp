/*
 * Answers which weapon a pickup stands for: settings given to it at run time win over the gun type
 * that content placed on it.
 */
#include "world/weapons/CollectableGunLoad.h"
#include "engine/core/Describe.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/weapons/WeaponInfo.h"

ENGINE_DESCRIBE(App::CollectableGunLoad) { ENGINE_FIELD(m_GunType); }
ENGINE_DESCRIBE(App::WeaponInfo) {
    ENGINE_FIELD(gunType);
    ENGINE_FIELD(icon);
}

namespace App {

engine::Ref<WeaponSettingsItem> CollectableGunLoad::Settings() const {
    return m_Settings ? m_Settings : SettingsManager::WeaponSettings()->FindWeaponSettingsItemByGunType(m_GunType);
}
// Needs no catalogue look-up, unlike `Settings`, because the type is at hand either way.
GunType CollectableGunLoad::GunType() const { return m_Settings ? m_Settings->m_GunType : m_GunType; }

}
