/*
 * Turns groups of save entities into texts for the cloud and back, and merges what comes back into
 * the live entities. `Rows` ties each slot to its entities, and `SlotBase` works through that row.
 * Going out, `Serialize` collects the stored values below an entity; coming in,
 * `CloudSaveSlots::Deserialize` writes them into a store of their own and builds a second
 * `SaveEntities` on it. `MergeCloudData` needs that copy and `CloudInfoData`, so `Deserialize` has
 * to run first. Slots that are not loaded by then keep their item in `MergeCloudInfoSaveEntity`
 * and are merged later.
 */
#include "foundation/save/cloud/CloudSaveSlots.h"
#include "engine/core/Log.h"
#include "foundation/save/CloudUtils.h"
#include "foundation/save/cloud/ICloudDataSynchronizer.h"

namespace App {

using engine::Map, engine::Preferences;

/// Stored values by kind. Their keys begin behind that of the entity.
struct SavedValues {
    ENGINE_RECORD(SavedValues)
    Map<std::string, int> Integers;
    Map<std::string, float> Numbers;
    Map<std::string, std::string> Texts;
};

}

ENGINE_DESCRIBE(App::SavedValues) {
    ENGINE_FIELD(Integers);
    ENGINE_FIELD(Numbers);
    ENGINE_FIELD(Texts);
}

namespace App {

struct SlotRow {
    SlotType slotType;
    /// By their names in the cloud's text. An entity whose class does not exist yet is nothing.
    std::vector<std::pair<std::string, IDataManager* (*)(SaveEntities&)>> members;
    void (*merge)(SaveEntities& own, SaveEntities& cloud, const CloudInfoData* cloudInfoData);
};

namespace {

IDataManager* Manager(IDataManager& entity) { return &entity; }
template <class T>
IDataManager* Manager(JoinedSave<T>& entity) {
    return entity.Manager();
}
template <class T>
void Merge(T& own, T& cloud, const CloudInfoData* cloudInfoData) {
    own.MergeCloudData(&cloud, cloudInfoData);
}
template <class T>
void Merge(JoinedSave<T>& own, JoinedSave<T>& cloud, const CloudInfoData* cloudInfoData) {
    own.MergeFrom(cloud, cloudInfoData);
}

// `#name` goes into the cloud's text and is looked up there again, so renaming an entry loses the
// match with texts already uploaded.
#define APP_MEMBER(name, entity) {#name, [](SaveEntities& saves) { return Manager(saves.entity); }}
#define APP_ROW(name, entity)    \
    {SlotType::name,             \
     {APP_MEMBER(name, entity)}, \
     [](SaveEntities& own, SaveEntities& cloud, const CloudInfoData* info) { Merge(own.entity, cloud.entity, info); }}

// A slot type needs a row here before a `SlotBase` of it is made. Only the first member of a row
// is saved and marked dirty by a merge.
const SlotRow Rows[] = {
    {SlotType::CloudInfo,
     {APP_MEMBER(CloudInfo, CloudInfoSaveEntity), APP_MEMBER(MergeCloudInfo, MergeCloudInfoSaveEntity)},
     nullptr},
    APP_ROW(Player, playerSave),
    APP_ROW(Settings, settingsSave),
    APP_ROW(Achievements, achievementsSaveEntity),
    APP_ROW(Lockpicking, lockpickingMinigameSave),
    APP_ROW(Farming, farmingMinigameSaveEntity),
    APP_ROW(Dancing, dancingMinigameSave),
    APP_ROW(Prison, prisonFightMinigameSaveEntity),
    APP_ROW(AirTrack, airTracksMinigameSaveEntity),
    APP_ROW(Wingsuit, wingsuitMinigameSaveEntity),
    APP_ROW(Boring, BoringGameSaveEntityManager),
    APP_ROW(ProgressTracker, progressTrackerSaveEntity),
    APP_ROW(LuckyGame, luckyGameSaveEntity),
    APP_ROW(AdsInGame, adsInGameSaveEntity),
};

/// The farm's animals and stock are keyed by their plot's number, outside the farm's own key. They travel under this
/// name.
constexpr const char* PensMember = "Pens";

/// "3>3_0|..." is an animal, "3_0>3_0_1|..." one of its products.
bool IsPenKey(const std::string& key) {
    // In "3>3_0|..." the first other character is the '>' at 1, so it matches. A key that begins
    // with a letter stops at 0, and one of digits alone finds nothing; both are refused.
    const size_t end = key.find_first_not_of("0123456789_");
    return end != 0 && end != std::string::npos && key[end] == '>';
}

void Add(SavedValues& values, const std::string& name, const Preferences::Value& value) {
    if (const int* number = std::get_if<int>(&value)) values.Integers.Set(name, *number);
    if (const float* number = std::get_if<float>(&value)) values.Numbers.Set(name, *number);
    if (const std::string* text = std::get_if<std::string>(&value)) values.Texts.Set(name, *text);
}

SavedValues ReadPens() {
    SavedValues values;
    for (const std::string& key : Preferences::Shared().Keys(""))
        if (IsPenKey(key)) Add(values, key, Preferences::Shared().Get(key));
    return values;
}

SavedValues Read(CloudSaveEntityBase& entity) {
    // Leaves out what says nothing, such as weapons that the player never had.
    std::set<std::string> leftOut;
    // Children are left out by their own key. One without a cloud entity is not asked, and its
    // values stay in.
    if (auto* owner = dynamic_cast<INotifyPropertyListener*>(&entity))
        for (IDataManager* manager : owner->DataManagers())
            if (const CloudSaveEntityBase* child = manager->CloudEntity(); child && !child->IsForCloud())
                leftOut.insert(child->EntityKey);

    SavedValues values;
    const std::string& entityKey = entity.EntityKey;
    for (const std::string& key : Preferences::Shared().Keys(entityKey)) {
        // Sharing the first letters is not enough: below the key "Farm" belong "Farm|a" and
        // "Farm>b", but not "Farms|a".
        const bool isBelow =
            key.size() > entityKey.size() && (key[entityKey.size()] == '|' || key[entityKey.size()] == '>');
        if (!isBelow || key.ends_with("|Damaged") || leftOut.contains(key.substr(0, key.find('|')))) continue;
        // Only the rest of the key is kept, "|a" for "Farm|a"; `Write` puts the entity's key back
        // in front.
        Add(values, key.substr(entityKey.size()), Preferences::Shared().Get(key));
    }
    return values;
}

void Write(const SavedValues& values, const std::string& entityKey, Preferences& store) {
    for (const auto& [name, number] : values.Integers) store.SetInt(entityKey + name, number);
    for (const auto& [name, number] : values.Numbers) store.SetFloat(entityKey + name, number);
    for (const auto& [name, text] : values.Texts) store.SetText(entityKey + name, text);
}

}

// The row must exist, as the search result is used unchecked. `Rows` lives as long as the program,
// so the reference stays good.
SlotBase::SlotBase(App::SlotType slotType)
    : m_SlotType(slotType), m_Row(*std::ranges::find(Rows, slotType, &SlotRow::slotType)) {}

std::string SlotBase::Serialize(SaveEntities& saveEntities) const {
    Map<std::string, SavedValues> members;
    // Entities are not checked for null here, so a slot with late entities must pass `IsLoaded`
    // first.
    for (const auto& [name, find] : m_Row.members) members.Set(name, Read(*find(saveEntities)->CloudEntity()));
    if (m_SlotType == App::SlotType::Farming) members.Set(PensMember, ReadPens());
    return engine::Records::Store(members);
}

bool SlotBase::IsDirty(SaveEntities& saveEntities) const {
    return std::ranges::any_of(m_Row.members, [&](const auto& member) {
        IDataManager* manager = member.second(saveEntities);
        return manager && manager->CloudEntity()->IsSaveDirty;
    });
}

bool SlotBase::IsLoaded(SaveEntities& saveEntities) const {
    return std::ranges::all_of(m_Row.members, [&](const auto& member) {
        const IDataManager* manager = member.second(saveEntities);
        return manager && manager->IsLoaded();
    });
}

void SlotBase::DismissIsSaveDirty(SaveEntities& saveEntities) const {
    for (const auto& [name, find] : m_Row.members)
        if (IDataManager* manager = find(saveEntities)) manager->CloudEntity()->IsSaveDirty = false;
}

bool SlotBase::DeserializeLoadedData(SaveEntities& saveEntities, const Map<std::string, std::string>& loadedCloudData,
                                     Preferences& store) {
    m_HasData = m_IsDamaged = false;
    const std::string name = GetSlotName(m_SlotType);
    const std::string* text = loadedCloudData.Find(name);
    if (!text) return false;
    Map<std::string, SavedValues> members;
    if (!engine::Records::Restore(members, *text)) {
        engine::Log::Error("Deserialize: Slot Name = {0} error. Exception: {1}.", name, "the text is damaged");
        // Keeps the slot apart from an absent one, so that `Deserialize` still provides
        // `CloudInfoData` and the cloud does not pass for empty.
        m_IsDamaged = true;
        return false;
    }
    for (const auto& [member, find] : m_Row.members) {
        const SavedValues* values = members.Find(member);
        IDataManager* manager = find(saveEntities);
        if (!values || !manager) continue;
        Write(*values, manager->CloudEntity()->EntityKey, store);
        m_HasData = true;
    }
    // These keys are whole already, so nothing is put in front.
    if (const SavedValues* pens = m_SlotType == App::SlotType::Farming ? members.Find(PensMember) : nullptr)
        Write(*pens, "", store);
    return m_HasData;
}

bool SlotBase::MergeCloudData(SaveEntities& saveEntities, CloudSaveSlots& slots, bool isRequiredSave) const {
    // True here means no failure, not that a merge took place: a slot that is not loaded keeps its
    // recorded item, by which `IsRequiredMerge` can report it later.
    if (!m_Row.merge || !IsLoaded(saveEntities)) return true;
    try {
        // A copy, because the choice recorded for this slot may differ from the one shared by the
        // others.
        App::CloudInfoData info = *slots.CloudInfoData;
        if (const SlotInfoItem* item = isRequiredSave ? info.MergeLocal->FindItem(m_SlotType) : nullptr) {
            info.SetCloudResolveType(item->CloudResolveType);
            // Saved here at 100 and in the cloud at 200 when the choice was made gives true,
            // however often this device has saved since.
            info.IsCloudNewer = item->SaveTime < item->MergeTimeStamp;
        }
        // Damaged progress is not replaced unasked. A damaged minor slot counts as absent, or it would block all
        // uploads.
        if (m_IsDamaged && m_SlotType == SlotType::Player && info.ResolveType() != CloudResolveType::PreferLocal)
            return false;
        // Without data from the cloud the local side stands, yet it is saved and its item struck
        // off as after a merge.
        if (m_HasData) m_Row.merge(saveEntities, slots.CloudEntities(), &info);
        IDataManager& entity = *m_Row.members.front().second(saveEntities);
        entity.Save();
        // Comes after merge and save: if either throws, the item stays and the merge remains due.
        saveEntities.MergeCloudInfoSaveEntity.RemoveAndSave(m_SlotType);
        if (isRequiredSave) {
            entity.CloudEntity()->IsSaveDirty = true; // the cloud has the other side, also where nothing changed here
            saveEntities.SetIsDirty(true);
            saveEntities.SaveCloudData(false, false, true, m_SlotType);
        }
        return true;
    } catch (const std::exception& error) {
        engine::Log::Error("{0} cannot be merged: {1}", GetSlotName(m_SlotType), error.what());
        return false;
    }
}

// Null for a type without a slot, such as `Default`; `InitAndSave` skips those.
SlotBase* CloudSaveSlots::FindItem(SlotType slotType) const {
    SlotBase* const* found = Slots.Find([&](const SlotBase* slot) { return slot->SlotType() == slotType; });
    return found ? *found : nullptr;
}

void CloudSaveSlots::Deserialize(SaveEntities& saveEntities, const Map<std::string, std::string>& loadedCloudData) {
    // Read before the reset below, so an earlier answer survives a second reading of the cloud.
    const CloudResolveType resolveType = CloudInfoData ? CloudInfoData->ResolveType() : CloudResolveType::PreferCloud;
    // `CloudInfoData` points into the copy, and the copy stands on the store, so they are let go
    // in this order before the store is emptied. Pointers taken from the former copy end here.
    CloudInfoData.reset();
    m_CloudEntities.reset();
    m_Store.DeletePrefix("");
    for (SlotBase* slot : Slots) slot->DeserializeLoadedData(saveEntities, loadedCloudData, m_Store);

    m_CloudEntities = saveEntities.Copy(m_Store);
    SaveEntities& cloud = *m_CloudEntities;
    const PrefStoreExt::Scope scope(m_Store);
    // What the copy has not loaded by itself is loaded now, within the scope of its store.
    for (const SlotBase* slot : Slots)
        for (const auto& [name, find] : slot->m_Row.members)
            if (IDataManager* manager = find(cloud); slot->HasData() && !manager->IsLoaded()) manager->Load();

    PlayerSlot.Player = PlayerSlot.HasData() ? &cloud.playerSave : nullptr;
    SettingsSlot.Settings = SettingsSlot.HasData() ? &cloud.settingsSave : nullptr;
    CloudInfoSlot.CloudInfo = CloudInfoSlot.HasData() ? &cloud.CloudInfoSaveEntity : nullptr;
    CloudInfoSlot.MergeCloudInfo = CloudInfoSlot.HasData() ? &cloud.MergeCloudInfoSaveEntity : nullptr;
    // A damaged slot counts too. Otherwise `ResolveCloudData` would take the cloud for empty and
    // upload over it.
    if (Slots.Find([](const SlotBase* slot) { return slot->HasData() || slot->m_IsDamaged; }))
        CloudInfoData = std::make_unique<App::CloudInfoData>(
            resolveType, &saveEntities.CloudInfoSaveEntity, &cloud.CloudInfoSaveEntity,
            &saveEntities.MergeCloudInfoSaveEntity, &cloud.MergeCloudInfoSaveEntity);
}

bool MergeHelper::IsRequiredMerge(const SaveEntities& saveEntities, SlotType slotType) {
    if (!CloudUtils::IsCloudAvailable(saveEntities)) return false;
    // Without `CloudInfoData` nothing was read that could be merged, even if an item is recorded.
    const auto& info = saveEntities.CloudDataSynchronizer()->CloudSaveSlots().CloudInfoData;
    return info && info->MergeLocal->FindItem(slotType);
}

}
