/*
 * Files a mesh's triangles in a grid and casts rays against the triangles of one cell. The
 * constructor moves the vertices to world space and enters each triangle in the cells that its
 * bounding box touches, so a cast needs one look-up and then keeps the hit with the lowest signed
 * distance.
 */
#include "world/map/MapRayTraceStructure.h"

namespace Zt::Map {

using engine::Vector3, engine::Vector4;

MapRayTraceStructure::MapRayTraceStructure(const engine::MeshData& mesh, Vector3 gridSize,
                                           const engine::Matrix4& toWorld)
    : Triangles(mesh.indices), Vertices(mesh.positions), GridSize(gridSize) {
    for (Vector3& vertex : Vertices) vertex = toWorld.Point(vertex);
    // The bound leaves out an incomplete triple at the end of the indices.
    for (int start = 0; start + 2 < int(Triangles.size()); start += 3) {
        engine::Bounds box;
        for (int corner = 0; corner < 3; ++corner) box.Add(Vertices.at(Triangles[start + corner]));
        // With cells 200 wide, a box from x 150 to 450 is entered in columns 0, 1 and 2.
        const Cell low = CellOf(box.min), high = CellOf(box.max);
        for (int x = low[0]; x <= high[0]; ++x)
            for (int y = low[1]; y <= high[1]; ++y)
                for (int z = low[2]; z <= high[2]; ++z) TrianglesMap[{x, y, z}].push_back(start);
    }
}

MapRayTraceStructure::Cell MapRayTraceStructure::CellOf(Vector3 point) const {
    // The conversion cuts towards zero, so x -150 and x 150 both fall in column 0 of a grid 200
    // wide. Building and casting must round alike to find the same cell.
    return {int(point.x / GridSize.x), int(point.y / GridSize.y), int(point.z / GridSize.z)};
}

std::optional<Vector4> MapRayTraceStructure::RayTrace(Vector3 origin, Vector3 direction, float maxDistance) const {
    // Infinity and NaN have no defined conversion to int.
    if (!origin.IsFinite()) return {};
    const auto cell = TrianglesMap.find(CellOf(origin));
    if (cell == TrianglesMap.end()) return {};
    std::optional<Vector4> best;
    for (const int start : cell->second) {
        const auto hit =
            GetPointIntersectionRayAndTriangle(origin, direction, Vertices[Triangles[start]],
                                               Vertices[Triangles[start + 1]], Vertices[Triangles[start + 2]]);
        // Distances are signed: of hits at -30 and 5, the one at -30 wins.
        if (hit && hit->w < (best ? best->w : maxDistance)) best = hit;
    }
    return best;
}

std::optional<Vector4> MapRayTraceStructure::GetPointIntersectionRayAndTriangle(Vector3 origin, Vector3 direction,
                                                                                Vector3 v0, Vector3 v1, Vector3 v2) {
    const Vector3 e1 = v1 - v0, e2 = v2 - v0, p = Cross(direction, e2);
    const double determinant = Dot(e1, p);
    // The determinant nears zero when the ray runs parallel to the triangle or the triangle has no
    // area; dividing by it would give useless weights.
    if (std::abs(determinant) < Epsilon) return {};
    const Vector3 s = origin - v0;
    // u and v are the weights of v1 and v2, and v0 has the rest; a point is inside when none of
    // the three is negative.
    const double u = Dot(s, p) / determinant;
    if (u < 0 || u > 1) return {};
    const Vector3 q = Cross(s, e1);
    const double v = Dot(direction, q) / determinant;
    if (v < 0 || u + v > 1) return {};
    // The distance counts lengths of the direction vector, so it is in metres for a unit vector.
    return Vector4(v0 * float(1 - u - v) + v1 * float(u) + v2 * float(v), float(Dot(e2, q) / determinant));
}

}
