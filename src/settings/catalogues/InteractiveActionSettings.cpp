/*
 * Describes the catalogue of interactive actions, whose entries join an action type to an icon and
 * a title ID.
 */
#include "settings/catalogues/InteractiveActionSettings.h"
#include "engine/core/Describe.h"

// Undefined is -1 here because 0 already belongs to a real entry, so a zeroed value reads as
// TestActionType.
ENGINE_DESCRIBE_ENUM(App::InteractiveActionType) { type.values = {{"UndefinedBySettings", -1}, {"TestActionType", 0}, {"ATMInteraction", 1}}; }
ENGINE_DESCRIBE(App::InteractiveActionItemSettings) {
    type.Field("m_InteractiveActionType", &InteractiveActionItemSettings::m_InteractiveActionType);
    type.Field("m_Icon", &InteractiveActionItemSettings::m_Icon);
    type.Field("m_TitleID", &InteractiveActionItemSettings::m_TitleID);
}
ENGINE_DESCRIBE(App::InteractiveActionSettings) { DescribeItems(type); }
