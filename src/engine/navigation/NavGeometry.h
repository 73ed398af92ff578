#pragma once
#include "engine/math/Matrix.h"
#include "engine/math/Shapes.h"
#include "engine/scene/Layers.h"

namespace engine {

/// Input geometry of a navigation mesh: outward-facing triangles, each with an area. Solids are convex and filled;
/// other meshes are only surfaces, with walkable space below.
struct NavGeometry {
    static constexpr int Blocked = -1; ///< an unwalkable area

    std::vector<Vector3> points;
    std::vector<int> corners;  ///< three for each triangle, clockwise seen from outside
    std::vector<int8_t> areas; ///< of each triangle
    std::vector<int> solids;   ///< per triangle: the index of its solid, -1 for surfaces

    void AddMesh(const Matrix4& pose, std::span<const Vector3> vertices, std::span<const int> indices, int area = 0,
                 bool isSolid = false);
    void AddBox(const Matrix4& pose, Vector3 size, int area = 0);
    void AddSphere(const Matrix4& pose, float radius, int area = 0) { AddCapsule(pose, radius, 2 * radius, area); }
    void AddCapsule(const Matrix4& pose, float radius, float height, int area = 0); ///< upright along y, with both caps
    /// Adds the static colliders and kinematic bodies in the box, without triggers.
    void AddColliders(const Bounds& box, LayerMask layers = {LayerMask::Everything}, int area = 0);
    Bounds Box() const;
};

}
