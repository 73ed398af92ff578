/*
 * Walks the weapon catalogue once, at initialization, and writes ownership and ammunition straight
 * into the player's gun saves. Entries that are neither gun, melee weapon nor grenade are skipped,
 * as are those without a save. Ammunition counts are overwritten, not added to, so each run
 * restores the same stock.
 */
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/records/GunType.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/WeaponSettings.h"

namespace App {

/// Gives the player every weapon of the catalogue, fully stocked. For the proving ground.
class GrantAllWeapons final : public GameplayManager {
    ENGINE_TYPE(GrantAllWeapons)
private:
    void OnInitialize() override {
        for (const WeaponSettingsItem& weapon : SettingsManager::WeaponSettings()->Items()) {
            const GunType type = weapon.m_GunType;
            if (!IsGun(type) && !IsMelee(type) && !IsGrenade(type)) continue;
            const auto save = m_GameplayDirector->Saves()->PlayerSave().GetGunSave(type);
            if (!save) continue;
            const AmmoSettings& ammo = weapon.m_AmmoSettings;
            save->Buyed.SetValue(true);
            // Grenades get a fixed count instead of a clip.
            save->Ammo.SetValue(IsGrenade(type) ? GrenadeCount : ammo.m_ClipSize);
            // An initial reserve of 60, for example, becomes 300.
            save->AmmoReserve.SetValue(ammo.m_InitialAmmo * ReserveFactor);
        }
    }

    static constexpr int GrenadeCount = 20;
    static constexpr int ReserveFactor = 5; ///< times the reserve that a weapon is sold with
};

}

ENGINE_DESCRIBE(App::GrantAllWeapons) {}
