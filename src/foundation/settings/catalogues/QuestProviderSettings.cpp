/*
 * Describes the characters who give quests and answers whether a given quest belongs to one of
 * them.
 */
#include "foundation/settings/catalogues/QuestProviderSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::QuestLine) {
    ENGINE_FIELD(m_ID);
    ENGINE_FIELD(m_Quests);
}
ENGINE_DESCRIBE(App::QuestProviderSettingsItem) {
    ENGINE_FIELD(m_NameID);
    ENGINE_FIELD(m_UnlockingQuest);
    ENGINE_FIELD(m_QuestLines);
    ENGINE_FIELD(m_SingleQuests);
    ENGINE_FIELD(m_IsOnlyForTutorial);
}
ENGINE_DESCRIBE(App::QuestProviderSettings) { DescribeItems(type); }

namespace App {

bool QuestProviderSettingsItem::HasQuest(const std::string& questID) const {
    // Single quests are searched first; the lines are walked only if the ID is not there, and the
    // first hit is enough.
    return m_SingleQuests.Contains(questID) ||
           m_QuestLines.Find([&](const QuestLine& line) { return line.Quests().Contains(questID); });
}

}
