/*
 * Describes the data of a lucky wheel: rarity groups that hold items by ID along with a win
 * probability and a count on the wheel.
 */
#include "settings/catalogues/LuckyGameData.h"
#include "engine/core/Describe.h"

// Always takes 0, so the named rarities start at 1, one higher than Common does in RarityType.
ENGINE_DESCRIBE_ENUM(App::LuckyItemType) {
    type.values = {{"Always", 0}, {"Common", 1}, {"Rare", 2}, {"Epic", 3}, {"Legendary", 4}};
}
ENGINE_DESCRIBE(App::LuckyGameDataItem) { type.Field("m_ItemID", &LuckyGameDataItem::m_ItemID); }
ENGINE_DESCRIBE(App::LuckyGameDataRarityItems) {
    type.Field("m_CountOnWheel", &LuckyGameDataRarityItems::m_CountOnWheel);
    type.Field("m_LuckyItemType", &LuckyGameDataRarityItems::m_LuckyItemType);
    type.Field("m_WinProbability", &LuckyGameDataRarityItems::m_WinProbability);
    type.Field("m_Items", &LuckyGameDataRarityItems::m_Items);
}
ENGINE_DESCRIBE(App::LuckyGameData) {
    type.Field("m_ItemCountOnWheel", &LuckyGameData::m_ItemCountOnWheel);
    type.Field("m_RarityItems", &LuckyGameData::m_RarityItems);
    // Regular and test groups are separate lists, and both are described whatever this flag holds.
    type.Field("m_IsTest", &LuckyGameData::m_IsTest);
    type.Field("m_TestRarityItems", &LuckyGameData::m_TestRarityItems);
}
