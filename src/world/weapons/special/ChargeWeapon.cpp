/*
 * Keeps a gun's charge and reserve: Shoot stamps the frame, and UpdateReload starts a timer on an
 * empty charge and refills it when that is done.
 */
#include "world/weapons/special/ChargeWeapon.h"
#include "engine/core/Describe.h"
#include "engine/math/Math.h"

ENGINE_DESCRIBE(App::ChargeWeapon) {
    ENGINE_FIELD(infiniteAmmo);
    ENGINE_FIELD(maxDistance);
    ENGINE_FIELD(leftHandPosition);
    ENGINE_FIELD(reloadClip);
}

namespace App {

void ChargeWeapon::Shoot() { m_LastShootFrame = engine::Time::Frame(); }
// The frame of slack lets this be asked before Shoot has run in the current frame.
bool ChargeWeapon::IsTriggerHeld() const { return engine::Time::Frame() - m_LastShootFrame <= 1; }
int ChargeWeapon::GetAmmo() const { return engine::RoundToInt(ammo); }

bool ChargeWeapon::UpdateReload(const Magazine& magazine) {
    if (infiniteAmmo) ammo = magazine.infiniteCharge;
    const bool starts = ammo == 0 && !IsReloading() && ammoReserve > 0;
    if (starts) reloadTimer.Run(magazine.reloadDuration);
    if (reloadTimer.Done()) {
        reloadTimer.Stop();
        // Checked again, since SetAmmoReserve may have emptied the reserve during the reload.
        if (ammoReserve > 0) {
            ammo = magazine.charge;
            --ammoReserve;
        }
    }
    return starts;
}

}
