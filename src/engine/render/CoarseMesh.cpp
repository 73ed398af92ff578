/*
 * Merges points that fall into the same cell and rebuilds the triangle list in two passes: the
 * first picks one point for each cell, the second rewrites the triangles with them. The cell size,
 * cube, must be above 0.
 */
#include "engine/render/CoarseMesh.h"

namespace engine {

std::vector<uint32_t> Coarsen(const MeshData& mesh, std::span<const uint32_t> indices, float cube, bool isShapeOnly) {
    constexpr uint32_t None = ~0u;
    struct Slot {
        uint64_t key = 0;
        uint32_t point = None;
        float distance = 0; ///< of the point from the cube's middle
    };
    // At least twice as many slots as points, so probing meets a free one; 100 points give 256
    // slots.
    std::vector<Slot> slots(std::bit_ceil(mesh.positions.size() * 2 + 2));
    std::vector<uint32_t> placeOf(mesh.positions.size(), None);

    const auto find = [&](uint32_t point) {
        if (placeOf[point] != None) return placeOf[point];
        const Vector3 p = (mesh.positions[point] - mesh.bounds.min) / cube;
        const Vector3 corner{std::floor(p.x), std::floor(p.y), std::floor(p.z)};
        uint64_t key = uint64_t(int64_t(corner.x) & 4095) | uint64_t(int64_t(corner.y) & 4095) << 12 |
                       uint64_t(int64_t(corner.z) & 4095) << 24;
        if (!isShapeOnly) {
            if (point < mesh.normals.size())
                for (int axis = 0; axis < 3; ++axis)
                    key = key * 4 + uint64_t(int(std::lround(Vector3(mesh.normals[point])[axis] * 1.4f)) + 1);
            if (point < mesh.colors.size()) {
                const Color c = mesh.colors[point];
                // The square root gives dark colours finer steps: 0.25 becomes 3 of 7.
                for (const float v : {c.r, c.g, c.b}) key = key * 8 + uint64_t(std::sqrt(Clamp01(v)) * 7);
            }
        }
        const float distance = (p - corner - Vector3::One * 0.5f).LengthSquared();
        for (size_t at = (key * 0x9E3779B97F4A7C15ull) >> 32;; ++at) {
            Slot& slot = slots[at &= slots.size() - 1];
            if (slot.point != None && slot.key != key) continue;
            // The point nearest to the middle takes over the slot; its index stays, so earlier
            // entries of placeOf follow.
            if (slot.point == None || distance < slot.distance) slot = {key, point, distance};
            return placeOf[point] = uint32_t(at);
        }
    };
    const size_t count = indices.size() / 3 * 3;
    for (size_t i = 0; i < count; ++i)
        if (indices[i] < mesh.positions.size()) find(indices[i]);

    std::vector<uint32_t> kept;
    for (size_t i = 0; i < count; i += 3) {
        std::array<uint32_t, 3> corners;
        for (int k = 0; k < 3; ++k)
            corners[k] = indices[i + k] < mesh.positions.size() ? slots[placeOf[indices[i + k]]].point : None;
        // Triangles with two corners in one cell have no area left, and None marks an index out of
        // range; both are dropped.
        const auto [a, b, c] = corners;
        if (a != b && b != c && a != c && std::max({a, b, c}) != None) kept.insert(kept.end(), {a, b, c});
    }
    return kept;
}

}
