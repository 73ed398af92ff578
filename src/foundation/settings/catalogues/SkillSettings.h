#pragma once
#include "engine/ui/Sprite.h"
#include "foundation/records/AttributeData.h"
#include "foundation/settings/SettingsAsset.h"

namespace App {

/// What one level of a skill improves.
struct SkillLevel {
    ENGINE_RECORD(SkillLevel)
    engine::List<AttributeData> Data;
};

class SkillSettingsItem : public SettingsItem {
    ENGINE_TYPE(SkillSettingsItem)
public:
    APP_SETTING(engine::Held<engine::Sprite>, icon, Icon)
    APP_SETTING(int, nameID, NameID)               ///< text
    APP_SETTING(int, descriptionID, DescriptionID) ///< text
    APP_SETTING(bool, isAbility, IsAbility)        ///< learning it unlocks an ability
    APP_SETTING(std::string, abilityID, AbilityID)
    APP_SETTING(engine::List<SkillLevel>, levels, Levels) ///< level 1 first

    /// Of level 1 and up; nothing for a level that it does not have. The entries themselves count: see `AttributeData`.
    engine::List<AttributeData>* GetAttributesData(int level) {
        return level >= 1 && level <= levels.Count() ? &levels[level - 1].Data : nullptr;
    }
};

class SkillSettings final : public SettingsAsset<SkillSettingsItem> {
    ENGINE_TYPE(SkillSettings)
};

}
