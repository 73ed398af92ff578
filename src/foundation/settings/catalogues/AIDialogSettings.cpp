/*
 * Describes street dialogues to the engine; VoiceLine is a record of its own because an item holds
 * two, one per speaker.
 */
#include "foundation/settings/catalogues/AIDialogSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::VoiceLine) {
    ENGINE_FIELD(m_Sex);
    ENGINE_FIELD(m_Clips);
    ENGINE_FIELD(m_FirstTextID);
}
ENGINE_DESCRIBE(App::AIDialogSettingsItem) {
    ENGINE_FIELD(m_Initiator);
    ENGINE_FIELD(m_Responder);
    ENGINE_FIELD(m_IsForDay);
}
ENGINE_DESCRIBE(App::AIDialogSettings) { DescribeItems(type); }
