/*
 * Describes quests and provides the lookup that reports an unknown ID.
 */
#include "foundation/settings/catalogues/QuestSettings.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

ENGINE_DESCRIBE_ENUM(App::QuestType) { type.values = {{"Unrepeatable", 0}, {"Repeatable", 1}}; }
ENGINE_DESCRIBE(App::QuestSettingsItem) {
    ENGINE_FIELD(Type);
    ENGINE_FIELD(NameID);
    ENGINE_FIELD(DescriptionID);
    ENGINE_FIELD(IsHidden);
    ENGINE_FIELD(FinishReward);
    ENGINE_FIELD(UnsupportedGames);
}
ENGINE_DESCRIBE(App::QuestSettings) { DescribeItems(type); }

namespace App {

engine::Ref<QuestSettingsItem> QuestSettings::GetQuest(std::string_view questID) {
    const auto quest = GetQuest_Internal(questID);
    // The error is only logged and null is still returned, so callers must check the result. An
    // empty ID is reported too.
    if (!quest) engine::Log::Error("QuestID [{0}] does not exist", questID);
    return quest;
}

}
