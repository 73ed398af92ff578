/*
 * Splits a large, rigid mesh into small groups of triangles so that a view can draw only some of
 * them. The constructor sorts triangles by the axis they face, halves each set until it is small
 * enough, and writes each group as one run of `m_Indices`. `Mark` then flags the groups that a
 * view may see, and `Take` copies the runs of the flagged ones. Both expect a `seen` entry for
 * each group, in the order of `m_Clusters`.
 */
#include "engine/render/MeshClusters.h"

#include "engine/render/Mesh.h"
#include "engine/render/OcclusionBuffer.h"

namespace engine {
namespace {

// Halving 81 triangles gives 40 and 41, so a set that is split ends in groups of 40 to 80.
constexpr size_t FewestTriangles = 300, TrianglesPerCluster = 80;

struct Triangle {
    std::array<uint16_t, 3> corners;
    uint32_t place; ///< in the mesh
    Vector3 center;
};

}

MeshClusters::MeshClusters(const MeshData& mesh, std::span<const uint32_t> indices) {
    if (mesh.positions.size() > 65536) return;
    // Figures bend, and where their hair touches the head, the later triangle shows.
    if (indices.size() < FewestTriangles * 3 || !mesh.weights.empty()) {
        // Kept in the given order, without groups; a single index out of range leaves even this
        // list empty.
        if (std::ranges::all_of(indices, [&](uint32_t index) { return index < mesh.positions.size(); }))
            m_Indices.assign(indices.begin(), indices.end());
        return;
    }
    std::array<std::vector<Triangle>, NoSide + 1> sides;
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        const uint32_t a = indices[i], b = indices[i + 1], c = indices[i + 2];
        if (std::max({a, b, c}) >= mesh.positions.size()) continue;
        const Vector3 &pa = mesh.positions[a], &pb = mesh.positions[b], &pc = mesh.positions[c];
        const Vector3 normal = Cross(pb - pa, pc - pa).Unit();
        int side = NoSide;
        // A normal of (0, -1, 0) gives side 3: twice axis 1, plus one for negative.
        for (int axis = 0; axis < 3; ++axis)
            if (std::abs(normal[axis]) > 0.99999f) side = axis * 2 + (normal[axis] < 0);
        sides[side].push_back({{uint16_t(a), uint16_t(b), uint16_t(c)}, uint32_t(i), (pa + pb + pc) / 3});
    }
    const auto split = [&](auto& self, std::span<Triangle> triangles, int side) -> void {
        if (triangles.empty()) return;
        if (triangles.size() <= TrianglesPerCluster) {
            std::ranges::sort(triangles, {}, &Triangle::place); // neighbours share corners
            Cluster cluster{{}, side, uint32_t(m_Indices.size()), uint32_t(triangles.size() * 3)};
            for (const Triangle& triangle : triangles)
                for (const uint16_t corner : triangle.corners) {
                    cluster.box.Add(mesh.positions[corner]);
                    m_Indices.push_back(corner);
                }
            m_Clusters.push_back(cluster);
            return;
        }
        Bounds centers;
        for (const Triangle& triangle : triangles) centers.Add(triangle.center);
        const Vector3 size = centers.Size();
        const int axis = size.x >= size.y && size.x >= size.z ? 0 : size.z >= size.y ? 2 : 1;
        const auto middle = triangles.begin() + std::ptrdiff_t(triangles.size() / 2);
        // Only parts the set around the median, which is all that halving needs; splitting by
        // count also ends when all centres coincide.
        std::nth_element(triangles.begin(), middle, triangles.end(),
                         [&](const Triangle& a, const Triangle& b) { return a.center[axis] < b.center[axis]; });
        self(self, {triangles.begin(), middle}, side);
        self(self, {middle, triangles.end()}, side);
    };
    m_Indices.reserve(indices.size());
    for (int side = 0; side <= NoSide; ++side) split(split, sides[side], side);
}

void MeshClusters::Mark(const View& view, const OcclusionBuffer* occlusion, const Matrix4& matrix, bool isTwoSided,
                        std::vector<uint8_t>& seen) const {
    const Matrix4 toLocal = matrix.Inverse();
    // The viewer in mesh space: a direction towards it for an orthographic view, else a point.
    const Vector3 eye =
        view.isOrthographic ? toLocal.Direction(view.rotation * -Vector3::Forward) : toLocal.Point(view.position);
    for (size_t i = 0; i < m_Clusters.size(); ++i) {
        const Cluster& cluster = m_Clusters[i];
        // Flags are only added, so several instances can share one `seen`.
        if (seen[i]) continue;
        if (cluster.side != NoSide && !isTwoSided) {
            const int axis = cluster.side / 2;
            const bool isNegative = cluster.side & 1;
            // The limit at which not even the farthest face is turned to the viewer: with faces
            // towards +y between 0 and 3, an eye at 2 still sees the one at 0, so only 0 or below
            // skips the group.
            const float plane = view.isOrthographic ? 0 : isNegative ? cluster.box.max[axis] : cluster.box.min[axis];
            if (isNegative ? eye[axis] >= plane : eye[axis] <= plane) continue;
        }
        const Bounds box = cluster.box.Transformed(matrix);
        seen[i] = view.Sees(box) && !(occlusion && occlusion->Hides(box));
    }
}

void MeshClusters::Take(const std::vector<uint8_t>& seen, std::vector<uint16_t>& into) const {
    for (size_t i = 0; i < m_Clusters.size(); ++i) {
        if (!seen[i]) continue;
        const auto first = m_Indices.begin() + m_Clusters[i].first;
        into.insert(into.end(), first, first + m_Clusters[i].count);
    }
}

}
