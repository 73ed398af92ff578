#pragma once
#include "world/weapons/WeaponBase.h"

namespace App {

/// A `WeaponBase` that answers `IWeapon` like a weapon without shots or ammunition, and keeps the two listener lists.
/// Override what differs.
class WeaponAdapter : public WeaponBase, public IWeapon {
    ENGINE_TYPE(WeaponAdapter)
public:
    /// From the settings, as are `IsAutomat` and `GetClipSize`.
    float Range() const override;
    engine::Ref<engine::Sceneling> AttackPosition() const override { return Sceneling(); }
    bool IsAutomat() const override;
    void FocusMissileOuterTo(engine::Vector3) override {}
    void Shoot() override {}
    engine::Ref<engine::Sceneling> GetLeftHandPosition() const override { return {}; }
    /// A callback is registered at most once.
    void RegisterOnShot(const Callback& callback) override;
    void UnregisterOnShot(const Callback& callback) override { m_ShotListeners.Remove(callback); }
    void RegisterOnReload(const Callback& callback) override;
    void UnregisterOnReload(const Callback& callback) override { m_ReloadListeners.Remove(callback); }
    int GetAmmo() const override { return 0; }
    void SetAmmo(int) override {}
    void SetAmmoReserve(int) override {}
    int GetAmmoReserve() const override { return 0; }
    int GetClipSize() const override;
    int GetAmmoCommonReserve() const override { return 0; }
    bool Shooting() const override { return false; }

protected:
    engine::Event<> m_ShotListeners, m_ReloadListeners;
};

}
