#include "engine/render/Mesh.h"

#include "engine/render/MeshUpload.h"

ENGINE_DESCRIBE(engine::Mesh) {}

namespace engine {

Mesh::Mesh() = default;
Mesh::Mesh(MeshData data) : MeshData(std::move(data)) {}
Mesh::~Mesh() = default;

void MeshData::RecomputeNormals() {
    normals.assign(positions.size(), Vector3::Zero);
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        const uint32_t a = indices[i], b = indices[i + 1], c = indices[i + 2];
        if (std::max({a, b, c}) >= positions.size()) continue;
        const Vector3 normal =
            Cross(positions[b] - positions[a], positions[c] - positions[a]); // longer for larger triangles
        normals[a] += normal, normals[b] += normal, normals[c] += normal;
    }
    for (Vector3& normal : normals) {
        const float length = normal.Length();
        normal = length > 1e-20f ? normal / length : Vector3::Up;
    }
}

void MeshData::RecomputeBounds() {
    bounds = {};
    for (const Vector3 point : positions) bounds.Add(point);
}

const MeshUpload& Mesh::Upload() const {
    if (!m_Upload) m_Upload = std::make_unique<MeshUpload>();
    if (m_Upload->version != m_Version) m_Upload->Update(*this);
    return *m_Upload;
}

}
