#pragma once
#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"

namespace Zt::Map {

/// Builds the mesh that the maps show from the loaded scene: the upward faces of the layer Ground in their own
/// colours, a sheet for each WaterSurface, and a block for each box on Climbable. One submesh per tile, for culling.
class MapWorldMesh final : public engine::Component {
    ENGINE_TYPE(MapWorldMesh)
public:
    /// Built at the first call.
    const engine::Held<engine::Mesh>& Mesh();

private:
    engine::List<engine::Ref<engine::Sceneling>> m_ExtraSurfaces; ///< drawn like ground, whatever their layer
    float m_TileSize = 40;                                        ///< metres
    float m_BuildingHeightScale = 0.35f;                          ///< low blocks hide less of the streets
    engine::Color m_WaterColor{0.25f, 0.5f, 0.66f, 1};
    engine::Color m_RoofColor{0.93f, 0.89f, 0.8f, 1}, m_WallColor{0.66f, 0.6f, 0.53f, 1};

    engine::Held<engine::Mesh> m_Mesh;
};

}
