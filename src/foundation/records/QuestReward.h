/*
 * Holds a quest's reward as one amount, zero until set.
 */
#pragma once
#include "engine/core/Type.h"

namespace App {

struct QuestReward {
    ENGINE_RECORD(QuestReward)
    int Amount = 0; ///< game money
};

}
