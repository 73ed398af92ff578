/*
 * Ties the field names of AI behaviour items to their members and leaves the catalogue's item list
 * to DescribeItems.
 */
#include "settings/catalogues/AIBehaviourSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::AIBehaviourSettingsItem) {
    type.Field("m_BlueprintReference", &AIBehaviourSettingsItem::m_BlueprintReference);
    type.Field("m_PreInstantiate", &AIBehaviourSettingsItem::m_PreInstantiate);
}
ENGINE_DESCRIBE(App::AIBehaviourSettings) { DescribeItems(type); }
