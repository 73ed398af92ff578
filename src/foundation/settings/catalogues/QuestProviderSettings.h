#pragma once
#include "foundation/settings/SettingsAsset.h"

namespace App {

/// Quests that follow one another.
struct QuestLine {
    ENGINE_RECORD(QuestLine)
    APP_SETTING(std::string, m_ID, ID)
    APP_SETTING(engine::List<std::string>, m_Quests, Quests) ///< by ID, in order

    QuestLine() = default;
    explicit QuestLine(std::string id) : m_ID(std::move(id)) {}
};

/// Somebody who gives quests.
class QuestProviderSettingsItem final : public SettingsItem {
    ENGINE_TYPE(QuestProviderSettingsItem)
public:
    APP_SETTING(int, m_NameID, NameID)                         ///< text
    APP_SETTING(std::string, m_UnlockingQuest, UnlockingQuest) ///< must be finished first; may be empty
    APP_SETTING(engine::List<QuestLine>, m_QuestLines, QuestLines)
    APP_SETTING(engine::List<std::string>, m_SingleQuests, SingleQuests) ///< outside any line
    APP_SETTING(bool, m_IsOnlyForTutorial, IsOnlyForTutorial)            ///< others are there only outside the tutorial

    bool HasQuest(const std::string& questID) const;
};
class QuestProviderSettings final : public SettingsAsset<QuestProviderSettingsItem> {
    ENGINE_TYPE(QuestProviderSettings)
};

}
