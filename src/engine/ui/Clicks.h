#pragma once
#include "engine/math/Vector.h"

namespace engine {

/// Of all pointers.
struct Clicks {
    /// A click that follows within so many seconds at the place of the last one is the rest of a double click, and
    /// counts for nothing.
    static void IgnoreRepeated(float seconds);
    /// The last click was at this place, within so many seconds: one more tap may be meant for it.
    static bool IsRepeated(Vector2 position, float seconds);
};

}
