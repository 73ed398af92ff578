/*
 * Registers the preset's fields and completes its list from the skill catalogue.
 */
#include "foundation/records/SkillsPreset.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/SkillSettings.h"

ENGINE_DESCRIBE(App::SkillPresetData) {
    ENGINE_FIELD(skillID);
    ENGINE_FIELD(level);
}
ENGINE_DESCRIBE(App::SkillsPreset) { ENGINE_FIELD(skills); }

namespace App {

// Known skills keep their level and new ones start at 0, so running it again adds nothing.
void SkillsPreset::ImportAllSkills() {
    for (const SkillSettingsItem& item : SettingsManager::SkillSettings()->Items())
        if (!item.ID().empty() && !item.IsDisabled() &&
            !skills.Find([&](const auto& known) { return known.skillID == item.ID(); }))
            skills.Add({item.ID(), 0});
}

}
