/*
 * Sweeps a flat profile along the spline on the same object and gives the resulting mesh to the
 * renderer and the collider, where there are any. Each refresh of the spline raises the event that
 * leads to Rebuild, so the mesh follows its shape.
 */
#include "engine/splines/SplineMesh.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"

ENGINE_DESCRIBE(engine::SplineMesh) {
    ENGINE_FIELD(m_Profile);
    ENGINE_FIELD(m_Spacing);
    ENGINE_FIELD(m_Color);
}

namespace engine {

MeshData SplineMesh::Sweep(const Spline& spline, std::span<const Vector2> profile, float spacing, Color color) {
    MeshData mesh;
    const float length = spline.Length();
    if (profile.size() < 2 || length <= 0) return mesh;
    // A length of 10 with a spacing of 3 gives 5 rings, 2.5 m apart. There are at least two, so
    // the division by rings - 1 holds.
    const int rings = int(std::ceil(length / std::max(spacing, 0.05f))) + 1;
    // Each edge has two vertices of its own, so normals are not shared at corners: 4 corners make
    // 6 vertices.
    const uint32_t ringSize = uint32_t(profile.size() - 1) * 2;
    for (int ring = 0; ring < rings; ++ring) {
        const float distance = length * float(ring) / float(rings - 1);
        const Vector3 center = spline.LocalPositionAt(distance);
        const Quaternion orientation = spline.LocalOrientationAt(distance);
        for (size_t edge = 0; edge + 1 < profile.size(); ++edge) {
            const uint32_t first = uint32_t(mesh.positions.size());
            const Vector2 along = (profile[edge + 1] - profile[edge]).Unit();
            for (const size_t corner : {edge, edge + 1}) {
                mesh.positions.push_back(center + orientation * Vector3{profile[corner].x, profile[corner].y, 0});
                // The edge turned left by 90 degrees: one running along +x faces +y.
                mesh.normals.push_back(orientation * Vector3{-along.y, along.x, 0});
                mesh.uvs.push_back({float(corner) / float(profile.size() - 1), distance});
                mesh.colors.push_back(color);
            }
            if (ring == 0) continue;
            // The same edge one ring earlier: with 6 vertices per ring, vertex 8 has vertex 2
            // behind it.
            const uint32_t behind = first - ringSize;
            mesh.indices.insert(mesh.indices.end(), {behind, first, first + 1, behind, first + 1, behind + 1});
        }
    }
    mesh.submeshes.push_back({0, uint32_t(mesh.indices.size())});
    mesh.RecomputeBounds();
    return mesh;
}

void SplineMesh::OnObjectCreated() {
    const auto spline = FindComponent<Spline>();
    // Added before the refresh, which thereby builds the first mesh.
    spline->Refreshed().Add(this, &SplineMesh::Rebuild);
    spline->Refresh();
}

void SplineMesh::Rebuild() {
    const auto mesh =
        NewAsset<Mesh>(Sceneling()->Name(), Sweep(*FindComponent<Spline>(), m_Profile, m_Spacing, m_Color));
    if (const auto renderer = FindComponent<MeshRenderer>()) renderer->SetMesh(mesh);
    if (const auto collider = FindComponent<MeshCollider>()) collider->SetMesh(mesh);
}

}
