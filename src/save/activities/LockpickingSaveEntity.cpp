/*
 * Keeps one saved entity per lock and passes each load, save, delete and dump on to them. Locks
 * come into being on demand through Lock, which loads a new one at once. LoadLockpicks creates the
 * given set first, then loads, and merges the cloud's data last if a merge is still required.
 */
#include "save/activities/LockpickingSaveEntity.h"

#include "engine/core/Log.h"
#include "save/SaveEntities.h"
#include "save/cloud/CloudSaveSlots.h"
#include "save/cloud/ICloudDataSynchronizer.h"

namespace App {

namespace {

using LocksEntity = LockpickingMinigameSaveEntity;

const JoinedSave<LocksEntity>::Maker s_Locks([](const SavePlace& place) {
    return std::make_unique<LocksEntity>(place.parentKey, place.name, place.onSaved);
});

}

void LockSaveEntity::Dump() {
    engine::Log::Info("EntityKey: {0} SettingsID {1}  cracked: {2}", EntityKey, SettingsID, cracked);
}

LockSaveEntity& LocksEntity::Lock(const std::string& id) {
    if (const auto* known = locks.Find([&](const auto& lock) { return lock->SettingsID == id; })) return **known;
    const PrefStoreExt::Scope scope(Store());
    // The callback marks this entity dirty through a raw this, so the shared lock must not call it
    // once its owner is gone.
    locks.Add(std::make_shared<LockSaveEntity>(EntityKey, id, [this] { IsSaveDirty = true; }));
    locks.Last()->Load();
    return *locks.Last();
}

void LocksEntity::LoadLockpicks(const engine::List<int>& lockIDs, SaveEntities& saveEntities) {
    // The locks must exist before Load, since CanLoad answers false while the list is empty.
    for (const int id : lockIDs) Lock(std::to_string(id));
    Load();
    if (MergeHelper::IsRequiredMerge(saveEntities, SlotType::Lockpicking)) {
        CloudSaveSlots& slots = saveEntities.CloudDataSynchronizer()->CloudSaveSlots();
        slots.LockpickingSlot.MergeCloudData(saveEntities, slots, true);
    }
}

void LocksEntity::Dump() {
    for (const auto& lock : locks) lock->Dump();
}

void LocksEntity::LoadData() {
    for (const auto& lock : locks) lock->Load();
}

void LocksEntity::SaveData() {
    for (const auto& lock : locks) lock->Save();
}

void LocksEntity::DeleteData() {
    for (const auto& lock : locks) lock->Delete();
}

void LocksEntity::OnCloudResolveType_Merge(LocksEntity& cloudData) {
    // Lock creates the cloud's entry when it is missing there. Locks known only to the cloud are
    // not visited.
    for (const auto& lock : locks) lock->MergeCloudData(&cloudData.Lock(lock->SettingsID), CloudInfoData);
}

}
