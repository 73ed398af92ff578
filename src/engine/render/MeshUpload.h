#pragma once
#include "engine/render/Device.h"
#include "engine/render/Mesh.h"

namespace engine {

/// A mesh as the device holds it.
struct MeshUpload {
    struct Point {
        Vector3 position;
        uint32_t normal;              ///< ten bits an axis
        std::array<uint8_t, 4> color; ///< as on the screen
        Vector2 uv;
    };
    struct Skin {
        std::array<uint16_t, 4> bones;
        std::array<uint8_t, 4> weights;
    };

    /// Places 0 to 3 for points, 4 and 5 for bones and weights, from 8 on whatever stands in the instance stream.
    static std::vector<VertexAttribute> PointAttributes();

    void Update(const Mesh& mesh);
    /// Points, indices and ranges of one submesh, or of the whole mesh with -1. Coarse levels are made at first use.
    void Fill(Draw& draw, const Mesh& mesh, int submesh, int level = 0, bool isShapeOnly = false) const;
    /// The coarsest level whose faults are no larger than this, in metres of the mesh; 0 is the mesh itself.
    int LevelFor(const Mesh& mesh, float fault) const;

    static uint32_t PackNormal(Vector3 normal);

    uint32_t version = 0;
    std::vector<Point> kept; ///< a copy, for meshes that SoftSkin moves
    Held<GraphicsBuffer> points, skin, indices;

private:
    struct Coarse {
        int submesh, level;
        bool isShapeOnly;
        Held<GraphicsBuffer> indices;
    };
    mutable std::vector<Coarse> m_Coarse;
    int m_Updates = 0;
};

}
