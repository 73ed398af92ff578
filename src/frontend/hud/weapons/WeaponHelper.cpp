/*
 * Answers questions about the player's weapons for the selection screen by combining the save, the
 * settings and the live player components. Ownership comes from the gun saves, while the weapon,
 * exoskeleton or grenade in use comes from the player. Nothing is cached, so each answer reflects
 * the moment of the call. The methods that ask the player need one to exist.
 */
#include "frontend/hud/weapons/WeaponHelper.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/records/GunType.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/ExoskeletonSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/abilities/exoskeletons/ExoskeletonBase.h"
#include "world/abilities/exoskeletons/PlayerExoskeletonsComponent.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/guns/GrenadeThrowController.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/weapons/WeaponBase.h"
#include "world/weapons/WeaponsComponent.h"

namespace App {

using engine::Ref;

bool WeaponHelper::OwnedWeapon(const GunSaveEntity& save) { return save.Buyed.Value() || save.IsFromGameEvent.Value(); }

Ref<GunSaveEntity> WeaponHelper::FindSaveGunSaveEntity(GunType type) const {
    // The first save of the type settles the answer: if that one is not owned, the search ends
    // with nothing.
    for (const auto& save : m_GameplayDirector->Saves()->playerSave.GunSaveEntitiesManager.Items)
        if (save->GunType == type) return OwnedWeapon(*save) ? save.get() : nullptr;
    return {};
}

// Items on the fixed list skip the save altogether, so neither purchase nor remaining ammunition
// matters for them.
bool WeaponHelper::IsAvailableWeaponSettingsItem(const WeaponSettingsItem& item) const {
    return std::ranges::count(GunTypeDefinition::AlawaysAvaiableIDs, item.ID()) > 0 || IsBought(item);
}

bool WeaponHelper::IsBought(const WeaponSettingsItem& item) const {
    // An owned grenade with 0 left counts as not bought, whereas an owned rifle with 0 rounds
    // still does.
    const bool isUsedUp = IsGrenade(item.GunType()) || IsBomb(item.GunType());
    for (const auto& save : m_GameplayDirector->Saves()->playerSave.GunSaveEntitiesManager.Items)
        if (save->GunType == item.GunType() && OwnedWeapon(*save)) return !isUsedUp || save->Ammo.Value() != 0;
    return false;
}

// An empty save is accepted and ignored, so callers can pass on the save of a weapon that is not
// owned.
void WeaponHelper::SynchronizeWeapon(const Ref<GunSaveEntity>& save) const {
    if (save) m_GameplayDirector->Player()->WeaponInventory()->SynchronizeGunSave(save, true);
}

Ref<WeaponSettingsItem> WeaponHelper::WeaponInHand() const {
    const auto weapon = m_GameplayDirector->Player()->FindComponent<WeaponsComponent>()->CurrentWeapon();
    return weapon ? weapon->Settings() : Ref<WeaponSettingsItem>();
}

bool WeaponHelper::IsPlayerArmedWithWeapon(const Ref<WeaponSettingsItem>& item) const {
    // Without the first test, an empty item would equal empty hands and count as armed.
    return item && WeaponInHand() == item;
}

Ref<WeaponSettingsItem> WeaponHelper::GetSelectedWeaponByPlayer() const {
    const auto held = WeaponInHand();
    return held ? held : SettingsManager::WeaponSettings()->Find(WEAPON_UNARMED_ID);
}

// Empty both when the player has no exoskeleton component and when none is current.
Ref<ExoskeletonSettingsItem> WeaponHelper::FindSelectedExoskeletonByPlayer() const {
    const auto exoskeletons = m_GameplayDirector->Player()->FindComponent<PlayerExoskeletonsComponent>();
    return exoskeletons && exoskeletons->CurrentExoskeleton() ? exoskeletons->CurrentExoskeleton()->Settings()
                                                              : Ref<ExoskeletonSettingsItem>();
}

// Unknown stands for a player who cannot throw; the selection screen then marks no grenade.
GunType WeaponHelper::GetSelectedGranateTypeByPlayer() const {
    const auto& thrower = m_GameplayDirector->Player()->GrenadeThrowController();
    return thrower ? thrower->SelectedType() : GunType::Unknown;
}

}
