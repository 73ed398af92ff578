#pragma once
#include "engine/math/Vector.h"

namespace App {

class Ability;

// No power whirls a boss away or kills it at once. It costs the boss a share of its health instead, of which its hide
// may stop a part: fire and rock more than wind.
constexpr float HeavyBossStrike = 0.08f, BossStrike = 0.05f, BossWhirl = 0.01f; ///< the last for each second

/// If it stands within the radius.
void StrikeBoss(const Ability& power, engine::Vector3 centre, float radius, float shareOfHealth);

}
