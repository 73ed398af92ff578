/*
 * Places signed distance primitives in the world, builds triangles from meshes and carries out two
 * steps of mesh culling. The `TransformCopy` methods take position and scale from the scene object
 * at each call, while triangles are put into world space once, when they are built. For culling,
 * `AABBFinishJob` turns flags into indices, and `SortJob` uses these to gather meshes and
 * matrices.
 */
#include "world/rendering/voxel/support/SdfPrimitives.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Sceneling.h"

namespace Zt::VoxelRendering {

using engine::Matrix4, engine::Sceneling, engine::Vector3;

static float SmallestScale(const Sceneling& object) {
    const Vector3 scale = Scale(object.ToWorld());
    return std::min({scale.x, scale.y, scale.z});
}

Vector3 Scale(const Matrix4& matrix) {
    return {matrix.columns[0].XYZ().Length(), matrix.columns[1].XYZ().Length(), matrix.columns[2].XYZ().Length()};
}

SdfSphere SdfSphere::TransformCopy(const Sceneling& object) const {
    return {{object.PointToWorld(center_halfSize.XYZ()), center_halfSize.w * SmallestScale(object)}};
}

SdfCapsule SdfCapsule::TransformCopy(const Sceneling& object) const {
    return {{object.PointToWorld(start_halfSize.XYZ()), start_halfSize.w * SmallestScale(object)},
            {object.PointToWorld(end.XYZ()), 0}};
}

SdfBox SdfBox::TransformCopy(const Sceneling& object) const {
    // The rotation comes from the object alone; the record's own is not added.
    const Vector3 angles = object.EulerAngles() * engine::ToRadians;
    return {{object.PointToWorld(center.XYZ()), 0}, {size.XYZ() * Scale(object.ToWorld()), 0}, {angles, angles.z}, {}};
}

SdfTriangle::SdfTriangle(const Matrix4& toWorld, Vector3 a, Vector3 b, Vector3 c)
    : p0(toWorld.Point(a), 0), p1(toWorld.Point(b), 0), p2(toWorld.Point(c), 0) {
    const Vector3 centroid = (p0 + p1 + p2).XYZ() / 3;
    // Corners (0,0,0), (3,0,0) and (0,3,0) have the centroid (1,1,0) and squared distances 2, 5
    // and 5, so w is 5.
    center_halfSize = {centroid, std::max({(p0.XYZ() - centroid).LengthSquared(), (p1.XYZ() - centroid).LengthSquared(),
                                           (p2.XYZ() - centroid).LengthSquared()})};
}

std::vector<SdfTriangle> SdfTriangle::FromMesh(const engine::MeshData& mesh, const Matrix4& toWorld) {
    std::vector<SdfTriangle> triangles;
    triangles.reserve(mesh.indices.size() / 3);
    const auto corner = [&](size_t index) { return mesh.positions.at(mesh.indices[index]); };
    // Leftover indices are skipped: 7 indices give 2 triangles.
    for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3)
        triangles.emplace_back(toWorld, corner(i), corner(i + 1), corner(i + 2));
    return triangles;
}

void AABBFinishJob::Execute() const {
    results.clear();
    for (size_t i = 0; i < checks.size(); ++i)
        if (checks[i]) results.push_back(int(i));
}

void SortJob::Execute() const {
    // Nothing is cleared here, so repeated calls add up. Both lists grow together and stay
    // parallel.
    for (const int index : culledIndexes) {
        meshData.push_back(meshes[index]);
        matrices.push_back(mtxs[index]);
    }
}

}
