/*
 * Describes quest providers and tells whether a given quest belongs to one, looking both at its
 * single quests and inside its quest lines.
 */
#include "settings/catalogues/QuestProviderSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::QuestLine) {
    type.Field("m_ID", &QuestLine::m_ID);
    type.Field("m_Quests", &QuestLine::m_Quests);
}
ENGINE_DESCRIBE(App::QuestProviderSettingsItem) {
    type.Field("m_NameID", &QuestProviderSettingsItem::m_NameID);
    type.Field("m_UnlockingQuest", &QuestProviderSettingsItem::m_UnlockingQuest);
    type.Field("m_QuestLines", &QuestProviderSettingsItem::m_QuestLines);
    type.Field("m_SingleQuests", &QuestProviderSettingsItem::m_SingleQuests);
    type.Field("m_IsOnlyForTutorial", &QuestProviderSettingsItem::m_IsOnlyForTutorial);
}
ENGINE_DESCRIBE(App::QuestProviderSettings) { DescribeItems(type); }

namespace App {

// A hit among the single quests ends the search; only otherwise are the lines examined. Find's
// result is used as a truth value, so a null result means false.
bool QuestProviderSettingsItem::HasQuest(const std::string& questID) const {
    return m_SingleQuests.Contains(questID) || m_QuestLines.Find([&](const QuestLine& line) { return line.Quests().Contains(questID); });
}

}
