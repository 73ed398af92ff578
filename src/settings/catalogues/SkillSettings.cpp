/*
 * Describes skills and their levels. isAbility and abilityID are separate fields, so filling in
 * the ID does not set the flag.
 */
#include "settings/catalogues/SkillSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::SkillLevel) { type.Field("Data", &SkillLevel::Data); }
ENGINE_DESCRIBE(App::SkillSettingsItem) {
    type.Field("icon", &SkillSettingsItem::icon);
    type.Field("nameID", &SkillSettingsItem::nameID);
    type.Field("descriptionID", &SkillSettingsItem::descriptionID);
    type.Field("isAbility", &SkillSettingsItem::isAbility);
    type.Field("abilityID", &SkillSettingsItem::abilityID);
    type.Field("levels", &SkillSettingsItem::levels);
}
ENGINE_DESCRIBE(App::SkillSettings) { DescribeItems(type); }
