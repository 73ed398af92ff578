/*
 * Describes the behaviour catalogue to the engine: the item's two fields, then its items.
 */
#include "foundation/settings/catalogues/AIBehaviourSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::AIBehaviourSettingsItem) {
    ENGINE_FIELD(m_BlueprintReference);
    ENGINE_FIELD(m_PreInstantiate);
}
ENGINE_DESCRIBE(App::AIBehaviourSettings) { DescribeItems(type); }
