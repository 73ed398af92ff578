#pragma once
#include "save/cloud/CloudSaveEntity.h"

namespace App {

class SaveEntities;

class LockSaveEntity final : public CloudSaveEntity<LockSaveEntity> {
public:
    LockSaveEntity(std::string_view parentKey, std::string id, std::function<void()> onSavedAction)
        : CloudSaveEntity(parentKey, id, std::move(onSavedAction)), SettingsID(std::move(id)) {}
    void Dump() override;

    const std::string SettingsID; ///< the lock's id in decimal
    bool cracked = false;

private:
    void LoadData() override { cracked = GetBool("cracked"); }
    void SaveData() override { SaveParam("cracked", cracked); }
    void DeleteData() override { DeleteParam("cracked"); }
    void OnCloudDataMerge(LockSaveEntity& cloudData) override {
        if (cloudData.SettingsID == SettingsID) cracked = cloudData.cracked;
    }
};

/// Which locks of the city are cracked. It has no locks until the city says which there are.
class LockpickingMinigameSaveEntity final : public CloudSaveEntity<LockpickingMinigameSaveEntity> {
public:
    using CloudSaveEntity::CloudSaveEntity;

    /// Loads these locks, and merges the cloud's copy if that still waits.
    void LoadLockpicks(const engine::List<int>& lockIDs, SaveEntities& saveEntities);
    /// Made and loaded when it is missing.
    LockSaveEntity& Lock(const std::string& id);
    bool CanLoad() const override { return !locks.IsEmpty(); }
    void Dump() override;

    engine::List<std::shared_ptr<LockSaveEntity>> locks;

private:
    void LoadData() override;
    void SaveData() override;
    void DeleteData() override;
    void OnCloudResolveType_Merge(LockpickingMinigameSaveEntity& cloudData) override;
    void OnCloudResolveType_PreferCloud(LockpickingMinigameSaveEntity& cloudData) override {
        OnCloudResolveType_Merge(cloudData);
    }
};

}
