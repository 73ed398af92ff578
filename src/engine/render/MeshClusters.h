#pragma once
#include "engine/render/View.h"

namespace engine {

struct MeshData;
class OcclusionBuffer;

/// The triangles of a large mesh, in groups that lie together and face the same way: a view takes only those that it
/// can see. What spans the whole city would otherwise be drawn whole in every frame.
class MeshClusters {
public:
    /// Without groups where they would save next to nothing.
    MeshClusters(const MeshData& mesh, std::span<const uint32_t> indices);

    bool IsEmpty() const { return m_Clusters.empty(); }
    /// Of all triangles; none where the mesh needs larger numbers.
    std::span<const uint16_t> Indices() const { return m_Indices; }
    /// Marks the groups that an instance at this place shows. `seen` has a byte for each.
    void Mark(const View& view, const OcclusionBuffer* occlusion, const Matrix4& matrix, bool isTwoSided,
              std::vector<uint8_t>& seen) const;
    /// Appends the indices of the marked ones.
    void Take(const std::vector<uint8_t>& seen, std::vector<uint16_t>& into) const;
    int Count() const { return int(m_Clusters.size()); }

private:
    struct Cluster {
        Bounds box;
        int side; ///< twice the axis, plus one when it faces the negative end; NoSide when the triangles differ
        uint32_t first, count;
    };
    static constexpr int NoSide = 6;

    std::vector<Cluster> m_Clusters;
    std::vector<uint16_t> m_Indices;
};

}
