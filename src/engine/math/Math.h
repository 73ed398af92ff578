#pragma once
#include "engine/math/Shapes.h"

namespace engine {

inline float Clamp(float v, float low, float high) { return v < low ? low : v > high ? high : v; }
inline float Clamp01(float v) { return Clamp(v, 0, 1); }
inline float Lerp(float a, float b, float t) { return a + (b - a) * Clamp01(t); }
inline float LerpUnclamped(float a, float b, float t) { return a + (b - a) * t; }
inline Vector2 Lerp(Vector2 a, Vector2 b, float t) { return a + (b - a) * Clamp01(t); }
inline Vector3 Lerp(Vector3 a, Vector3 b, float t) { return a + (b - a) * Clamp01(t); }
inline Vector3 LerpUnclamped(Vector3 a, Vector3 b, float t) { return a + (b - a) * t; }
inline Color Lerp(Color a, Color b, float t) { return a + (b - a) * Clamp01(t); }
/// The position of v between a and b, clamped to 0..1; 0 when they are equal.
float InverseLerp(float a, float b, float v);
/// Rounds half to even.
float Round(float v);
int RoundToInt(float v);
/// v within 0..length, also for negative v.
float Repeat(float v, float length);
float PingPong(float v, float length);
/// The shortest signed difference between two angles, -180..180 degrees.
float DeltaAngle(float from, float to);
float LerpAngle(float a, float b, float t);

/// These never overshoot the target.
float MoveTowards(float from, float to, float maxStep);
Vector3 MoveTowards(Vector3 from, Vector3 to, float maxStep);
float MoveTowardsAngle(float from, float to, float maxStep);
/// Turns a direction by at most `maxDegrees` and changes its length by at most `maxLength`.
Vector3 RotateTowards(Vector3 from, Vector3 to, float maxDegrees, float maxLength = 0);
Vector3 Slerp(Vector3 a, Vector3 b, float t);

/// Follows a target like a critically damped spring; the caller keeps `velocity`.
float SmoothDamp(float from, float to, float& velocity, float time, float deltaTime, float maxSpeed = 1e30f);
Vector3 SmoothDamp(Vector3 from, Vector3 to, Vector3& velocity, float time, float deltaTime, float maxSpeed = 1e30f);
float SmoothDampAngle(float from, float to, float& velocity, float time, float deltaTime, float maxSpeed = 1e30f);

/// Degrees between two directions; 0 when one of them is near zero.
float Angle(Vector3 a, Vector3 b);
float Angle(Vector2 a, Vector2 b);
/// The same with a sign: positive when turning from a to b is clockwise seen against `axis`.
float SignedAngle(Vector3 a, Vector3 b, Vector3 axis);
Vector3 Project(Vector3 v, Vector3 onto);
Vector3 ProjectOnPlane(Vector3 v, Vector3 normal);
Vector3 Reflect(Vector3 v, Vector3 normal);
Vector3 ClampLength(Vector3 v, float maxLength);

/// Smooth noise, 0..1.
float PerlinNoise(float x, float y);

}
