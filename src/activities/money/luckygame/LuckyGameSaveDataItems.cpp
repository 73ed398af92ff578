/*
 * Describes the saved item's ID and count, and the list of such items, to the engine.
 */
#include "activities/money/luckygame/LuckyGameSaveDataItems.h"

ENGINE_DESCRIBE(App::LuckyGameSaveDataItem) {
    type.Field("m_ID", &LuckyGameSaveDataItem::m_ID);
    type.Field("m_Count", &LuckyGameSaveDataItem::m_Count);
}
ENGINE_DESCRIBE(App::LuckyGameSaveDataItems) { type.Field("m_Items", &LuckyGameSaveDataItems::m_Items); }
