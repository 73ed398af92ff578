#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/AgentComponent.h"

namespace App {

enum class GunType : int32_t;
class GunSaveEntity;
class ICollectServices;
class IWeapon;
class SavePropertyBase;
class WeaponSettingsItem;

/// Decides which weapon the hero holds, starts and stops his weapon controllers, and keeps saved ammunition in step
/// with the gun in hand.
class WeaponInventory final : public UpdatablePlayerAgentComponent {
    ENGINE_TYPE(WeaponInventory)
public:
    static constexpr float SaveSynchronizeInterval = 2.4f; ///< seconds

    // Cycle through `GetAvailableWeapons`
    void SwitchGun(bool isNext = true);
    void SwitchGunBack() { SwitchGun(false); }
    /// From the weapon wheel: a gun, a melee weapon, bare hands or a grenade.
    void SwitchWeapon(const engine::Ref<WeaponSettingsItem>& item);
    /// To any type, without checks.
    void SwitchToUnarmed(GunType type) { SetControllers(type); }
    void SwitchToGun(GunType type);
    void SwitchToMeleeWeapon(GunType type);
    void SwitchToGranade(GunType type);
    void SetControllers(GunType type);
    /// Selects the next grenade type that is in stock.
    void SwitchGrenade();
    bool CanSwitchGrenades() const;

    /// None of the character modes that forbid it is running.
    bool CanUseWeapon(const engine::Ref<WeaponSettingsItem>& item) const;
    bool CanUseGunWeapon(GunType type) const;
    bool CanUseMeleeWeapon(GunType type) const;
    bool CanUseGranadeWeapon(GunType type) const;
    engine::Ref<GunSaveEntity> FindSaveGunData(GunType type) const;
    GunType GetCurrentRunningGunType() const;
    /// Bare hands first, then the owned guns and melee weapons that can be used now.
    engine::List<GunType> GetAvailableWeapons() const;
    static bool CanContinueSwitchWeaponFromGameEvent(const GunSaveEntity& entry);

    /// Writes the ammunition of the gun in hand into its save entry, when the entry is that gun's.
    void SynchronizeGunSave(const engine::Ref<GunSaveEntity>& entry, bool isForceSynchronize);

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnDeinitialize() override;
    void OnSpawned() override;
    void OnUpdate(float deltaTime) override;

    const engine::List<std::shared_ptr<GunSaveEntity>>& GunSaves() const;
    engine::Ref<IWeapon> HeldWeaponOf(const GunSaveEntity& entry) const;
    void Equip(const engine::Ref<WeaponSettingsItem>& item);
    void UpdateControllers();
    void AddDefaultWeapons();
    void SynchronizeHeldGun();
    static void SynchronizeGunSave(GunSaveEntity& entry, const engine::Ref<IWeapon>& launcher, bool force);
    static bool IsRequiredSynchronizeGunSave(const GunSaveEntity& entry, IWeapon& launcher, bool force);
    static void SynchronizeWeaponLauncher(const GunSaveEntity& entry, const engine::Ref<IWeapon>& launcher);
    void GunSave_PropertySaved(SavePropertyBase& entry);

    engine::Ref<ICollectServices> collectServices; ///< may be missing
    DurationTimer saveSynchronizeTimer;
    engine::Ref<GunSaveEntity> m_HeldGun;  ///< of the gun in hand, as of the last frame
    int m_HeldAmmo = 0, m_HeldReserve = 0; ///< its rounds then
};

}
