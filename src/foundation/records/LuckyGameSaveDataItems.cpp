/*
 * Registers the fields of a ticket entry and of their list.
 */
#include "foundation/records/LuckyGameSaveDataItems.h"

ENGINE_DESCRIBE(App::LuckyGameSaveDataItem) {
    ENGINE_FIELD(m_ID);
    ENGINE_FIELD(m_Count);
}
ENGINE_DESCRIBE(App::LuckyGameSaveDataItems) { ENGINE_FIELD(m_Items); }
