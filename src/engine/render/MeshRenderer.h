#pragma once
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"

namespace engine {

/// Draws a mesh where its object is.
class MeshRenderer final : public Renderer {
    ENGINE_TYPE(MeshRenderer)
public:
    /// The shared mesh.
    const Held<engine::Mesh>& SharedMesh() const { return m_Mesh; }
    void SetMesh(const Held<engine::Mesh>& mesh);
    /// A writable copy for this renderer, made on the first call.
    Held<engine::Mesh> OwnMesh();

    Bounds LocalBounds() const override { return m_Mesh ? m_Mesh->bounds : Bounds(); }
    void Collect(DrawList& list, const View& view) override;

private:
    uint32_t ShapeVersion() const override { return m_Mesh ? m_Mesh->Version() : 0; }

    Held<engine::Mesh> m_Mesh;
    bool m_IsOwnMesh = false;
};

}
