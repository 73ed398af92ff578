#pragma once
#include "engine/math/Vector.h"

namespace engine {

/// The engine's random number generator. Range bounds may be given in either order.
class Random {
public:
    static void Seed(uint64_t seed);
    static int Range(int min, int max);       ///< [min, max), min when they are equal
    static float Range(float min, float max); ///< both ends included
    static float Value() { return Range(0.0f, 1.0f); }
    static Vector3 InsideUnitSphere();
    static Vector3 OnUnitSphere();
    static Vector2 InsideUnitCircle();
};

}
