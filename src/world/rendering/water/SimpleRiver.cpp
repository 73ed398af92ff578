/*
 * Turns a line of world points into a river: a trigger box with a WaterBody for each segment, and
 * one strip mesh over them all. It does so when the object is created and anew on each
 * GenerateRiver call, which first removes the old bodies and empties the mesh. The top faces of
 * the boxes lie along the line, as the strip does, so what is seen and what counts as water meet
 * at the surface.
 */
#include "world/rendering/water/SimpleRiver.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Layers.h"
#include "world/rendering/water/WaterSystem.h"

ENGINE_DESCRIBE(Zt::Water::SimpleRiver) {
    ENGINE_FIELD(points);
    ENGINE_FIELD(width);
    ENGINE_FIELD(depth);
    ENGINE_FIELD(lengthAdd);
}

namespace Zt::Water {

using engine::Quaternion, engine::Vector3;

constexpr float DefaultRiverSize = 10; ///< metres wide and deep

void SimpleRiver::OnObjectCreated() {
    m_mesh = engine::NewAsset<engine::Mesh>("River");
    GenerateRiver();
    FindComponent<engine::MeshRenderer>()->SetMesh(m_mesh);
}

void SimpleRiver::OnObjectDestroyed() {
    for (const auto& child : Sceneling()->Children()) child->Destroy();
}

void SimpleRiver::GenerateRiver() {
    engine::List<engine::Ref<WaterBody>> old;
    Sceneling()->FindAllInChildren(old);
    // The river's own object is spared, as this component lives on it.
    for (const auto& body : old)
        if (body && body->Sceneling() != Sceneling()) body->Sceneling()->DestroyNow();
    // Empties only the data, as BuildStrip appends to it; the renderer keeps the same mesh asset.
    static_cast<engine::MeshData&>(*m_mesh) = {};
    for (int segment = 0; segment + 1 < points.Count(); ++segment) AddBody(segment);
    if (points.Count() >= 2) BuildStrip();
    m_mesh->Changed();
}

void SimpleRiver::AddBody(int segment) {
    const Vector3 a = points[segment], b = points[segment + 1];
    Vector3 size{DefaultRiverSize, DefaultRiverSize, Distance(a, b)};
    // The length of `lengthAdd` decides for all three lists, so `width` and `depth` must be at
    // least as long. A 20 m segment with width 6, depth 3 and 2 added gives a box of 6 by 3 by 22,
    // which reaches 1 m past both ends.
    if (segment < lengthAdd.Count()) size = {width[segment], depth[segment], size.z + lengthAdd[segment]};
    const Quaternion rotation = Quaternion::Look((a - b).Unit());
    const auto object = engine::Sceneling::Create("Water", Sceneling());
    object->SetLayer(engine::Layers::Find("Water"));
    object->SetTag("Water");
    // Half the depth below the line: a box 3 m deep has its centre 1.5 m under the middle of the
    // segment.
    object->SetPose((a + b) / 2 - rotation * Vector3::Up * (size.y / 2), rotation);
    object->AddComponent<WaterBody>()->size = size;
    const auto collider = object->AddComponent<engine::BoxCollider>();
    collider->SetSize(size);
    collider->SetTrigger(true);
}

void SimpleRiver::BuildStrip() {
    const int last = points.Count() - 1;
    for (int i = 0; i <= last; ++i) {
        float across = i < lengthAdd.Count() ? width[i] : DefaultRiverSize;
        // The last point starts no segment, so it takes the last width and, below, the direction
        // of the segment that ends there.
        if (i == last) across = width.IsEmpty() ? DefaultRiverSize : width.Last();
        const int from = std::min(i, last - 1);
        const Vector3 right = Quaternion::Look((points[from] - points[from + 1]).Unit()) * Vector3::Right;
        for (const float side : {1.0f, -1.0f}) {
            m_mesh->positions.push_back(Sceneling()->PointToLocal(points[i] + right * (side * across / 2)));
            m_mesh->uvs.push_back({0.1f * float(i), 0.01f * across * side});
        }
    }
    // Point i owns vertices 2i on the right and 2i + 1 on the left. Three points give k = 0 and 2,
    // so two quads of two triangles, the first being 0, 2, 3 and 0, 3, 1.
    for (uint32_t k = 0; k < 2 * uint32_t(last); k += 2)
        m_mesh->indices.insert(m_mesh->indices.end(), {k, k + 2, k + 3, k, k + 3, k + 1});
    m_mesh->submeshes = {{0, uint32_t(m_mesh->indices.size()), {}}};
    m_mesh->RecomputeNormals();
    m_mesh->RecomputeBounds();
}

}
