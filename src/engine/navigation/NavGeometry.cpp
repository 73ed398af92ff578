/*
 * Gathers shapes as triangles in one set of shared arrays, the input for building a navigation
 * mesh. Boxes and capsules are made as local vertices and indices, then go through AddMesh, which
 * transforms them, keeps their winding and appends them.
 */
#include "engine/navigation/NavGeometry.h"

namespace engine {

void NavGeometry::AddMesh(const Matrix4& pose, std::span<const Vector3> vertices, std::span<const int> indices,
                          int area, bool isSolid) {
    // A solid's number is the count of triangles before it: after 12 triangles, the next solid is
    // 12. Indices are local to the call, so they are offset by the points already stored.
    const int solid = isSolid ? int(areas.size()) : -1, first = int(points.size());
    for (const Vector3 vertex : vertices) points.push_back(pose.Point(vertex));
    const auto& c = pose.columns;
    // A negative determinant means that the pose mirrors and would turn the triangles inside out,
    // so two corners are swapped.
    const bool isMirrored = Dot(Cross(c[0].XYZ(), c[1].XYZ()), c[2].XYZ()) < 0;
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        const int triangle[]{indices[i], indices[i + (isMirrored ? 2 : 1)], indices[i + (isMirrored ? 1 : 2)]};
        if (std::ranges::any_of(triangle, [&](int corner) {
                return corner < 0 || size_t(corner) >= vertices.size() || !points[first + corner].IsFinite();
            }))
            continue;
        for (int corner : triangle) corners.push_back(first + corner);
        areas.push_back(int8_t(area));
        solids.push_back(solid);
    }
}

void NavGeometry::AddBox(const Matrix4& pose, Vector3 size, int area) {
    std::array<Vector3, 8> vertices;
    // Bits 0, 1 and 2 choose the signs of x, y and z: corner 5 is (+, -, +).
    for (int i = 0; i < 8; ++i)
        vertices[i] = size * 0.5f * Vector3{i & 1 ? 1.0f : -1.0f, i & 2 ? 1.0f : -1.0f, i & 4 ? 1.0f : -1.0f};
    static constexpr int indices[]{2, 6, 7, 2, 7, 3, 0, 1, 5, 0, 5, 4, 0, 2, 3, 0, 3, 1,
                                   4, 5, 7, 4, 7, 6, 0, 4, 6, 0, 6, 2, 1, 3, 7, 1, 7, 5};
    AddMesh(pose, vertices, indices, area, true);
}

void NavGeometry::AddCapsule(const Matrix4& pose, float radius, float height, int area) {
    constexpr int Sides = 12, Rings = 6; // rings from pole to pole, the middle two a cylinder apart
    const float straight = std::max(0.0f, height / 2 - radius);
    std::vector<Vector3> vertices;
    for (int ring = 0; ring < Rings; ++ring) {
        // Rings 2 and 3 both get 90 degrees: with radius 0.5 and height 2 they lie at y 0.5 and
        // -0.5, the poles at 1 and -1.
        const float angle = Pi * (ring < Rings / 2 ? ring : ring - 1) / (Rings - 2);
        const float y = std::cos(angle) * radius + (ring < Rings / 2 ? straight : -straight);
        for (int side = 0; side < Sides; ++side) {
            const float turn = 2 * Pi * side / Sides;
            vertices.push_back(
                {std::cos(turn) * std::sin(angle) * radius, y, std::sin(turn) * std::sin(angle) * radius});
        }
    }
    std::vector<int> indices;
    for (int ring = 0; ring + 1 < Rings; ++ring)
        for (int side = 0; side < Sides; ++side) {
            const int a = ring * Sides + side, b = ring * Sides + (side + 1) % Sides;
            indices.insert(indices.end(), {a, b, b + Sides, a, b + Sides, a + Sides});
        }
    AddMesh(pose, vertices, indices, area, true);
}

Bounds NavGeometry::Box() const {
    Bounds box;
    for (const Vector3 point : points) box.Add(point);
    return box;
}

}
