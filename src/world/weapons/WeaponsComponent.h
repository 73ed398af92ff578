#pragma once
#include "engine/core/Event.h"
#include "world/characters/AgentComponent.h"

namespace App {

class WeaponBase;
class WeaponHolder;
class WeaponSettingsItem;
class WeaponsManager;

/// Owns an agent's one current weapon: takes it from the `WeaponsManager`, hangs it into the character's holders, arms
/// and disarms it, and gives it back.
class WeaponsComponent : public AgentComponent {
    ENGINE_TYPE(WeaponsComponent)
public:
    using WeaponCallback = std::function<void(const engine::Ref<WeaponBase>&)>;
    using SettingsList = engine::List<engine::Ref<WeaponSettingsItem>>;

    /// Completes inside the call when the manager has an idle instance, else in a later frame. A newer request or
    /// `UnequipWeapon` cancels a pending one. `done` is not called for the weapon that is already equipped, nor for a
    /// request that fails or is cancelled.
    void EquipWeapon(const engine::Ref<WeaponSettingsItem>& settings, bool arm, WeaponCallback done = {});
    void UnequipWeapon();
    /// Shows the current weapon in the hand.
    void Arm();
    void Disarm();

    /// Empty with empty hands.
    const engine::Ref<WeaponBase>& CurrentWeapon() const { return m_CurrentWeapon; }
    void SetCurrentWeapon_Internal(const engine::Ref<WeaponBase>& weapon) { m_CurrentWeapon = weapon; }
    bool IsWeaponArmed() const;
    const SettingsList& AvailableWeapons() const { return m_AvailableWeapons; }
    /// Metres.
    float EffectiveWeaponRange() const { return m_EffectiveWeaponRange; }
    /// Raised from the last subscriber to the first; subscribe with `AddUnique`.
    engine::Event<>& WeaponArmed() { return m_WeaponArmedListeners; }

    /// Appends the holders that carry this weapon.
    void GetHolders(std::string_view weaponID, engine::List<engine::Ref<WeaponHolder>>& into) const;
    void SetDefaultWeaponHolderValues();
    void SetCustomWeaponHolderValues(const engine::Ref<WeaponHolder>& holder, engine::Vector3 lookAtPosition);

    bool IsEquipping = false; ///< a request is waiting for its instance

protected:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnDeinitialize() override;

    virtual void GetAvailableWeapons(SettingsList& into) = 0;
    virtual void OnWeaponEquipped(const engine::Ref<WeaponBase>&) {}
    virtual void OnWeaponUnequipping(const engine::Ref<WeaponBase>&) {}
    virtual void OnWeaponUnequipped(const engine::Ref<WeaponBase>&) {}
    virtual void OnWeaponArmed() {}
    virtual void OnWeaponDisarmed() {}
    virtual void OnWeaponShot();
    virtual void OnWeaponReload();

    /// Guns and melee weapons, as opposed to thrown ones. False for no record.
    static bool IsHandWeapon(const engine::Ref<WeaponSettingsItem>& settings);

    engine::Ref<WeaponsManager> m_WeaponsManager; ///< empty in scenes without shooting
    SettingsList m_AvailableWeapons;

private:
    void CompleteEquip(const engine::Ref<WeaponBase>& weapon, const engine::Ref<WeaponSettingsItem>& settings, bool arm,
                       const WeaponCallback& done);
    void ConfigureWeapon(const engine::Ref<WeaponBase>& weapon);
    void SetActiveCurrentWeapon(bool isActive);
    void CleanMaquetteObjects();
    engine::Ref<WeaponHolder> FindHolder(std::string_view weaponID, bool isOffHand);

    engine::List<engine::Ref<WeaponHolder>> m_AvailableHolders, m_TempHolders;
    engine::Ref<WeaponBase> m_CurrentWeapon;
    float m_EffectiveWeaponRange = 0;
    engine::Event<> m_WeaponArmedListeners;
    int m_Request = 0; ///< an instance that arrives for an older request is handed back
};

}
