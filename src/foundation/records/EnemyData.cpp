/*
 * Lists the fields of EnemyData for the engine's description of the type.
 */
#include "foundation/records/EnemyData.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::Population::EnemyData) {
    ENGINE_FIELD(ID);
    ENGINE_FIELD(MaxAmount);
    ENGINE_FIELD(QuestOnly);
}
