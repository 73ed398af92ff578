/*
 * Ties the player's weapons to his save data: the guns he has bought make up the available list,
 * and equipping a gun loads its saved ammunition. The hooks reach the saves, exoskeletons and
 * aiming through m_PlayerOwner. Each shot also stamps a noise time for the AI scanner.
 */
#include "world/weapons/PlayerWeaponsComponent.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "world/abilities/exoskeletons/PlayerExoskeletonsComponent.h"
#include "world/ai/AIScanner.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/guns/AimingController.h"

#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/weapons/WeaponBase.h"

ENGINE_DESCRIBE(App::PlayerWeaponsComponent) {}

namespace App {

using engine::Ref;

void PlayerWeaponsComponent::OnInitialize(const Ref<Agent>& agent) {
    // Set before the base call, and cleared after it in OnDeinitialize, so that hooks of this
    // class can use the player if the base calls them meanwhile.
    m_PlayerOwner = agent.As<PlayerAgent>();
    WeaponsComponent::OnInitialize(agent);
}

void PlayerWeaponsComponent::OnDeinitialize() {
    WeaponsComponent::OnDeinitialize();
    m_PlayerOwner = {};
}

void PlayerWeaponsComponent::GetAvailableWeapons(SettingsList& into) {
    if (!m_PlayerOwner->Saves()) return;
    for (const auto& gun : m_PlayerOwner->Saves()->GunSaveEntitiesManager.Items) {
        if (!gun->Buyed.Value()) continue;
        const auto settings = SettingsManager::WeaponSettings()->FindWeaponSettingsItemByGunType(gun->GunType);
        if (IsHandWeapon(settings)) into.Add(settings);
    }
}

void PlayerWeaponsComponent::OnWeaponEquipped(const Ref<WeaponBase>& weapon) {
    // A weapon that is not an IWeapon leaves the exoskeleton on and loads no ammunition.
    const auto gun = weapon.As<IWeapon>();
    if (!gun) return;
    if (const auto exoskeletons = m_PlayerOwner->Exoskeletons()) exoskeletons->Unequip();

    // Without a save for this gun type the gun keeps the ammunition it has.
    if (const auto save = m_PlayerOwner->Saves()->GetGunSave(weapon->GetGunType())) {
        gun->SetAmmo(save->Ammo.Value());
        gun->SetAmmoReserve(save->AmmoReserve.Value());
    }
}

void PlayerWeaponsComponent::OnWeaponUnequipping(const Ref<WeaponBase>&) {
    if (const auto aiming = m_PlayerOwner->AimingController(); aiming && aiming->IsAiming()) aiming->ForceExit();
}

void PlayerWeaponsComponent::OnWeaponShot() {
    WeaponsComponent::OnWeaponShot();
    *AIScanner::LastNoiseTime = float(engine::Time::Now());
}

}
