/*
 * Converts vertex colours, recomputes normals and bounds, and brings the GPU buffers up to date on
 * demand. The two recomputing methods only change the arrays: `Changed` must follow, as `Upload`
 * rebuilds only when the version differs from that of the buffers.
 */
#include "engine/render/Mesh.h"

#include "engine/math/Math.h"
#include "engine/render/MeshUpload.h"
#include "engine/render/ShaderValues.h"

ENGINE_DESCRIBE(engine::Mesh) {}

namespace engine {

VertexColor::VertexColor(Color light) {
    const Color screen = FromLinear(light);
    // Adding 0.5 rounds to the nearest byte: 0.5 gives 128, and 1 gives 255.5, cut to 255.
    const auto pack = [](float v) { return uint8_t(Clamp01(v) * 255 + 0.5f); };
    bytes = {pack(screen.r), pack(screen.g), pack(screen.b), pack(screen.a)};
}

VertexColor::operator Color() const {
    static const std::array<float, 256> lights = [] {
        std::array<float, 256> made;
        for (int i = 0; i < 256; ++i) { // the exact curve, of which `FromLinear` finds the way back
            const float screen = float(i) / 255;
            made[i] = screen <= 0.04045f ? screen / 12.92f : std::pow((screen + 0.055f) / 1.055f, 2.4f);
        }
        return made;
    }();
    return {lights[bytes[0]], lights[bytes[1]], lights[bytes[2]], float(bytes[3]) / 255};
}

// Defined here, where `MeshUpload` is complete; the header only declares it, and the `unique_ptr`
// must be able to delete it.
Mesh::Mesh() = default;
Mesh::Mesh(MeshData data) : MeshData(std::move(data)) {}
Mesh::~Mesh() = default;

void MeshData::RecomputeNormals() {
    std::vector<Vector3> sums(positions.size());
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        const uint32_t a = indices[i], b = indices[i + 1], c = indices[i + 2];
        if (std::max({a, b, c}) >= positions.size()) continue;
        const Vector3 normal =
            Cross(positions[b] - positions[a], positions[c] - positions[a]); // longer for larger triangles
        sums[a] += normal, sums[b] += normal, sums[c] += normal;
    }
    normals.resize(sums.size());
    for (size_t i = 0; i < sums.size(); ++i) {
        const float length = sums[i].Length();
        // Vertices without triangles, or whose normals cancel out, point up instead of dividing by
        // zero.
        normals[i] = length > 1e-20f ? sums[i] / length : Vector3::Up;
    }
}

void MeshData::RecomputeBounds() {
    bounds = {};
    for (const Vector3 point : positions) bounds.Add(point);
}

const MeshUpload& Mesh::Upload() const {
    if (!m_Upload) m_Upload = std::make_unique<MeshUpload>();
    // New buffers start at version 0 and a mesh at 1, so the first call fills them.
    if (m_Upload->version != m_Version) m_Upload->Update(*this);
    return *m_Upload;
}

}
