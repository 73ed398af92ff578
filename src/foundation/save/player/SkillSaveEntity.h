/*
 * Models a skill whose level is saved and synchronized, and the manager that holds these skills.
 * Each level has a floor, the starting level given at construction, which is applied both on
 * reading and on writing, so upgrades, resets and cloud merges all respect it. Only the level is
 * stored; the floor and the mark for always learned skills are set again whenever an entity is
 * built.
 */
#pragma once
#include "foundation/records/ISkillData.h"
#include "foundation/save/EntityManagers.h"
#include "foundation/save/SaveProperties.h"

namespace App {

struct SkillPresetData;

class SkillSaveEntity final : public CloudSaveEntity<SkillSaveEntity>, public ISkillData {
public:
    static constexpr const char* LevelKey = "Level";
    SkillSaveEntity(std::string_view parentKey, std::string key, int level, std::function<void()> onSavedAction);

    std::string SettingsID;
    IntSaveProperty LevelSaveParam;

    const std::string& ID() const override { return SettingsID; }
    /// Never below the level that the title gives.
    int Level() const override { return std::max(LevelSaveParam.Value(), initialLevel); }
    // Raises the value to the floor before storing it: with a starting level of 2, SetLevel(1)
    // stores 2.
    void SetLevel(int level) { LevelSaveParam.SetValue(std::max(level, initialLevel)); }
    bool IsAlwaysLearned() const override { return m_IsAlwaysLearned; }
    void SetIsAlwaysLearned(bool value) { m_IsAlwaysLearned = value; }
    // Counts from Level() and not from the raw stored value, so a stored 0 with a starting level
    // of 2 becomes 3. No upper limit is applied here.
    void UpgradeLevel() { SetLevel(Level() + 1); }
    /// Returns how many levels were bought, for the refund.
    int ResetLevel();

    bool IsChanged() const override { return LevelSaveParam.IsChanged(); }
    // An entity that has not been loaded is never saved, so its default cannot overwrite a stored
    // level.
    bool CanSave() const override { return IsLoaded() && IsChanged(); }
    // Skills at level 0 that are not always learned carry no progress and are left out of the
    // cloud copy.
    bool IsForCloud() const override { return Level() != 0 || IsAlwaysLearned(); }
    void Dump() override;

private:
    void LoadData() override { LevelSaveParam.Load(); }
    void SaveData() override { LevelSaveParam.Save(); }
    void DeleteData() override { LevelSaveParam.Delete(); }
    void OnCreateMockData() override { LevelSaveParam.SetValue(3211); }
    void OnCloudDataMerge(SkillSaveEntity& cloudData) override {
        // A cloud entity of another skill is ignored, so its level cannot end up here.
        if (cloudData.SettingsID == SettingsID) CloudSaveEntity::OnCloudDataMerge(cloudData);
    }
    void OnCloudResolveType_Merge(SkillSaveEntity& cloudData) override {
        // The higher level wins: local 3 and cloud 5 give 5, and local 5 and cloud 3 stay at 5.
        // Levels are not added up.
        SetLevel(std::max(Level(), cloudData.Level()));
    }
    // Can lower the local level, but not below this entity's own starting level.
    void OnCloudResolveType_PreferCloud(SkillSaveEntity& cloudData) override { SetLevel(cloudData.Level()); }

    // Fixed for the life of the entity, since Level, SetLevel and ResetLevel all measure against
    // it.
    const int initialLevel;
    bool m_IsAlwaysLearned;
};

struct HairDresserLevelSkillData {
    ENGINE_RECORD(HairDresserLevelSkillData)
    int levelID = 1;
};

/// How the level of the hair salon was once stored.
struct PlayerSkillData {
    ENGINE_RECORD(PlayerSkillData)
    App::HairDresserLevelSkillData hairDresserLevelSkillData;
    const App::HairDresserLevelSkillData& HairDresserLevelSkillData() const { return hairDresserLevelSkillData; }
};

/// One for every skill of the title.
class SkillSaveEntitiesManager final : public SaveEntitiesManagerBase<SkillSaveEntity, std::string> {
public:
    SkillSaveEntitiesManager(std::string entityKey, AbstractSaveEntity& parent,
                             const engine::Ref<IGameConfig>& gameConfig, bool isLoadOnRequest,
                             std::function<void()> onSavedAction)
        : SaveEntitiesManagerBase(std::move(entityKey), parent, gameConfig, isLoadOnRequest, 10,
                                  std::move(onSavedAction)) {}

private:
    const SkillPresetData* FindPreset(const std::string& id) const;
    // The pointer turns into a bool: an id can be created only if the config has a preset for it.
    bool CanCreateID(const std::string& id) const override { return FindPreset(id); }
    void Load_Internal() override;
    std::shared_ptr<SkillSaveEntity> FindSaveEntity(const std::string& id) const override;
    std::shared_ptr<SkillSaveEntity> CreateSaveEntity(const std::string& id) override;
    void OnCloudDataMerge(engine::List<std::shared_ptr<SkillSaveEntity>>& cloudItems) override;
};

}
