#include "engine/math/Shapes.h"

namespace engine {

void Bounds::Add(Vector3 p) { Add(Bounds{p, p}); }
void Bounds::Add(const Bounds& other) {
    for (int i = 0; i < 3; ++i) min[i] = std::min(min[i], other.min[i]), max[i] = std::max(max[i], other.max[i]);
}

bool Bounds::Contains(Vector3 p) const { return Touches({p, p}); }
bool Bounds::Touches(const Bounds& other) const {
    for (int i = 0; i < 3; ++i)
        if (other.max[i] < min[i] || other.min[i] > max[i]) return false;
    return true;
}

Vector3 Bounds::ClosestPoint(Vector3 p) const {
    for (int i = 0; i < 3; ++i) p[i] = std::min(std::max(p[i], min[i]), max[i]);
    return p;
}

Bounds Bounds::Transformed(const Matrix4& matrix) const {
    if (IsEmpty()) return {};
    const Vector3 center = matrix.Point(Center()), half = Extents();
    Vector3 reach;
    for (int i = 0; i < 3; ++i)
        for (int axis = 0; axis < 3; ++axis) reach[i] += std::abs(matrix.columns[axis].XYZ()[i]) * half[axis];
    return {center - reach, center + reach};
}

std::optional<float> Bounds::Hit(const Ray& ray) const {
    float enter = 0, leave = INFINITY;
    for (int i = 0; i < 3; ++i) {
        if (ray.direction[i] == 0) {
            if (ray.origin[i] < min[i] || ray.origin[i] > max[i]) return {};
            continue;
        }
        const float a = (min[i] - ray.origin[i]) / ray.direction[i], b = (max[i] - ray.origin[i]) / ray.direction[i];
        enter = std::max(enter, std::min(a, b));
        leave = std::min(leave, std::max(a, b));
    }
    return enter <= leave ? std::optional(enter) : std::nullopt;
}

std::optional<float> Plane::Hit(const Ray& ray) const {
    const float towards = -Dot(normal, ray.direction), height = DistanceTo(ray.origin);
    if (std::abs(towards) < 1e-8f) return {};
    const float along = height / towards;
    return along >= 0 ? std::optional(along) : std::nullopt;
}

}
