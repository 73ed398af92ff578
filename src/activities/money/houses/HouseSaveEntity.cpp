/*
 * Keeps what the player owns of each house and brings it together with his cloud data. The manager
 * creates one entity for each house in the settings, and the entity's constructor ties its fields
 * to save keys and merge rules. Purchases enter through the `AddAndSave` methods, which drop
 * duplicates before they mark the entity as changed and save it.
 */
#include "activities/money/houses/HouseSaveEntity.h"

#include "engine/core/Log.h"
#include "foundation/save/JoinedSave.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/HouseSettings.h"

namespace App {

namespace {

// Gives the joined save a function that builds the manager; no other code in this file refers to
// this object.
const JoinedSave<HouseSaveEntitiesManager>::Maker s_Houses([](const SavePlace& place) {
    return std::make_unique<HouseSaveEntitiesManager>(place.parentKey, *place.parent, place.gameConfig, true, 10,
                                                      place.onSaved);
});

}

// The base class is constructed first and still reads `houseID`, so only the later `HouseID`
// member may move from it.
HouseSaveEntity::HouseSaveEntity(std::string_view parentKey, std::string houseID, std::function<void()> onSavedAction)
    : ActivitySaveEntity(parentKey, houseID, std::move(onSavedAction)),
      HouseID(std::move(houseID)),
      IsOwned(*this, IsOwnedKey),
      IsSpawnEnabled(*this, IsSpawnEnabledKey) {
    Keep(&HouseSaveEntity::IsOwned, MergeRule::Union); // a merge takes no paid house away
    // A union could leave two houses switched on, one from each device.
    Keep(&HouseSaveEntity::IsSpawnEnabled, MergeRule::Local);
    Keep(FurnitureKey, &HouseSaveEntity::Furniture, {}, MergeRule::Union);
    Keep(RoomsKey, &HouseSaveEntity::Rooms, {}, MergeRule::Union);
}

void HouseSaveEntity::AddAndSaveFurniture(const std::string& furnitureID, const std::string& spawnPointID) {
    if (!Furniture.AddUnique(ToFurnitureRecord(furnitureID, spawnPointID))) return;
    // `Furniture` is a plain list that can't report its own changes, and `CanSave` asks for a
    // change, so this has to precede `Save`.
    NotifyChanged();
    Save();
}

void HouseSaveEntity::AddAndSaveRoom(RoomType type) {
    // Rooms are stored by their enum text, so renaming a `RoomType` value would orphan rooms
    // already saved under the old one.
    if (!Rooms.AddUnique(engine::EnumText(type))) return;
    NotifyChanged();
    Save();
}

bool HouseSaveEntity::ContainsRoom(RoomType type) const { return Rooms.Contains(engine::EnumText(type)); }

void HouseSaveEntity::OnResetData() {
    IsOwned.SetValue(false);
    Furniture.Clear();
    Rooms.Clear();
}

void HouseSaveEntity::OnCreateMockData() {
    IsOwned.SetValue(true);
    Furniture = {"Forniture_1", "Forniture_2", "Forniture_3"};
    Rooms = {"Room_1", "Room_2", "Room_3"};
    NotifyChanged();
}

void HouseSaveEntity::Dump() {
    std::string bought = " Furniture: ";
    for (const std::string& furniture : Furniture) bought += furniture + ", ";
    bought += "Rooms: ";
    for (const std::string& room : Rooms) bought += room + ", ";
    engine::Log::Info("Entity Key: {0} SettingsID {1} Is Owned: {2} IsSpawnEnabled: {3}{4}", EntityKey, HouseID,
                      IsOwned.Value(), IsSpawnEnabled.Value(), bought);
}

int HouseSaveEntitiesManager::GetOwnedCount() {
    // `Items` is filled by loading; counting before that could miss houses.
    CheckLoad();
    return int(std::ranges::count_if(Items, [](const Entity& house) { return house->IsOwned.Value(); }));
}

// Only houses in the settings get an entity, so an ID that has been dropped from them can't come
// back through a save.
bool HouseSaveEntitiesManager::CanCreateID(const std::string& id) const {
    return bool(SettingsManager::HouseSettings()->Find(id));
}

void HouseSaveEntitiesManager::Load_Internal() {
    // Unowned houses get an entity too, so being in `Items` doesn't mean being owned.
    for (const HouseSettingsItem& house : SettingsManager::HouseSettings()->Items()) GetOrCreateSaveEntity(house.ID());
}

HouseSaveEntitiesManager::Entity HouseSaveEntitiesManager::FindSaveEntity(const std::string& id) const {
    return FindItem([&](const HouseSaveEntity& house) { return house.HouseID == id; });
}

HouseSaveEntitiesManager::Entity HouseSaveEntitiesManager::CreateSaveEntity(const std::string& id) {
    return Join(std::make_shared<HouseSaveEntity>(m_EntityKey, id, m_OnSavedAction));
}

void HouseSaveEntitiesManager::OnCloudDataMerge(engine::List<Entity>& cloudItems) {
    for (const Entity& cloud : cloudItems)
        if (const auto own = GetOrCreateSaveEntity(cloud->HouseID)) own->MergeCloudData(cloud.get(), m_CloudInfoData);
}

}
