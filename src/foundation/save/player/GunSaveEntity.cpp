/*
 * Saves a weapon's ownership and ammunition as separate properties and settles differences with
 * the cloud weapon by weapon. The manager gathers the weapon types in its constructor, makes an
 * entity for a type under a key built from the type's text, and has the merge helper match
 * entities by type. The entity itself holds the rule for when the cloud's values replace its own.
 */
#include "foundation/save/player/GunSaveEntity.h"
#include "engine/core/Log.h"
#include "foundation/records/GunType.h"

namespace App {

// Buyed gets its default from the flags: a weapon that is neither gun nor melee starts as bought,
// since !false && !false is true, while a gun or melee weapon starts as not bought.
GunSaveEntity::GunSaveEntity(std::string_view parentKey, std::string_view key, App::GunType gunType,
                             std::function<void()> onSavedAction)
    : CloudSaveEntity(parentKey, key, std::move(onSavedAction)),
      GunType(gunType),
      IsGrenade(GunTypeExt::IsGrenade(gunType)),
      IsGun(GunTypeExt::IsGun(gunType)),
      IsMelee(GunTypeExt::IsMelee(gunType)),
      Buyed(*this, "buyed", false, !IsGun && !IsMelee),
      IsFromGameEvent(*this, "isFromGameEvent"),
      Ammo(*this, "ammo", false, 0, {}, true),
      AmmoReserve(*this, "ammoReserve", false, 0, {}, true) {}

void GunSaveEntity::Dump() {
    engine::Log::Info("{0} buyed: {1}, ammo: {2}, ammoReserve: {3}, isFromGameEvent: {4}", EntityKey, Buyed.Value(),
                      Ammo.Value(), AmmoReserve.Value(), IsFromGameEvent.Value());
}

void GunSaveEntity::OnCreateMockData() {
    Buyed.SetValue(true);
    IsFromGameEvent.SetValue(false);
    Ammo.SetValue(100);
    AmmoReserve.SetValue(1000);
}

void GunSaveEntity::OnCloudDataMerge(GunSaveEntity& cloudData) {
    // When neither side has bought the weapon there is nothing to settle, so the base merge is
    // skipped.
    if (Buyed.Value() || cloudData.Buyed.Value()) CloudSaveEntity::OnCloudDataMerge(cloudData);
}

void GunSaveEntity::OnCloudResolveType_Merge(GunSaveEntity& cloudData) {
    // The cloud must own the weapon before its values count. They then win if the device does not
    // own it, or if both do and the helper prefers the cloud. A weapon bought only on the device
    // keeps its ammunition here.
    if (cloudData.Buyed.Value() && (!Buyed.Value() || MergeHelper::IsCloudPreferred(CloudInfoData)))
        OnCloudResolveType_PreferCloud(cloudData);
}

void GunSaveEntity::OnCloudResolveType_PreferCloud(GunSaveEntity& cloudData) {
    // Set without reading the cloud's flag, so a purchase made only on the device is not lost when
    // the cloud's ammunition is taken.
    Buyed.SetValue(true); // on either side
    Ammo.SetValue(cloudData.Ammo.Value());
    AmmoReserve.SetValue(cloudData.AmmoReserve.Value());
    IsFromGameEvent.SetValue(cloudData.IsFromGameEvent.Value());
}

GunSaveEntitiesManager::GunSaveEntitiesManager(std::string entityKey, AbstractSaveEntity& parent,
                                               const engine::Ref<IGameConfig>& gameConfig, bool isLoadOnRequest,
                                               std::function<void()> onSavedAction)
    : SaveEntitiesManagerBase(std::move(entityKey), parent, gameConfig, isLoadOnRequest, 80, std::move(onSavedAction)) {
    m_GunTypes.AddRange(GunTypeDefinition::GunTypes);
    m_GunTypes.AddRange(GunTypeDefinition::GrenadeTypes);
    m_GunTypes.AddRange(GunTypeDefinition::MeleeTypes);
    // A bomb type that already came in with one of the lists above is not entered twice.
    for (const GunType bomb : GunTypeDefinition::BombTypes) m_GunTypes.AddUnique(bomb);
}

std::shared_ptr<GunSaveEntity> GunSaveEntitiesManager::FindSaveEntity(const GunType& gunType) const {
    return FindItem([&](const GunSaveEntity& gun) { return gun.GunType == gunType; });
}

std::shared_ptr<GunSaveEntity> GunSaveEntitiesManager::CreateSaveEntity(const GunType& gunType) {
    // The key contains the text of the enum value, so renaming a gun type changes its key, and
    // data saved under the old key is no longer found.
    return Join(std::make_shared<GunSaveEntity>(m_EntityKey, GunKeyPrefix + engine::EnumText(gunType), gunType,
                                                m_OnSavedAction));
}

void GunSaveEntitiesManager::OnCloudDataMerge(engine::List<std::shared_ptr<GunSaveEntity>>& cloudItems) {
    // Entities belong together by gun type, not by their place in the lists.
    MergeHelper::MergeCloudData<GunSaveEntity>(
        Items, cloudItems,
        [](const GunSaveEntity& local, const GunSaveEntity& cloud) { return local.GunType == cloud.GunType; },
        m_CloudInfoData);
}

}
