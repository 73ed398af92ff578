#pragma once
#include "engine/core/NotBuiltYet.h"
#include "player/progression/AttributeData.h"

namespace App {

struct SkillBonusProvider {
    /// The amount, raised by what the player has learned.
    static int GetResultWithSkillBonus(int, AttributeType, bool) { return engine::NotBuiltYet(); }
};

}
