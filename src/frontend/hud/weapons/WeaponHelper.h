#pragma once
#include "engine/core/Ref.h"

namespace App {

enum class GunType : int32_t;
class ExoskeletonSettingsItem;
class GameplayDirector;
class GunSaveEntity;
class WeaponSettingsItem;

/// What the hero owns and holds, for the weapon wheel.
class WeaponHelper {
public:
    static constexpr const char* WEAPON_UNARMED_ID = "Weapon.Unarmed";

    explicit WeaponHelper(const engine::Ref<GameplayDirector>& director) : m_GameplayDirector(director) {}

    /// Bought, or granted by a game event.
    static bool OwnedWeapon(const GunSaveEntity& save);
    /// Nothing unless it is owned.
    engine::Ref<GunSaveEntity> FindSaveGunSaveEntity(GunType type) const;
    bool IsAvailableWeaponSettingsItem(const WeaponSettingsItem& item) const;
    /// Grenades and bombs count only while one is left.
    bool IsBought(const WeaponSettingsItem& item) const;
    /// Writes the ammunition of the weapon in hand into its save.
    void SynchronizeWeapon(const engine::Ref<GunSaveEntity>& save) const;
    bool IsPlayerArmedWithWeapon(const engine::Ref<WeaponSettingsItem>& item) const;
    /// The record of bare hands when he holds nothing.
    engine::Ref<WeaponSettingsItem> GetSelectedWeaponByPlayer() const;
    engine::Ref<ExoskeletonSettingsItem> FindSelectedExoskeletonByPlayer() const;
    GunType GetSelectedGranateTypeByPlayer() const;

private:
    engine::Ref<WeaponSettingsItem> WeaponInHand() const;

    engine::Ref<GameplayDirector> m_GameplayDirector;
};

}
