/*
 * Samples the curve through the nodes into a table of points and running distances, then lays the
 * vertices of the source mesh along it. Initialize has to run before Contort and again after the
 * nodes change, since it fills the table and makes the mesh copy that Contort writes to. Each bend
 * starts from the untouched source, so bends do not add up.
 */
#include "world/abilities/showcase/SplineBender.h"

#include "engine/core/Describe.h"
#include "engine/render/MeshRenderer.h"

ENGINE_DESCRIBE(App::SplineBender) { ENGINE_FIELD(m_Source); }

namespace App {

using engine::InverseLerp, engine::Lerp, engine::Mesh, engine::MeshData, engine::MeshRenderer, engine::NewAsset,
    engine::Quaternion, engine::Vector3;

void SplineBender::Initialize() {
    constexpr int SamplesPerCurve = 16;
    m_Samples.Clear();
    m_Distances.Clear();
    for (int i = 0; i + 1 < Nodes.Count(); ++i) {
        const Node &from = Nodes[i], &to = Nodes[i + 1];
        // The direction point mirrored through the node, so the curve passes the node without a
        // kink: position 5 and direction 7 give 3.
        const Vector3 arrival = 2 * to.position - to.direction;
        // Later curves skip n = 0, which would repeat the last sample of the curve before.
        for (int n = i == 0 ? 0 : 1; n <= SamplesPerCurve; ++n) {
            const float t = float(n) / SamplesPerCurve, u = 1 - t;
            const Vector3 point = u * u * u * from.position + 3 * u * u * t * from.direction + 3 * u * t * t * arrival +
                                  t * t * t * to.position;
            m_Distances.Add(m_Samples.IsEmpty() ? 0 : Length() + Distance(m_Samples.Last(), point));
            m_Samples.Add(point);
        }
    }
    if (!m_Bent) m_Bent = NewAsset<Mesh>("bent", MeshData(*m_Source));
    FindComponent<MeshRenderer>()->SetMesh(m_Bent);
}

Vector3 SplineBender::PointAt(float distance) const {
    // At least 1, so that next - 1 exists; Contort has already refused fewer than two samples.
    const int next = std::clamp(int(std::ranges::lower_bound(m_Distances, distance) - m_Distances.begin()), 1,
                                m_Samples.Count() - 1);
    return Lerp(m_Samples[next - 1], m_Samples[next], InverseLerp(m_Distances[next - 1], m_Distances[next], distance));
}

void SplineBender::Contort(Vector3 scale, float fraction) {
    if (m_Samples.Count() < 2) return;
    for (size_t i = 0; i < m_Source->positions.size(); ++i) {
        const Vector3 point = m_Source->positions[i] * scale;
        // The tail's distance plus the vertex's own z: at fraction 0.5 of a 10 m curve, z = 2
        // lands at 7 m.
        const float distance = fraction * Length() + point.z;
        const Quaternion frame = Quaternion::Look(PointAt(distance + 0.2f) - PointAt(distance - 0.2f));
        m_Bent->positions[i] =
            PointAt(distance) + frame * Vector3{point.x, point.y, 0} * (distance > Length() ? 0.0f : 1.0f);
        m_Bent->normals[i] = frame * m_Source->normals[i];
    }
    m_Bent->RecomputeBounds();
    m_Bent->Changed();
}

}
