#pragma once
#include "engine/core/Map.h"
#include "foundation/save/SaveProperties.h"
#include "foundation/save/activities/ActivitySaveEntity.h"

namespace App {

class Achievement;

class AchievementSaveEntity final : public CloudSaveEntity<AchievementSaveEntity> {
public:
    AchievementSaveEntity(std::string_view parentKey, std::string_view id, std::function<void()> savedAction)
        : CloudSaveEntity(parentKey, id, std::move(savedAction)),
          SettingsID(id),
          Progress(*this, "progress", false, 0, [this] { OnNotifyPropertySaved(); }, true) {}

    const std::string SettingsID;
    IntSaveProperty Progress;

    bool IsChanged() const override { return Progress.IsChanged(); }
    bool CanSave() const override { return IsLoaded() && IsChanged(); }
    void Dump() override;

private:
    void LoadData() override { Progress.Load(); }
    void SaveData() override { Progress.Save(); }
    void DeleteData() override { Progress.Delete(); }
    void OnCloudResolveType_Merge(AchievementSaveEntity& cloudData) override {
        Progress.SetValue(MergeHelper::MergeValue(Progress.Value(), cloudData.Progress.Value(), CloudInfoData));
    }
    void OnCloudResolveType_PreferCloud(AchievementSaveEntity& cloudData) override {
        OnCloudResolveType_Merge(cloudData);
    }
};

/// The player's progress in each achievement.
class AchievementsSaveEntity final : public ActivityListSaveEntity<AchievementsSaveEntity, AchievementSaveEntity> {
public:
    using ActivityListSaveEntity::ActivityListSaveEntity;

    const engine::List<Child>& achievementEntities = m_Children; ///< empty until loaded

    void LoadAchievements(SaveEntities& saveEntities);
    /// Copies the saved progress onto the records; 0 where there is none.
    void FillAchievements(const engine::Map<std::string, engine::Ref<Achievement>>& achievements) const;
    bool CanLoad() const override { return true; }
};

}
