/*
 * Turns vectors about an axis or a pivot, drops or replaces single components, and measures along
 * an axis or between two points. Vectors come by value and each result is a new one, so the
 * caller's vector never changes.
 */
#pragma once
#include "engine/math/Rotation.h"

namespace App {

/// Angles are degrees.
inline namespace Vector3Extensions {

// Positive angles carry y towards z: (0, 1, 0) turned by 90 becomes (0, 0, 1), apart from
// rounding.
inline engine::Vector3 RotateX(engine::Vector3 v, float angle) {
    const float s = std::sin(angle * engine::ToRadians), c = std::cos(angle * engine::ToRadians);
    return {v.x, v.y * c - v.z * s, v.y * s + v.z * c};
}
// Positive angles carry z towards x: (0, 0, 1) turned by 90 becomes (1, 0, 0).
inline engine::Vector3 RotateY(engine::Vector3 v, float angle) {
    const float s = std::sin(angle * engine::ToRadians), c = std::cos(angle * engine::ToRadians);
    return {v.x * c + v.z * s, v.y, v.z * c - v.x * s};
}
// Positive angles carry x towards y: (1, 0, 0) turned by 90 becomes (0, 1, 0).
inline engine::Vector3 RotateZ(engine::Vector3 v, float angle) {
    const float s = std::sin(angle * engine::ToRadians), c = std::cos(angle * engine::ToRadians);
    return {v.x * c - v.y * s, v.x * s + v.y * c, v.z};
}
inline engine::Vector3 RotateAround(engine::Vector3 point, engine::Vector3 pivot, engine::Vector3 angles) {
    return pivot + engine::Quaternion::Euler(angles) * (point - pivot);
}

inline engine::Vector3 RemoveVertical(engine::Vector3 v) { return {v.x, 0, v.z}; }
inline engine::Vector3 ToXZ(engine::Vector3 v) { return {v.x, 0, v.z}; }
inline engine::Vector3 RemoveXZ(engine::Vector3 v) { return {0, v.y, 0}; }
inline engine::Vector2 ToXZ2D(engine::Vector3 v) { return {v.x, v.z}; }
inline engine::Vector2 ToXY2D(engine::Vector3 v) { return {v.x, v.y}; }

inline engine::Vector3 AddToAxis(engine::Vector3 v, float x = 0, float y = 0, float z = 0) {
    return {v.x + x, v.y + y, v.z + z};
}
// The most negative finite float serves as the marker, so 0 and ordinary negative numbers can
// still be set.
inline constexpr float KeepAxis = std::numeric_limits<float>::lowest();
/// What is `KeepAxis` stays.
inline engine::Vector3 ReplaceAxis(engine::Vector3 v, float x = KeepAxis, float y = KeepAxis, float z = KeepAxis) {
    return {x == KeepAxis ? v.x : x, y == KeepAxis ? v.y : y, z == KeepAxis ? v.z : z};
}
/// The axis is taken as it is, not as a unit.
inline float GetMagnitudeOnAxis(engine::Vector3 v, engine::Vector3 axis) { return Dot(v, axis); }
// Compare it with a squared distance: points 3 apart give 9.
inline float SqrMagnitudeFrom(engine::Vector3 vectorA, engine::Vector3 vectorB) {
    return (vectorA - vectorB).LengthSquared();
}

}
}
