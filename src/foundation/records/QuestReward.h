#pragma once
#include "engine/core/Type.h"

namespace App {

struct QuestReward {
    ENGINE_RECORD(QuestReward)
    int Amount = 0;     ///< game money
    int Experience = 0; ///< beyond what the money teaches; the first time only
};

}
