/*
 * Reads range, firing mode and clip size from the settings record, which must exist, and keeps the
 * two listener lists free of duplicates.
 */
#include "world/weapons/WeaponAdapter.h"
#include "engine/core/Describe.h"
#include "foundation/settings/catalogues/WeaponSettings.h"

ENGINE_DESCRIBE(App::WeaponAdapter) {}

namespace App {

float WeaponAdapter::Range() const { return Settings()->m_Range; }
bool WeaponAdapter::IsAutomat() const { return Settings()->m_IsAutomat; }
int WeaponAdapter::GetClipSize() const { return Settings()->m_AmmoSettings.m_ClipSize; }

// Registering the same callback twice leaves one entry, so it is not called twice for one shot.
void WeaponAdapter::RegisterOnShot(const Callback& callback) {
    m_ShotListeners.Remove(callback);
    m_ShotListeners.Add(callback);
}

void WeaponAdapter::RegisterOnReload(const Callback& callback) {
    m_ReloadListeners.Remove(callback);
    m_ReloadListeners.Add(callback);
}

}
