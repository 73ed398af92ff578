#pragma once
#include "engine/core/List.h"
#include "engine/core/Type.h"
#include "foundation/settings/Setting.h"

namespace App {

enum class LuckyItemType : uint8_t { Always = 0, Common = 1, Rare = 2, Epic = 3, Legendary = 4 };

struct LuckyGameDataItem {
    ENGINE_RECORD(LuckyGameDataItem)
    APP_SETTING(std::string, m_ItemID, ItemID) ///< of a shop's item
};

/// Prizes of one rarity.
struct LuckyGameDataRarityItems {
    ENGINE_RECORD(LuckyGameDataRarityItems)
    APP_SETTING(int, m_CountOnWheel, CountOnWheel, 2) ///< of `m_Items`, any
    APP_SETTING(App::LuckyItemType, m_LuckyItemType, LuckyItemType)
    APP_SETTING(float, m_WinProbability, WinProbability)
    APP_SETTING(engine::List<LuckyGameDataItem>, m_Items, Items)
};

/// What a prize wheel offers. Sectors left over hold common prizes.
struct LuckyGameData {
    ENGINE_RECORD(LuckyGameData)
    APP_SETTING(int, m_ItemCountOnWheel, ItemCountOnWheel) ///< sectors
    APP_SETTING(engine::List<LuckyGameDataRarityItems>, m_RarityItems, RarityItems)
    bool m_IsTest = false; ///< an author's note; the game never tests
    APP_SETTING(engine::List<LuckyGameDataRarityItems>, m_TestRarityItems, TestRarityItems)

    bool IsTest() const { return false; }
};

}
