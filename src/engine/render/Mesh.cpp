#include "engine/render/Mesh.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(engine::Mesh) {}

namespace engine {

void Mesh::RecomputeNormals() {
    normals.assign(positions.size(), Vector3());
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        const uint32_t a = indices[i], b = indices[i + 1], c = indices[i + 2];
        const Vector3 face = Cross(positions[b] - positions[a], positions[c] - positions[a]);   // its length weighs by area
        for (uint32_t corner : {a, b, c}) normals[corner] += face;
    }
    for (Vector3& normal : normals) {
        const float length = normal.Length();   // small triangles have short ones
        normal = length > 0 ? normal / length : Vector3::Up;
    }
}

void Mesh::RecomputeBounds() {
    bounds = {};
    for (Vector3 point : positions) bounds.Add(point);
}

}
