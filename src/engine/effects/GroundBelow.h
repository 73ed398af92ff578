#pragma once
#include "engine/math/Vector.h"

namespace engine {

/// Height of the solid ground up to a few metres below a place, far below where there is none. Places within a metre of
/// each other share an answer for a while, so that whole clouds may ask in every frame.
float GroundBelow(Vector3 place);

}
