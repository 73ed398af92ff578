/*
 * Describes the cloud records for storing and keeps two facts that a merge rests on: when progress
 * was saved last, and which slots still wait for their merge. `MergeCloudInfoSaveEntity` records
 * the player's choice for each slot and strikes it off again once the slot is merged.
 * `MergeHelper` turns a choice and the stamps into a plain answer whether the cloud's value wins.
 */
#include "foundation/save/cloud/CloudInfoSaveEntity.h"
#include "engine/storage/PreferenceFile.h"
#include "foundation/save/cloud/CloudSaveSlots.h"
#include "foundation/util/time/DateTimeService.h"

// Loading and recording walk these values, so one that is absent here is neither read from the
// cloud nor noted for a merge.
ENGINE_DESCRIBE_ENUM(App::SlotType) {
    type.values = {{"Default", 0},    {"Player", 1},     {"Achievements", 2},     {"Lockpicking", 3},
                   {"Farming", 4},    {"Dancing", 5},    {"Prison", 6},           {"AirTrack", 7},
                   {"Wingsuit", 8},   {"Boring", 9},     {"ProgressTracker", 10}, {"Settings", 11},
                   {"LuckyGame", 12}, {"AdsInGame", 13}, {"CloudInfo", 100}};
}
ENGINE_DESCRIBE_ENUM(App::CloudResolveType) {
    type.values = {{"None", 0}, {"Merge", 1}, {"PreferCloud", 2}, {"PreferLocal", 3}};
}
ENGINE_DESCRIBE(App::SlotInfoItem) {
    ENGINE_FIELD(SlotType);
    ENGINE_FIELD(CloudResolveType);
    ENGINE_FIELD(MergeTimeStamp);
    ENGINE_FIELD(SaveTime);
}
ENGINE_DESCRIBE(App::SlotInfoData) { ENGINE_FIELD(Items); }

namespace App {

std::string SlotTypeEx::GetSlotName(SlotType slotType) { return engine::EnumText(slotType); }

// What could be recovered of a damaged store is not what was saved then: the player is asked which side is right.
void CloudInfoSaveEntity::LoadData() {
    if (HasKey(engine::PreferenceFile::RecoveredKey)) DeleteParam(TimeStampKey);
    SaveTimeStamp = GetLong(TimeStampKey);
}

void CloudInfoSaveEntity::InitAndSave() {
    SaveTimeStamp = DateTimeService::UtcNow().ticks;
    Save();
}

const SlotInfoItem* MergeCloudInfoSaveEntity::FindItem(SlotType slotType) const {
    return Data.Items.Find([&](const SlotInfoItem& item) { return item.SlotType == slotType; });
}

void MergeCloudInfoSaveEntity::InitAndSave(CloudResolveType cloudResolveType, const CloudSaveSlots& slots) {
    bool isChanged = false;
    for (const auto& value : engine::EnumTypeOf<SlotType>().values) {
        const auto slotType = SlotType(value.number);
        if (!slots.FindItem(slotType)) continue;
        SlotInfoItem* item = Data.Items.Find([&](const SlotInfoItem& item) { return item.SlotType == slotType; });
        // An item already there yields only to `PreferCloud`: with `Merge` recorded, a new
        // `PreferLocal` leaves it and its stamps alone, while `PreferCloud` overwrites all three.
        // A second `PreferCloud` changes nothing, so the stamps stay those of the first.
        if (item && (cloudResolveType != CloudResolveType::PreferCloud || item->CloudResolveType == cloudResolveType))
            continue;
        if (!item) item = &Data.Items.Add({.SlotType = slotType});
        item->CloudResolveType = cloudResolveType;
        const App::CloudInfoData& info = *slots.CloudInfoData;
        item->SaveTime = info.InfoLocal->SaveTimeStamp;
        item->MergeTimeStamp = info.InfoCloud->SaveTimeStamp;
        isChanged = true;
    }
    if (isChanged) Save();
}

void MergeCloudInfoSaveEntity::RemoveAndSave(SlotType slotType) {
    if (Data.Items.RemoveAll([&](const SlotInfoItem& item) { return item.SlotType == slotType; })) Save();
}

bool MergeHelper::IsCloudPreferred(const CloudInfoData* cloudData) {
    if (!cloudData) return false;
    if (cloudData->ResolveType() != CloudResolveType::Merge)
        return cloudData->ResolveType() == CloudResolveType::PreferCloud;
    // By the time of a late merge the live stamps may have moved on, so the verdict kept with the
    // choice goes first.
    if (cloudData->IsCloudNewer) return *cloudData->IsCloudNewer;
    // Equal stamps keep the local value: 200 against 200 is false, 200 against 300 is true.
    return cloudData->InfoLocal && cloudData->InfoCloud &&
           cloudData->InfoLocal->SaveTimeStamp < cloudData->InfoCloud->SaveTimeStamp;
}

}
