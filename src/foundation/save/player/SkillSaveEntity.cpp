/*
 * Creates one saved level for each skill preset of the game config and keeps it in step with the
 * cloud. The manager looks a preset up by id, takes its level as the starting level of the new
 * entity, and pairs local and cloud entities by the same id. Without a config there are no
 * presets, so nothing is loaded.
 */
#include "foundation/save/player/SkillSaveEntity.h"
#include "engine/core/Log.h"
#include "foundation/settings/IGameConfig.h"

ENGINE_DESCRIBE(App::HairDresserLevelSkillData) { ENGINE_FIELD(levelID); }
ENGINE_DESCRIBE(App::PlayerSkillData) { ENGINE_FIELD(hairDresserLevelSkillData); }

namespace App {

// The base reads the key before SettingsID moves it away, as bases are built first. LevelSaveParam
// is given the parameter and not initialLevel, because that member is declared later and is not
// set yet. A starting level above 0 marks the skill as always learned.
SkillSaveEntity::SkillSaveEntity(std::string_view parentKey, std::string key, int level,
                                 std::function<void()> onSavedAction)
    : CloudSaveEntity(parentKey, key, std::move(onSavedAction)),
      SettingsID(std::move(key)),
      LevelSaveParam(*this, LevelKey, false, level, {}, true),
      initialLevel(level),
      m_IsAlwaysLearned(level > 0) {}

int SkillSaveEntity::ResetLevel() {
    // Must be worked out before the level is reset. With a starting level of 2 and a stored 5 it
    // returns 3, and SetLevel(0) then stores 2, not 0.
    const int bought = std::max(0, LevelSaveParam.Value() - initialLevel);
    SetLevel(0);
    return bought;
}

void SkillSaveEntity::Dump() {
    engine::Log::Info("Entity Key: {0} SettingsID {1} Level: {2}", EntityKey, SettingsID, Level());
}

// The pointer leads into the config's own list and is null without a config or a matching preset.
const SkillPresetData* SkillSaveEntitiesManager::FindPreset(const std::string& id) const {
    return m_GameConfig
               ? m_GameConfig->Skills().skills.Find([&](const SkillPresetData& preset) { return preset.skillID == id; })
               : nullptr;
}

void SkillSaveEntitiesManager::Load_Internal() {
    if (!m_GameConfig) return;
    for (const SkillPresetData& preset : m_GameConfig->Skills().skills) GetOrCreateSaveEntity(preset.skillID);
}

std::shared_ptr<SkillSaveEntity> SkillSaveEntitiesManager::FindSaveEntity(const std::string& id) const {
    return FindItem([&](const SkillSaveEntity& skill) { return skill.SettingsID == id; });
}

std::shared_ptr<SkillSaveEntity> SkillSaveEntitiesManager::CreateSaveEntity(const std::string& id) {
    // Reads the preset without a null check, so the id must have passed CanCreateID, which makes
    // the same lookup.
    return Join(std::make_shared<SkillSaveEntity>(m_EntityKey, id, FindPreset(id)->level, m_OnSavedAction));
}

void SkillSaveEntitiesManager::OnCloudDataMerge(engine::List<std::shared_ptr<SkillSaveEntity>>& cloudItems) {
    MergeHelper::MergeCloudData<SkillSaveEntity>(
        Items, cloudItems,
        [](const SkillSaveEntity& local, const SkillSaveEntity& cloud) { return local.SettingsID == cloud.SettingsID; },
        m_CloudInfoData);
}

}
