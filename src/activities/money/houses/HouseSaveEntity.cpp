#include "activities/money/houses/HouseSaveEntity.h"

#include "engine/core/Log.h"
#include "foundation/save/JoinedSave.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/HouseSettings.h"

namespace App {

namespace {

const JoinedSave<HouseSaveEntitiesManager>::Maker s_Houses([](const SavePlace& place) {
    return std::make_unique<HouseSaveEntitiesManager>(place.parentKey, *place.parent, place.gameConfig, true, 10,
                                                      place.onSaved);
});

}

HouseSaveEntity::HouseSaveEntity(std::string_view parentKey, std::string houseID, std::function<void()> onSavedAction)
    : CloudSaveEntity(parentKey, houseID, std::move(onSavedAction)),
      HouseID(std::move(houseID)),
      IsOwned(*this, IsOwnedKey),
      IsSpawnEnabled(*this, IsSpawnEnabledKey) {}

void HouseSaveEntity::AddAndSaveFurniture(const std::string& furnitureID, const std::string& spawnPointID) {
    if (!Furniture.AddUnique(ToFurnitureRecord(furnitureID, spawnPointID))) return;
    NotifyChanged();
    Save();
}

void HouseSaveEntity::AddAndSaveRoom(RoomType type) {
    if (!Rooms.AddUnique(engine::EnumText(type))) return;
    NotifyChanged();
    Save();
}

bool HouseSaveEntity::ContainsRoom(RoomType type) const { return Rooms.Contains(engine::EnumText(type)); }

void HouseSaveEntity::LoadData() {
    IsOwned.Load();
    IsSpawnEnabled.Load();
    Furniture = GetStringArray(FurnitureKey);
    Rooms = GetStringArray(RoomsKey);
}

void HouseSaveEntity::SaveData() {
    IsOwned.Save();
    IsSpawnEnabled.Save();
    SaveParam(FurnitureKey, Furniture);
    SaveParam(RoomsKey, Rooms);
}

void HouseSaveEntity::DeleteData() {
    for (const char* key : {FurnitureKey, IsOwnedKey, RoomsKey, IsSpawnEnabledKey}) DeleteParam(key);
}

void HouseSaveEntity::OnResetData() {
    IsOwned.SetValue(false);
    Furniture.Clear();
    Rooms.Clear();
}

void HouseSaveEntity::Dump() {
    std::string line = engine::FormatFixed("Entity Key: {0} SettingsID {1} Is Owned: {2} IsSpawnEnabled: {3}",
                                           EntityKey, HouseID, IsOwned.Value(), IsSpawnEnabled.Value());
    line += " Furniture: ";
    for (const std::string& record : Furniture) line += record + ", ";
    line += "Rooms: ";
    for (const std::string& room : Rooms) line += room + ", ";
    engine::Log::Info("{0}", line);
}

void HouseSaveEntity::OnCreateMockData() {
    IsOwned.SetValue(true);
    Furniture = {"Forniture_1", "Forniture_2", "Forniture_3"};
    Rooms = {"Room_1", "Room_2", "Room_3"};
}

void HouseSaveEntity::OnCloudDataMerge(HouseSaveEntity& cloudData) {
    if (cloudData.HouseID == HouseID) CloudSaveEntity::OnCloudDataMerge(cloudData);
}

void HouseSaveEntity::OnCloudResolveType_Merge(HouseSaveEntity& cloudData) {
    if (cloudData.IsOwned.Value()) IsOwned.SetValue(true); // a merge takes no paid house away
    for (const std::string& record : cloudData.Furniture)
        if (Furniture.AddUnique(record)) NotifyChanged();
    for (const std::string& room : cloudData.Rooms)
        if (Rooms.AddUnique(room)) NotifyChanged();
}

void HouseSaveEntity::OnCloudResolveType_PreferCloud(HouseSaveEntity& cloudData) {
    IsOwned.SetValue(cloudData.IsOwned.Value());
    OnCloudResolveType_Merge(cloudData);
}

int HouseSaveEntitiesManager::GetOwnedCount() {
    CheckLoad();
    return int(std::ranges::count_if(Items, [](const Entity& house) { return house->IsOwned.Value(); }));
}

bool HouseSaveEntitiesManager::CanCreateID(const std::string& id) const {
    return bool(SettingsManager::HouseSettings()->Find(id));
}

void HouseSaveEntitiesManager::Load_Internal() {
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
