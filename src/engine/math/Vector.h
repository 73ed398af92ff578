/*
 * Value types for 2D and 3D points and directions, four-component vectors and colours, with inline
 * arithmetic that works component by component. Dot, Cross and Distance are free functions over
 * the same types. Vector2 and Vector3 compare with a small tolerance, while Vector4 and Color
 * compare exactly, which matters wherever a changed value is detected by comparison. Division does
 * not check for zero, so infinite or NaN components travel on through later results until somebody
 * asks IsFinite.
 */
#pragma once

namespace engine {

// Space is left-handed: x right, y up, z forward. Angles are degrees.

inline constexpr float Pi = std::numbers::pi_v<float>;
// Factors to multiply by: 90 * ToRadians is Pi / 2, and Pi * ToDegrees is 180.
inline constexpr float ToRadians = Pi / 180, ToDegrees = 180 / Pi;

struct Vector2 {
    using EngineFloats = void; // serialized as an array of numbers
    float x = 0, y = 0;

    float Length() const { return std::sqrt(x * x + y * y); }
    float LengthSquared() const { return x * x + y * y; }
    /// The zero vector for a length of at most 1e-5.
    Vector2 Unit() const {
        // The length is tested before the division, so a zero vector gives zero instead of NaN.
        // {3, 4} has length 5 and becomes {0.6, 0.8}.
        const float l = Length();
        return l > 1e-5f ? Vector2{x / l, y / l} : Vector2{};
    }

    Vector2& operator+=(Vector2 b) {
        x += b.x;
        y += b.y;
        return *this;
    }
    Vector2& operator-=(Vector2 b) {
        x -= b.x;
        y -= b.y;
        return *this;
    }
    Vector2& operator*=(float f) {
        x *= f;
        y *= f;
        return *this;
    }
    friend Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
    friend Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
    friend Vector2 operator-(Vector2 a) { return {-a.x, -a.y}; }
    friend Vector2 operator*(Vector2 a, float f) { return {a.x * f, a.y * f}; }
    friend Vector2 operator*(float f, Vector2 a) { return a * f; }
    friend Vector2 operator*(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }
    friend Vector2 operator/(Vector2 a, float f) { return {a.x / f, a.y / f}; }
    // Equal when the points lie less than 1e-5 apart. The tolerance is absolute, so it does not
    // grow with large coordinates, and a == b with b == c does not guarantee a == c.
    friend bool operator==(Vector2 a, Vector2 b) { return (a - b).LengthSquared() < 1e-10f; }
};

struct Vector3 {
    using EngineFloats = void;
    float x = 0, y = 0, z = 0;

    static const Vector3 Zero, One, Up, Down, Left, Right, Forward, Back;

    float Length() const { return std::sqrt(LengthSquared()); }
    float LengthSquared() const { return x * x + y * y + z * z; }
    /// The zero vector for a length of at most 1e-5.
    Vector3 Unit() const {
        const float l = Length();
        return l > 1e-5f ? Vector3{x / l, y / l, z / l} : Vector3{};
    }
    /// With y set to 0.
    Vector3 Flat() const { return {x, 0, z}; }
    // False as soon as one component is infinite or NaN. Such a vector does not even equal itself,
    // because the difference taken in operator== becomes NaN and the comparison fails.
    bool IsFinite() const { return std::isfinite(x) && std::isfinite(y) && std::isfinite(z); }

    // Index 0 is x, 1 is y and 2 is z, counted on from the address of x, so the three must stay
    // adjacent and in this order. The index is not checked.
    float& operator[](int i) { return (&x)[i]; }
    float operator[](int i) const { return (&x)[i]; }
    Vector3& operator+=(Vector3 b) {
        x += b.x;
        y += b.y;
        z += b.z;
        return *this;
    }
    Vector3& operator-=(Vector3 b) {
        x -= b.x;
        y -= b.y;
        z -= b.z;
        return *this;
    }
    Vector3& operator*=(float f) {
        x *= f;
        y *= f;
        z *= f;
        return *this;
    }
    Vector3& operator/=(float f) {
        x /= f;
        y /= f;
        z /= f;
        return *this;
    }
    friend Vector3 operator+(Vector3 a, Vector3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend Vector3 operator-(Vector3 a, Vector3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend Vector3 operator-(Vector3 a) { return {-a.x, -a.y, -a.z}; }
    friend Vector3 operator*(Vector3 a, float f) { return {a.x * f, a.y * f, a.z * f}; }
    friend Vector3 operator*(float f, Vector3 a) { return a * f; }
    friend Vector3 operator*(Vector3 a, Vector3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; } ///< by component
    friend Vector3 operator/(Vector3 a, float f) { return {a.x / f, a.y / f, a.z / f}; }
    /// Equal when the squared difference lies below 1e-10.
    friend bool operator==(Vector3 a, Vector3 b) { return (a - b).LengthSquared() < 1e-10f; }
};

// Defined outside the struct, because a constexpr member of the struct's own type needs that type
// to be complete.
inline constexpr Vector3 Vector3::Zero{0, 0, 0}, Vector3::One{1, 1, 1}, Vector3::Up{0, 1, 0}, Vector3::Down{0, -1, 0},
    Vector3::Left{-1, 0, 0}, Vector3::Right{1, 0, 0}, Vector3::Forward{0, 0, 1}, Vector3::Back{0, 0, -1};

struct Vector4 {
    using EngineFloats = void;
    float x = 0, y = 0, z = 0, w = 0;

    Vector4() = default;
    constexpr Vector4(float x, float y, float z, float w) : x(x), y(y), z(z), w(w) {}
    constexpr Vector4(Vector3 v, float w) : x(v.x), y(v.y), z(v.z), w(w) {}
    Vector3 XYZ() const { return {x, y, z}; }
    friend Vector4 operator+(Vector4 a, Vector4 b) { return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w}; }
    friend Vector4 operator-(Vector4 a, Vector4 b) { return {a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w}; }
    friend Vector4 operator*(Vector4 a, float f) { return {a.x * f, a.y * f, a.z * f, a.w * f}; }
    // Exact, unlike Vector3: rounding alone can make two results differ.
    friend bool operator==(const Vector4&, const Vector4&) = default;
};

inline float Dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
inline float Dot(Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline Vector3 Cross(Vector3 a, Vector3 b) {
    // The order of the arguments sets the sign: Cross(Right, Up) is Forward, and Cross(Up, Right)
    // is Back. Parallel vectors give zero.
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float Distance(Vector3 a, Vector3 b) { return (a - b).Length(); }
inline float Distance(Vector2 a, Vector2 b) { return (a - b).Length(); }

/// RGBA, 0..1; above 1 for HDR.
struct Color {
    using EngineFloats = void;
    // A default Color is opaque black and so equals Black; Clear differs from it in alpha alone.
    float r = 0, g = 0, b = 0, a = 1;

    static const Color White, Black, Clear, Red, Green, Blue, Yellow, Gray;
    // Alpha is scaled along with the colour: White * 0.5f has an alpha of 0.5. Results are not
    // clamped.
    friend Color operator*(Color c, float f) { return {c.r * f, c.g * f, c.b * f, c.a * f}; }
    friend Color operator*(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }
    friend Color operator+(Color a, Color b) { return {a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a}; }
    friend Color operator-(Color a, Color b) { return {a.r - b.r, a.g - b.g, a.b - b.b, a.a - b.a}; }
    friend bool operator==(const Color&, const Color&) = default;
};

inline constexpr Color Color::White{1, 1, 1, 1}, Color::Black{0, 0, 0, 1}, Color::Clear{0, 0, 0, 0},
    Color::Red{1, 0, 0, 1}, Color::Green{0, 1, 0, 1}, Color::Blue{0, 0, 1, 1}, Color::Yellow{1, 0.92f, 0.016f, 1},
    Color::Gray{0.5f, 0.5f, 0.5f, 1};

}
