#pragma once
#include "engine/math/Vector.h"

namespace engine {

/// A rotation. Euler angles compose about z, then x, then y; positive pitch looks down, positive yaw turns right.
struct Quaternion {
    using EngineFloats = void;
    float x = 0, y = 0, z = 0, w = 1;

    static const Quaternion Identity;
    static Quaternion Euler(float pitch, float yaw, float roll);
    static Quaternion Euler(Vector3 degrees) { return Euler(degrees.x, degrees.y, degrees.z); }
    static Quaternion AngleAxis(float degrees, Vector3 axis);
    /// Looks along `forward`; the identity when that is zero, and any upright when both point the same way.
    static Quaternion Look(Vector3 forward, Vector3 up = Vector3::Up);
    /// The shortest arc between two directions.
    static Quaternion FromTo(Vector3 from, Vector3 to);

    /// Each in 0..360, pitch folded into +-90.
    Vector3 EulerAngles() const;
    Quaternion Normalized() const;
    Quaternion Inverse() const { return {-x, -y, -z, w}; }

    friend Quaternion operator*(Quaternion a, Quaternion b) {
        return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
                a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
    }
    friend Vector3 operator*(Quaternion q, Vector3 v) {
        const Vector3 axis{q.x, q.y, q.z}, t = 2 * Cross(axis, v);
        return v + q.w * t + Cross(axis, t);
    }
    /// Equal when |dot| > 0.999999.
    friend bool operator==(Quaternion a, Quaternion b) {
        return std::abs(a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w) > 0.999999f;
    }
};

inline constexpr Quaternion Quaternion::Identity{0, 0, 0, 1};

/// Degrees between two rotations.
float Angle(Quaternion a, Quaternion b);
Quaternion Slerp(Quaternion a, Quaternion b, float t); ///< t held in 0..1
Quaternion SlerpUnclamped(Quaternion a, Quaternion b, float t);
Quaternion Lerp(Quaternion a, Quaternion b, float t); ///< normalised, shorter way, t held in 0..1
/// Rotates by at most `maxDegrees`, without overshooting.
Quaternion RotateTowards(Quaternion from, Quaternion to, float maxDegrees);

}
