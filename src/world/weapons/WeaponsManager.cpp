/*
 * Creates, tracks and recycles weapon instances. The blocking and the asynchronous way of creating
 * meet in `Adopt`, which initializes the weapon, records it in `m_All` and gives it a callback to
 * `ValidateAndReturnToCache`. That method parks the weapon in `m_Cache` or destroys it, depending
 * on the limit for its ID. Taking a weapon from the cache leaves it in `m_All`, so weapons in use
 * count towards the limit too.
 */
#include "world/weapons/WeaponsManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/records/EnemyData.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/weapons/WeaponBase.h"
#include "world/weapons/WeaponsComponent.h"

ENGINE_DESCRIBE(App::WeaponsManager::CacheData) {
    ENGINE_FIELD(WeaponID);
    ENGINE_FIELD(CacheMax);
}
ENGINE_DESCRIBE(App::WeaponsManager) { ENGINE_FIELD(m_CacheConfig); }

namespace App {

using engine::Ref;

void WeaponsManager::OnInitialize() { m_CacheParent = engine::Sceneling::Create("~WeaponCache", Sceneling()); }

void WeaponsManager::OnDeinitialize() {
    // Stopped first, so that no pending creation adopts a weapon while the lists are being
    // emptied.
    StopAllRunlets();
    m_Runlets.Clear();
    while (!m_All.IsEmpty()) DestroyWeapon(m_All.TakeLast());
}

// Searches from the back, so the instance returned last is reused first. Entries can be empty,
// hence the check before `Settings()`. Records are compared by reference, not by ID.
int WeaponsManager::CacheIndexOf(const Ref<WeaponSettingsItem>& settings) const {
    for (int i = m_Cache.Count(); i-- > 0;)
        if (m_Cache[i] && m_Cache[i]->Settings() == settings) return i;
    return -1;
}

Ref<WeaponBase> WeaponsManager::GetWeaponFromCache(const Ref<WeaponSettingsItem>& settings) {
    return GetAndRemoveAt(m_Cache, CacheIndexOf(settings));
}

void WeaponsManager::CreateWeaponAsync(const Ref<WeaponSettingsItem>& settings, WeaponCallback done) {
    const int id = m_IdGenerator++;
    // Only a valid handle is stored: an entry that no runlet removes would keep
    // `OnGetIsReadyForRun` false.
    if (const engine::RunletHandle routine = StartRunlet(CreateWeapon_Runlet(id, settings, std::move(done))))
        m_Runlets.Set(id, routine);
}

// The parameters are taken by value because the coroutine goes on after the caller's arguments are
// gone. Without a blueprint reference `instance` stays empty, and `done` receives an empty weapon.
engine::Runlet WeaponsManager::CreateWeapon_Runlet(int id, Ref<WeaponSettingsItem> settings, WeaponCallback done) {
    Ref<engine::Sceneling> instance;
    if (settings->m_BlueprintRef.IsSet()) {
        const auto load = engine::Blueprint::InstantiateAsync(settings->m_BlueprintRef.address, this, m_CacheParent);
        co_await load;
        instance = load.Result();
    }
    m_Runlets.Remove(id); // before anything can fail, or the scene would never become ready
    if (!m_GameplayDirector) co_return;
    const Ref<WeaponBase> weapon = Adopt(instance, settings);
    if (done) done(weapon);
}

Ref<WeaponBase> WeaponsManager::CreateWeapon(const Ref<WeaponSettingsItem>& settings) {
    const auto blueprint = settings->m_BlueprintRef.Load();
    return Adopt(blueprint ? blueprint->Instantiate(m_CacheParent) : nullptr, settings);
}

Ref<WeaponBase> WeaponsManager::Adopt(const Ref<engine::Sceneling>& instance, const Ref<WeaponSettingsItem>& settings) {
    const Ref<WeaponBase> weapon = GetComponentSafe<WeaponBase>(instance);
    if (!weapon) {
        engine::Log::Warning("The weapon '{0}' has no usable template", settings->ID());
        if (instance) instance->Destroy();
        return {};
    }
    // The weapon may outlive the manager; the check on `self` turns a late return into no action.
    weapon->Initialize(settings, m_GameplayDirector, [self = Ref(this)](const Ref<WeaponBase>& returned) {
        if (self) self->ValidateAndReturnToCache(returned);
    });
    m_All.Add(weapon);
    return weapon;
}

// Strips ammunition and owner so that nothing carries over to the next user. `AddUnique` keeps a
// weapon that is returned twice from being handed out to two owners.
void WeaponsManager::ReturnToCache(const Ref<WeaponBase>& weapon) {
    if (const auto gun = weapon.As<IWeapon>()) {
        gun->SetAmmo(0);
        gun->SetAmmoReserve(0);
    }
    weapon->SetOwner({});
    const auto object = weapon->Sceneling();
    object->SetActive(false);
    m_Cache.AddUnique(weapon);
    object->SetParent(m_CacheParent, false);
    object->SetLocalPosition({});
    object->SetLocalRotation({});
}

// The returned weapon is still in `m_All` and counts itself. With a limit of 2 it is cached while
// 2 are alive and destroyed when 3 are; without an entry the limit is 0, so it is destroyed.
void WeaponsManager::ValidateAndReturnToCache(const Ref<WeaponBase>& weapon) {
    m_All.RemoveAll([](const Ref<WeaponBase>& other) { return !other; }); // destroyed together with their owner
    const std::string& id = weapon->Settings()->ID();
    const CacheData* limit = GetCacheData(id);
    const int alive = Count(m_All, [&](const Ref<WeaponBase>& other) { return other->Settings()->ID() == id; });
    if (alive > (limit ? limit->CacheMax : 0))
        DestroyWeapon(weapon);
    else
        ReturnToCache(weapon);
}

void WeaponsManager::DestroyWeapon(const Ref<WeaponBase>& weapon) {
    const Ref<WeaponBase> doomed = weapon; // the argument may be an element of the lists
    if (!doomed) return;
    m_All.Remove(doomed);
    m_Cache.Remove(doomed);
    doomed->Deinitialize();
    doomed->Sceneling()->Destroy();
}

WeaponsManager::CacheData* WeaponsManager::GetCacheData(std::string_view weaponID) {
    return m_CacheConfig.Find([&](const CacheData& data) { return data.WeaponID == weaponID; });
}

void WeaponsManager::CreateEnemyWeapons(const engine::List<Population::EnemyData>& people) {
    std::map<std::string, int> carried;
    for (const Population::EnemyData& group : people) {
        const auto enemy = SettingsManager::EnemySettings()->Find(group.ID);
        if (!enemy || enemy->weapons.IsEmpty()) continue;
        // Every listed weapon counts at least once, and random picks fill up to `MaxAmount`. Two
        // weapons with a `MaxAmount` of 5 get three picks; with a `MaxAmount` of 1 both still
        // count.
        engine::List<std::string> ids = enemy->weapons;
        while (ids.Count() < group.MaxAmount) ids.Add(enemy->weapons[engine::Random::Range(0, enemy->weapons.Count())]);
        for (const std::string& id : ids) ++carried[id];
    }
    for (const auto& [id, count] : carried) {
        const auto settings = SettingsManager::WeaponSettings()->Find(id);
        if (!settings) continue;
        CacheData* limit = GetCacheData(id);
        if (!limit) limit = &m_CacheConfig.Add({.WeaponID = id});
        // Half of the carried number, rounded up: 7 carried give (7 + 1) / 2 = 4. A higher
        // configured limit stays.
        limit->CacheMax = std::max(limit->CacheMax, (count + 1) / 2);
        const int prewarmed = (count * 3 + 9) / 10; // 30 %, rounded up
        // For 7 carried this makes (21 + 9) / 10 = 3 instances. They go straight to
        // `ReturnToCache`, without the check against the limit.
        for (int i = 0; i < prewarmed; ++i)
            if (const auto weapon = CreateWeapon(settings)) ReturnToCache(weapon);
    }
}

void WeaponsManager::RemoveBoughtWeapon(std::string_view weaponID) {
    const auto player = m_GameplayDirector->Player();
    if (const auto& weapons = player->WeaponsComponent;
        weapons && weapons->CurrentWeapon() && weapons->CurrentWeapon()->Settings()->ID() == weaponID)
        weapons->UnequipWeapon();
    const auto settings = SettingsManager::WeaponSettings()->Find(weaponID);
    const auto save = settings ? player->Saves()->GetGunSave(settings->m_GunType) : nullptr;
    if (!save) return;
    // Other kinds of save keep their `Buyed` value and lose only the ammunition counts.
    if (save->IsGun || save->IsMelee) save->Buyed.SetValue(false);
    save->Ammo.SetValue(0);
    save->AmmoReserve.SetValue(0);
}

void WeaponsManager::RemoveAllBoughtWeapons() {
    // Weapons whose save entity is not loaded are skipped entirely, including the unequip step.
    for (const WeaponSettingsItem& settings : SettingsManager::WeaponSettings()->Items())
        if (m_GameplayDirector->Player()->Saves()->GunSaveEntitiesManager.IsLoadedSaveEntity(settings.m_GunType))
            RemoveBoughtWeapon(settings.ID());
}

}
