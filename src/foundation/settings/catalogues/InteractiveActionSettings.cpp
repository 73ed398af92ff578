/*
 * Describes the interactive action records and maps the action type names to the same numbers as
 * the enum in the header.
 */
#include "foundation/settings/catalogues/InteractiveActionSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::InteractiveActionType) {
    type.values = {{"UndefinedBySettings", -1}, {"TestActionType", 0}, {"ATMInteraction", 1}};
}
ENGINE_DESCRIBE(App::InteractiveActionItemSettings) {
    ENGINE_FIELD(m_InteractiveActionType);
    ENGINE_FIELD(m_Icon);
    ENGINE_FIELD(m_TitleID);
}
ENGINE_DESCRIBE(App::InteractiveActionSettings) { DescribeItems(type); }
