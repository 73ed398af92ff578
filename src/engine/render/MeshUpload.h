#pragma once
#include "engine/render/Device.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshClusters.h"

namespace engine {

/// The GPU buffers of a mesh.
struct MeshUpload {
    struct Point {
        Vector3 position;
        VertexNormal normal;
        std::array<uint8_t, 4> color; ///< sRGB
        Vector2 uv;
    };
    struct Skin {
        std::array<uint16_t, 4> bones;
        std::array<uint8_t, 4> weights;
    };

    /// Locations 0 to 3 are vertex data, 4 and 5 bone indices and weights, 8 and up instance data.
    static std::vector<VertexAttribute> VertexAttributes();

    void Update(const Mesh& mesh);
    /// Sets the buffers and ranges of one submesh, or of the whole mesh with -1. Coarse levels are built on first use.
    void Fill(Draw& draw, const Mesh& mesh, int submesh, int level = 0, bool isShapeOnly = false) const;
    /// The coarsest level whose error is at most this, in mesh units; 0 is the mesh itself.
    int LevelFor(const Mesh& mesh, float fault) const;
    /// The groups of what `Fill` sets; null for a mesh that changes all the time.
    const MeshClusters* ClustersFor(const Mesh& mesh, int submesh, int level, bool isShapeOnly) const;

    uint32_t version = 0;
    std::vector<Point> kept; ///< a CPU copy, for CpuSkinning
    Held<GraphicsBuffer> points, skin, indices;

private:
    struct Coarse { // level 0 only has clusters
        int submesh, level;
        bool isShapeOnly;
        Held<GraphicsBuffer> indices;
        bool isGone = false; ///< all its triangles have collapsed
        std::unique_ptr<MeshClusters> clusters;
    };
    mutable std::vector<Coarse> m_Coarse;
    int m_Updates = 0;
};

}
