/*
 * Keeps the vehicles of each garage in the player's save and merges them with the cloud copy. The
 * manager makes one entity per garage id and finds it again by that id. The entity's constructor
 * registers how each entry is loaded and stored: stolen vehicles pass through a record that holds
 * their deadline as text, and a vehicle under the legacy key is moved into the list.
 */
#include "activities/money/garage/GarageSaveEntity.h"

#include "activities/money/garage/GarageManager.h"
#include "engine/core/Describe.h"
#include "foundation/save/JoinedSave.h"
#include "foundation/settings/IGameConfig.h"

namespace App {

/// `StolenData` as it is stored.
struct StoredStolenData {
    ENGINE_RECORD(StoredStolenData)
    std::string ID, Duration;
};

}

ENGINE_DESCRIBE(App::StoredStolenData) {
    ENGINE_FIELD(ID);
    ENGINE_FIELD(Duration);
}

namespace App {

namespace {

constexpr const char* LegacyVehicleKey = "blueprintTid";

const JoinedSave<GarageSaveEntitiesManager>::Maker s_Garages([](const SavePlace& place) {
    return std::make_unique<GarageSaveEntitiesManager>(place.parentKey, *place.parent, place.gameConfig, true, 12,
                                                       place.onSaved);
});

}

GarageSaveEntity::GarageSaveEntity(std::string_view parentKey, int garageID, std::function<void()> onSavedAction)
    : ActivitySaveEntity(parentKey, "garage" + std::to_string(garageID), std::move(onSavedAction)), GarageID(garageID) {
    Keep(VehiclesKey, &GarageSaveEntity::Vehicles, {}, MergeRule::Union);
    Keep(StolenVehiclesKey, [this] { LoadStolenVehicles(); }, [this] { SaveStolenVehicles(); });
    // Has to load after the vehicles, because it appends to that list. It writes during loading,
    // so its saver is empty.
    Keep(LegacyVehicleKey, [this] { TryMergeOldData(); }, [] {});
}

void GarageSaveEntity::LoadStolenVehicles() {
    engine::List<StoredStolenData> stored;
    GetRecord(StolenVehiclesKey, stored);
    StolenVehicles.Clear();
    // An entry whose deadline cannot be read is skipped. The format must stay the same as in
    // SaveStolenVehicles.
    for (const StoredStolenData& each : stored)
        if (const auto until = engine::DateTime::Read(each.Duration, "o")) StolenVehicles.Add({each.ID, *until});
}

void GarageSaveEntity::SaveStolenVehicles() {
    if (StolenVehicles.IsEmpty()) return DeleteParam(StolenVehiclesKey);
    engine::List<StoredStolenData> stored;
    for (const StolenData& each : StolenVehicles) stored.Add({each.ID, each.Duration.ToText("o")});
    SaveRecord(StolenVehiclesKey, stored);
}

void GarageSaveEntity::TryMergeOldData() {
    const std::string old = GetString(LegacyVehicleKey);
    if (old.empty()) return;
    Vehicles.Add(old);
    SaveParam(VehiclesKey, Vehicles); // together with emptying the old entry, or the vehicle would be lost
    SaveParam(LegacyVehicleKey, "");
}

void GarageSaveEntity::OnCreateMockData() {
    Vehicles = {"Vehicle_1", "Vehicle_2"};
    StolenVehicles = {{"Stolen_Vehicle_1", engine::DateTime::Now()}};
    NotifyChanged();
}

void GarageSaveEntitiesManager::LoadGarageIDs(const engine::List<engine::Ref<GarageManager>>& garages,
                                              engine::List<int>& ids) const {
    // No config or a count below 1 falls back to GaragesCount. With 5 authored garages and scene
    // garages 2 and 7, the ids added are 0 to 4, then 7.
    const int authored = m_GameConfig ? m_GameConfig->NumberOfGarages() : 0;
    for (int id = 0; id < (authored >= 1 ? authored : GaragesCount); ++id) ids.Add(id);
    for (const auto& garage : garages) ids.AddUnique(garage->GarageID());
}

void GarageSaveEntitiesManager::LoadGarages() {
    engine::List<int> ids;
    // No scene garages are known here; one with an id beyond this range gets its entity when
    // GarageManager first asks for it.
    LoadGarageIDs({}, ids);
    for (const int id : ids) GetOrCreateSaveEntity(id);
}

GarageSaveEntitiesManager::Entity GarageSaveEntitiesManager::FindSaveEntity(const int& id) const {
    return FindItem([&](const GarageSaveEntity& garage) { return garage.GarageID == id; });
}

GarageSaveEntitiesManager::Entity GarageSaveEntitiesManager::CreateSaveEntity(const int& id) {
    return Join(std::make_shared<GarageSaveEntity>(m_EntityKey, id, m_OnSavedAction));
}

void GarageSaveEntitiesManager::OnCloudDataMerge(engine::List<Entity>& cloudItems) {
    // Creates the local garage if needed, so vehicles from a cloud garage outside the loaded range
    // are merged too.
    for (const Entity& cloud : cloudItems)
        if (const auto own = GetOrCreateSaveEntity(cloud->GarageID)) own->MergeCloudData(cloud.get(), m_CloudInfoData);
}

}
