#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/weapons/WeaponAdapter.h"

namespace App {

/// A gun that is not a firearm. It holds one charge or tank at a time and reloads the next from its reserve by itself;
/// `Shoot` only tells it that the trigger is held.
class ChargeWeapon : public WeaponAdapter {
    ENGINE_TYPE(ChargeWeapon)
public:
    float Range() const override { return maxDistance; }
    void Shoot() override;
    engine::Ref<engine::Sceneling> GetLeftHandPosition() const override { return leftHandPosition; }
    int GetAmmo() const override;
    void SetAmmo(int value) override { ammo = float(value); }
    int GetAmmoReserve() const override { return ammoReserve; }
    void SetAmmoReserve(int value) override { ammoReserve = value; }
    int GetAmmoCommonReserve() const override { return 1; }
    bool Shooting() const override { return IsTriggerHeld() && ammo > 0; }

protected:
    struct Magazine {
        float charge;         ///< what one reload puts in
        float infiniteCharge; ///< what `infiniteAmmo` keeps it at
        float reloadDuration; ///< seconds
    };

    explicit ChargeWeapon(float reach) : maxDistance(reach) {}

    /// In this frame or the one before.
    bool IsTriggerHeld() const;
    bool IsReloading() const { return reloadTimer.Running(); }
    /// Call once a frame. Returns true when a reload starts.
    bool UpdateReload(const Magazine& magazine);

    float maxDistance;                          ///< metres
    engine::Held<engine::AudioClip> reloadClip; ///< may be empty
    float ammo = 0;
    int ammoReserve = 0;

private:
    bool infiniteAmmo = false;
    engine::Ref<engine::Sceneling> leftHandPosition;
    int64_t m_LastShootFrame = -2;
    DurationTimer reloadTimer;
};

}
