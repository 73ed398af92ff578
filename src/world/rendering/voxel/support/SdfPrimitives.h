#pragma once
#include "engine/math/Math.h"

namespace engine {
struct MeshData;
class Sceneling;
}

namespace Zt::VoxelRendering {

/// The lengths of a matrix's three axes.
engine::Vector3 Scale(const engine::Matrix4& matrix);

// The records match voxel/sdf.glsl byte for byte. `TransformCopy` takes one from an object's local space to the world.

struct SdfSphere {
    static constexpr const char* TypeName = "SdfSphere";
    engine::Vector4 center_halfSize; ///< w: radius
    SdfSphere TransformCopy(const engine::Sceneling& object) const;
};

struct SdfCapsule {
    static constexpr const char* TypeName = "SdfCapsule";
    engine::Vector4 start_halfSize; ///< w: radius
    engine::Vector4 end;
    SdfCapsule TransformCopy(const engine::Sceneling& object) const;
};

struct SdfBox {
    static constexpr const char* TypeName = "SdfBox";
    engine::Vector4 center;
    engine::Vector4 size;     ///< half the edges
    engine::Vector4 rotation; ///< Euler angles in radians; w: z again
    engine::Vector4 up;
    SdfBox TransformCopy(const engine::Sceneling& object) const;
};

struct SdfTriangle {
    SdfTriangle() = default;
    SdfTriangle(const engine::Matrix4& toWorld, engine::Vector3 a, engine::Vector3 b, engine::Vector3 c);
    /// The triangles of all submeshes.
    static std::vector<SdfTriangle> FromMesh(const engine::MeshData& mesh, const engine::Matrix4& toWorld);
    SdfTriangle TransformCopy(const engine::Sceneling&) const { return *this; }

    engine::Vector4 center_halfSize; ///< the centroid; w: the squared distance to the farthest corner
    engine::Vector4 p0, p1, p2;
};

static_assert(sizeof(SdfSphere) == 16 && sizeof(SdfCapsule) == 32 && sizeof(SdfBox) == 64 && sizeof(SdfTriangle) == 64);

/// An axis-aligned box with its derived values stored.
struct box {
    box() = default;
    box(engine::Vector3 center, engine::Vector3 extents)
        : min(center - extents), max(center + extents), center(center), extents(extents), size(extents * 2) {}
    engine::Vector3 min, max, center, extents, size;
};

// Steps for culling meshes against a box; each can run as a job.

/// Flags the boxes that overlap or touch `check`.
struct AABBJob {
    engine::Bounds check;
    std::span<const engine::Bounds> bounds;
    std::span<uint8_t> results;
    void Execute(int index) const {
        if (check.Touches(bounds[index])) results[index] = true;
    }
};

/// Lists the flagged indices in ascending order.
struct AABBFinishJob {
    std::span<const uint8_t> checks;
    std::vector<int>& results;
    void Execute() const;
};

/// Appends the listed meshes and their matrices.
struct SortJob {
    std::span<const int> culledIndexes;
    std::span<const engine::MeshData* const> meshes;
    std::span<const engine::Matrix4> mtxs;
    std::vector<const engine::MeshData*>& meshData;
    std::vector<engine::Matrix4>& matrices;
    void Execute() const;
};

}
