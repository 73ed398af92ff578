/*
 * Keeps one save record for each dog in the settings, owned or not, and merges those records with
 * a cloud copy. The manager creates the records from the settings' ids, and each record then loads
 * its registered properties. Whether a dog is dead is stored as a text holding its revive time;
 * the parsed DateTime is derived from that text on load and after a merge. A merge first makes
 * sure that a local record exists for each cloud one, then joins the pairs by settings id.
 */
#include "world/dogs/DogSaveEntity.h"
#include "engine/core/Log.h"
#include "foundation/save/JoinedSave.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/DogSettings.h"

namespace App {

// Runs during static initialization, so the maker exists before any code of the game asks for a
// save. The `false` is `isLoadOnRequest`.
static const JoinedSave<DogSaveEntitiesManager>::Maker s_DogSaves([](const SavePlace& place) {
    return std::make_unique<DogSaveEntitiesManager>(place.parentKey, *place.parent, place.gameConfig, false,
                                                    place.onSaved);
});

DogSaveEntity::DogSaveEntity(std::string_view parentKey, std::string key, std::function<void()> onSavedAction)
    : ActivitySaveEntity(parentKey, key, std::move(onSavedAction)),
      Name(*this, "name"),
      Experience(*this, "experience", false, 0, {}, true),
      Level(*this, "level", false, 1, {}, true),
      IsOwned(*this, "isOwned"),
      ReviveTime_Internal(*this, "reviveTime"),
      Slot_Internal(*this, "slot", false, 0, {}, true) {
    Keep(&DogSaveEntity::Experience);
    Keep(&DogSaveEntity::Level);
    Keep(&DogSaveEntity::IsOwned);
    Keep(&DogSaveEntity::Name);
    Keep(&DogSaveEntity::Slot_Internal);
    Keep(&DogSaveEntity::ReviveTime_Internal);
}

// The empty text is what marks a living dog, so a duration of 0 or less revives at once. With 30
// at 12:00:00 UTC the text holds 12:00:30 and `IsDead` is true.
void DogSaveEntity::SetReviveTime(float duration) {
    ReviveTime = engine::DateTime::UtcNow().AddSeconds(duration);
    ReviveTime_Internal.SetValue(duration > 0 ? ReviveTime.ToText() : "");
}

// An empty or unreadable text leaves `ReviveTime` as it was; a caller that wants it reset must
// clear it first.
void DogSaveEntity::ParseReviveTime() {
    ReviveTime = engine::DateTime::Read(ReviveTime_Internal.Value()).value_or(ReviveTime);
}

void DogSaveEntity::LoadData() {
    ActivitySaveEntity::LoadData();
    // Lifts a stored 0 or a negative level to 1, the lowest level a dog can have after loading.
    if (Level.Value() < 2) Level.SetValue(1);
    ParseReviveTime();
}

void DogSaveEntity::DeleteData() {
    ActivitySaveEntity::DeleteData();
    // Not registered with `Keep`, so it is reset by hand beside the saved properties.
    ReviveTime = {};
}

void DogSaveEntity::Dump() {
    engine::Log::Info("Entity Key: {0} SettingsID {1} experience: {2}, Level: {3}, IsOwned: {4}, Name: {5}, Slot: {6}, "
                      "ReviveTime: {7}",
                      EntityKey, SettingsID, Experience.Value(), Level.Value(), IsOwned.Value(), Name.Value(),
                      Slot_Internal.Value(), ReviveTime_Internal.Value());
}

void DogSaveEntity::OnCreateMockData() {
    Experience.SetValue(100);
    Level.SetValue(10);
    IsOwned.SetValue(true);
    Name.SetValue("Test");
    SetSlot(DogSlot::Primary);
    ReviveTime_Internal.SetValue(engine::DateTime::Now().ToText());
}

/// The same for every resolve type: keep the progress, and take the rest from the cloud.
void DogSaveEntity::OnCloudDataMerge(DogSaveEntity& cloudData) {
    // Nothing is merged between different dogs, or when neither side owns the dog. Owned on one
    // side is enough to be owned afterwards.
    if (cloudData.SettingsID != SettingsID || (!IsOwned.Value() && !cloudData.IsOwned.Value())) return;
    IsOwned.SetValue(true);
    SetSlot(cloudData.Slot());
    Name.SetValue(cloudData.Name.Value());
    ReviveTime_Internal.SetValue(cloudData.ReviveTime_Internal.Value());
    // Cleared before parsing, or a dog that lives in the cloud copy would keep the local revive
    // time, since parsing skips an empty text.
    ReviveTime = {};
    ParseReviveTime();
    // Experience and level are compared separately: local 300 at level 4 and cloud 250 at level 5
    // give 300 at level 5.
    Experience.SetValue(std::max(Experience.Value(), cloudData.Experience.Value()));
    Level.SetValue(std::max(Level.Value(), cloudData.Level.Value()));
}

// Refuses ids that the settings don't list, and all ids while there are no dog settings.
bool DogSaveEntitiesManager::CanCreateID(const std::string& id) const {
    const auto settings = SettingsManager::DogSettings();
    return settings && settings->Find(id);
}

void DogSaveEntitiesManager::Load_Internal() {
    if (const auto settings = SettingsManager::DogSettings())
        for (const DogSettingsItem& dog : settings->Items()) GetOrCreateSaveEntity(dog.ID());
}

DogSaveEntitiesManager::Entity DogSaveEntitiesManager::FindSaveEntity(const std::string& id) const {
    return FindItem([&](const DogSaveEntity& dog) { return dog.SettingsID == id; });
}

DogSaveEntitiesManager::Entity DogSaveEntitiesManager::CreateSaveEntity(const std::string& id) {
    return Join(std::make_shared<DogSaveEntity>(m_EntityKey, id, m_OnSavedAction));
}

void DogSaveEntitiesManager::OnCloudDataMerge(engine::List<Entity>& cloudItems) {
    // A cloud entity writes to the cloud copy's store, so a missing dog gets a local entity to be merged into.
    for (const Entity& cloud : cloudItems) GetOrCreateSaveEntity(cloud->SettingsID);
    MergeHelper::MergeCloudData<DogSaveEntity>(
        Items, cloudItems,
        [](const DogSaveEntity& local, const DogSaveEntity& cloud) { return local.SettingsID == cloud.SettingsID; },
        m_CloudInfoData);
}

}
