#include "engine/math/Math.h"
#include <climits>

namespace engine {
namespace {

/// The part of a damped step that is the same for numbers and points: a critically damped spring.
template <class T>
T Damp(T change, T& velocity, float time, float deltaTime) {
    const float speed = 2 / time, x = speed * deltaTime, fade = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    const T pull = (velocity + speed * change) * deltaTime;
    velocity = (velocity - speed * pull) * fade;
    return (change + pull) * fade;
}

float Dot(float a, float b) { return a * b; }
float ClampLength(float v, float most) { return Clamp(v, -most, most); }

template <class T>
T SmoothDampOf(T from, T to, T& velocity, float time, float deltaTime, float maxSpeed) {
    if (deltaTime <= 0) return from;
    time = std::max(time, 0.0001f);
    const T change = ClampLength(from - to, maxSpeed * time), start = from - change;
    const T next = start + Damp(change, velocity, time, deltaTime);
    if (Dot(to - from, next - to) <= 0) return next;
    velocity = T{}; // it would overshoot
    return to;
}

}

float InverseLerp(float a, float b, float v) { return a == b ? 0 : Clamp01((v - a) / (b - a)); }

float Round(float v) { return std::nearbyint(v); }
int RoundToInt(float v) {
    return v >= 2147483648.0f ? INT_MAX : v <= -2147483648.0f ? INT_MIN : std::isnan(v) ? 0 : int(std::lrint(v));
}

float Repeat(float v, float length) {
    if (length == 0) return 0;
    const float rest = v - std::floor(v / length) * length;
    return rest >= length || rest < 0 ? 0 : rest; // rounding may reach the end
}
float PingPong(float v, float length) { return length - std::abs(Repeat(v, length * 2) - length); }

float DeltaAngle(float from, float to) {
    const float delta = Repeat(to - from, 360);
    return delta > 180 ? delta - 360 : delta;
}
float LerpAngle(float a, float b, float t) { return a + DeltaAngle(a, b) * Clamp01(t); }

float MoveTowards(float from, float to, float maxStep) {
    return std::abs(to - from) <= maxStep ? to : from + std::copysign(maxStep, to - from);
}
Vector3 MoveTowards(Vector3 from, Vector3 to, float maxStep) {
    const float distance = Distance(from, to);
    return distance <= maxStep || distance == 0 ? to : from + (to - from) * (maxStep / distance);
}
float MoveTowardsAngle(float from, float to, float maxStep) {
    const float delta = DeltaAngle(from, to);
    return std::abs(delta) <= maxStep ? to : from + std::copysign(maxStep, delta);
}

Vector3 RotateTowards(Vector3 from, Vector3 to, float maxDegrees, float maxLength) {
    const float fromLength = from.Length(), toLength = to.Length(), angle = Angle(from, to);
    if (from.Unit() == Vector3::Zero || to.Unit() == Vector3::Zero) return MoveTowards(from, to, maxLength);
    const float length = MoveTowards(fromLength, toLength, maxLength);
    if (angle <= maxDegrees) return std::abs(length - toLength) <= toLength * 1e-5f ? to : to * (length / toLength);
    const Quaternion turn = RotateTowards(Quaternion::Identity, Quaternion::FromTo(from, to), maxDegrees);
    return turn * from * (length / fromLength);
}

Vector3 Slerp(Vector3 a, Vector3 b, float t) {
    t = Clamp01(t);
    const float length = a.Length();
    if (a.Unit() == Vector3::Zero || b.Unit() == Vector3::Zero) return Lerp(a, b, t);
    return Slerp(Quaternion::Identity, Quaternion::FromTo(a, b), t) * a * (Lerp(length, b.Length(), t) / length);
}

float SmoothDamp(float from, float to, float& velocity, float time, float deltaTime, float maxSpeed) {
    return SmoothDampOf(from, to, velocity, time, deltaTime, maxSpeed);
}
Vector3 SmoothDamp(Vector3 from, Vector3 to, Vector3& velocity, float time, float deltaTime, float maxSpeed) {
    return SmoothDampOf(from, to, velocity, time, deltaTime, maxSpeed);
}
float SmoothDampAngle(float from, float to, float& velocity, float time, float deltaTime, float maxSpeed) {
    return SmoothDamp(from, from + DeltaAngle(from, to), velocity, time, deltaTime, maxSpeed);
}

float Angle(Vector3 a, Vector3 b) {
    a = a.Unit(), b = b.Unit(); // both parts of a near-zero one are 0, and so is the angle
    return ToDegrees * std::atan2(Cross(a, b).Length(), Dot(a, b));
}
float Angle(Vector2 a, Vector2 b) { return Angle(Vector3{a.x, a.y, 0}, Vector3{b.x, b.y, 0}); }
float SignedAngle(Vector3 a, Vector3 b, Vector3 axis) {
    const float angle = Angle(a, b);
    return Dot(axis, Cross(a, b)) < 0 ? -angle : angle;
}

Vector3 Project(Vector3 v, Vector3 onto) {
    const float square = onto.LengthSquared();
    return square > 1e-20f ? onto * (Dot(v, onto) / square) : Vector3::Zero;
}
Vector3 ProjectOnPlane(Vector3 v, Vector3 normal) { return v - Project(v, normal); }
Vector3 Reflect(Vector3 v, Vector3 normal) { return v - normal * (2 * Dot(v, normal)); }
Vector3 ClampLength(Vector3 v, float maxLength) {
    const float length = v.Length();
    return length > maxLength ? v * (maxLength / length) : v;
}

float PerlinNoise(float x, float y) {
    const float left = std::floor(x), low = std::floor(y);
    const uint32_t column = uint32_t(int64_t(left)), row = uint32_t(int64_t(low));
    x -= left, y -= low;
    // How far the slope of one corner, a direction of length 1, lifts the point.
    const auto lift = [&](uint32_t right, uint32_t up) {
        uint32_t hash = (column + right) * 0x9E3779B1u ^ (row + up) * 0x85EBCA77u;
        hash = (hash ^ hash >> 15) * 0x2C1B3C6Du;
        hash = (hash ^ hash >> 13) * 0x297A2D39u;
        static constexpr float d = std::numbers::sqrt2_v<float> / 2;
        static constexpr Vector2 slopes[8] = {{1, 0}, {d, d}, {0, 1}, {-d, d}, {-1, 0}, {-d, -d}, {0, -1}, {d, -d}};
        return Dot(slopes[hash >> 29], Vector2{x - float(right), y - float(up)});
    };
    const auto ease = [](float t) { return t * t * t * (t * (t * 6 - 15) + 10); };
    const float height = LerpUnclamped(LerpUnclamped(lift(0, 0), lift(1, 0), ease(x)),
                                       LerpUnclamped(lift(0, 1), lift(1, 1), ease(x)), ease(y));
    return Clamp01(0.5f + height * std::numbers::sqrt2_v<float> / 2);
}

}
