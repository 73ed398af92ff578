/*
 * Matches the hero's running weapon controllers to his equipped weapon on every update, and
 * carries ammunition between the gun in hand and its save entry. Switch requests end in Equip or,
 * for grenades, in the throw controller's selected type; the controllers then follow on the next
 * update. Rounds travel both ways: spawning and saved entries load the gun, while the timer and
 * Equip write the gun's rounds back. HeldWeaponOf guards both directions by matching gun types, so
 * an entry never exchanges rounds with another gun. A snapshot taken on each update stands in for
 * the gun at shutdown.
 */
#include "world/combat/guns/WeaponInventory.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/GunType.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/save/wallet/ICollectServices.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/abilities/exoskeletons/ExoskeletonController.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/guns/GrenadeThrowController.h"
#include "world/combat/guns/ShotController.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/player/CharacterModesHandler.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/weapons/PlayerWeaponsComponent.h"
#include "world/weapons/WeaponBase.h"

ENGINE_DESCRIBE(App::WeaponInventory) {}

namespace App {

using engine::Ref;

namespace {

// Callers cope with null: Equip then leaves the hands bare, and CanUseWeapon refuses.
Ref<WeaponSettingsItem> RecordOf(GunType type) {
    return SettingsManager::WeaponSettings()->FindWeaponSettingsItemByGunType(type);
}
bool IsOwned(const GunSaveEntity& entry) { return entry.Buyed.Value() || entry.IsFromGameEvent.Value(); }
bool IsGrenadeInStock(const std::shared_ptr<GunSaveEntity>& entry) {
    return entry->IsGrenade && entry->Ammo.Value() != 0;
}

void StopIfRunning(const auto& controller) {
    if (controller && controller->Running()) controller->Stop();
}

}

const engine::List<std::shared_ptr<GunSaveEntity>>& WeaponInventory::GunSaves() const {
    return playerOwner->Saves()->GunSaveEntitiesManager.Items;
}

void WeaponInventory::OnInitialize(const Ref<Agent>& agent) {
    UpdatablePlayerAgentComponent::OnInitialize(agent);
    collectServices = gameplayDirector->GetManager<ICollectServices>();
    for (const auto& entry : GunSaves()) entry->PropertySavedEvent.Add(this, &WeaponInventory::GunSave_PropertySaved);
}

// Writes back the rounds of the last update's snapshot, and only if they differ from the entry.
// Without an owned gun in hand the snapshot's entry is null and nothing is saved.
void WeaponInventory::OnDeinitialize() {
    // At the scene's end the gun is already destroyed.
    if (m_HeldGun && (m_HeldGun->Ammo.Value() != m_HeldAmmo || m_HeldGun->AmmoReserve.Value() != m_HeldReserve)) {
        m_HeldGun->Ammo.SetValue(m_HeldAmmo);
        m_HeldGun->AmmoReserve.SetValue(m_HeldReserve);
        m_HeldGun->Save();
    }
    for (const auto& entry : GunSaves())
        entry->PropertySavedEvent.Remove(this, &WeaponInventory::GunSave_PropertySaved);
}

void WeaponInventory::OnSpawned() {
    bool hasAmmunition = false;
    for (const auto& entry : GunSaves()) {
        SynchronizeWeaponLauncher(*entry, HeldWeaponOf(*entry));
        // Only a bought weapon with loaded rounds counts, grenades included. Rounds in reserve and
        // weapons lent by a game event do not prevent the default set.
        hasAmmunition |= entry->Buyed.Value() && entry->Ammo.Value() > 0 && !entry->IsMelee;
    }
    if (!hasAmmunition) AddDefaultWeapons();
    saveSynchronizeTimer.Run(SaveSynchronizeInterval);
}

// Presets whose ID has no weapon record are skipped.
void WeaponInventory::AddDefaultWeapons() {
    if (!collectServices) return;
    for (const WeaponPresetData& preset : gameplayDirector->GameConfig()->Weapons().weapons)
        if (const auto item = (*SettingsManager::WeaponSettings())[preset.weaponID])
            collectServices->Collect(item, true, true);
}

void WeaponInventory::OnUpdate(float) {
    UpdateControllers();
    const auto weapon = playerOwner->Weapons() ? playerOwner->Weapons()->CurrentWeapon() : nullptr;
    const auto entry = weapon ? FindSaveGunData(weapon->GetGunType()) : nullptr;
    // Null for melee weapons and for guns that are not owned, which also keeps OnDeinitialize from
    // saving them.
    m_HeldGun = entry && entry->IsGun && IsOwned(*entry) ? entry : nullptr;
    if (m_HeldGun) {
        m_HeldAmmo = weapon.As<IWeapon>()->GetAmmo();
        m_HeldReserve = weapon.As<IWeapon>()->GetAmmoReserve();
    }
    // Spaces out the saves while firing. Between two of them the entry may lag behind the gun,
    // which is why Equip synchronizes by itself.
    if (saveSynchronizeTimer.Done()) {
        saveSynchronizeTimer.Run(SaveSynchronizeInterval);
        SynchronizeHeldGun();
    }
    const auto& grenades = playerOwner->GrenadeThrowController();
    // When the last grenade of the selected type is gone, another type in stock takes its place
    // without the player's input.
    if (const auto selected = grenades ? FindSaveGunData(grenades->SelectedType()) : nullptr;
        selected && selected->Ammo.Value() == 0)
        SwitchGrenade();
}

// The order of the checks is the priority: busy hands stop all three fighting controllers, a
// running grenade throw leaves everything as it is, and only then does the equipped weapon decide.
void WeaponInventory::UpdateControllers() {
    const PlayerAgent& hero = *playerOwner;
    const auto& guns = hero.ShotController();
    const auto& melee = hero.MeleeWeaponController();
    const auto& animator = hero.PlayerAnimatorHandler();
    if (animator->LaserHandLayerWeight() > 0 || animator->UseLockpick()) { // his hands are busy for the moment
        StopIfRunning(guns);
        StopIfRunning(hero.AdvancedFightController());
        StopIfRunning(melee);
        return;
    }
    if (hero.GrenadeThrowController() && hero.GrenadeThrowController()->Running()) return;

    const bool hasGun = guns && guns->GunType() != GunType::Unknown,
               hasMelee = melee && melee->GunType() != GunType::Unknown;
    if (!hasGun) StopIfRunning(guns);
    if (!hasMelee) StopIfRunning(melee);
    // With bare hands the hand-to-hand and exoskeleton controllers may go on; the two stops below
    // are for an armed hero.
    if (!hasGun && !hasMelee) return;
    StopIfRunning(hero.AdvancedFightController());
    StopIfRunning(hero.ExoskeletonController());
    // Repeated on each update, so a controller held back by a character mode starts once that mode
    // allows it.
    if (hasGun && hero.CharacterModesHandler()->CanRunShotController()) guns->Run();
    if (hasMelee && hero.CharacterModesHandler()->CanRunMeleeWeaponController()) melee->Run();
}

// --- Switching

void WeaponInventory::SwitchGun(bool isNext) {
    const engine::List<GunType> weapons = GetAvailableWeapons();
    const int current = weapons.IndexOf(GetCurrentRunningGunType()), count = weapons.Count();
    SetControllers(weapons[isNext ? (current + 1) % count : current > 0 ? current - 1 : count - 1]);
}

void WeaponInventory::SwitchWeapon(const Ref<WeaponSettingsItem>& item) {
    // A null or forbidden item leaves the hero unarmed and announces it, whereas the Equip call
    // below sends no message.
    if (!CanUseWeapon(item)) return SetControllers(GunType::Unknown);
    if (IsGrenade(item->m_GunType))
        SwitchToGranade(item->m_GunType);
    else if (IsGun(item->m_GunType) || IsMelee(item->m_GunType) || item->m_GunType == GunType::Unknown)
        Equip(item);
}

void WeaponInventory::SwitchToGun(GunType type) {
    if (CanUseGunWeapon(type)) SetControllers(type);
}

void WeaponInventory::SwitchToMeleeWeapon(GunType type) {
    if (CanUseMeleeWeapon(type)) SetControllers(type);
}

// Changes only the selected grenade; the weapon in hand stays.
void WeaponInventory::SwitchToGranade(GunType type) {
    if (playerOwner->GrenadeThrowController() && CanUseGranadeWeapon(type))
        playerOwner->GrenadeThrowController()->SetGrenadeType(type);
}

void WeaponInventory::SetControllers(GunType type) {
    const auto item = RecordOf(type);
    Equip(item);
    // Sent after Equip, so listeners that look at the hero's weapon find the change made. The item
    // may be null.
    ServiceLocator::SendMessage(MessageID::Player::WeaponChanged, this, item);
}

void WeaponInventory::Equip(const Ref<WeaponSettingsItem>& item) {
    const auto& weapons = playerOwner->Weapons();
    if (!weapons) return;
    SynchronizeHeldGun(); // or the rounds fired since the last sync would come back
    if (item && (IsGun(item->m_GunType) || IsMelee(item->m_GunType)))
        weapons->EquipWeapon(item, true);
    else
        weapons->UnequipWeapon();
}

// Looks behind the selected entry first, then from the start. With A and C in stock and B empty, A
// leads to C and C back to A. A sole type in stock finds itself again, and with none left the
// selection becomes Unknown.
void WeaponInventory::SwitchGrenade() {
    const auto& grenades = playerOwner->GrenadeThrowController();
    if (!grenades) return;
    const auto& entries = GunSaves();
    const auto selected =
        std::ranges::find(entries, grenades->SelectedType(), [](const auto& entry) { return entry->GunType; });
    // The end check comes first because selected + 1 would be invalid there.
    auto next = selected == entries.end() ? selected : std::find_if(selected + 1, entries.end(), IsGrenadeInStock);
    if (next == entries.end()) next = std::ranges::find_if(entries, IsGrenadeInStock);
    grenades->SetGrenadeType(next == entries.end() ? GunType::Unknown : (*next)->GunType);
}

// --- Queries

bool WeaponInventory::CanSwitchGrenades() const { return std::ranges::count_if(GunSaves(), IsGrenadeInStock) > 1; }

bool WeaponInventory::CanUseWeapon(const Ref<WeaponSettingsItem>& item) const {
    return item && !playerOwner->CharacterModesHandler()->ContainsRunningProvidersFlags(item->m_RestrictedRunningModes);
}

// Tests kind and ownership but not the running character modes; those are CanUseWeapon's part.
bool WeaponInventory::CanUseGunWeapon(GunType type) const {
    const auto entry = FindSaveGunData(type);
    return IsGun(type) && entry && IsOwned(*entry);
}

// Only a purchase counts here; an entry from a game event is not enough.
bool WeaponInventory::CanUseMeleeWeapon(GunType type) const {
    const auto entry = FindSaveGunData(type);
    return IsMelee(type) && entry && entry->Buyed.Value();
}

bool WeaponInventory::CanUseGranadeWeapon(GunType type) const {
    const auto entry = FindSaveGunData(type);
    return IsGrenade(type) && entry && entry->Ammo.Value() > 0;
}

Ref<GunSaveEntity> WeaponInventory::FindSaveGunData(GunType type) const {
    const auto* entry = GunSaves().Find([type](const auto& each) { return each->GunType == type; });
    return entry ? entry->get() : nullptr;
}

// The loop returns on its first pass, so the first provider decides. With none the result is
// Unknown, the bare hands entry in SwitchGun's list.
GunType WeaponInventory::GetCurrentRunningGunType() const {
    for (const auto& controller :
         playerOwner->CharacterModesHandler()->GetCharacterModeProviders<AgentWeaponController>(true))
        return controller->GunType();
    return GunType::Unknown;
}

// Unknown goes in unchecked, so the list is never empty, and SwitchGun relies on that. Grenades
// are left out because they are selected separately.
engine::List<GunType> WeaponInventory::GetAvailableWeapons() const {
    engine::List<GunType> weapons{GunType::Unknown};
    for (const auto& entry : GunSaves())
        if ((entry->IsGun || entry->IsMelee) && IsOwned(*entry) && CanUseWeapon(RecordOf(entry->GunType)))
            weapons.Add(entry->GunType);
    return weapons;
}

// False only for a gun or melee weapon that comes from a game event.
bool WeaponInventory::CanContinueSwitchWeaponFromGameEvent(const GunSaveEntity& entry) {
    return !entry.IsFromGameEvent.Value() || !(entry.IsGun || entry.IsMelee);
}

// --- Ammunition

Ref<IWeapon> WeaponInventory::HeldWeaponOf(const GunSaveEntity& entry) const {
    const auto weapon = entry.IsGun && playerOwner->Weapons() ? playerOwner->Weapons()->CurrentWeapon() : nullptr;
    return weapon && weapon->GetGunType() == entry.GunType ? weapon.As<IWeapon>() : nullptr;
}

void WeaponInventory::SynchronizeHeldGun() {
    if (const auto weapon = playerOwner->Weapons() ? playerOwner->Weapons()->CurrentWeapon() : nullptr)
        SynchronizeGunSave(FindSaveGunData(weapon->GetGunType()), false);
}

void WeaponInventory::SynchronizeGunSave(const Ref<GunSaveEntity>& entry, bool isForceSynchronize) {
    if (entry) SynchronizeGunSave(*entry, HeldWeaponOf(*entry), isForceSynchronize);
}

// Sets both counts before the single save, so the entry is not stored with one new and one old
// value.
void WeaponInventory::SynchronizeGunSave(GunSaveEntity& entry, const Ref<IWeapon>& launcher, bool force) {
    if (!launcher || !IsRequiredSynchronizeGunSave(entry, *launcher, force)) return;
    entry.Ammo.SetValue(launcher->GetAmmo());
    entry.AmmoReserve.SetValue(launcher->GetAmmoReserve());
    entry.Save();
}

// An owned entry of 30 and 90 against a gun with 24 and 90 needs a save; equal counts do not.
// Force skips both the ownership and the difference test.
bool WeaponInventory::IsRequiredSynchronizeGunSave(const GunSaveEntity& entry, IWeapon& launcher, bool force) {
    return force || (IsOwned(entry) && (entry.Ammo.Value() != launcher.GetAmmo() ||
                                        entry.AmmoReserve.Value() != launcher.GetAmmoReserve()));
}

// The opposite direction: the entry overwrites the gun's rounds, so shots not yet written back
// would be lost.
void WeaponInventory::SynchronizeWeaponLauncher(const GunSaveEntity& entry, const Ref<IWeapon>& launcher) {
    if (!launcher) return;
    launcher->SetAmmo(entry.Ammo.Value());
    launcher->SetAmmoReserve(entry.AmmoReserve.Value());
}

// The cast yields null for a property that is not a gun entry, and such a save is ignored.
void WeaponInventory::GunSave_PropertySaved(SavePropertyBase& saved) {
    if (const auto* entry = dynamic_cast<GunSaveEntity*>(&saved))
        SynchronizeWeaponLauncher(*entry, HeldWeaponOf(*entry));
}

}
