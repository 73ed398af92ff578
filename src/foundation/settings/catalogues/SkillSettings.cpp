/*
 * Registers skills, their levels and the attribute data of each level; the catalogue itself relies
 * on DescribeItems for its list.
 */
#include "foundation/settings/catalogues/SkillSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::SkillLevel) { ENGINE_FIELD(Data); }
ENGINE_DESCRIBE(App::SkillSettingsItem) {
    ENGINE_FIELD(icon);
    ENGINE_FIELD(nameID);
    ENGINE_FIELD(descriptionID);
    ENGINE_FIELD(isAbility);
    ENGINE_FIELD(abilityID);
    ENGINE_FIELD(levels);
}
ENGINE_DESCRIBE(App::SkillSettings) { DescribeItems(type); }
