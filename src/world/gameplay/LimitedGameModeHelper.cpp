/*
 * Decides what the tutorial permits, and puts its locks on and takes them off. The tests that take
 * a director first ask whether the tutorial runs and only then read its settings; the overloads on
 * bare settings do the comparing. The locks cover input actions, player actions, spawners and
 * lockable scene objects, each with its own function. UnlockAll releases all four in turn.
 */
#include "world/gameplay/LimitedGameModeHelper.h"
#include "foundation/app/EnumExt.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/startup/TutorialChecks.h"
#include "foundation/input/InputContainer.h"
#include "foundation/input/InputLockerManager.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/catalogues/ClothingSettings.h"
#include "foundation/settings/catalogues/ConsumableSettings.h"
#include "foundation/settings/catalogues/DogSettings.h"
#include "foundation/settings/catalogues/LootSettings.h"
#include "foundation/settings/catalogues/PremiumShopItemSettings.h"
#include "foundation/settings/catalogues/SkillSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/SwimController.h"
#include "world/population/HumanSpawner.h"
#include "world/population/VehicleSpawner.h"
#include "world/population/vehicles/RandomTrainSpawner.h"

namespace App {

bool LimitedGameModeHelper::IsLimitedGameMode(const Director& director) { return TutorialChecks::IsTutorial(director); }

// --- Tests

bool LimitedGameModeHelper::IsAllowedItemID(const Director& director, const engine::Ref<SettingsItem>& settingsItem) {
    // The settings are read only during the tutorial, as the left side already answers at other
    // times.
    return !IsLimitedGameMode(director) ||
           IsAllowed(director->GameConfig()->TutorialConfigSettings().m_LimitedGameModeSettings, settingsItem);
}

bool LimitedGameModeHelper::IsAllowed(const LimitedGameModeSettings& settings,
                                      const engine::Ref<SettingsItem>& settingsItem) {
    // A null item is refused here, yet allowed outside the tutorial, where this function is not
    // reached.
    if (!settingsItem) return false;
    const std::string& id = settingsItem->ID();
    const LimitedShop& shop = settings.m_LimitedShop;
    if (settingsItem.Is<TimeRewardShopSettingsItem>()) return shop.m_AllowedTimeRewawrdIDs.Contains(id);
    if (settingsItem.Is<WeaponSettingsItem>()) return shop.m_AllowedWeaponIDs.Contains(id);
    if (settingsItem.Is<ConsumableSettingsItem>()) return shop.m_AllowedConsumableIDs.Contains(id);
    if (settingsItem.Is<LootBoxSettingsItem>()) return shop.m_AllowedLootBoxIDs.Contains(id);
    if (settingsItem.Is<DogSettingsItem>()) return shop.m_AllowedDogIDs.Contains(id);
    // Abilities are looked up by their ability id, other skills by the id of the item. In both
    // cases the allow-all switch makes the list irrelevant.
    if (const auto skill = settingsItem.As<SkillSettingsItem>())
        return skill->IsAbility()
                   ? settings.m_LimitedAbilities.IsAllowedAll() ||
                         settings.m_LimitedAbilities.m_AllowedAbilityIDs.Contains(skill->AbilityID())
                   : settings.m_LimitedSkills.IsAllowedAll() || settings.m_LimitedSkills.m_AllowedSkillIDs.Contains(id);
    // An item may point to another clothing item, and then that one's id counts: if A points to B,
    // A is allowed when B is listed, whether or not A is.
    if (const auto clothes = settingsItem.As<CharacterClothingItemSettingsItem>())
        return shop.AllowedAllClothesIDs().Contains(
            clothes->ClothingItemSettingsItemID().empty() ? id : clothes->ClothingItemSettingsItemID());
    if (settingsItem.Is<VehicleSettingsItem>())
        return shop.m_IsAllowedAllVehicles || shop.m_AllowedVehicleIDs.Contains(id);
    // A kind of item without a test above is refused, so a new kind needs its own line before the
    // tutorial can offer it.
    return false;
}

bool LimitedGameModeHelper::IsAllowedATMAction(const Director& director, ATMAction action) {
    return !IsLimitedGameMode(director) ||
           IsAllowed(director->GameConfig()->TutorialConfigSettings().m_LimitedGameModeSettings, action);
}

bool LimitedGameModeHelper::IsAllowed(const LimitedGameModeSettings& settings, ATMAction action) {
    const auto* item = settings.m_LimitedATM.m_LimitedATMActionItem.Find(
        [&](const LimitedATMActionItem& i) { return i.m_ATMAction == action; });
    // The opposite default to that of items: an action without an entry is allowed, and only an
    // entry can forbid it.
    return !item || item->m_IsAllowed;
}

// --- Locks

void LimitedGameModeHelper::LockOrUnlockInputs(const engine::Ref<InputLockerManager>& inputLocker, bool isLock,
                                               const engine::List<std::string>* names) {
    if (!isLock) return names ? inputLocker->UnlockActions(*names) : inputLocker->UnlockAllActions();
    if (names) return inputLocker->LockActions(*names);
    // The locker wants names, so locking everything means collecting the name of each action in
    // the scene's container. Without a container nothing is locked.
    const auto container = ServiceLocator::Get<InputContainer>();
    if (!container) return;
    engine::List<std::string> all;
    for (const InputActionDefinition& definition : container->actions->actions) all.Add(definition.actionName);
    inputLocker->LockActions(all);
}

void LimitedGameModeHelper::LockOrUnlockPlayerAction(const Director& director, bool isLock,
                                                     const engine::List<LockablePlayerAction>* actions) {
    // A new lockable action must be added to this list as well as to the loop, or calls without a
    // list will pass it by.
    static const engine::List<LockablePlayerAction> all{LockablePlayerAction::ShipShop};
    // The setter speaks of permission, hence the negation: a lock of true passes false. The player
    // and his SwimController must exist when this action is handled.
    for (const LockablePlayerAction action : actions ? *actions : all)
        if (action == LockablePlayerAction::ShipShop)
            director->Player()->FindComponent<SwimController>()->SetIsAllowedShipShop(!isLock);
}

// Locking stops the spawners. Those for people and vehicles must be present, whereas a scene may
// have no trains.
void LimitedGameModeHelper::LockOrUnlockDespawner(const Director& director, bool isLock) {
    director->GetManager<HumanSpawner>()->SetCanSpawn(!isLock);
    director->GetManager<VehicleSpawner>()->SetCanSpawn(!isLock);
    const auto trains = director->GetManager<RandomTrainSpawner>();
    if (!trains) return;
    trains->SetCanSpawn(!isLock);
    // Trains are spawned at once on release, after the permission has been given back. Each
    // unlocking call does this, even if nothing was locked before.
    if (!isLock) trains->SpawnTrains();
}

// --- Lockable objects

void LimitedGameModeHelper::LoadObjects(const Director& director, const engine::List<LockableType>& types,
                                        Lockables& items) {
    // One search for each kind keeps the result grouped in the order of `types`; a single search
    // with the whole list would mix the kinds. Undefined kinds and the dog shop are left out, so
    // UnlockLockableObjects does not touch them either.
    for (const LockableType type : types)
        if (type != LockableType::NotDefined && type != LockableType::DogShop)
            LoadGameplayObjects<ILockable>(director, {type}, items);
}

void LimitedGameModeHelper::UnlockLockableObjects(const Director& director) {
    engine::List<LockableType> types;
    for (const LockableType type : EnumExt::GetEnums<LockableType>()) types.Add(type);
    Lockables items;
    LoadObjects(director, types, items);
    for (const auto& item : items) item->Unlock();
}

// Needs the player, the spawners and the input locker in place, since the steps use them untested.
void LimitedGameModeHelper::UnlockAll(const Director& director) {
    LockOrUnlockDespawner(director, false);
    UnlockLockableObjects(director);
    LockOrUnlockPlayerAction(director, false);
    LockOrUnlockInputs(ServiceLocator::Get<InputLockerManager>(), false);
}

}
