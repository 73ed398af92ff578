#pragma once
#include "engine/core/List.h"
#include "engine/core/Type.h"

namespace App {

struct SkillPresetData {
    ENGINE_RECORD(SkillPresetData)
    std::string skillID;
    int level = 0; ///< it starts with; above 0 the skill is learned for good
};

/// The skills of a title.
struct SkillsPreset {
    ENGINE_RECORD(SkillsPreset)
    engine::List<SkillPresetData> skills;

    /// For authors: adds what the catalogue has enabled and the list lacks.
    void ImportAllSkills();
};

}
