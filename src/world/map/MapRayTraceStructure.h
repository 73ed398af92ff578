#pragma once
#include "engine/render/Mesh.h"

#include <map>

namespace Zt::Map {

/// A uniform grid over a mesh's triangles, for ray casts from jobs. Immutable once built.
class MapRayTraceStructure {
public:
    static constexpr double Epsilon = 1e-6; ///< the smallest determinant that counts as a hit

    MapRayTraceStructure() = default;
    MapRayTraceStructure(const engine::MeshData& mesh, engine::Vector3 gridSize, const engine::Matrix4& toWorld = {});

    /// Searches the origin's cell only. Hits behind the origin count, with a negative distance, so a cast straight
    /// down finds the highest surface. The result is the point and, in w, the distance.
    std::optional<engine::Vector4> RayTrace(engine::Vector3 origin, engine::Vector3 direction, float maxDistance) const;
    static std::optional<engine::Vector4> GetPointIntersectionRayAndTriangle(engine::Vector3 origin,
                                                                             engine::Vector3 direction,
                                                                             engine::Vector3 v0, engine::Vector3 v1,
                                                                             engine::Vector3 v2);

private:
    using Cell = std::array<int, 3>;
    Cell CellOf(engine::Vector3 point) const;

    std::map<Cell, std::vector<int>> TrianglesMap; ///< start indices into `Triangles`
    std::vector<uint32_t> Triangles;
    std::vector<engine::Vector3> Vertices;
    engine::Vector3 GridSize = engine::Vector3::One; ///< metres
};

}
