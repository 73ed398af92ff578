#pragma once
#include "engine/core/Type.h"

namespace App {

namespace Population {

/// How many people of one kind a scene keeps ready.
struct EnemyData {
    ENGINE_RECORD(EnemyData)
    std::string ID; ///< of the enemy settings
    int MaxAmount = 0;
    bool QuestOnly = false;
};

}

}
