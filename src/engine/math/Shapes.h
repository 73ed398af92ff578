#pragma once
#include "engine/math/Matrix.h"

namespace engine {

struct Ray {
    Vector3 origin;
    Vector3 direction; ///< of length 1
    Vector3 At(float distance) const { return origin + direction * distance; }
};

/// An axis-aligned bounding box. A default one is empty.
struct Bounds {
    Vector3 min{1e30f, 1e30f, 1e30f}, max{-1e30f, -1e30f, -1e30f};

    static Bounds Around(Vector3 center, Vector3 size) { return {center - size * 0.5f, center + size * 0.5f}; }
    bool IsEmpty() const { return min.x > max.x; }
    Vector3 Center() const { return (min + max) * 0.5f; }
    Vector3 Size() const { return IsEmpty() ? Vector3() : max - min; }
    Vector3 Extents() const { return Size() * 0.5f; }
    void Add(Vector3 p);
    void Add(const Bounds& other);
    void Grow(float by) {
        min -= Vector3::One * by;
        max += Vector3::One * by;
    }
    bool Contains(Vector3 p) const;
    bool Touches(const Bounds& other) const;
    Vector3 ClosestPoint(Vector3 p) const;
    /// The AABB of the transformed box.
    Bounds Transformed(const Matrix4& matrix) const;
    std::optional<float> Hit(const Ray& ray) const; ///< distance, 0 from inside
};

struct Plane {
    Vector3 normal = Vector3::Up;
    float distance = 0; ///< of the origin, along the normal
    static Plane Through(Vector3 point, Vector3 normal) { return {normal, -Dot(normal, point)}; }
    float DistanceTo(Vector3 p) const { return Dot(normal, p) + distance; }
    std::optional<float> Hit(const Ray& ray) const;
};

/// x and y from the lower left corner.
struct Rect {
    using EngineFloats = void;
    float x = 0, y = 0, width = 0, height = 0;
    Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    Vector2 Size() const { return {width, height}; }
    bool Contains(Vector2 p) const { return p.x >= x && p.x < x + width && p.y >= y && p.y < y + height; }
    bool Touches(const Rect& o) const {
        return x < o.x + o.width && o.x < x + width && y < o.y + o.height && o.y < y + height;
    }
    friend bool operator==(const Rect&, const Rect&) = default;
};

}
