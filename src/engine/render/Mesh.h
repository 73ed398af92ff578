#pragma once
#include "engine/assets/Asset.h"
#include "engine/math/Math.h"

namespace engine {

struct MeshUpload;

/// The colour of a vertex, in the four bytes that the device gets: as on the screen, 0..255. Converts from and to
/// light.
struct VertexColor {
    std::array<uint8_t, 4> bytes{255, 255, 255, 255};

    VertexColor() = default;
    VertexColor(Color light);
    operator Color() const;
};

/// The direction of a vertex's surface, in the four bytes that the device gets: ten bits an axis.
struct VertexNormal {
    uint32_t bits = 511 << 10; ///< up

    VertexNormal() = default;
    VertexNormal(Vector3 n) {
        const auto axis = [](float v) {
            return uint32_t(int(std::clamp(v, -1.0f, 1.0f) * 511 + std::copysign(0.5f, v))) & 1023;
        };
        bits = axis(n.x) | axis(n.y) << 10 | axis(n.z) << 20;
    }
    operator Vector3() const {
        const auto axis = [this](int shift) { return float(int32_t(bits << (22 - shift)) >> 22) / 511; };
        return {axis(0), axis(10), axis(20)};
    }
};

/// Mesh data that is not an asset: cheap to copy and to build on any thread.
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
        std::vector<Vector3> positions, normals; ///< deltas, one per vertex
    };

    // One entry per vertex; all but positions may be empty.
    std::vector<Vector3> positions;
    std::vector<VertexNormal> normals;
    std::vector<Vector2> uvs;
    std::vector<VertexColor> colors; ///< white when empty
    std::vector<BoneWeights> weights;
    std::vector<uint32_t> indices; ///< triangles, clockwise seen from the front
    std::vector<Submesh> submeshes;
    std::vector<std::string> boneNames;
    std::vector<Matrix4> bindPoses; ///< from mesh space to each bone's own space
    std::vector<BlendShape> blendShapes;
    Bounds bounds;

    /// Smooth across shared vertices, hard where vertices are split.
    void RecomputeNormals();
    void RecomputeBounds();
};

/// A mesh, readable and writable on the CPU. Renderers upload changes when they draw.
class Mesh final : public Asset, public MeshData {
    ENGINE_TYPE(Mesh)
public:
    Mesh();
    explicit Mesh(MeshData data);
    ~Mesh() override;

    /// Call after writing the arrays.
    void Changed() { ++m_Version; }
    uint32_t Version() const { return m_Version; }
    /// The GPU buffers, brought up to date.
    const MeshUpload& Upload() const;

private:
    uint32_t m_Version = 1;
    mutable std::unique_ptr<MeshUpload> m_Upload;
};

}
