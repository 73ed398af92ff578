#pragma once
#include "engine/audio/AudioClip.h"
#include "foundation/settings/SettingsAsset.h"
#include "foundation/settings/catalogues/AgentSettings.h"

namespace App {

/// What one side says.
struct VoiceLine {
    ENGINE_RECORD(VoiceLine)
    APP_SETTING(App::Sex, m_Sex, Sex)
    APP_SETTING(engine::List<engine::Held<engine::AudioClip>>, m_Clips, Clips)
    APP_SETTING(int, m_FirstTextID, FirstTextID) ///< the words of the first clip; the others follow it. 0 for none
};

/// People in the street who talk to each other, or one on the phone.
class AIDialogSettingsItem final : public SettingsItem {
    ENGINE_TYPE(AIDialogSettingsItem)
public:
    APP_SETTING(VoiceLine, m_Initiator, Initiator)
    APP_SETTING(VoiceLine, m_Responder, Responder) ///< silent on the phone
    APP_SETTING(bool, m_IsForDay, IsForDay)        ///< makes no sense at night

    bool IsMonolog() const { return m_Responder.Clips().IsEmpty(); }
};
class AIDialogSettings final : public SettingsAsset<AIDialogSettingsItem> {
    ENGINE_TYPE(AIDialogSettings)
};

}
