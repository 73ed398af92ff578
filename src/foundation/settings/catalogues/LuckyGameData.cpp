/*
 * Describes the prize wheel's data from the wheel down to the single item ID. The test flag and
 * test prizes are described as well, though `IsTest()` returns false whatever the flag holds.
 */
#include "foundation/settings/catalogues/LuckyGameData.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::LuckyItemType) {
    type.values = {{"Always", 0}, {"Common", 1}, {"Rare", 2}, {"Epic", 3}, {"Legendary", 4}};
}
ENGINE_DESCRIBE(App::LuckyGameDataItem) { ENGINE_FIELD(m_ItemID); }
ENGINE_DESCRIBE(App::LuckyGameDataRarityItems) {
    ENGINE_FIELD(m_CountOnWheel);
    ENGINE_FIELD(m_LuckyItemType);
    ENGINE_FIELD(m_WinProbability);
    ENGINE_FIELD(m_Items);
}
ENGINE_DESCRIBE(App::LuckyGameData) {
    ENGINE_FIELD(m_ItemCountOnWheel);
    ENGINE_FIELD(m_RarityItems);
    ENGINE_FIELD(m_IsTest);
    ENGINE_FIELD(m_TestRarityItems);
}
