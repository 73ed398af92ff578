/*
 * Registers the ID, MaxAmount and QuestOnly members of EnemyData under text names.
 */
#include "population/EnemyData.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::Population::EnemyData) {
    type.Field("ID", &EnemyData::ID);
    type.Field("MaxAmount", &EnemyData::MaxAmount);
    type.Field("QuestOnly", &EnemyData::QuestOnly);
}
