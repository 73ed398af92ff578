#pragma once
// Only the sources of this folder include it.
#include "engine/physics/World.h"

namespace engine {

/// The nearest two points of two shapes.
struct Gap {
    float distance = std::numeric_limits<float>::max(); ///< negative inside each other
    btVector3 point{0, 0, 0};                           ///< on the second one
    btVector3 normal{0, 1, 0};                          ///< from the second towards the first
};

/// Only gaps below `most` are found.
Gap Measure(const btConvexShape& a, const btTransform& at, const btConvexShape& b, const btTransform& bt, float most);
Gap Measure(const btConvexShape& a, const btTransform& at, const Piece& piece, float most);
bool Overlap(const Piece& a, const Piece& b);

}
