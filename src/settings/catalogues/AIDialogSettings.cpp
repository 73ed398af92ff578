/*
 * Describes spoken dialogs, in which an item has an initiator and a responder side and a voice
 * line pairs a sex with clips.
 */
#include "settings/catalogues/AIDialogSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::VoiceLine) {
    type.Field("m_Sex", &VoiceLine::m_Sex);
    type.Field("m_Clips", &VoiceLine::m_Clips);
}
ENGINE_DESCRIBE(App::AIDialogSettingsItem) {
    type.Field("m_Initiator", &AIDialogSettingsItem::m_Initiator);
    type.Field("m_Responder", &AIDialogSettingsItem::m_Responder);
}
ENGINE_DESCRIBE(App::AIDialogSettings) { DescribeItems(type); }
