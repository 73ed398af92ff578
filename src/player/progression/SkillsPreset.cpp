/*
 * Registers the fields of skill presets under text names and fills a preset from the skill
 * catalogue.
 */
#include "player/progression/SkillsPreset.h"
#include "settings/SettingsManager.h"
#include "settings/catalogues/SkillSettings.h"

ENGINE_DESCRIBE(App::SkillPresetData) {
    type.Field("skillID", &SkillPresetData::skillID);
    type.Field("level", &SkillPresetData::level);
}
ENGINE_DESCRIBE(App::SkillsPreset) { type.Field("skills", &SkillsPreset::skills); }

namespace App {

// Skills already listed keep their level. Those missing come in at level 0 if they have an id and
// are not disabled, so running it again adds no duplicates.
void SkillsPreset::ImportAllSkills() {
    for (const SkillSettingsItem& item : SettingsManager::SkillSettings()->Items())
        if (!item.ID().empty() && !item.IsDisabled() && !skills.Find([&](const auto& known) { return known.skillID == item.ID(); }))
            skills.Add({item.ID(), 0});
}

}
