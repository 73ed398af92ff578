/*
 * Defines a quest's texts, reward and supported titles, and a catalogue with two lookups, one that
 * logs a miss and one that stays silent.
 */
#pragma once
#include "foundation/records/QuestReward.h"
#include "foundation/settings/GameTitle.h"
#include "foundation/settings/SettingsAsset.h"

namespace App {

enum class QuestType : int32_t { Unrepeatable = 0, Repeatable = 1 };

class QuestSettingsItem final : public SettingsItem {
    ENGINE_TYPE(QuestSettingsItem)
public:
    QuestType Type{};
    int NameID = 0;        ///< text
    int DescriptionID = 0; ///< text
    bool IsHidden = false; ///< in no list
    QuestReward FinishReward;
    // Lists exclusions, so a quest with an empty list is supported in every title.
    engine::List<GameTitle> UnsupportedGames;

    bool IsGameSupported(GameTitle title) const { return !UnsupportedGames.Contains(title); }
    // Copies through the copy constructor; the caller owns the result.
    std::unique_ptr<QuestSettingsItem> DeepCopy() const { return std::make_unique<QuestSettingsItem>(*this); }
};

class QuestSettings final : public SettingsAsset<QuestSettingsItem> {
    ENGINE_TYPE(QuestSettings)
public:
    /// Says so when there is none.
    engine::Ref<QuestSettingsItem> GetQuest(std::string_view questID);
    // The silent lookup, for callers to whom a missing quest is no error. An empty ID gives null
    // without a search.
    engine::Ref<QuestSettingsItem> GetQuest_Internal(std::string_view questID) {
        return questID.empty() ? nullptr : Find(questID);
    }
};

}
