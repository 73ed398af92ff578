#pragma once
#include "engine/math/Matrix.h"
#include "engine/math/Shapes.h"
#include "engine/scene/Layers.h"

namespace engine {

/// The ground and walls a navigation mesh is built from: triangles that face outwards, each with its area. Solids are
/// convex and full inside; other meshes are only skins, under which somebody may walk.
struct NavGeometry {
    static constexpr int Blocked = -1; ///< an area nobody walks on

    std::vector<Vector3> points;
    std::vector<int> corners;  ///< three for each triangle, clockwise seen from outside
    std::vector<int8_t> areas; ///< of each triangle
    std::vector<int> solids;   ///< of each triangle: the number of its solid, -1 for skins

    void AddMesh(const Matrix4& pose, std::span<const Vector3> vertices, std::span<const int> indices, int area = 0,
                 bool isSolid = false);
    void AddBox(const Matrix4& pose, Vector3 size, int area = 0);
    void AddSphere(const Matrix4& pose, float radius, int area = 0) { AddCapsule(pose, radius, 2 * radius, area); }
    void AddCapsule(const Matrix4& pose, float radius, float height, int area = 0); ///< upright along y, with both caps
    /// The colliders in the box: what stands still, and kinematic bodies where they are now. Triggers are left out.
    void AddColliders(const Bounds& box, LayerMask layers = {LayerMask::Everything}, int area = 0);
    Bounds Box() const;
};

}
