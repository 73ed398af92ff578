#pragma once
#include "engine/math/Vector.h"

namespace engine {

/// Of all pointers.
struct Clicks {
    /// A click that follows within so many seconds at the place of the last one is the rest of a double click, and
    /// counts for nothing.
    static void IgnoreRepeated(float seconds);
    /// Whether one there would count for nothing now.
    static bool IsIgnoredAt(Vector2 position);
};

}
