#pragma once
#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"

namespace Zt::Water {

/// Builds a flat strip along a line of points for the mesh renderer beside it, and a water body under each segment.
class SimpleRiver final : public engine::Component {
    ENGINE_TYPE(SimpleRiver)
public:
    void GenerateRiver();

    engine::List<engine::Vector3> points; ///< in the world
    /// Metres, of the segment that starts at each point; 10 by 10 past the end of `lengthAdd`.
    engine::List<float> width, depth, lengthAdd;

private:
    void OnObjectCreated() override;
    void OnObjectDestroyed() override;
    void AddBody(int segment);
    void BuildStrip();

    engine::Held<engine::Mesh> m_mesh;
};

}
