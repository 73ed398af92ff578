#pragma once
#include "foundation/save/activities/ActivitySaveEntity.h"

namespace App {

class LockpickingTrigger;

/// One lock, under its id in decimal.
class LockSaveEntity final : public ActivitySaveEntity<LockSaveEntity> {
public:
    LockSaveEntity(std::string_view parentKey, std::string_view key, std::function<void()> savedAction)
        : ActivitySaveEntity(parentKey, key, std::move(savedAction)) {
        Keep("cracked", &LockSaveEntity::cracked);
    }

    bool cracked;

private:
    /// The cloud wins, also when it is older.
    void MergeCloudData_Internal(LockSaveEntity& cloudData) override { cracked = cloudData.cracked; }
};

/// Which locks of the city are cracked. It has no locks until the city says which there are.
class LockpickingMinigameSaveEntity final
    : public ActivityListSaveEntity<LockpickingMinigameSaveEntity, LockSaveEntity> {
public:
    using ActivityListSaveEntity::ActivityListSaveEntity;
    /// Gives each lock its state, and takes away those that are cracked.
    void LoadLockpicks(const engine::List<engine::Ref<LockpickingTrigger>>& triggers, SaveEntities& saveEntities);
    LockSaveEntity& Lock(int id) const { return *FindChild(std::to_string(id)); }
};

}
