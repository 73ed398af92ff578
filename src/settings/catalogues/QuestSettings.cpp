/*
 * Describes the quest catalogue and its two quest types, and looks quests up by ID, logging an
 * error when the lookup finds nothing.
 */
#include "settings/catalogues/QuestSettings.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

ENGINE_DESCRIBE_ENUM(App::QuestType) { type.values = {{"Unrepeatable", 0}, {"Repeatable", 1}}; }
ENGINE_DESCRIBE(App::QuestSettingsItem) {
    type.Field("Type", &QuestSettingsItem::Type);
    type.Field("NameID", &QuestSettingsItem::NameID);
    type.Field("DescriptionID", &QuestSettingsItem::DescriptionID);
    type.Field("IsHidden", &QuestSettingsItem::IsHidden);
    type.Field("FinishReward", &QuestSettingsItem::FinishReward);
    type.Field("UnsupportedGames", &QuestSettingsItem::UnsupportedGames);
}
ENGINE_DESCRIBE(App::QuestSettings) { DescribeItems(type); }

namespace App {

// An unknown ID is logged but does not stop the call: the empty reference is still returned, so
// callers must test the result before using it.
engine::Ref<QuestSettingsItem> QuestSettings::GetQuest(std::string_view questID) {
    const auto quest = GetQuest_Internal(questID);
    if (!quest) engine::Log::Error("QuestID [{0}] does not exist", questID);
    return quest;
}

}
