/*
 * Describes a skill entry, with its ID and level, and the preset's skills field.
 */
#include "player/SkillsPreset.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::SkillPresetData) {
    type.Field("skillID", &SkillPresetData::skillID);
    type.Field("level", &SkillPresetData::level);
}
ENGINE_DESCRIBE(App::SkillsPreset) { type.Field("skills", &SkillsPreset::skills); }
