#include "engine/math/Math.h"

namespace engine {
namespace {

/// Of three axes at right angles, each of length 1.
Quaternion FromAxes(Vector3 right, Vector3 up, Vector3 forward) {
    const float trace = right.x + up.y + forward.z;
    Quaternion q;
    if (trace > 0)
        q = {up.z - forward.y, forward.x - right.z, right.y - up.x, trace + 1};
    else if (right.x > up.y && right.x > forward.z)
        q = {1 + right.x - up.y - forward.z, right.y + up.x, forward.x + right.z, up.z - forward.y};
    else if (up.y > forward.z)
        q = {right.y + up.x, 1 + up.y - right.x - forward.z, up.z + forward.y, forward.x - right.z};
    else
        q = {forward.x + right.z, up.z + forward.y, 1 + forward.z - right.x - up.y, right.y - up.x};
    return q.Normalized();
}

float Dot(Quaternion a, Quaternion b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }

Quaternion Mix(Quaternion a, float ofA, Quaternion b, float ofB) {
    return Quaternion{a.x * ofA + b.x * ofB, a.y * ofA + b.y * ofB, a.z * ofA + b.z * ofB, a.w * ofA + b.w * ofB}
        .Normalized();
}

/// 0..360 without the end.
float Turn(double radians) {
    const float degrees = float(radians * 180 / std::numbers::pi);
    const float turned = degrees < 0 ? degrees + 360 : degrees;
    return turned >= 360 ? 0 : turned;
}

}

Quaternion Quaternion::Euler(float pitch, float yaw, float roll) {
    const float half = ToRadians / 2;
    const Quaternion x{std::sin(pitch * half), 0, 0, std::cos(pitch * half)},
        y{0, std::sin(yaw * half), 0, std::cos(yaw * half)}, z{0, 0, std::sin(roll * half), std::cos(roll * half)};
    return y * x * z;
}

Quaternion Quaternion::AngleAxis(float degrees, Vector3 axis) {
    axis = axis.Unit();
    if (axis == Vector3::Zero) return Identity;
    const float half = degrees * ToRadians / 2, sine = std::sin(half);
    return {axis.x * sine, axis.y * sine, axis.z * sine, std::cos(half)};
}

Quaternion Quaternion::Look(Vector3 forward, Vector3 up) {
    forward = forward.Unit();
    if (forward == Vector3::Zero) return Identity;
    Vector3 right = Cross(up.Unit(), forward).Unit();
    if (right == Vector3::Zero) return FromTo(Vector3::Forward, forward);
    right = (right - forward * engine::Dot(right, forward)).Unit(); // still exact when both are nearly parallel
    return FromAxes(right, Cross(forward, right), forward);
}

Quaternion Quaternion::FromTo(Vector3 from, Vector3 to) {
    from = from.Unit(), to = to.Unit();
    if (from == Vector3::Zero || to == Vector3::Zero) return Identity;
    const float cosine = engine::Dot(from, to);
    if (cosine < -0.999999f) { // opposite: turn about what is nearest to upright
        const Vector3 axis = ProjectOnPlane(std::abs(from.y) < 0.9f ? Vector3::Up : Vector3::Right, from).Unit();
        return {axis.x, axis.y, axis.z, 0};
    }
    const Vector3 axis = Cross(from, to);
    return Quaternion{axis.x, axis.y, axis.z, 1 + cosine}.Normalized();
}

Vector3 Quaternion::EulerAngles() const {
    const Quaternion q = Normalized();
    const double x = q.x, y = q.y, z = q.z, w = q.w;
    const double xx = 1 - 2 * (y * y + z * z), xy = 2 * (x * y - w * z), xz = 2 * (x * z + w * y),
                 yz = 2 * (y * z - w * x), zx = 2 * (x * z - w * y), zy = 2 * (y * z + w * x),
                 zz = 1 - 2 * (x * x + y * y);
    const double flat = std::hypot(xz, zz);
    // Looking straight up or down, yaw and roll are one: yaw takes it all.
    const double yaw = flat > 1e-5 ? std::atan2(xz, zz) : std::atan2(-zx, xx);
    const double sine = std::sin(yaw), cosine = std::cos(yaw);
    return {Turn(std::atan2(-yz, flat)), Turn(yaw), Turn(std::atan2(sine * zy - cosine * xy, cosine * xx - sine * zx))};
}

Quaternion Quaternion::Normalized() const {
    const float length = std::sqrt(Dot(*this, *this));
    return length > 1e-10f ? Quaternion{x / length, y / length, z / length, w / length} : Identity;
}

float Angle(Quaternion a, Quaternion b) {
    const Quaternion between = a.Inverse() * b;
    return 2 * ToDegrees * std::atan2(Vector3{between.x, between.y, between.z}.Length(), std::abs(between.w));
}

Quaternion SlerpUnclamped(Quaternion a, Quaternion b, float t) {
    float cosine = Dot(a, b);
    const float side = cosine < 0 ? -1 : 1;
    cosine *= side;
    if (cosine > 0.9995f) return Mix(a, 1 - t, b, t * side);
    const float angle = std::acos(cosine), sine = std::sin(angle);
    return Mix(a, std::sin((1 - t) * angle) / sine, b, std::sin(t * angle) / sine * side);
}
Quaternion Slerp(Quaternion a, Quaternion b, float t) { return SlerpUnclamped(a, b, Clamp01(t)); }
Quaternion Lerp(Quaternion a, Quaternion b, float t) {
    t = Clamp01(t);
    return Mix(a, 1 - t, b, Dot(a, b) < 0 ? -t : t);
}

Quaternion RotateTowards(Quaternion from, Quaternion to, float maxDegrees) {
    const float angle = Angle(from, to);
    return angle <= maxDegrees || angle == 0 ? to : SlerpUnclamped(from, to, maxDegrees / angle);
}

}
