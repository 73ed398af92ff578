#pragma once
#include "engine/assets/Asset.h"
#include "engine/math/Math.h"

namespace engine {

struct MeshUpload;

/// What a mesh is made of, without being an asset: cheap to build on any thread and to copy.
struct MeshData {
    struct Submesh {
        uint32_t firstIndex = 0, indexCount = 0;
        std::string material; ///< its name in the file it came from
    };
    struct BoneWeights {
        std::array<uint16_t, 4> bones{}; ///< into `boneNames`
        std::array<float, 4> weights{};
    };
    struct BlendShape {
        std::string name;
        std::vector<Vector3> positions, normals; ///< differences, one for each point
    };

    // One entry for each point; all but positions may be empty.
    std::vector<Vector3> positions, normals;
    std::vector<Vector2> uvs;
    std::vector<Color> colors; ///< linear light; white when empty
    std::vector<BoneWeights> weights;
    std::vector<uint32_t> indices; ///< triangles, clockwise seen from the front
    std::vector<Submesh> submeshes;
    std::vector<std::string> boneNames;
    std::vector<Matrix4> bindPoses; ///< from mesh space to each bone's own space
    std::vector<BlendShape> blendShapes;
    Bounds bounds;

    /// Smooth over shared points, hard where points are doubled.
    void RecomputeNormals();
    void RecomputeBounds();
};

/// Points and triangles, readable and writable on the processor. Renderers upload what changed when they draw.
class Mesh final : public Asset, public MeshData {
    ENGINE_TYPE(Mesh)
public:
    Mesh();
    explicit Mesh(MeshData data);
    ~Mesh() override;

    /// Call after writing the arrays.
    void Changed() { ++m_Version; }
    uint32_t Version() const { return m_Version; }
    /// As the device holds it, brought up to date.
    const MeshUpload& Upload() const;

private:
    uint32_t m_Version = 1;
    mutable std::unique_ptr<MeshUpload> m_Upload;
};

}
