#pragma once
#include "engine/scene/Component.h"
#include "world/rendering/buildings/BuildingPathData.h"

namespace engine {
class MeshCollider;
}

namespace Zt::BuildingGeneratorSystem {

class BuildingGenerator : public engine::Component {
    ENGINE_TYPE(BuildingGenerator)
public:
    bool IsCreated() const { return m_isCreated; }

    bool IsDirty = false; ///< cleared by every generation

protected:
    bool m_isCreated = false;
};

/// One building, generated whenever it is enabled. Its points are in world space, so its object stays at the origin.
/// The scene's `BuildingGeneratorRenderer` must be enabled first.
class BuildingGeneratorPath final : public BuildingGenerator {
    ENGINE_TYPE(BuildingGeneratorPath)
public:
    BuildingGeneratorPathData& GenerationData() { return m_generationData; }
    void Initialize();
    void Generate();
    void Dispose();

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void GenerateCollider();
    void CreateShadowCasters();
    void DestroyShadowCasters();

    BuildingGeneratorPathData m_generationData;
    engine::Held<engine::Mesh> m_colliderMesh;
    engine::Ref<engine::MeshCollider> m_collider;
    engine::List<engine::Ref<engine::Sceneling>> m_ShadowCasters;
};

}
