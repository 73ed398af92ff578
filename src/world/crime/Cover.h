#pragma once
#include "engine/math/Math.h"

namespace App {

class HumanAgent;

/// Whether a tree, a bus stop or another small roof hides somebody there from above. Their colliders are no wider than
/// their trunks and poles, so that nobody runs into leaves.
bool IsUnderCover(engine::Vector3 place);
/// Whether he swims so deep that nobody sees him from above the water.
bool IsSubmerged(const HumanAgent& swimmer);

}
