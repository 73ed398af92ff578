/*
 * Joins a skill's settings with its saved level and hands out the attribute entries of that level.
 * One CreateSkill refuses a skill below level 1, while the other accepts any level.
 * FindAttributeValue builds short-lived skills from the configured presets and sums up their
 * entries.
 */
#include "world/player/progression/Skill.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/SkillSettings.h"

namespace App {

int Skill::Level() const { return Data->Level(); }

// Adds pointers to the settings' own entries, not copies, and nothing if the level has none. The
// level is read at each call, so the result changes with an upgrade.
void Skill::GetModifiers(engine::List<const AttributeData*>& modifiers) const {
    if (const auto* entries = Settings->GetAttributesData(Level()))
        for (const AttributeData& entry : *entries) modifiers.Add(&entry);
}

std::shared_ptr<Skill> SkillManagerHelper::CreateSkill(const engine::Ref<SkillSaveEntity>& data) {
    const auto settings = data->Level() >= 1 ? SettingsManager::SkillSettings()->Find(data->ID()) : nullptr;
    return settings ? std::make_shared<Skill>(settings, data) : nullptr;
}

std::shared_ptr<Skill> SkillManagerHelper::CreateSkill(const std::string& id, PlayerSaveEntity& playerSaveEntity) {
    const auto settings = SettingsManager::SkillSettings()->Find(id);
    const auto data = playerSaveEntity.SkillSaveEntitiesManager.GetOrCreateSaveEntity(id);
    return settings && data ? std::make_shared<Skill>(settings, data) : nullptr;
}

float SkillManagerHelper::FindAttributeValue(const IGameConfig& gameConfig, PlayerSaveEntity& playerSaveEntity,
                                             AttributeType attributeType) {
    engine::List<const AttributeData*> entries;
    // Each skill is gone after its turn, but the collected pointers lead into the settings and not
    // into the skill.
    for (const SkillPresetData& preset : gameConfig.Skills().skills)
        if (const auto skill = CreateSkill(preset.skillID, playerSaveEntity)) skill->GetModifiers(entries);
    return SumOf(entries, attributeType);
}

}
