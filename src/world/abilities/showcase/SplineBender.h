#pragma once
#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"

namespace App {

/// Bends a mesh that lies along +z onto a chain of cubic Bezier curves, and shows it on the renderer of its object.
class SplineBender final : public engine::Component {
    ENGINE_TYPE(SplineBender)
public:
    /// In the object's frame. The curve leaves a node towards its direction point.
    struct Node {
        engine::Vector3 position, direction;
    };

    /// Measures the curve; call it after the nodes have changed.
    void Initialize();
    float Length() const { return m_Distances.IsEmpty() ? 0 : m_Distances.Last(); } ///< metres
    /// Of the source mesh along z, unscaled.
    float SourceLength() const { return m_Source->bounds.Size().z; }
    /// Shows the mesh at this scale with its tail at a fraction of the curve's length; beyond the end it vanishes.
    void Contort(engine::Vector3 scale, float fraction);

    engine::List<Node> Nodes;

private:
    engine::Vector3 PointAt(float distance) const;

    engine::Held<engine::Mesh> m_Source;
    engine::Held<engine::Mesh> m_Bent;
    engine::List<engine::Vector3> m_Samples;
    engine::List<float> m_Distances; ///< along the curve, for each sample
};

}
